#include <setupapi.h>

#include <cstring>
#include <mspack.h>
#include <openfile.h>
#include <sys/stat.h>
#include <urlmon.h>
#include <utility>
#include <vector>

#include "platform/base/codepage.h"
#include "platform/files/failure.h"
#include "platform/net/fetching.h"
#include "platform/net/fetchwindow.h"

using namespace Layer;

namespace {

struct CabinetFile : mspack_file {
    FilePointer file;
    FetchWindow* window;
};

// File access for libmspack. It reads before each block that it unpacks, so a cancel is noticed there.
struct CabinetSystem : mspack_system {
    explicit CabinetSystem(const std::string& name)
        : mspack_system { Open, Close, Read, Write, Seek, Tell, Ignore,
            [](mspack_system*, size_t bytes) { return malloc(bytes); }, ::free,
            [](void* from, void* to, size_t bytes) { memcpy(to, from, bytes); }, nullptr }
        , window("Unpacking " + name)
    {
    }

    static CabinetFile& Of(mspack_file* file) { return *static_cast<CabinetFile*>(file); }

    static mspack_file* Open(mspack_system* self, const char* name, int mode)
    {
        constexpr const char* modes[] = { "rb", "wb", "r+b", "ab" };
        FilePointer file(fopen(name, modes[mode]));
        if (file && mode == MSPACK_SYS_OPEN_WRITE)
            setvbuf(file.get(), nullptr, _IONBF, 0); // nobody hears of what fails when it is closed
        return file ? new CabinetFile { {}, std::move(file), &static_cast<CabinetSystem*>(self)->window }
                    : nullptr;
    }

    static void Close(mspack_file* file) { delete &Of(file); }

    static int Read(mspack_file* file, void* buffer, int bytes)
    {
        if (Of(file).window->IsCancelled())
            return -1;
        const size_t count = fread(buffer, 1, size_t(bytes), Of(file).file.get());
        return ferror(Of(file).file.get()) ? -1 : int(count);
    }

    static int Write(mspack_file* file, void* buffer, int bytes)
    {
        return int(fwrite(buffer, 1, size_t(bytes), Of(file).file.get()));
    }

    static int Seek(mspack_file* file, off_t offset, int mode)
    {
        constexpr int origins[] = { SEEK_SET, SEEK_CUR, SEEK_END };
        return fseeko(Of(file).file.get(), offset, origins[mode]);
    }

    static void Ignore(mspack_file*, const char*, ...) { } // what it says of damage

    static off_t Tell(mspack_file* file) { return ftello(Of(file).file.get()); }

    FetchWindow window;
};

class Cabinet {
public:
    explicit Cabinet(const std::string& path)
        : native(NativePath(path))
        , system(path.substr(path.find_last_of("\\/") + 1))
    {
    }
    Cabinet(const Cabinet&) = delete;

    ~Cabinet()
    {
        if (opened)
            reader->close(reader, opened);
        if (reader)
            MachineCall<decltype(mspack_destroy_cab_decompressor)>(
                library, "mspack_destroy_cab_decompressor")(reader);
    }

    DWORD Open()
    {
        const auto create = MachineCall<decltype(mspack_create_cab_decompressor)>(
            library, "mspack_create_cab_decompressor");
        reader = create ? create(&system) : nullptr;
        if (!reader)
            return ERROR_MOD_NOT_FOUND;
        opened = reader->open(reader, native.c_str());
        return opened ? NO_ERROR : ErrorOf(reader->last_error(reader), ERROR_FILE_NOT_FOUND);
    }

    mscabd_file* Files() const { return opened->files; }

    DWORD Extract(mscabd_file* file, const std::string& target)
    {
        return ErrorOf(reader->extract(reader, file, target.c_str()), ERROR_ACCESS_DENIED);
    }

private:
    static constexpr const char* library = "libmspack.so.0";

    DWORD ErrorOf(int failure, DWORD unopened)
    {
        if (failure != MSPACK_ERR_OK && system.window.IsCancelled())
            return ERROR_CANCELLED;
        switch (failure) {
        case MSPACK_ERR_OK:
            return NO_ERROR;
        case MSPACK_ERR_OPEN:
            return unopened;
        case MSPACK_ERR_WRITE:
            return ERROR_DISK_FULL;
        default:
            return ERROR_FILE_INVALID;
        }
    }

