#include "kest/lessons/files/lessonfile.h"

#include "kest/components/print.h"
#include "kest/lessons/files/fetching.h"
#include "kest/lessons/files/forms.h"
#include "kest/lessons/model/boxes.h"
#include "kest/lessons/model/paths.h"

#include <urlmon.h>

constexpr Limits designSizes = { 320, 16'384 };
constexpr size_t mostParameters = 10'000, mostSegments = 10'000;

void ListFields(LessonFields& fields, YLPE_Lesson& lesson)
{
    fields.About("the design size");
    fields.Int("WIDTH", lesson.designWidth, designSizes);
    fields.Int("HEIGHT", lesson.designHeight, designSizes);
    if (fields.isReading && !fields.Failed()) {
        const SIZE screen = lessonScreen;
        fields.scaleX = lesson.scaleX = float(screen.cx) / lesson.designWidth;
        fields.scaleY = lesson.scaleY = float(screen.cy) / lesson.designHeight;
    }
    fields.About("the database folder");
    fields.FileName("DATABASE", lesson.databaseFolder);
    fields.FailUnless(!IsWebAddress(lesson.databaseFolder)); // a folder can't be downloaded

    fields.About("the lesson parameters");
    fields.List(nullptr, "PARAMETER", lesson.parameters, mostParameters, [&](YLPE_LessonParam& parameter) {
        fields.Text("NAME", parameter.name);
        fields.Text("DESCRIPTION", parameter.description);
        fields.Int("TYPE", parameter.type, { YLPE_LessonParam::number, YLPE_LessonParam::text });
        fields.Text("VALUE", parameter.value);
    });

    fields.About("the segments");
    fields.List(nullptr, "SEGMENT", lesson.segments, mostSegments, [&](YLPE_Segment& segment) {
        fields.segment = &segment;
        fields.About("the segments");
        fields.String("NAME", segment.name, longestName);
        fields.String("DESCRIPTION", segment.description, longestName);
        fields.Events(segment.events, true);
        fields.segment = nullptr;
    });
}

constexpr size_t largestLesson = 200'000'000, largestOther = 500'000'000;

static std::optional<std::string> ReadLocalFile(const std::string& path, size_t largest)
{
    const FilePointer file = OpenFilePath(path, "rb");
    if (!file)
        return {};
    std::string bytes;
    char block[16'384];
    while (const size_t count = fread(block, 1, sizeof block, file.get())) {
        bytes.append(block, count);
        if (bytes.size() > largest)
            return {};
    }
    if (ferror(file.get()))
        return {};
    return bytes;
}

std::optional<std::string> ReadLessonFile(const std::string& name)
{
    return ReadLocalFile(LocalLessonFile(name), largestOther);
}

static std::string FolderOfNames(const std::string& file, const std::string& standsFor)
{
    return FolderOf(FolderOf(standsFor).empty() ? file : standsFor);
}

static std::string Read(const std::string& file, const std::string& standsFor, YLPE_Lesson& lesson)
{
    AllowDownloads();
    SetLastError(NO_ERROR);
    std::string local = LocalLessonFile(file);
    if (local.empty() && GetLastError() == ERROR_INTERNET_INVALID_CA)
        return "The certificate of its web server isn't trusted";
    if (local.empty() && GetLastError() == ERROR_INTERNET_TIMEOUT)
        return "Its web server doesn't answer";
    if (local.empty() && !OtherForm(file).empty())
        local = LocalLessonFile(OtherForm(file));
    const std::optional<std::string> bytes = ReadLocalFile(local, largestLesson);
    if (!bytes)
        return "It can't be opened";
    const auto read = HasExtension(local, ".xlp") ? ReadXlp : ReadLpn;
    const std::string error = read(*bytes, FolderOfNames(file, standsFor), lesson);
    if (!error.empty())
        ForgetDownload(local); // its author may have been replacing it on the server just then
    return error;
}

bool YLPE_LessonLoad(
    const std::string& file, YLPE_Lesson& lesson, LoadFlags flags, const std::string& standsFor)
{
    YLPE_Lesson loaded { .fileName = AbsoluteName("", file) };
    const std::string error = Read(loaded.fileName, standsFor, loaded);
    if (!error.empty()) {
        if (flags != loadQuietly)
            YLPE_ErrorBox(Printed("Can't load the file %s\n%s", file.c_str(), error.c_str()));
        return false;
    }
    if (!standsFor.empty())
        loaded.fileName = standsFor;
    lesson = std::move(loaded);
    LinkLesson(lesson);
    return true;
}

static std::string Write(const std::string& file, const std::string& standsFor, YLPE_Lesson& lesson)
{
    if (!lesson.IsAtDesignSize())
        return "The lesson can be saved only in design resolution";
    std::string bytes;
    const auto write = HasExtension(file, ".xlp") ? WriteXlp : WriteLpn;
    const std::string error = write(bytes, FolderOfNames(file, standsFor), lesson);
    if (error.empty() && bytes.size() > largestLesson)
        return "The lesson is too large";
    return !error.empty() || ReplaceWholeFile(file, bytes) ? error : "It can't be written";
}

bool YLPE_LessonSave(const std::string& file, YLPE_Lesson& lesson, const std::string& standsFor)
{
    const std::string error = Write(AbsoluteName("", file), standsFor, lesson);
    if (!error.empty())
        YLPE_ErrorBox(Printed("Can't save the file %s\n%s", file.c_str(), error.c_str()));
    return error.empty();
}

void YLPE_LessonFree(YLPE_Lesson& lesson) { lesson = {}; }
