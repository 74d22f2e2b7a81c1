// vectorgallery FOLDER: saves each page as NAME.png, and as NAME-gl.png when it is drawn with call lists.
#include "tests/kest/vlx2/gallery/sheet.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <windowpicture.h>

int main(int count, char** arguments)
{
    if (count != 2)
        return puts("usage: vectorgallery FOLDER"), 2;
    setenv("LAYER_DESKTOP", "none", 0);
    const std::string folder = std::filesystem::absolute(arguments[1]);
    std::filesystem::create_directories(folder);
    for (BackEnd backEnd : { withGDI, withGL }) {
        for (const auto& page : pages) {
            Sheet sheet(backEnd);
            page.draw(sheet);
            sheet.Show();
            const std::string path = folder + "/" + page.name + (backEnd == withGL ? "-gl.png" : ".png");
            if (!Layer::SaveWindowPicture(sheet.window, path))
                return printf("%s can't be written\n", path.c_str()), 1;
        }
    }
}