    const std::string native; // the library keeps the pointer
    CabinetSystem system;
    mscab_decompressor* reader = nullptr;
    mscabd_cabinet* opened = nullptr;
};

struct Wanted {
    mscabd_file* file;
    std::string target;
};

// What was made so far, as native paths: each folder before what lies in it.
using Made = std::vector<std::string>;

}

static DWORD Ask(
    const Cabinet& cabinet, PSP_FILE_CALLBACK_A callback, LPVOID context, std::vector<Wanted>& wanted)
{
    for (mscabd_file* file = cabinet.Files(); file; file = file->next) {
        const std::string name
            = file->attribs & MSCAB_ATTRIB_UTF_NAME ? FromUtf8(file->filename) : file->filename;
        FILE_IN_CABINET_INFO_A info = { name.c_str(), file->length };
        const UINT answer = callback(context, SPFILENOTIFY_FILEINCABINET, UINT_PTR(&info), 0);
        if (answer == FILEOP_ABORT)
            return GetLastError() != NO_ERROR ? GetLastError() : ERROR_ACCESS_DENIED;
        if (answer == FILEOP_DOIT)
            wanted.push_back({ file, info.FullTargetName });
    }
    return NO_ERROR;
}

// Files are compressed in streams. For one that lies before the last one taken, its stream is decompressed
// from the start again.
static int64_t BytesToUnpack(const std::vector<Wanted>& wanted)
{
    int64_t bytes = 0, position = 0;
    const mscabd_folder* stream = nullptr;
    for (const auto& [file, target] : wanted) {
        if (file->folder != stream || file->offset < position)
            position = 0;
        const int64_t end = int64_t(file->offset) + file->length;
        bytes += end - position;
        stream = file->folder;
        position = end;
    }
    return bytes;
}

// A folder that can't be made shows when the file is opened.
static void MakeFoldersOf(const std::string& native, Made& made)
{
    for (size_t end = native.find('/', 1); end != native.npos; end = native.find('/', end + 1)) {
        if (mkdir(native.substr(0, end).c_str(), S_IRWXU) == 0)
            made.push_back(native.substr(0, end));
    }
}

// libmspack calls a cabinet without files damaged.
static bool HoldsNoFile(LPCSTR path)
{
    constexpr size_t countOfFiles = 28; // its place in the header
    char header[36];
    const FilePointer file = OpenFilePath(path, "rb");
    return file && fread(header, sizeof header, 1, file.get()) == 1 && std::string_view(header, 4) == "MSCF"
        && header[countOfFiles] == 0 && header[countOfFiles + 1] == 0;
}

static DWORD Unpack(LPCSTR path, PSP_FILE_CALLBACK_A callback, LPVOID context, Made& made)
{
    Cabinet cabinet(path);
    std::vector<Wanted> wanted;
    if (const DWORD error = cabinet.Open())
        return HoldsNoFile(path) ? NO_ERROR : error;
    if (const DWORD error = Ask(cabinet, callback, context, wanted))
        return error;
    if (!wanted.empty() && BytesToUnpack(wanted) > RoomFor(wanted.front().target))
        return ERROR_NOT_ENOUGH_MEMORY;
    for (const auto& [file, target] : wanted) {
        const std::string native = NativePath(target);
        MakeFoldersOf(native, made);
        const DWORD error = cabinet.Extract(file, native);
        if (error != ERROR_ACCESS_DENIED)
            made.push_back(native);
        if (error)
            return error;
        FILEPATHS_A paths = { target.c_str(), path };
        if (const UINT answer = callback(context, SPFILENOTIFY_FILEEXTRACTED, UINT_PTR(&paths), 0))
            return answer;
    }
    return NO_ERROR;
}

BOOL SetupIterateCabinetA(LPCSTR cabinet, DWORD, PSP_FILE_CALLBACK_A callback, LPVOID context)
{
    if (!cabinet || !callback)
        return FailedWith(ERROR_INVALID_PARAMETER);
    Made made;
    const DWORD error = Unpack(cabinet, callback, context, made);
    if (error == NO_ERROR)
        return TRUE;
    for (; !made.empty(); made.pop_back())
        remove(made.back().c_str());
    return FailedWith(error);
}
