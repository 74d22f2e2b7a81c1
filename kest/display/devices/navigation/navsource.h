// What feeds a pointer of the HSI. A source keeps only its selected course; every other answer comes from its
// block at the moment of the call.
#pragma once

#include "kest/display/blocks/hsi.h"

class TextBlock;

class NavSource {
public:
    virtual ~NavSource() = default;
    NavSource(const NavSource&) = delete;

    // These throw as the clients do.
    virtual double GetBearing() const = 0;
    virtual double GetCourse() const = 0; // as the receiver reports it
    virtual bool IsTo() const = 0;
    virtual bool IsFrom() const = 0;
    virtual void SyncCrs() = 0; // to the bearing

    // These never do. A deviation of 1 is the outermost dot; its status says whether it may be shown.
    virtual double GetHorizontalDev() const = 0;
    virtual uint8_t GetHorizontalDevPercentValid() const = 0;
    virtual double GetVerticalDev() const = 0;
    virtual uint8_t GetVerticalDevPercentValid() const = 0;
    virtual NavDevKind GetDevSource() const = 0;
    virtual uint8_t GetDevSourceStatus() const = 0;
    virtual NavDevKind GetVertDevSource() const = 0;
    virtual uint8_t GetVertDevSourceStatus() const = 0;

    virtual bool IsNone() const { return false; }
    virtual bool IsInstalled() const = 0;
    virtual bool IsLocalizer() const { return false; }

    virtual bool CanSetCrs() const = 0;
    virtual bool CanSyncCrs() const = 0;
    virtual void RevertCrs() = 0; // to the receiver's course, if it reports one
    void SetCrs(float course); // as it is given, unless it is no finite number
    void AdjustCrs(int degrees); // ends on a whole degree from 1 to 360

    float GetSelectedCourse() const { return selectedCourse; }
    NavSourceIndex GetIndex() const { return index; }
    virtual TextBlock& GetTextBlock() = 0;
    void LayoutTextBlock();

protected:
    NavSource(NavSourceIndex index, float course)
        : selectedCourse(course)
        , index(index)
    {
    }

    float selectedCourse;

private:
    const NavSourceIndex index;
};
