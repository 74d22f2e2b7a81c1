// rescomp SCRIPT SOURCE: writes the source, and beside it SOURCE.d with the files that it depends on.
// Menus and cursors have a form of our own, which the platform's menu.cpp and loading.cpp read.
#include "dialog.h"
#include "menu.h"
#include "pixels.h"
#include "script.h"

#include <algorithm>
#include <fstream>
#include <iostream>
#include <span>
#include <sstream>
#include <windows.h>

namespace fs = std::filesystem;

enum ResourceType { cursor = 1, bitmap, icon, menu, dialog, string, data = 10 }; // as in RT_BITMAP

struct FileKind {
    const char* word;
    ResourceType type;
    bool isPicture;
};

static constexpr FileKind fileKinds[] = { { "cursor", cursor, true }, { "bitmap", bitmap, true },
    { "icon", icon, true }, { "data", data, false } };

// A path escaped for ninja: a blank would end it, and the whole program be linked anew at each start.
static std::string InDependencies(const fs::path& path)
{
    std::string name;
    for (char c : path.string()) {
        if (c == ' ' || c == '#')
            name += '\\';
        name += c == '$' ? "$$" : std::string(1, c);
    }
    return name;
}

class Source {
public:
    explicit Source(const fs::path& folder)
        : folder(folder)
    {
    }

    void AddBytes(const Line& line, ResourceType type, const std::string& bytes)
    {
        definitions << "alignas(4) static const unsigned char resource" << count << "[] = {";
        for (char byte : bytes)
            definitions << int(uint8_t(byte)) << ',';
        definitions << "0};\n"; // an empty one is fine too
        AddEntry(line, type, bytes.size());
    }

    void AddPixels(const Line& line)
    {
        const fs::path path = folder / WordIn(line, 2);
        files += " " + InDependencies(path);
        try {
            AddBytes(line, bitmap, CompilePixels(ReadScript(path)));
        } catch (const std::exception& error) {
            throw ScriptError(line, path.string() + ":" + error.what());
        }
    }

    void AddFile(const Line& line, const FileKind& kind)
    {
        fs::path path = folder / WordIn(line, 2);
        std::ifstream file(path, std::ios::binary);
        if (!file || fs::is_directory(path))
            throw ScriptError(line, path.string() + " can't be read");
        char start[4] = "";
        file.read(start, sizeof start);
        std::string_view signature(start, sizeof start);
        if (kind.isPicture && signature != "\x89PNG" && !signature.starts_with("BM"))
            throw ScriptError(line, path.string() + " is neither PNG nor BMP");
        bool hasHotSpot = kind.word == std::string("cursor");
        definitions << "asm(\".section .rodata\\n.balign 16\\nresource" << count << ":\\n";
        if (hasHotSpot)
            definitions << ".short " << NumberIn(line, 3) << ", " << NumberIn(line, 4) << "\\n";
        definitions << ".incbin \\\"" << path.string()
                    << "\\\"\\n.previous\");\nextern \"C\" const char resource" << count << "[];\n";
        files += " " + InDependencies(path);
        AddEntry(line, kind.type, fs::file_size(path) + (hasHotSpot ? 4 : 0));
    }

    // An included script names its files from its own folder.
    void Include(const Line& line, void (*compile)(std::span<const Line>, Source&))
    {
        const fs::path outer = folder, script = (folder / WordIn(line, 1)).lexically_normal();
        folder = script.parent_path();
        files += " " + InDependencies(script);
        try {
            compile(ReadScript(script), *this);
        } catch (const std::exception& error) {
            throw ScriptError(line, script.string() + ":" + error.what());
        }
        folder = outer;
    }

    void Write(const fs::path& script, const fs::path& target)
    {
        std::ofstream source(target);
        source << "#include <boundresources.h>\n\n"
               << definitions.str() << "\nstatic const BoundResource resources[] = {\n"
               << table.str() << "};\n\nstatic const BoundResources bound(resources, " << count << ");\n";
        std::ofstream(target.string() + ".d")
            << InDependencies(target) << ": " << InDependencies(script) << files << "\n";
        if (!source.flush())
            throw std::runtime_error(" " + target.string() + " can't be written");
    }

private:
    void AddEntry(const Line& line, ResourceType type, size_t size)
    {
        const std::string& id = WordIn(line, 1);
        bool hasNumber = id.find_first_not_of("0123456789") == std::string::npos;
        table << "    { " << type << ", " << (hasNumber ? NumberIn(line, 1) : 0) << ", "
              << (hasNumber ? "nullptr" : "\"" + id + "\"") << ", resource" << count << ", " << size
              << " },\n";
        count++;
    }

    fs::path folder;
    std::ostringstream definitions, table;
    std::string files;
    int count = 0;
};

static size_t EndOfDialog(std::span<const Line> lines, size_t start)
{
    for (size_t at = start; at < lines.size(); at++) {
        if (lines[at].words[0] == "end")
            return at;
    }
    throw ScriptError(lines[start], "the dialog has no 'end'");
}

static void Compile(std::span<const Line> lines, Source& source)
{
    for (size_t at = 0; at < lines.size(); at++) {
        const Line& line = lines[at];
        const std::string& word = line.words[0];
        auto fileKind = std::ranges::find(fileKinds, word, &FileKind::word);
        if (fileKind != std::end(fileKinds)) {
            source.AddFile(line, *fileKind);
        } else if (word == "include") {
            source.Include(line, Compile);
        } else if (word == "pixels") {
            source.AddPixels(line);
        } else if (word == "string") {
            source.AddBytes(line, string, WordIn(line, 2));
        } else if (word == "value") {
            int value = NumberIn(line, 2);
            source.AddBytes(line, data, std::string(reinterpret_cast<char*>(&value), sizeof value));
        } else if (word == "dialog") {
            size_t end = EndOfDialog(lines, at);
            source.AddBytes(line, dialog, CompileDialog(lines.subspan(at, end - at)));
            at = end;
        } else if (word == "menu") {
            source.AddBytes(line, menu, CompileMenu(lines, at));
        } else {
            throw ScriptError(line, "'" + word + "' is no kind of resource");
        }
    }
}

int main(int count, char** arguments)
{
    if (count != 3) {
        std::cerr << "usage: rescomp SCRIPT SOURCE\n";
        return 2;
    }
    fs::path script = arguments[1];
    try {
        Source source(script.parent_path());
        Compile(ReadScript(script), source);
        source.Write(script, arguments[2]);
    } catch (const std::exception& error) {
        std::cerr << script.string() << ":" << error.what() << "\n";
        return 1;
    }
    return 0;
}
