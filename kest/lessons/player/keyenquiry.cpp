#include "kest/lessons/player/keyenquiry.h"

#include "kest/blocks/ibs.h"
#include "kest/lessons/engine/windowtools.h"
#include "kest/main/core/shareddata.h"

#include <utility>

void KeyEnquiry::Serve(LessonInterface& requests)
{
    HWND answered = nullptr;
    {
        Mailbox mail;
        if (asked && SharedData.GIBS->hotspotsPublished) {
            mail->panelKeys.clear();
            for (const HotspotRow& key : SharedData.GIBS->hotspots)
                mail->panelKeys.push_back({ asked->panel, key.name, key.locked });
            answered = std::exchange(asked, {})->asker;
        }
        if (mail->keysQuestion)
            asked = std::exchange(mail->keysQuestion, {});
    }
    if (answered)
        PostMessageA(answered, refreshMessage, 0, 0);
    if (!asked)
        return;
    requests.publishHotspots = true;
    requests.panelName = asked->panel;
}
