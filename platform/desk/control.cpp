// Drives the running program from outside: a person at a terminal, a script, a test of the whole. Listens on
// the Unix socket that LAYER_CONTROL names, in a folder that is the user's alone. Each line is a command; the
// answer's last line is "ok" or begins with "error".
#include <charconv>
#include <cstring>
#include <iomanip>
#include <layertest.h>
#include <optional>
#include <poll.h>
#include <sstream>
#include <sys/socket.h>
#include <sys/stat.h>
#include <sys/un.h>
#include <thread>
#include <unistd.h>
#include <utility>
#include <winuser.h>

#include "platform/base/clock.h"
#include "platform/base/codepage.h"
#include "platform/base/handles.h"
#include "platform/desk/keys.h"
#include "platform/desk/session.h"
#include "platform/files/names.h"
#include "platform/gdi/objects.h"
#include "platform/sync/kernel.h"

namespace Layer {

// What follows the command's name, taken piece by piece. Throws a message for the one who asked.
class Arguments {
public:
    explicit Arguments(std::string_view text)
        : text(text)
    {
    }

    std::string_view Rest() { return std::exchange(text, {}); }

    std::string_view Word()
    {
        size_t end = std::min(text.find(' '), text.size());
        std::string_view word = text.substr(0, end);
        text.remove_prefix(std::min(end + 1, text.size()));
        return word;
    }

    int Number()
    {
        std::string_view word = Word();
        int number = 0;
        auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
        if (error != std::errc() || end != word.data() + word.size())
            throw "a number is missing";
        return number;
    }

    // left, when nothing is said
    int Button()
    {
        std::string_view word = Word();
        if (word.empty() || word == "left")
            return VK_LBUTTON;
        if (word != "right" && word != "middle")
            throw "buttons are left, middle and right";
        return word == "right" ? VK_RBUTTON : VK_MBUTTON;
    }

private:
    std::string_view text;
};

// "F4", or "Ctrl+Shift+a": pressed in this order and released the other way round.
static void TypeKeys(std::string_view names)
{
    std::vector<int> keys;
    while (!names.empty()) {
        size_t end = std::min(names.find('+', 1), names.size());
        if (end + 1 == names.size())
            end++; // "Num+": the last plus is part of the name
        keys.push_back(KeyNamed(names.substr(0, end)));
        if (!keys.back())
            throw "no such key";
        names.remove_prefix(std::min(end + 1, names.size()));
    }
    for (int key : keys)
        PressKey(key, true);
    for (; !keys.empty(); keys.pop_back())
        PressKey(keys.back(), false);
    WaitUntilIdle();
}

template <bool isDown> static std::string SwitchKey(Arguments& arguments)
{
    const int key = KeyNamed(arguments.Word());
    if (!key)
        throw "no such key";
    PressKey(key, isDown);
    WaitUntilIdle();
    return {};
}

static std::string ShownBoxes()
{
    std::ostringstream list;
    for (const ShownBox& box : TakeShownBoxes())
        list << box.caption << ": " << box.text << " [" << box.answer << "]\n";
    return list.str();
}

// A line for each window that shows, before its children: left, top, right, bottom, class, text.
static void ListWindows(HWND parent, std::ostringstream& list)
{
    for (HWND window = GetWindow(parent, GW_CHILD); window; window = GetWindow(window, GW_HWNDNEXT)) {
        if (!IsWindowVisible(window))
            continue;
        RECT place = {};
        char className[64] = "", text[256] = "";
        GetWindowRect(window, &place);
        GetClassNameA(window, className, sizeof className);
        GetWindowTextA(window, text, sizeof text);
        text[strcspn(text, "\r\n")] = 0;
        list << place.left << ' ' << place.top << ' ' << place.right << ' ' << place.bottom << ' '
             << std::quoted(className) << ' ' << text << '\n';
        ListWindows(window, list);
    }
}

static std::string ShownWindows()
{
    std::ostringstream list;
    list.imbue(std::locale::classic()); // else 1280 may become 1.280
    ListWindows(GetDesktopWindow(), list);
    return list.str();
}

static size_t WindowsBelow(HWND parent)
{
    size_t count = 0;
    for (HWND window = GetWindow(parent, GW_CHILD); window; window = GetWindow(window, GW_HWNDNEXT))
        count += 1 + WindowsBelow(window);
    return count;
}

// What a leak would make grow.
static std::string Counts()
{
    return std::to_string(WindowsBelow(GetDesktopWindow())) + " windows, " + std::to_string(HandleCount())
        + " handles, " + std::to_string(GraphicCount()) + " drawing objects\n";
}

static std::string ColorAt(int x, int y)
{
    COLORREF color = PixelAt(x, y);
    char text[8];
    snprintf(text, sizeof text, "%02x%02x%02x\n", color & 0xFF, color >> 8 & 0xFF, color >> 16 & 0xFF);
    return text;
}

struct Command {
    std::string_view form; // the name, then the arguments
    std::string (*run)(Arguments&);
};

// Arguments are read one after another: within one call C++ leaves their order open.
template <void (*Act)(int, int)> static std::string WithPoint(Arguments& arguments)
{
    int x = arguments.Number(), y = arguments.Number();
    Act(x, y);
    return {};
}

constexpr Command commands[] = {
    { "click X Y", WithPoint<Click> },
    { "move X Y", WithPoint<MoveMouse> },
    { "down [left|right|middle]",
        [](Arguments& arguments) { return PressButton(arguments.Button(), true), std::string(); } },
    { "up [left|right|middle]",
        [](Arguments& arguments) { return PressButton(arguments.Button(), false), std::string(); } },
    { "wheel 120|-120", [](Arguments& arguments) { return TurnWheel(arguments.Number()), std::string(); } },
    { "key KEY[+KEY...]", [](Arguments& arguments) { return TypeKeys(arguments.Word()), std::string(); } },
    { "hold KEY", SwitchKey<true> },
    { "release KEY", SwitchKey<false> },
    { "text TEXT",
        [](Arguments& arguments) { return TypeText(std::string(arguments.Rest())), std::string(); } },
    { "idle", [](Arguments&) { return WaitUntilIdle(), std::string(); } },
    { "stopclock", [](Arguments&) { return StopClock(), std::string(); } },
    { "advance MILLISECONDS",
        [](Arguments& arguments) { return Advance(arguments.Number()), std::string(); } },
    { "pixel X Y",
        [](Arguments& arguments) {
            int x = arguments.Number(), y = arguments.Number();
            return ColorAt(x, y);
        } },
    { "shot FILE",
        [](Arguments& arguments) {
            if (!SavePicture(std::string(arguments.Rest())))
                throw "the picture could not be written";
            return std::string();
        } },
    { "boxes", [](Arguments&) { return ShownBoxes(); } },
    { "windows", [](Arguments&) { return ShownWindows(); } },
    { "counts", [](Arguments&) { return Counts(); } },
};

static std::string Answer(std::string_view line)
{
    Arguments arguments(line);
    std::string_view name = arguments.Word();
    for (const Command& command : commands) {
        if (name != Arguments(command.form).Word())
            continue;
        try {
            return command.run(arguments) + "ok\n";
        } catch (const char* problem) {
            return std::string("error: ") + problem + "\n";
        }
    }
    std::string known;
    for (const Command& command : commands)
        known += (known.empty() ? "" : ", ") + std::string(command.form);
    return "error: the commands are " + known + "\n";
}

// A stopped clock moves once all threads wait. So this one counts as busy between two commands, but no longer
// when the session ends: a shutdown takes time.
static int WhenReadable(int socket)
{
    std::optional<OutsideWait> waiting;
    if (!ClockIsStopped())
        waiting.emplace();
    pollfd files[] = { { socket, POLLIN, 0 }, { EndOfSessionFile(), POLLIN, 0 } };
    while (poll(files, 2, -1) < 0) { }
    waiting.reset();
    if (files[1].revents)
        RestForEver();
    return socket;
}

static void Serve(int connection)
{
    std::string received;
    char bytes[4096];
    ssize_t count;
    while ((count = recv(WhenReadable(connection), bytes, sizeof bytes, 0)) > 0) {
        received.append(bytes, size_t(count));
        for (size_t end; (end = received.find('\n')) != std::string::npos; received.erase(0, end + 1)) {
            const std::string line = received.substr(0, end);
            std::string answer = ToUtf8(Answer(line.starts_with("shot ") ? ShownText(line) : FromUtf8(line)));
            if (send(connection, answer.data(), answer.size(), MSG_NOSIGNAL) < 0)
                return;
        }
    }
}

static bool IsPrivate(const std::string& folder)
{
    struct stat info;
    return stat(folder.c_str(), &info) == 0 && info.st_uid == geteuid() && (info.st_mode & 077) == 0;
}

static int Listen(const std::string& path)
{
    sockaddr_un address = { AF_UNIX, {} };
    size_t slash = path.rfind('/');
    if (path.size() >= sizeof address.sun_path || slash == std::string::npos
        || !IsPrivate(path.substr(0, slash + 1)))
        return -1;
    strcpy(address.sun_path, path.c_str());
    unlink(path.c_str());
    int listener = socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0);
    if (bind(listener, reinterpret_cast<sockaddr*>(&address), sizeof address) != 0
        || listen(listener, 4) != 0)
        return -1;
    return listener;
}

