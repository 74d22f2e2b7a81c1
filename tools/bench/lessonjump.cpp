#include "kest/blocks/app.h"
#include "kest/lessons/events/flow/pause.h"
#include "kest/lessons/events/show/text.h"
#include "kest/lessons/files/lessonfile.h"
#include "kest/lessons/player/clpn.h"
#include "kest/main/core/shareddata.h"
#include "kest/main/core/simsettings.h"
#include "tests/temporaryfolder.h"
#include "tools/bench/bench.h"

#include <utility>

// The lesson player alone. Each jump loads its lesson anew, because the return has freed it.
static Bench::Area lessonJump("Lesson jumps", [] {
    const TemporaryFolder folder;
    const SharedDataTable tableBefore = SharedData;
    const std::string programBefore = std::exchange(SimSettings.PATH_EXE, PROGRAM_FOLDER);
    AppInterface app;
    SharedData.GAPP = &app;
    CRtx executive;
    CLPN player("CLPN@bench");
    auto frame = [&] { player.Run(RtxMode::Step, 0.1); };

    const YLPE_Event wait = { .kind = &pauseKind, .data = YLPE_PauseEvData { .value = -1 } };
    YLPE_Lesson caller = { .segments = { { .events = { wait } } } };
    YLPE_Lesson target = { .segments = { { .name = "far" } } };
    target.segments[0].events.assign(
        500, { .kind = &textKind, .data = YLPE_TextEvData { .text = "A line of the usual length, or so." } });
    YLPE_LessonSave(folder + "/caller.lpn", caller);
    Mailbox()->play = PlayOrder { folder + "/caller.lpn" };
    frame();
    frame();

    for (const std::string extension : { ".lpn", ".xlp" }) {
        const std::string file = folder + "/target" + extension;
        YLPE_LessonSave(file, target);
        Bench::Measure(("into 500 events and back, " + extension).c_str(), [&] {
            engine.player->Jump({ .fileName = file, .segmentId = "far", .isReturn = true });
            frame();
            engine.player->Return();
            frame();
        });
    }
    player.Run(RtxMode::Shutdown, 0.1);
    SimSettings.PATH_EXE = programBefore;
    SharedData = tableBefore;
});
