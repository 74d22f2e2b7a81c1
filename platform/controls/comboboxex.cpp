// A combo box whose items have images and indents.
#include <algorithm>
#include <commctrl.h>

#include "platform/controls/combobox.h"
#include "platform/controls/imagelist.h"
#include "platform/user/classes.h"

namespace Layer {

// Text and data are kept by the list, as those of any combo box: so all plain messages work.
class ComboBoxEx : public ComboBox {
public:
    using ComboBox::ComboBox;

    std::optional<LRESULT> Handle(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        auto* item = reinterpret_cast<COMBOBOXEXITEMA*>(lParam);
        switch (message) {
        case WM_NCCREATE:
            isDrawnByParent = Style() & (CBS_OWNERDRAWFIXED | CBS_OWNERDRAWVARIABLE);
            SetStyle(CBS_OWNERDRAWFIXED | CBS_OWNERDRAWVARIABLE | CBS_HASSTRINGS | WS_VSCROLL,
                CBS_OWNERDRAWFIXED | CBS_HASSTRINGS | WS_VSCROLL);
            break;
        case WM_MEASUREITEM:
            return TRUE; // font and images decide the height
        case CBEM_INSERTITEM:
            return item ? Insert(*item) : -1;
        case CBEM_GETITEM:
            return item && Get(*item);
        case CBEM_SETITEM:
            return item && Set(*item);
        case CBEM_GETIMAGELIST:
            return reinterpret_cast<LRESULT>(images);
        case CBEM_SETIMAGELIST: {
            const HIMAGELIST before = std::exchange(images, reinterpret_cast<HIMAGELIST>(lParam));
            FontChanged();
            return reinterpret_cast<LRESULT>(before);
        }
        }
        const auto answer = ComboBox::Handle(message, wParam, lParam);
        if (message == WM_CREATE)
            FontChanged();
        if (answer && *answer >= 0)
            FollowList(message, int(wParam), int(*answer));
        return answer;
    }

    void FontChanged() override
    {
        if (!font)
            font = static_cast<HFONT>(GetStockObject(DEFAULT_GUI_FONT));
        ComboBox::FontChanged();
        const int height = std::max<int>(TextSize("X").cy + 2, ImageSize(images).cy);
        Send(CB_SETITEMHEIGHT, 0, height);
        if ((Style() & CBS_DROPDOWNLIST) == CBS_DROPDOWNLIST)
            Send(CB_SETITEMHEIGHT, -1, height);
    }

private:
    struct Look {
        int image = -1, selectedImage = -1, indent = 0;
    };

    LRESULT Send(UINT message, INT_PTR wParam = 0, LPARAM lParam = 0) const
    {
        return SendMessageA(window, message, WPARAM(wParam), lParam);
    }

    Look* LookOf(INT_PTR index)
    {
        return index >= 0 && index < INT_PTR(looks.size()) ? &looks[size_t(index)] : nullptr;
    }

    void FollowList(UINT message, int index, int answer)
    {
        if ((message == CB_ADDSTRING || message == CB_INSERTSTRING) && answer <= int(looks.size()))
            looks.emplace(looks.begin() + answer);
        else if (message == CB_DELETESTRING && LookOf(index))
            looks.erase(looks.begin() + index);
        else if (message == CB_RESETCONTENT || message == CB_DIR)
            looks.resize(size_t(Send(CB_GETCOUNT)));
    }

    INT_PTR Insert(COMBOBOXEXITEMA item)
    {
        const char* text = item.mask & CBEIF_TEXT && item.pszText ? item.pszText : "";
        item.iItem = Send(CB_INSERTSTRING, item.iItem, reinterpret_cast<LPARAM>(text));
        item.mask &= ~UINT(CBEIF_TEXT);
        return Set(item) ? item.iItem : -1;
    }

