// The layout editor: a module, and the tool window that it opens on F11. The panels stay in the main window,
// where the panel system lets the user move them; the editor follows them and asks for changes in its block.
#pragma once

#include "kest/blocks/layout.h"
#include "kest/layout/editor/following.h"
#include "kest/layout/editor/inputs.h"
#include "kest/layout/editor/panelproperties.h"
#include "kest/layout/editor/transfer.h"
#include "kest/main/core/crtx.h"
#include "kest/main/windows/vare/files/config.h"

#include <commctrl.h>
#include <deque>

class LayoutDropTarget;

int ComparePanelWidth(const VARE_LAYOUTPANEL& a, const VARE_LAYOUTPANEL& b); // -1 when the first is wider

class CLAYOUT : public CRtx {
public:
    using CRtx::CRtx;

    void PreRun() override { ReadSettings(); }
    bool Run(RtxMode mode, double dt) override;

    bool DropPanelAt(PanelTransferRecord record); // at a point of the screen

    LayoutEditorInterface published;

private:
    LayoutEditorSettings settings;
    LayoutEditorInputs input; // of this frame
    struct Requests { // frames for which each is still published; showLayout only in the last one
        int loadConfigCountdown = 0, showLayoutCountdown = 0, placePanelCountdown = 0,
            removePanelCountdown = 0, hideAllCountdown = 0, openedCountdown = 0, restoreCountdown = 0,
            savedCountdown = 0;
    } requests;

    // What is edited
    VARE_CONFIG* const config = &layoutEditorConfig;
    std::string backupFile;
    size_t storedContent = 0; // a hash of its file, as it was opened or saved here
    bool isOpen = false, fileLoaded = false; // there is a configuration to edit
    bool isUntitled = false; // it has only the working copy's name
    bool modified = false, hasUnkeptChanges = false; // not even in the file for unsaved changes
    VARE_LAYOUT copyBuffer, undoBuffer, redoBuffer; // empty without a name
    std::vector<VARE_PANEL*> hiddenPanels;
    FollowedPanel followed;

    // The window
    HWND window = nullptr, mainToolBar = nullptr, layoutToolBar = nullptr, layoutCombo = nullptr,
         rebar = nullptr, thumbList = nullptr, statusBar = nullptr;
    bool windowOpen = false, expanded = false, showPanelCoords = false;
    bool letsGoOfPanel = false; // for one frame no panel is edited, so that none stays selected
    std::deque<PanelTransferRecord> thumbnails; // the list's items point at them
    HIMAGELIST imageList = nullptr;
    HBITMAP rebarBackground = nullptr;
    UINT clipFormat = 0;
    LayoutDropTarget* dropTarget = nullptr; // while it is registered

    // The dialogs that are open. The file of each has what it works on, and its numbers in editor.res.
    HWND panelPropsDialog = nullptr, layoutPropsDialog = nullptr, managerDialog = nullptr,
         insertDialog = nullptr;
    PanelProperties panelProps;

    static constexpr int requestFrames = 1;
    static constexpr auto caption = "Layout Editor", workingCopy = "$layout$.tmp";
    static constexpr UINT_PTR statusTimer = 100, previewTimer = 1001;

    // Callbacks are plain functions: they reach the one editor through this.
    static inline CLAYOUT* only = nullptr;
    template <auto member> static LRESULT Bound(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
    {
        return (only->*member)(window, message, wParam, lParam);
    }

    // clayout.cpp: the frame
    void ReadSettings();
    void Init();
    void Shutdown();
    void Step();
    void AnswerClicks();
    void PublishRequests();
    void RequestLoad(const std::string& file);
    void RequestLayout(const std::string& name, int framesLater = 0);
    void ForgetHiddenPanels();
    void SetModified(bool flag);
    bool IsModified() const { return modified; }

    // following.cpp
    void Expect(const VARE_LAYOUTPANEL& row); // its panel will stand where the row says
    void FollowSelectedPanel();
    bool FollowPlace(VARE_LAYOUTPANEL& row);
    void FollowView(VARE_LAYOUTPANEL& row);

    // window.cpp
    bool OpenWindow();
    void ReturnForToolbar(const std::string& selected);
    LRESULT WindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam);
    void OnCreate(HWND window);
    void OnSize(WPARAM wParam, LPARAM lParam);
    void OnNotify(NMHDR& header);
    void OnCommand(int command);
    bool OnClose();
    void OnDestroy();
    void ShowThumbnails(bool show);
    void SetEditable(bool on);
    bool IsEditable() const { return isOpen; }
    void SetUntitled(bool on) { isUntitled = on; }
    bool IsUntitled() const { return isUntitled; }
    void SetShowPanelCoords(bool on) { showPanelCoords = on; }
    bool ShowsPanelCoords() const { return showPanelCoords; }

