// What the dialogs of trigger, monitor and set variables share: the event's components, and those on offer.
#pragma once

#include "kest/lessons/engine/eventdialog.h"

class ComponentListDialog : public EventDialog {
public:
    enum Id { componentList = 102, offerList, addButton, changeButton, deleteButton };

protected:
    using Components = std::vector<YLPE_TrigComp>;

    // The function finds the components in the dialog's copy of the event.
    ComponentListDialog(HWND window, YLPE_Event& event, Components& (*componentsOf)(YLPE_Event&));

    virtual void Add() = 0; // "<< Add new"
    void Update() override;

    bool Append(YLPE_TrigComp component); // when its own dialog is confirmed
    static YLPE_TrigComp ComponentOf(int32_t variable); // with the value that it has now

    Components& components;
    bool isSetting = false; // a component gives its variable a value, and compares nothing

private:
    bool EditComponent(YLPE_TrigComp& component);
    void Change();
    void Delete();
};

extern const DLGPROC YLPE_TrigCompDlgProc; // of "LPE_TrigParamDlg", on one component
