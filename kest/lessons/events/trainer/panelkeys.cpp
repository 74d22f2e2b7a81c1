#include "kest/lessons/events/trainer/panelkeys.h"

#include "kest/lessons/events/trainer/cockpit.h"
#include "kest/main/windows/vare/core/tree.h"

using PanelKeys = YLPE_PanelKeysEvData;

static void ListFields(LessonFields& fields, PanelKeys& record)
{
    constexpr size_t mostKeys = 10'000;
    fields.About("the Panel Keys event structure");
    fields.Text("NAME", record.panel);
    fields.List("NUMBEROF", "KEYS/KEY", record.keys, mostKeys, [&](PanelKeys::Key& key) {
        fields.Text("NAME", key.name);
        fields.Flag("IS_LOCKED", key.isLocked);
    });
}

namespace {

// The player finds out which keys the panel has, and which are locked, and then has the dialog refreshed.
class PanelKeysDialog : public CockpitDialog<PanelKeys> {
public:
    PanelKeysDialog(HWND window, YLPE_Event& event)
        : CockpitDialog(window, event)
    {
        BindPanel(panelBox, record.panel);
        BindButton(lockButton, [this] { Add(true); });
        BindButton(unlockButton, [this] { Add(false); });
        BindButton(deleteButton, [this] { Delete(); });
    }
    ~PanelKeysDialog() override { Mailbox()->keysQuestion.reset(); }

private:
    enum Id { panelBox = 102, presentList, eventList, lockButton, unlockButton, deleteButton };

    void Update() override
    {
        if (record.panel != askedPanel) {
            askedPanel = record.panel;
            Mailbox()->keysQuestion = KeysQuestion { askedPanel, dialog };
        }
        present = Mailbox()->panelKeys;
        std::erase_if(present, [&](const auto& key) { return !SameIgnoringCase(key.panel, askedPanel); });
        Send(presentList, LB_RESETCONTENT);
        for (const LessonHotspot& key : present)
            Send(presentList, LB_ADDSTRING, 0, (key.hotspot + (key.set ? "  (locked)" : "")).c_str());
        Send(eventList, LB_RESETCONTENT);
        for (const PanelKeys::Key& key : record.keys)
            Send(eventList, LB_ADDSTRING, 0, ((key.isLocked ? "lock " : "unlock ") + key.name).c_str());
    }

    bool IsSelected(int list, size_t line) const { return Send(list, LB_GETSEL, line) > 0; }

    void Add(bool isLocked)
    {
        for (size_t line = 0; line < present.size(); line++) {
            const std::string& name = present[line].hotspot;
            if (!IsSelected(presentList, line))
                continue;
            std::erase_if(record.keys, [&](const auto& key) { return SameIgnoringCase(key.name, name); });
            record.keys.push_back({ name, isLocked });
        }
    }

    void Delete()
    {
        for (size_t line = record.keys.size(); line-- > 0;) {
            if (IsSelected(eventList, line))
                record.keys.erase(record.keys.begin() + line);
        }
    }

    bool Validate() override { return CheckPanel(record.panel); }

    std::string askedPanel;
    std::vector<LessonHotspot> present;
};

}

static bool Start(YLPE_Event& event)
{
    event.state.DropOwn();
    return IBISfindPanel(panelSystem.root, event.As<PanelKeys>().panel);
}

// The instructor station locks its own keys by lockedHotspots. TBEXIT, by which the student leaves the
// lesson, is never locked.
static bool Request(YLPE_Event& event, LessonInterface& requests)
{
    const auto& record = event.As<PanelKeys>();
    requests.pressHotspots = true;
    requests.hotspotsToPress.clear();
    for (const PanelKeys::Key& key : record.keys) {
        if (!key.isLocked || !SameIgnoringCase(key.name, "TBEXIT"))
            requests.hotspotsToPress.push_back({ record.panel, key.name, key.isLocked });
    }
    requests.lockedHotspots = requests.hotspotsToPress;
    return true;
}

const EventKind panelKeysKind = {
    .code = YLPE_EventKind::panelKeys,
    .name = "Panel Keys",
    .element = "EVENT.PANELKEYS",
    .record = recordOf<PanelKeys>,
    .dialog = { "LPE_InsertPanelKeysDlg", LessonDialog::Procedure<PanelKeysDialog> },
    .line = [](const YLPE_Event& event) { return LineWith(event, event.As<PanelKeys>().panel); },
    .start = Start,
    .isTestedByPlayer = true,
    .isDone = AskedOnce<Request>,
    .isRemovable = false,
};