    // modal.cpp
    int Ask(HWND owner, const std::string& text, UINT type, const char* title = caption);
    void ShowSystemError();
    INT_PTR RunDialog(int number, HWND owner, DLGPROC procedure, const void* parameter = nullptr);
    void CentreDialog(HWND dialog) const;
    void RunFrame() const;
    bool HasOpenDialog() const;

    // bars.cpp
    HWND CreateToolBars();
    void CreateLayoutCombo();
    LRESULT ComboProc(HWND combo, UINT message, WPARAM wParam, LPARAM lParam);
    void ListLayouts();
    int LayoutButtonsWidth() const;
    HWND CreateRebar();
    void SizeRebar();
    HWND CreateStatusBar();
    void SetStatusParts();
    void SetStatusText(const char* text, int part = 0, int flags = 0);
    void ShowCursorPosition();

    // menus.cpp
    void OnTimer(UINT_PTR id);
    void EnableButtons(std::initializer_list<int> commands, bool enable);
    void UpdateButtons();
    void UpdateMenus();
    void LayoutPopupMenu();
    static void AppendMenuItem(HMENU menu, int command, const char* text, UINT flags = MF_STRING);
    static void AppendSeparator(HMENU menu) { AppendMenuItem(menu, 0, nullptr, MF_SEPARATOR); }
    static void CheckMenuCommand(HMENU menu, int command, bool checked);

    // panelmenu.cpp
    void PanelPopupMenu();
    HMENU BuildPanelMenu(const VARE_LAYOUTPANEL* row, const std::vector<SIZE>& sizes) const;
    void RunRowCommand(int command, VARE_LAYOUTPANEL& row);
    void TogglePopup(VARE_LAYOUTPANEL& row, LayoutPanelKind kind);
    void CentreRow(VARE_LAYOUTPANEL& row, bool across, bool down);
    void SortBySize();
    // These two move the rows of the layout, so references to rows end.
    void BringToFront(const VARE_LAYOUTPANEL& moved, const Box& before);
    void SendToBack(const VARE_LAYOUTPANEL& sent);
    void HidePanel(VARE_PANEL* panel);

    // keys.cpp
    void HandleKeys();
    void HandleShortcut();
    void HandlePanelKey(VARE_LAYOUTPANEL& row);
    void HandleLayoutKey();

    // thumbnails.cpp
    HWND CreateThumbnailView(HWND parent, int id);
    HIMAGELIST CreateImageList();
    void FillThumbnails();
    void EmptyThumbnails();
    bool AddThumbnail(int index, const PanelTableRow& entry);
    HBITMAP RenderThumbnail(const VARE_PANEL& panel) const;
    void OnThumbnailNotify(NMHDR& header);
    void SelectPanel(Text name);
    void BeginPanelDrag(const NMLISTVIEW& notification);
    HGLOBAL MakePanelDragData(int index) const;
    void EnableDropTarget(bool on);
    bool CopyPanelToClipboard();
    bool FillTransferRecord(const std::string& panel, PanelTransferRecord* record);

    // placement.cpp
    static VARE_LAYOUT* CurrentLayout(VARE_CONFIG* config, int* index = nullptr);
    VARE_LAYOUTPANEL* FindPanelRow(Text name, VARE_CONFIG* config, int* index = nullptr) const;
    static VARE_LAYOUTPANEL* FindRowByName(VARE_CONFIG* config, Text name);
    const PanelTableRow* CatalogueEntry(Text name) const;
    std::vector<SIZE> SizesOf(Text name) const;
    bool IsVirtualPanel(Text name) const;
    bool GetPanelFullSize(Text name, int* width, int* height) const;
    bool QueryPanelFullSize(Text name, int* width, int* height) const;
    SIZE FullSizeOf(const VARE_LAYOUTPANEL& row) const;
    bool IsWindowed(const VARE_LAYOUTPANEL& row) const;
    Box ShownPlace(const VARE_LAYOUTPANEL& row) const;
    bool AddPanelRow(const PanelTransferRecord& record);
    bool RemovePanelRow();
    void SetPlacement(VARE_LAYOUTPANEL& row, const Box& place) const;
    void SetRowSize(VARE_LAYOUTPANEL& row, int width, int height) const;
    void PublishRow(const VARE_LAYOUTPANEL& row);
    void MoveRow(VARE_LAYOUTPANEL& row, const Box& place); // to the front, too

