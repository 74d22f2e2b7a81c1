// Shared by the events that change the cockpit itself: making a request once, and dialogs that list panels.
#pragma once

#include "kest/generic/include/text.h"
#include "kest/lessons/engine/eventdialog.h"
#include "kest/lessons/engine/mailbox.h"

// The toolbar's panel, by which the student leaves the lesson.
constexpr const char* toolbarName = "TIMTLB";

// An event's isDone: the request is made once, and has been carried out when the next event starts. In a test
// the event then stands until it is stopped. A request that can't be made yet answers false.
using CockpitRequest = bool (*)(YLPE_Event& event, LessonInterface& requests);
bool AskOnce(YLPE_Event& event, CockpitRequest ask);
template <CockpitRequest ask> bool AskedOnce(YLPE_Event& event) { return AskOnce(event, ask); }

std::string LineWith(const YLPE_Event& event, const std::string& what); // of the tree: "Panel[3] - PFD"

// A dialog whose test shows in the cockpit, and which may have a box with all panels.
template <typename Record> class CockpitDialog : public EventDialogOf<Record> {
protected:
    using EventDialogOf<Record>::EventDialogOf;

    void BindPanel(int box, std::string& name)
    {
        for (const PanelName& panel : panels)
            this->Send(box, CB_ADDSTRING, 0, panel.name.c_str());
        this->BindText(box, name, longestField);
    }

    const PanelName* Find(const std::string& name) const
    {
        for (const PanelName& panel : panels) {
            if (SameIgnoringCase(panel.name, name))
                return &panel;
        }
        return nullptr;
    }

    bool CheckPanel(const std::string& name) const // says so when there is none
    {
        if (!Find(name))
            YLPE_ErrorBox("There is no panel \"" + name + "\"");
        return Find(name);
    }

    void OnCommand(int id, int) override
    {
        if (id == EventDialog::testButton && engine.runningEvent)
            BringCockpitBeforeEditor();
    }

    const std::vector<PanelName> panels = Mailbox()->panels;
};
