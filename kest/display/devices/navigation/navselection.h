// The three selections of the HSI: the course pointer, a bearing pointer, and a bearing that is only told in
// words. Each steps through a list of sources.
#pragma once

#include "kest/display/devices/navigation/navsources.h"
#include "kest/display/devices/navigation/navstyles.h"

#include <initializer_list>

void UpdateAdfFitted(); // from the setup, before the lists are built

class NavSelection : public Widget {
public:
    void Layout() override { }
    void Draw() override;
    void DrawTextBlock() const;

    NavSource& GetActiveSource() const { return *active; }

    virtual void BuildList() = 0; // for the setup's model; the active source stays, if it is still there
    virtual void Next(); // to the next source that is installed
    virtual void Select(NavSource& source) { active = &source; }
    void SelectByIndex(int index); // if the list has it

    virtual bool IsHidden() const { return false; }
    int GetTextRow() const { return textRow; }

protected:
    NavSelection(const NavStyle& style, NavSource& first, int textRow, Color colour)
        : style(style)
        , active(&first)
        , textRow(textRow)
        , colour(colour)
    {
    }

    void SetList(std::initializer_list<NavSource*> sources, size_t firstPosition);
    void Append(NavSource& source) { list[length++] = &source; }
    void BuildBearingList();
    void LeaveRemovedSource();
    virtual bool Skips(const NavSource&) const { return false; }

    void SetColours() const;
    void TurnToSource() const;
    void DrawSource() const;
    virtual void DrawScale() const { }

    const NavStyle& style;

private:
    NavSource* active;
    std::array<NavSource*, 8> list {};
    size_t length = 0, position = 0;
    const int textRow;
    const Color colour;
};

class CdiNavSelection : public NavSelection {
public:
    CdiNavSelection();

    void BuildList() override;
    void Next() override;
    void Select(NavSource& source) override;

    void AdjustCrs(int degrees);
    void SyncCrs(); // throws when the source has no bearing

    // Once a cycle: takes the receiver's course, and changes between GPS and VLOC when the navigator asks for
    // it. It holds off for a while after every change.
    void FollowNavigator();
    void StartHold();

private:
    bool Skips(const NavSource& source) const override;
    void DrawScale() const override;

    int hold = 0; // cycles
};

class Brg1NavSelection : public NavSelection {
public:
    Brg1NavSelection();
    void BuildList() override;
};

class Brg2NavSelection : public NavSelection {
public:
    Brg2NavSelection();
    void BuildList() override;
    bool IsHidden() const override { return true; }
};

extern CdiNavSelection cdiNavSelection;
extern Brg1NavSelection brg1NavSelection;
extern Brg2NavSelection brg2NavSelection;
