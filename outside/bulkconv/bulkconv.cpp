// Asked to convert layout configurations to the present format. There is no other, so it only checks them.
#include <algorithm>
#include <openfile.h>
#include <windows.h>

static bool IsConfiguration(std::string_view path)
{
    std::optional<std::string> text = ReadWholeFile(std::string(path));
    return text && text->starts_with("@QXVIBISv1.0");
}

// The configurations are separated by ';'. 1 when all of them are in the present format.
EXPORTED int Run(const char* configurations, int, const char*, int)
{
    for (std::string_view rest = configurations ? configurations : ""; !rest.empty();) {
        size_t end = std::min(rest.find(';'), rest.size());
        if (end > 0 && !IsConfiguration(rest.substr(0, end)))
            return 0;
        rest.remove_prefix(std::min(end + 1, rest.size()));
    }
    return 1;
}
