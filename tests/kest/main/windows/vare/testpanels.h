// Small panel files and bitmaps in a folder of their own, and the panels read from them.
#pragma once

#include "kest/main/windows/vare/core/layouts.h"
#include "kest/main/windows/vare/core/registry.h"
#include "kest/main/windows/vare/files/panelfile.h"
#include "kest/main/windows/vare/files/panelwriter.h"
#include "tests/temporaryfolder.h"

#include <gtest/gtest.h>
#include <layertest.h>
#include <openfile.h>

// A plain bitmap file in one colour: 24 bits a pixel, or 8 with a colour table of one entry.
inline std::string BitmapFile(int width, int height, COLORREF color, int bits = 24)
{
    int colors = bits == 8 ? 1 : 0, row = (width * bits + 31) / 32 * 4;
    BITMAPINFOHEADER info { .biSize = 40, .biWidth = width, .biHeight = height, .biPlanes = 1 };
    info.biBitCount = WORD(bits);
    info.biClrUsed = DWORD(colors);
    BITMAPFILEHEADER header { .bfType = 0x4D42 };
    header.bfOffBits = DWORD(sizeof header + sizeof info + colors * 4);
    header.bfSize = DWORD(header.bfOffBits + row * height);

    std::string file(reinterpret_cast<const char*>(&header), sizeof header);
    file.append(reinterpret_cast<const char*>(&info), sizeof info);
    const char blueGreenRed[] = { char(GetBValue(color)), char(GetGValue(color)), char(GetRValue(color)), 0 };
    if (colors)
        file.append(blueGreenRed, 4);
    std::string pixels;
    for (int x = 0; x < width && !colors; x++)
        pixels.append(blueGreenRed, 3);
    pixels.resize(row);
    for (int y = 0; y < height; y++)
        file += pixels;
    return file;
}

class PanelTest : public testing::Test {
protected:
    PanelTest()
    {
        Layer::AnswerBoxes(IDOK);
        Layer::TakeShownBoxes();
        panelSettings = {};
        panelSettings.folder = folder;
        panelSettings.screenWidth = 1280;
        panelSettings.screenHeight = 1024;
        IBISsetScreenSize(1280, 1024);
    }

    ~PanelTest() override { IBISdestroyPanel(panelSystem.root); }

    void Write(const std::string& name, std::string_view content)
    {
        ASSERT_TRUE(ReplaceWholeFile(folder + "/" + name, content));
    }

    // The records of one file, which becomes the root panel.
    VARE_PANEL* Load(const std::string& records)
    {
        IBISdestroyPanel(panelSystem.root);
        Write("top.ibs", "@QXVIBISv1.0\n" + records);
        VARE_PANEL* panel = IBISload("top.ibs", nullptr);
        if (panel)
            IBISprepareTree();
        return panel;
    }

    // What the message boxes since the last call said, one a line.
    static std::string Messages()
    {
        std::string texts;
        for (const Layer::ShownBox& box : Layer::TakeShownBoxes())
            texts += box.text + "\n";
        return texts;
    }

    TemporaryFolder folder;
};
