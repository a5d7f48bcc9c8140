// A program with one of each control, which prints what happens to it.

#include "platform/gui/Application.h"
#include "platform/gui/Buttons.h"
#include "platform/gui/Clipboard.h"
#include "platform/gui/CommonDialogs.h"
#include "platform/gui/Form.h"
#include "platform/gui/Help.h"
#include "platform/gui/ListControls.h"
#include "platform/gui/Menus.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/Panels.h"
#include "platform/gui/Screen.h"
#include "platform/gui/ScrollBar.h"
#include "platform/gui/Window.h"
#include "platform/gui/drawing/DeviceContext.h"
#include "platform/system/CodePages.h"

#include <iostream>

using namespace qor;
using namespace qor::gui;

namespace {

void Log(const auto&... words)
{
    const char* gap = "";
    ((std::cout << std::exchange(gap, " ") << words), ...);
    std::cout << std::endl;
}

template <typename T>
T& Add(TControl& parent, std::string_view text, TPoint at, TSize size)
{
    T& control = Make<T>(&parent);
    control.SetText(text);
    control.SetBoundsRect(TRect::At(at, size));
    control.SetParent(&parent);
    return control;
}

void AddFields(TControl& page)
{
    auto& label = Add<TStaticText>(page, "&Name:", {8, 12}, {50, 14});
    auto& name = Add<TEdit>(page, "benzene", {60, 8}, {140, 21});
    label.SetFocusControl(&name);
    name.OnChange = [&name] { Log("name", system::ToUtf8(name.Text())); };
    name.OnKeyPress = [](char& key) { key = key == '#' ? '\0' : key; };

    auto& check = Add<TCheckBox>(page, "&Aromatic", {8, 36}, {90, 17});
    check.OnClick = [&check] { Log("check", check.GetChecked()); };
    auto& group = Add<TGroupBox>(page, "Charge", {8, 58}, {192, 60});
    for (int top = 16; const char* caption : {"&Positive", "Ne&gative"})
        Add<TRadioButton>(group, caption, {8, std::exchange(top, top + 20)}, {90, 17}).OnClick = [caption] {
            Log("radio", caption);
        };

    auto& combo = Add<TComboBox>(page, "", {8, 126}, {92, 100});
    auto& colours = Add<TComboBox>(page, "", {108, 126}, {92, 100});
    auto& list = Add<TListBox>(page, "", {210, 8}, {110, 80});
    colours.SetComboStyle(TComboStyle::DropDownList);
    colours.SetOwnerDraw(TOwnerDraw::Fixed);
    colours.OnDrawItem = [](const DRAWITEMSTRUCT& item) {
        FillRect(item.DC, item.Rect.Inflated(-2, -2), static_cast<COLORREF>(item.ItemData));
    };
    list.SetSorted(true);
    for (int shift = 0; const char* item : {"oxygen", "carbon", "nitrogen"}) {
        combo.AddItem(item);
        list.AddItem(item);
        colours.AddItem(item, 0xFF << std::exchange(shift, shift + 8));
    }
    colours.SetItemIndex(0);
    combo.OnChange = [&combo] { Log("combo", combo.ItemIndex(), combo.Text()); };
    list.OnClick = [&list] { Log("list", list.Item(list.ItemIndex())); };
    auto& bar = Add<TScrollBar>(page, "", {210, 96}, {110, 16});
    bar.OnChange = [&bar] { Log("bar", bar.Position()); };
    Add<TUpDown>(Add<TEdit>(page, "5", {210, 126}, {60, 21}), "", {44, 0}, {16, 21}).OnUpClick = [] { Log("up"); };
}

void AddNotes(TControl& page)
{
    auto& memo = Add<TMemo>(page, "one\r\ntwo", {8, 8}, {100, 100});
    memo.OnChange = [&memo] { Log("lines", memo.Lines().size()); };
    auto& checks = Add<TCheckListBox>(page, "", {114, 8}, {100, 100});
    auto& simple = Add<TComboBox>(page, "", {220, 8}, {100, 100});
    simple.SetComboStyle(TComboStyle::Simple);
    for (const char* item : {"mol", "sdf"}) {
        checks.AddItem(item);
        simple.AddItem(item);
    }
    checks.OnClickCheck = [&checks] { Log("ticked", checks.Checked(0)); };
    simple.OnChange = [&simple] { Log("simple", simple.Text()); };
    Add<TImage>(page, "", {8, 116}, {32, 32}).SetIcon(LoadIcon(IDI_QUESTION));
    Add<TSpeedButton>(page, "Tool", {50, 120}, {50, 24});
}

void RunSampleDialog()
{
    TForm dialog;
    dialog.SetText("Sample Dialog");
    dialog.SetBorderStyle(TBorderStyle::Dialog);
    dialog.SetClientSize({352, 236});
    dialog.Position = TFormPosition::ScreenCenter;
    auto& pages = Add<TPageControl>(dialog, "", {8, 8}, {336, 188});
    for (const auto& [title, fill] : {std::pair{"Fields", &AddFields}, {"Notes", &AddNotes}}) {
        auto& page = Make<TTabSheet>(&pages);
        page.SetText(title);
        page.SetPageControl(&pages);
        fill(page);
    }
    pages.OnChange = [&pages] { Log("page", pages.ActivePageIndex()); };
    Add<TBitBtn>(dialog, "", {186, 203}, {75, 25}).SetKind(TButtonKind::OK);
    Add<TBitBtn>(dialog, "", {269, 203}, {75, 25}).SetKind(TButtonKind::Cancel);
    Log("dialog", dialog.ShowModal());
}

class TPopup : public TForm
{
public:
    TPopup(TForm& owner, bool isPanel) : TForm(&owner), m_isPanel(isPanel)
    {
        SetText(isPanel ? "Panel" : "Popup");
        SetBorderStyle(TBorderStyle::None);
        SetParentWindowHandle(owner.Handle());
        SetColor(RGB(0, 160, 0));
        SetBoundsRect(TRect::At(owner.ClientToScreen({200, 100}), {100, 60}));
    }