static void Control(int listener, std::shared_ptr<Thread> self)
{
    self->Begin();
    // Once the program is idle, the layer's other static objects exist. And on the stopped clock the first
    // command then finds it at the same point, whenever it comes.
    WaitFor({ .untilIdle = true });
    int connection;
    while ((connection = accept4(WhenReadable(listener), nullptr, nullptr, SOCK_CLOEXEC)) >= 0) {
        Serve(connection);
        close(connection);
    }
}

// LAYER_CLOCK=stopped: time stands from the program's first instruction, on a fixed date, and the same
// commands then lead to the same results, run after run.
static const bool repeats = [] {
    bool wanted = std::string_view(getenv("LAYER_CLOCK") ?: "") == "stopped";
    unsetenv("LAYER_CLOCK");
    if (wanted) {
        StopClockAtFixedDate();
        Thread& first = Thread::Current();
        KernelLock().QueueForTurn(first);
    }
    return wanted;
}();

// Begins with the program. Programs started from it don't inherit the socket's name.
static const bool isControlled = [] {
    static const std::string& path = *new std::string(getenv("LAYER_CONTROL") ?: "");
    unsetenv("LAYER_CONTROL");
    if (path.empty())
        return false;
    int listener = Listen(path);
    if (listener < 0) {
        fprintf(stderr, "No control socket at %s: it needs a folder that only you may enter\n", path.c_str());
        if (repeats) // nobody would hold the clock: it would run as fast as the machine can
            _exit(1);
        return false;
    }
    // Both threads count as busy from the start: the program isn't idle yet, and a stopped clock stands.
    Thread::Current();
    auto controller = std::make_shared<Thread>();
    KernelLock().Add(controller);
    std::thread(Control, listener, controller).detach();
    atexit([] { unlink(path.c_str()); });
    return true;
}();

bool IsControlled() { return isControlled; }

}
