// A reel of 40 x 20 whose frames are red, green, blue and black, and events that show it at (100, 700).
#pragma once

#include "tests/kest/lessons/classroom.h"
#include "tests/picturefiles.h"

struct Reels : Classroom {
    Reels()
    {
        for (const std::string color : { "r", "g", "b", "k" })
            Write(color + ".bmp", BmpFile({ color }));
        Write("colors.swf", reel);
        Write("colors.ppt", reel);
    }

    static std::string Movie(const std::string& attributes = "", const std::string& inside = "",
        const std::string& file = "colors.swf")
    {
        return Event("<EVENT.FLASH FILENAME='" + file + "' " + attributes + "><LOCATION X='100' Y='700'/>"
                + inside + "</EVENT.FLASH>",
            "ID='7'");
    }

    static std::string Slides(const std::string& attributes = "", const std::string& file = "colors.ppt")
    {
        return Event("<EVENT.POWERPOINT FILENAME='" + file + "' " + attributes
            + "><LOCATION X='100' Y='700'/></EVENT.POWERPOINT>");
    }

    // In the middle of a window of 100 x 100, unless said otherwise.
    static char Color(int x = 150, int y = 750)
    {
        return ReadLetters({ x, y }, { 1, 1 }, Layer::PixelAt)[0][0];
    }

    const std::string reel = "reel 40 20\nvariable given none\n"
                             "frame 1000 r.bmp\nlabel red\n"
                             "frame 1000 g.bmp\nset echo $given$!\n"
                             "frame 1000 b.bmp\nlabel blue\nstop\n"
                             "frame 1000 k.bmp\nset echo over\n";
};
