// Fields in which texts are typed, of one line or of many.
#pragma once

#include "platform/controls/control.h"
#include "platform/controls/editlines.h"
#include "platform/controls/edittext.h"

namespace Layer {

class Edit : public Control {
public:
    using Control::Control;

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override;
    void FontChanged() override;
    void Paint(HDC dc) override;

private:
    std::optional<LRESULT> HandleWindow(UINT message, WPARAM wParam, LPARAM lParam);
    std::optional<LRESULT> HandleOwn(UINT message, WPARAM wParam, LPARAM lParam);
    std::optional<LRESULT> HandleLines(UINT message, WPARAM wParam, LPARAM lParam);

    // The user
    std::optional<LRESULT> HandleKey(UINT message, int key);
    std::optional<size_t> TargetOf(int key, bool hasControl) const;
    size_t InLine(size_t line) const;
    std::optional<LRESULT> HandleMouse(UINT message, WPARAM wParam, POINT point);
    void Type(char character);
    void Insert(std::string added, bool isTyped = false);
    void Replace(const std::string& added, bool isTyped = false);
    LRESULT Undo();
    void Copy(bool cuts);
    void Paste();
    void Changed();
    std::string Fitting(std::string added) const;
    std::string FirstLine(std::string added) const;
    LRESULT CopyText(char* buffer, size_t size) const;
    bool IsMultiLine() const { return Has(ES_MULTILINE); }
    std::string Shown(const std::string& content) const; // as stars, where it is secret
    std::string Shown(size_t start, size_t end) const { return Shown(text.Get().substr(start, end - start)); }

    // Where the text stands
    RECT Area() const;
    int VisibleLines() const { return std::max<int>((Area().bottom - Area().top) / lines.LineHeight(), 1); }
    void Lay();
    void UpdateScrollBar() const;
    void ScrollBy(int code, int position);
    void ScrollTo(int line);
    int LineLeft(const EditLine& line) const;
    POINT PointAt(size_t position) const;
    size_t PositionAt(POINT point) const;
    size_t PositionAt(POINT point, size_t number) const;
    void ShowCaretPosition();
    void PlaceCaret() const;
    void PaintLine(HDC dc, const EditLine& line, int y, const RECT& area) const;

    EditText text;
    EditLines lines;
    size_t limit = 32767, firstLine = 0;
    int shift = 0; // pixels that are scrolled out to the left
    int leftMargin = 0, rightMargin = 0;
    std::optional<RECT> given; // by EM_SETRECT
    char password = '*';
    bool isModified = false;
};

}