    // percent.cpp
    void ScalePanels(VARE_LAYOUTPANEL& row, int percent);
    INT_PTR PercentDialogProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam);

    // history.cpp
    static const char* CurrentLayoutName(const VARE_CONFIG* config);
    static void SelectLayout(VARE_CONFIG* config, int index, const std::string& name);
    static VARE_LAYOUT* FindDefaultLayout(VARE_CONFIG* config, int* index = nullptr);
    bool ApplyComboLayout(HWND combo);
    bool SwitchToLayout(int index);
    void ShowDefaultLayout();
    bool SaveUndo(const VARE_LAYOUT* layout = nullptr);
    bool UndoRedo(VARE_LAYOUT* layout, bool redo);
    void ClearUndo();
    bool CopyLayout();
    std::string NameOfCopy(const std::string& name) const;
    bool PasteLayout();

    // commands.cpp
    bool HasRoomForLayout() const { return config->layouts.size() < layoutCapacity; }
    void AppendLayout(VARE_LAYOUT layout);
    void AppendAndShow(VARE_LAYOUT layout, int framesLater = 0);
    void DeletePanel();
    bool DeleteLayout(); // false when there is none, or when it must stay
    void InsertLayout();
    void SetAsDefault();
    void OpenLayoutOffset();
    INT_PTR LayoutOffsetProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam);
    void AppendOffsetLayout(int x, int y);

    // files.cpp
    bool NewConfig();
    bool OpenConfigDialog();
    bool OpenConfig(std::string path);
    void BeginEditing(bool untitled);
    void SaveConfig();
    bool MayReplaceFile();
    bool SaveConfigAs();
    bool WriteConfig(std::string& file, const VARE_CONFIG& written);
    int AskSaveChanges();
    bool HasOwnName() const;
    void UpdateTitle(const std::string& path);
    bool BackupConfig();
    bool OpenBackupConfig();
    bool SetNextRunConfig();

    // unsaved.cpp
    void KeepUnsaved();
    void ForgetUnsavedChanges();
    void OfferUnsaved();

    // filedialogs.cpp
    std::optional<std::string> ChooseFile(bool forSaving, const char* title = nullptr);
    LRESULT FileDialogHook(HWND hook, UINT message, WPARAM wParam, LPARAM lParam);
    LRESULT CallWndHook(int code, WPARAM wParam, LPARAM lParam);
    static BOOL HideFileDialogControl(HWND control, LPARAM);
    void RemoveCallWndHook();

    // insertfromfile.cpp
    bool InsertLayoutFromFile();
    void TakeLayout(VARE_LAYOUT layout);
    INT_PTR InsertFromFileProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam);
    void InitInsertDialog(HWND dialog);
    void ChooseInsertedLayout(int index);
    INT_PTR OverwriteProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam);

    // layoutmanager.cpp
    bool LayoutManager();
    static void CopyConfig(VARE_CONFIG* destination, const VARE_CONFIG* source) { *destination = *source; }
    INT_PTR LayoutManagerProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam);
    void OnManagerCommand(HWND dialog, int id, int code);
    int OnDragList(HWND dialog, VARE_CONFIG* ordered, const DRAGLISTINFO& drag);
    static void MoveLayout(HWND dialog, VARE_CONFIG* ordered, int from, int to);

    // layoutproperties.cpp
    bool ShowLayoutProperties();
    INT_PTR LayoutPropsProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam);
    INT_PTR LayoutPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam);
    bool InitLayoutTabs(HWND dialog);
    void ShowLayoutTab();
    void OnLayoutPageCommand(HWND page, int id, int code);
    bool AcceptsLayoutName();

    // panelproperties.cpp
    bool ShowPanelProperties();
    bool PanelPropertiesIfEditable() { return !isOpen || ShowPanelProperties(); }
    INT_PTR PanelPropsProc(HWND dialog, UINT message, WPARAM wParam, LPARAM lParam);
    void InitPanelProperties(HWND dialog);
    void RefuseEmptyPanel();
    void TakeScalingBack();
    void EndPanelProperties(bool accepts);
    bool OnPanelNews(UINT message);
    VARE_LAYOUTPANEL* RowOfProperties() const;
    void HandOverProperties();

    // panelpages.cpp
    bool InitPanelTabs(HWND dialog);
    void ShowPanelTab();
    INT_PTR PanelPageProc(HWND page, UINT message, WPARAM wParam, LPARAM lParam);
    LRESULT XEditProc(HWND edit, UINT message, WPARAM wParam, LPARAM lParam);
    void InitGeneralPage(HWND page);
    void InitOptionPage(HWND page);
    void OnPanelPageCommand(HWND page, int id, int code);
    void TakePlaceField(HWND page, int id);
    void TakeChosenSize(HWND page);
    void TakeViewportField(HWND page, int id);
    void TakeChosenScale(HWND page);
    void ShowLivePlace();
    void ShowLiveViewport();
};
