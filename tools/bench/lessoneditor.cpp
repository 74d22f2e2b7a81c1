#include "kest/lessons/editor/editor.h"
#include "kest/lessons/engine/engine.h"
#include "kest/lessons/files/lessonfile.h"
#include "kest/main/core/simsettings.h"
#include "tests/temporaryfolder.h"
#include "tools/bench/bench.h"

#include <layertest.h>
#include <utility>

// 2,000 events of all kinds in turn.
static YLPE_Lesson LongLesson()
{
    YLPE_Lesson lesson;
    size_t turn = 0;
    for (int number = 1; number <= 40; number++) {
        YLPE_Segment& segment = lesson.segments.emplace_back();
        segment.name = "Segment" + std::to_string(number);
        while (segment.events.size() < 50) {
            if (const EventKind& kind = *EventKinds()[turn++ % EventKinds().size()]; !kind.children)
                segment.events.push_back(MakeEvent(kind));
        }
    }
    LinkLesson(lesson);
    return lesson;
}

static void Command(HWND window, int command)
{
    PostMessageA(window, WM_COMMAND, command, 0);
    Layer::WaitUntilIdle();
}

static Bench::Area lessonEditor("Lesson editor", [] {
    const TemporaryFolder folder;
    const std::string programBefore = std::exchange(SimSettings.PATH_EXE, PROGRAM_FOLDER);
    const std::string temporaryBefore = std::exchange(SimSettings.PATH_TMP, folder);
    sharedEngine.instance = GetModuleHandleA(nullptr);

    YLPE_Lesson lesson = LongLesson();
    for (const std::string extension : { ".lpn", ".xlp" }) {
        const std::string file = folder + "/long" + extension;
        Bench::Measure(("save 2,000 events, " + extension).c_str(), [&] { YLPE_LessonSave(file, lesson); });
        Bench::Measure(("load 2,000 events, " + extension).c_str(), [&] { YLPE_LessonLoad(file, lesson); });
    }

    auto open = [] {
        OpenLessonEditor();
        Layer::WaitUntilIdle();
    };
    Bench::Measure("F3 to a painted editor, and close it", [&] {
        open();
        CloseLessonEditor();
    });

    constexpr int fileName = 1152;
    open();
    const HWND editor = FindWindowA("LPE_Editor", nullptr);
    Layer::AnswerBoxes(0); // shows the file dialog, which would otherwise be answered at once
    Command(editor, fileOpen);
    Layer::AnswerBoxes(IDOK);
    const HWND browser = FindWindowA(nullptr, "Open");
    SetDlgItemTextA(browser, fileName, (folder + "/long.lpn").c_str());
    Command(browser, IDOK);
    Bench::Measure("a change among 2,000 events, painted", [&, command = moveUp]() mutable {
        Command(editor, command = command == moveUp ? moveDown : moveUp);
    });
    Command(editor, fileSave);
    CloseLessonEditor();

    SimSettings.PATH_EXE = programBefore;
    SimSettings.PATH_TMP = temporaryBefore;
});
