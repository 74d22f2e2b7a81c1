#include "kest/main/core/shareddata.h"

#include "kest/blocks/app.h"
#include "kest/blocks/ibs.h"
#include "kest/blocks/ios.h"
#include "kest/blocks/layout.h"
#include "kest/blocks/lpn.h"
#include "kest/blocks/ndb.h"
#include "kest/blocks/saero.h"
#include "kest/blocks/screenselector.h"
#include "kest/blocks/senv.h"
#include "kest/blocks/shwcontrol.h"
#include "kest/blocks/shwmfd.h"
#include "kest/blocks/shwpfd.h"
#include "kest/blocks/slfi.h"
#include "kest/blocks/snap.h"
#include "kest/blocks/snvadc.h"
#include "kest/blocks/snvahrs.h"
#include "kest/blocks/snvpitot.h"
#include "kest/blocks/snvvhf.h"
#include "kest/blocks/sxmradio.h"
#include "kest/main/core/crtx.h"

template <typename Block> static Block idle;

// A forgotten entry is an error here.
#pragma GCC diagnostic error "-Wmissing-field-initializers"
SharedDataTable SharedData = {
    &CRtx::initRunning,
    &idle<AppInterface>,
    &idle<LessonInterface>,
    &idle<CIBSInterface>,
    &idle<ScreenSelectorInterface>,
    &idle<LayoutEditorInterface>,
    &idle<SnapInterface>,
    &idle<IOSInterface>,
    &idle<NdbInterface>,
    &idle<SlfiInterface>,
    &idle<AeroOutput>,
    &idle<EnvOutput>,
    &idle<PitotBlock>,
    &idle<AdcBlock>,
    &idle<AhrsBlock>,
    &idle<VhfBlock>,
    &idle<XmRadioBlock>,
    &idle<ControlHeadBlock>,
    &idle<PfdLinkBlock>,
    &idle<MfdLinkBlock>,
};