    void Dispatch(TMessage& message) override
    {
        if (message.Msg == WM_MOUSEACTIVATE && !m_isPanel)
            message.Result = MA_NOACTIVATE;
        else if (message.Msg == WM_NCHITTEST && m_isPanel)
            message.Result = HTCAPTION;
        else if (message.Msg == WM_LBUTTONUP)
            Log("popup", GetActiveWindow() == Handle() ? "active" : "inactive"), Release();
        else
            TForm::Dispatch(message);
    }

private:
    bool m_isPanel = false;
};

/// Far wider than any screen.
class TCanvas : public TControl
{
public:
    using TControl::TControl;

    void Dispatch(TMessage& message) override
    {
        const TPoint point = PointFromParam(message.LParam);
        if (message.Msg == WM_LBUTTONDOWN || message.Msg == WM_LBUTTONUP)
            Log(message.Msg == WM_LBUTTONUP ? "up" : "down", point.X, point.Y);
        if (message.Msg == WM_LBUTTONDOWN) {
            const HDC dc = GetDC(Handle());
            InvertRect(dc, TRect::At(point, {20, 20}));
            ReleaseDC(Handle(), dc);
        }
        if (message.Msg == WM_RBUTTONUP)
            TrackPopupMenu(ParentForm()->Menu()->Item(0), 0, ClientToScreen(point), ParentForm()->Handle());
        if (message.Msg == WM_MOUSEMOVE)
            SetCursor(LoadCursor(system::ThisModule(), 1));
        if (message.Msg == WM_CHAR)
            Log("char", message.WParam);
        TControl::Dispatch(message);
    }

protected:
    void CreateParams(TCreateParams& params) override { params.WindowClass.Style = 0; }
};

class TMainForm : public TForm
{
public:
    TMainForm()
    {
        SetText("Showcase");
        SetMenu(m_menu.get());
        SetClientSize({400, 300});
        auto& canvas = Add<TCanvas>(*this, "", {}, {28200, 28200});
        canvas.SetColor(RGB(255, 255, 255));
        canvas.SetFocus();
        canvas.Hint = "The <canvas>";
        canvas.ShowHint = true;
        HorzScrollBar().SetRange(canvas.Width());
        VertScrollBar().SetRange(canvas.Height());
        OnResize = [this] { Log("size", ClientWidth(), ClientHeight(), IsZoomed(ExistingHandle())); };
        OnShow = [this] { HorzScrollBar().SetPosition(27000); };
    }

    void Dispatch(TMessage& message) override
    {
        if (message.Msg == WM_COMMAND)
            RunCommand(LOWORD(message.WParam));
        else if (message.Msg == WM_USER)
            message.Result = message.LParam + 1;
        else
            TForm::Dispatch(message);
    }

private:
    void RunCommand(int command)
    {
        Log("command", command);
        TFileDialog save{.InitialFolder = ".",
                         .FileName = "éther",
                         .Filters = {{"Molfiles (*.mol)", "*.mol"}, {"All Files", "*.*"}},
                         .DefaultExtension = "mol",
                         .RecentFolders = std::vector<std::string>{"/"},
                         .RecentFiles = [](int) { return std::vector<std::string>{"/a.mol"}; },
                         .OnHelp = [] {}};
        if (command == 101)
            RunSampleDialog();
        if (command == 102 && GetSaveFileName(save))
            Log("saved", save.FileName, save.FilterIndex);
        if (command == 109)
            Log("folder", ChooseFolder(Handle(), "Folder", ".").value_or("none"));
        if (command == 104)
            throw std::runtime_error("The handler failed.");
        if (command == 105)
            WinHelp(Handle(), "/suite/SAMPLE.HLP>main", HELP_CONTEXT, 25);
        if (command == 106 || command == 108)
            Make<TPopup>(*this, command == 108).Show();
        if (command == 107) {
            Log("clipboard", system::ToUtf8(GetClipboardData(CF_TEXT).value_or("")));
            SetClipboardData({{CF_TEXT, "\xB1 1\r\n2"}, {CF_DIB, GetClipboardData(CF_DIB).value_or("")}});
        }
    }

    std::unique_ptr<TMenuItem> m_menu = LoadMenu(system::ThisModule(), 1);
};

} // namespace

/// With the handle of another copy's window, it asks that window a question and closes it.
int main(int argc, char** argv)
{
    if (argc > 1) {
        const HWND other = WindowFromParam(std::stoul(argv[1]));
        Log(IsWindow(other), SendMessage(other, WM_USER, 0, 41));
        return PostMessage(other, WM_CLOSE) ? 0 : 1;
    }
    TMainForm form;
    const HACCEL keys = LoadAccelerators(system::ThisModule(), 1);
    Application().Title = "Trouble";
    Application().OnMessage = [&](MSG& message) { return TranslateAccelerator(form.Handle(), keys, message); };
    Application().SetMainForm(&form);
    Log("window", form.Handle().Value);
    Application().Run();
}
