#include <EGL/egl.h>
#include <GL/gl.h>
#include <cstdlib>
#include <dlfcn.h>
#include <thread>

#include "tests/platform/user/stage.h"

class OpenGl : public testing::Test {
protected:
    OpenGl()
    {
        Layer::StopClock();
        const HDC dc = GetDC(glass);
        context = wglCreateContext(dc);
        ReleaseDC(glass, dc);
    }
    ~OpenGl() override { wglDeleteContext(context); }

    BOOL Frame(HWND window, const std::function<void()>& draw)
    {
        const HDC dc = GetDC(window);
        wglMakeCurrent(dc, context);
        glClear(GL_COLOR_BUFFER_BIT);
        draw();
        const BOOL isSwapped = SwapBuffers(dc);
        wglMakeCurrent(nullptr, nullptr);
        ReleaseDC(window, dc);
        return isSwapped;
    }

    // The whole viewport.
    static void Cover()
    {
        glBegin(GL_TRIANGLES);
        glVertex2f(-1, -1);
        glVertex2f(3, -1);
        glVertex2f(-1, 3);
        glEnd();
    }

    static void CoverInRed()
    {
        glColor3f(1, 0, 0);
        Cover();
    }

    // The panel doesn't spare its children when it paints.
    const HWND panel = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 200, 200 });
    const HWND glass = Open(WS_CHILD | WS_VISIBLE, { 50, 50, 100, 100 }, panel, {}, blue);
    HGLRC context;
};

TEST_F(OpenGl, ThePictureOutlastsEveryRepaintAndFollowsItsWindow)
{
    Frame(glass, CoverInRed);
    ASSERT_EQ(Layer::PixelAt(100, 100), red);

    const HDC dc = GetDC(panel);
    PatBlt(dc, 0, 0, 200, 200, BLACKNESS);
    ReleaseDC(panel, dc);
    EXPECT_EQ(Layer::PixelAt(100, 100), red) << "not even for a moment";
    RedrawWindow(panel, nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN | RDW_UPDATENOW);
    EXPECT_EQ(Layer::PixelAt(100, 100), red);

    MoveWindow(glass, 0, 0, 100, 100, TRUE);
    Layer::WaitUntilIdle();
    EXPECT_EQ(Layer::PixelAt(0, 0), red);
    EXPECT_EQ(Layer::PixelAt(100, 100), white);

    ShowWindow(panel, SW_HIDE);
    ShowWindow(panel, SW_SHOW);
    Layer::WaitUntilIdle();
    EXPECT_EQ(Layer::PixelAt(99, 99), red);

    DestroyWindow(glass);
    Layer::WaitUntilIdle();
    EXPECT_EQ(Layer::PixelAt(0, 0), white);
}

TEST_F(OpenGl, WhatStandsAboveTheWindowIsNeverDrawnOver)
{
    const HWND above = Open(WS_CHILD | WS_VISIBLE, { 0, 0, 80, 80 }, panel, {}, green);
    BringWindowToTop(above);
    Layer::WaitUntilIdle();
    Frame(glass, CoverInRed);
    EXPECT_EQ(Layer::PixelAt(79, 79), green);
    EXPECT_EQ(Layer::PixelAt(80, 80), red);

    ShowWindow(above, SW_HIDE);
    Layer::WaitUntilIdle();
    EXPECT_EQ(Layer::PixelAt(79, 79), red) << "without another swap";
}

TEST_F(OpenGl, TheContextTakesItsTexturesToOtherThreadsAndWindows)
{
    Frame(glass, [] {
        const GLubyte texel[] = { 0, 255, 0, 255 };
        GLuint name = 0;
        glGenTextures(1, &name);
        glBindTexture(GL_TEXTURE_2D, name);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, 1, 1, 0, GL_RGBA, GL_UNSIGNED_BYTE, texel);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        glEnable(GL_TEXTURE_2D);
        Cover();
    });
    EXPECT_EQ(Layer::PixelAt(100, 100), green);

    DestroyWindow(glass);
    EXPECT_FALSE(Frame(glass, Cover));
    const HWND wider = Open(WS_CHILD | WS_VISIBLE, { 0, 0, 200, 100 }, panel);
    std::thread([&] {
        Frame(wider, [] {
            glViewport(0, 0, 198, 90);
            Cover();
        });
        EXPECT_EQ(Layer::PixelAt(197, 10), green);
    }).join();
    EXPECT_EQ(Layer::PixelAt(198, 50), RGB(0, 0, 0));
    EXPECT_EQ(Layer::PixelAt(100, 9), RGB(0, 0, 0)) << "a viewport counts from below";
}

TEST_F(OpenGl, AContextIsCurrentOnOneThread)
{
    Frame(glass, [&] {
        std::thread([&] {
            const HDC dc = GetDC(glass);
            EXPECT_FALSE(wglMakeCurrent(dc, context));
            EXPECT_FALSE(wglDeleteContext(context));
            ReleaseDC(glass, dc);
        }).join();
    });
}

TEST_F(OpenGl, AnUnchangedListIsDrawnAgainForANewSize)
{
    Frame(glass, CoverInRed);
    ASSERT_EQ(Layer::PixelAt(60, 60), red);
    MoveWindow(glass, 50, 50, 100, 140, TRUE);
    Frame(glass, CoverInRed);
    EXPECT_EQ(Layer::PixelAt(60, 60), RGB(0, 0, 0));
    EXPECT_EQ(Layer::PixelAt(60, 189), red);
}

// It would be freed when the thread ends, and again when the program ends meanwhile.
TEST_F(OpenGl, NothingOfItStaysWithAThreadThatHasDrawn)
{
    Frame(glass, CoverInRed);
    ASSERT_EQ(Layer::PixelAt(100, 100), red);
    const auto chosenApi = reinterpret_cast<decltype(&eglQueryAPI)>(
        dlsym(dlopen("libEGL.so.1", RTLD_NOW | RTLD_NOLOAD), "eglQueryAPI"));
    EXPECT_EQ(chosenApi(), EGLenum(EGL_OPENGL_ES_API)) << "as on a thread that never drew";
}

TEST(OpenGlDeathTest, WhereItIsMissingTheWindowAndOneLineOfTheLogSaySo)
{
    // In a process of its own, which hasn't loaded it yet.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    auto startWithoutDrivers = [] {
        setenv("__EGL_VENDOR_LIBRARY_FILENAMES", "/nowhere.json", true);
        int lines = 0, lit = 0;
        Layer::HearDebugOutput([&](const std::string& line) { lines += line.find("libegl1") != line.npos; });
        const HWND window = Open(WS_POPUP | WS_VISIBLE, { 0, 0, 300, 200 });
        const HDC dc = GetDC(window);
        wglMakeCurrent(dc, wglCreateContext(dc));
        for (const int width : { 300, 310 }) {
            MoveWindow(window, 0, 0, width, 200, TRUE);
            SwapBuffers(dc);
            for (int x = 0; x < width; x++)
                lit += Layer::PixelAt(x, 88) != RGB(0, 0, 0);
        }
        _Exit(lines == 1 && lit > 40 && lit < 400 ? 0 : 1);
    };
    EXPECT_EXIT(startWithoutDrivers(), testing::ExitedWithCode(0), "");
}
