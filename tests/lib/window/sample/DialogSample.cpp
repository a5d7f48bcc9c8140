// A main window with a scrolling pane and a few dialogs. It prints a line for everything that reaches a handler.

#include "lib/window/Application.h"
#include "lib/window/controls/Buttons.h"
#include "lib/window/controls/ListControls.h"
#include "lib/window/controls/TextControls.h"
#include "lib/window/dialogs/Dialog.h"
#include "lib/window/dialogs/Tabs.h"
#include "lib/window/dialogs/Validator.h"
#include "lib/window/messages/MessageBoxes.h"
#include "lib/window/objects/Window.h"
#include "platform/gui/Menus.h"
#include "platform/gui/drawing/Fonts.h"

#include <cstdio>

using namespace qor;
using namespace qor::gui;
using namespace qor::window;

namespace {

constexpr int CmGreet = 100, CmOptions = 101, CmNotice = 102, CmPages = 103;
constexpr int IdCount = 10, IdSingle = 21, IdDouble = 22, IdTriple = 23, IdHydrogens = 30, IdUnits = 40, IdReset = 50;
constexpr int IdPages = 10, IdClean = 12;

void Say(const std::string& line)
{
    std::puts(line.c_str());
    std::fflush(stdout);
}

class TDigitsValidator : public TValidator
{
public:
    bool IsValid(std::string_view text) override { return text.find_first_not_of("0123456789") == text.npos; }
    void Error() override { Say("invalid"); }
};

class TOptionsDialog : public TDialog
{
public:
    explicit TOptionsDialog(TComponent* owner) : TDialog(owner, "Options")
    {
        BindEdit(this, IdCount)->Validator = std::make_unique<TDigitsValidator>();
        DlgItem<TOWLComboBox>(IdUnits).AddString("Millimetres");
        DlgItem<TOWLComboBox>(IdUnits).SetItemIndex(0);
        for (TControl* control : Controls())
            control->OnEnter = [control] { Say("focus " + std::to_string(control->WindowId())); };
    }

    const THandlerTable& Handlers() const override
    {
        // clang-format off
        static const THandlerTable table{TDialog::Handlers(), {
            {ForChild(IdReset), [](TOptionsDialog&) { Say("reset"); }},
        }};
        // clang-format on
        return table;
    }

    void TransferData(TTransfer direction) override
    {
        if (direction == TTransfer::ToControls) {
            SetDlgItemText(IdCount, "6");
            CheckDlgButton(IdDouble, true);
            return;
        }
        std::string values = "count " + GetDlgItemText(IdCount) + ", checked";
        for (const int id : {IdSingle, IdDouble, IdTriple, IdHydrogens})
            if (IsDlgButtonChecked(id))
                values += " " + std::to_string(id);
        Say(values);
    }
};

class TBondsPage : public TOWLTabSheet
{
public:
    explicit TBondsPage(TControl* parent) : TOWLTabSheet(CreateFromResource, parent, "Bonds") {}

    const THandlerTable& Handlers() const override
    {
        // clang-format off
        static const THandlerTable table{TOWLTabSheet::Handlers(), {
            {ForChild(IdClean), [](TBondsPage&) { Say("clean"); }},
        }};
        // clang-format on
        return table;
    }
};

class TPagesDialog : public TDialog
{
public:
    explicit TPagesDialog(TComponent* owner) : TDialog(owner, "Pages")
    {
        auto& pages = Make<TOWLPageControl>(this, 0, DlgItem(IdPages).BoundsRect());
        Make<TOWLTabSheet>(CreateFromResource, &pages, "Atoms").SetPageControl(&pages);
        Make<TBondsPage>(&pages).SetPageControl(&pages);
    }
};

class TPane : public TWindow
{
public:
    explicit TPane(TControl* parent) : TWindow(parent)
    {
        SetStyle(WS_CHILD | WS_VISIBLE | WS_TABSTOP);
        SetAlign(TAlign::Client);
        SetScroller(std::make_unique<TScroller>(*this, LineHeight, LineHeight, 0, LastTopLine));
    }

    const THandlerTable& Handlers() const override
    {
        // clang-format off
        static const THandlerTable table{TWindow::Handlers(), {
            {ForCommand(CmGreet), &TPane::Greet},
            {WM_LBUTTONUP, [](TPane& self) { Say("line " + std::to_string(self.Scroller()->Position().Y)); }},
        }};
        // clang-format on
        return table;
    }

    void DrawContents(HDC dc, const PAINTSTRUCT&) override
    {
        for (int line = 0; line < 2 * LastTopLine; ++line)
            TextOut(dc, {LineHeight, line * LineHeight}, "Line " + std::to_string(line));
    }

private:
    static constexpr int LineHeight = 20, LastTopLine = 12;

    void Greet(TMessage& message)
    {
        Say("pane");
        DefaultCommand(message);
    }
};

class TMainWindow : public TWindow
{
public:
    TMainWindow() : TWindow(nullptr, "Sample")
    {
        SetMenu(m_menu.get());
        SetBounds(500, 40, 320, 280);
        Make<TPane>(this);
    }

    const THandlerTable& Handlers() const override
    {
        // clang-format off
        static const THandlerTable table{TWindow::Handlers(), {
            {ForCommand(CmGreet), [](TMainWindow&) { Say("frame"); }},
            {ForCommand(CmOptions), [](TMainWindow& self) { Run(Make<TOptionsDialog>(&self)); }},
            {ForCommand(CmNotice), [](TMainWindow& self) { Run(Make<TDialog>(&self, "Notice")); }},
            {ForCommand(CmPages), [](TMainWindow& self) { Run(Make<TPagesDialog>(&self)); }},
        }};
        // clang-format on
        return table;
    }

private:
    static void Run(TDialog& dialog) { Say("result " + std::to_string(OWLApplication()->ExecDialog(dialog))); }

    std::unique_ptr<TMenuItem> m_menu = LoadMenu(system::ThisModule(), 1);
};

class TSampleApplication : public TOWLApplication
{
public:
    TSampleApplication() : TOWLApplication("Sample") { Accelerators = LoadAccelerators(system::ThisModule(), 1); }
    void MakeMainWindow() override { SetMainWindow(&Make<TMainWindow>()); }
};

} // namespace

/// With a text, it only asks that question.
int main(int argc, char** argv)
{
    if (argc > 1)
        return MessageDialogWithKey(argv[1], "", {Box::Question, Box::YesNo}, "Sample");

    const auto application = CreateApplication<TSampleApplication>();
    application->Run();
    return application->Status;
}
