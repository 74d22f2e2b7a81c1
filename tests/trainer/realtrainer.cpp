#include "tests/trainer/realtrainer.h"

#include "tests/platform/otherprocess.h"

#include <csignal>
#include <iomanip>
#include <sys/socket.h>
#include <sys/un.h>
#include <thread>

namespace fs = std::filesystem;

// A folder of its own: the user may have changed files in the build's, and the trainer writes some.
void RealTrainer::Install()
{
    const fs::path program = folder + "/program";
    for (const char* folder : { MADE_FOLDER, READY_FOLDER }) // what stands ready wins
        fs::copy(folder, program, fs::copy_options::recursive | fs::copy_options::overwrite_existing);
    fs::copy(PROGRAM_FOLDER "/launcher", program);
    for (const fs::path& file : fs::directory_iterator(PROGRAM_FOLDER)) {
        if (file.extension() == ".dll" || file.extension() == ".so")
            fs::copy(file, program); // no link: the simulation looks for its data beside its own file
    }
}

void RealTrainer::Connect()
{
    sockaddr_un address = { AF_UNIX, {} };
    (folder + "/control").copy(address.sun_path, sizeof address.sun_path - 1);
    const int connection = socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0);
    while (connect(connection, reinterpret_cast<sockaddr*>(&address), sizeof address) != 0) {
        if (waitpid(process, nullptr, WNOHANG) != 0)
            throw std::runtime_error("the trainer hasn't started");
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    commands = fdopen(connection, "w");
    answers = fdopen(dup(connection), "r");
}

void RealTrainer::SetUp()
{
    signal(SIGPIPE, SIG_IGN);
    Install();
    Start();
    ExpectDisplaysLit();
}

void RealTrainer::Start()
{
    process = StartProgram(
        { "setpriv", "--pdeathsig", "KILL", "env", "LAYER_DESKTOP=none", "LAYER_SCREEN=1288x987",
            "LAYER_CLOCK=stopped", "LAYER_NAMES=private", "LAYER_CONTROL=" + folder + "/control",
            "LAYER_DRIVES=" + folder + "/drives", folder + "/program/launcher", argument });
    Connect();
    Advance(8000);
}

int RealTrainer::End(int signal)
{
    kill(process, signal);
    int status = -1;
    waitpid(process, &status, 0);
    fclose(std::exchange(commands, nullptr));
    fclose(answers);
    return status;
}

void RealTrainer::TearDown()
{
    if (!commands)
        return;
    EXPECT_EQ(End(SIGTERM), 0);
    EXPECT_FALSE(fs::exists(userFolder + "/crash.log"));
}

std::string RealTrainer::Ask(const std::string& command)
{
    fprintf(commands, "%s\n", command.c_str());
    fflush(commands);
    std::string answer;
    for (char line[1024]; fgets(line, sizeof line, answers); answer += line) {
        if (line == std::string_view("ok\n"))
            return answer;
        if (std::string_view(line).starts_with("error"))
            throw std::runtime_error(command + ": " + line);
    }
    throw std::runtime_error("the trainer has ended at: " + command);
}

void RealTrainer::Advance(int milliseconds)
{
    Ask("advance " + std::to_string(milliseconds));
    EXPECT_EQ(Ask("boxes"), "");
}

static std::string Words(POINT point) { return std::to_string(point.x) + " " + std::to_string(point.y); }

void RealTrainer::Click(POINT point, int times)
{
    for (int i = 0; i < times; i++) {
        Ask("click " + Words(point));
        Advance(500);
    }
}

void RealTrainer::Enter(POINT field, const std::string& text)
{
    Click(field);
    Ask("key Home");
    Ask("key Shift+End");
    Ask("text " + text);
    Ask("key Return");
    Advance(500);
}

void RealTrainer::TakeOff()
{
    Click(Pfd::rightKnobPush);
    Click(Pfd::altitudeKey);
    Click(Pfd::rightKnobRight, 3);
    Click(Pfd::rateKey);
    Click(Pfd::rightKnobRight, 16);
    Click(Toolbar::phase, 2);
    Click(Dialogs::runway25R);
    Click(Dialogs::runwayOk);
    Advance(20000);
}

void RealTrainer::FlyRoute(const std::vector<std::string>& waypoints)
{
    for (const std::string& waypoint : waypoints) {
        Enter(ControlHead::waypoint, waypoint);
        Click(ControlHead::add);
    }
    Click(ControlHead::firstLine);
    Click(ControlHead::flyTo);
    Click(ControlHead::navSource);
}

void RealTrainer::UseSnapshot(POINT key, const std::string& name)
{
    Click(Toolbar::snapshot);
    Click(key);
    Ask("text " + name);
    Ask("key Return");
    Advance(500);
}

COLORREF RealTrainer::PixelAt(POINT point)
{
    const auto color = std::stoul(Ask("pixel " + Words(point)), nullptr, 16);
    return RGB(color >> 16, color >> 8 & 0xFF, color & 0xFF);
}

std::vector<RealTrainer::Window> RealTrainer::Windows()
{
    std::vector<Window> windows;
    std::istringstream lines(Ask("windows"));
    for (Window window; lines >> window.place.left >> window.place.top >> window.place.right
         >> window.place.bottom >> std::quoted(window.className);) {
        std::getline(lines.ignore(), window.text);
        windows.push_back(window);
    }
    return windows;
}

std::optional<RealTrainer::Window> RealTrainer::FindWindowWith(const std::string& text)
{
    for (const Window& window : Windows()) {
        if (window.text == text)
            return window;
    }
    return {};
}

void RealTrainer::ExpectDisplaysLit()
{
    const COLORREF sky = PixelAt({ 180, 104 }), ground = PixelAt({ 180, 316 }), tab = PixelAt({ 805, 507 });
    EXPECT_GT(GetBValue(sky), GetRValue(sky) + 100) << "the flight display shows no sky";
    EXPECT_GT(GetRValue(ground), GetBValue(ground) + 100) << "the flight display shows no ground";
    EXPECT_GT(GetBValue(tab), 200) << "the multi-function display shows no map";
}

void RealTrainer::Picture(const std::string& name)
{
    if (const char* pictures = getenv("PICTURES"))
        Ask("shot " + (pictures + ("/" + name)) + ".png");
}
