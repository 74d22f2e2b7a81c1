// Saves the flight display's pictures: gallery FOLDER [WORD]
// Every scene whose name holds WORD gives NAME.png at 800 x 600 and NAME-small.png at the cockpit's 560 x
// 420.
#include "tests/kest/display/gallery/gallery.h"

#include <cstdio>
#include <filesystem>
#include <sys/wait.h>
#include <unistd.h>

constexpr struct Size {
    int width, height;
    const char* ending;
} sizes[] = { { 800, 600, ".png" }, { 560, 420, "-small.png" } };

static std::vector<Scene>& AllScenes()
{
    static std::vector<Scene> scenes;
    return scenes;
}

Scenes::Scenes(std::initializer_list<Scene> scenes) { AllScenes().insert(AllScenes().end(), scenes); }

static bool Take(const Scene& scene, const Size& size, const std::string& path)
{
    if (scene.takeAlone)
        return scene.takeAlone(size.width, size.height, path);
    Instruments pfd(scene.aircraft);
    scene.arrange(pfd);
    pfd.Show(size.width, size.height);
    return pfd.Save(path);
}

// Each picture starts from a display that was just switched on. This process itself never wakes the layer.
static bool TakeInOwnProcess(const Scene& scene, const Size& size, const std::string& path)
{
    pid_t child = fork();
    if (child == 0)
        _exit(Take(scene, size, path) ? 0 : 1);
    int status = -1;
    return child > 0 && waitpid(child, &status, 0) == child && status == 0;
}

int main(int count, char** arguments)
{
    if (count < 2 || count > 3) {
        fprintf(stderr, "usage: gallery FOLDER [WORD]\n");
        return 2;
    }
    setenv("LAYER_DESKTOP", "none", true);
    setenv("LAYER_NAMES", "private", true);
    std::filesystem::path folder = std::filesystem::absolute(arguments[1]);
    std::filesystem::create_directories(folder);

    int saved = 0, failed = 0;
    for (const Scene& scene : AllScenes()) {
        if (count == 3 && scene.name.find(arguments[2]) == std::string::npos)
            continue;
        for (const Size& size : sizes) {
            std::string path = folder / (scene.name + size.ending);
            bool taken = TakeInOwnProcess(scene, size, path);
            if (!taken)
                fprintf(stderr, "gallery: %s has failed\n", path.c_str());
            (taken ? saved : failed)++;
        }
    }
    printf("%d pictures in %s\n", saved, folder.c_str());
    return failed > 0 || saved == 0;
}