    // Item -1 is the selected one.
    bool Get(COMBOBOXEXITEMA& item)
    {
        const INT_PTR index = item.iItem == -1 ? Send(CB_GETCURSEL) : item.iItem;
        const Look* look = LookOf(index);
        if (!look)
            return false;
        if (item.mask & CBEIF_TEXT)
            CopyText(TextOfItem(int(index)), item.pszText, item.cchTextMax);
        if (item.mask & CBEIF_IMAGE)
            item.iImage = look->image;
        if (item.mask & CBEIF_SELECTEDIMAGE)
            item.iSelectedImage = look->selectedImage;
        if (item.mask & CBEIF_INDENT)
            item.iIndent = look->indent;
        if (item.mask & CBEIF_LPARAM)
            item.lParam = Send(CB_GETITEMDATA, index);
        return true;
    }

    bool Set(const COMBOBOXEXITEMA& item)
    {
        if (LookOf(item.iItem) && item.mask & CBEIF_TEXT)
            Rename(item.iItem, item.pszText ? item.pszText : "");
        Look* look = LookOf(item.iItem);
        if (!look)
            return false;
        if (item.mask & CBEIF_IMAGE)
            look->image = item.iImage;
        if (item.mask & CBEIF_SELECTEDIMAGE)
            look->selectedImage = item.iSelectedImage;
        if (item.mask & CBEIF_INDENT)
            look->indent = std::clamp(item.iIndent, 0, 1000);
        if (item.mask & CBEIF_LPARAM)
            Send(CB_SETITEMDATA, item.iItem, item.lParam);
        RedrawWindow(window, nullptr, nullptr, RDW_INVALIDATE | RDW_ALLCHILDREN);
        return true;
    }

    // A list's texts can't be changed: another item takes the old one's place.
    void Rename(INT_PTR index, const char* text)
    {
        const Look look = *LookOf(index);
        const LRESULT data = Send(CB_GETITEMDATA, index), selected = Send(CB_GETCURSEL);
        Send(CB_DELETESTRING, index);
        if (Look* renamed = LookOf(Send(CB_INSERTSTRING, index, reinterpret_cast<LPARAM>(text))))
            *renamed = look;
        Send(CB_SETITEMDATA, index, data);
        if (selected == index)
            Send(CB_SETCURSEL, selected);
    }

    LRESULT DrawItem(DRAWITEMSTRUCT& item) override
    {
        constexpr int indentWidth = 10, margin = 2;
        const Look* look = LookOf(int(item.itemID));
        if (isDrawnByParent || !look)
            return isDrawnByParent ? ComboBox::DrawItem(item) : TRUE;
        const bool isField = item.itemState & ODS_COMBOBOXEDIT, isLit = item.itemState & ODS_SELECTED;
        const bool isChosen = (isField || isLit) && look->selectedImage >= 0;
        const SIZE image = ImageSize(images);
        RECT label = item.rcItem;
        label.left += margin + (isField ? 0 : look->indent * indentWidth);
        ImageList_Draw(images, isChosen ? look->selectedImage : look->image, item.hDC, label.left,
            (label.top + label.bottom - image.cy) / 2, ILD_TRANSPARENT);

        const std::string text = TextOfItem(int(item.itemID));
        label.left += images ? image.cx + margin : 0;
        label.right = std::min<int>(label.right, label.left + TextSize(text).cx + 2 * margin);
        if (isLit)
            FillRect(item.hDC, &label, GetSysColorBrush(COLOR_HIGHLIGHT));
        const int ink = !IsWindowEnabled(window) ? COLOR_GRAYTEXT
            : isLit                              ? COLOR_HIGHLIGHTTEXT
                                                 : COLOR_WINDOWTEXT;
        SetTextColor(item.hDC, GetSysColor(ink));
        SetBkMode(item.hDC, TRANSPARENT);
        label.left += margin;
        return DrawTextA(item.hDC, text.data(), int(text.size()), &label,
            DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
    }

    std::vector<Look> looks; // one for each item of the list
    HIMAGELIST images = nullptr; // the caller's
    bool isDrawnByParent = false;
};

static const SystemClass comboBoxEx(
    WC_COMBOBOXEXA, ControlProcedure<ComboBoxEx>, CS_DBLCLKS | CS_HREDRAW | CS_VREDRAW, controlBytes);

}
