#include "shell/templates/TemplateWindow.h"

#include "controls/Messages.h"
#include "controls/lines/LineCombos.h"
#include "controls/lines/LineControls.h"
#include "document/editing/InterfaceCodes.h"
#include "editor/InterfaceRequests.h"
#include "editor/canvas/BaseEditHandler.h"
#include "editor/canvas/EdScrPort.h"
#include "editor/canvas/EditTable.h"
#include "editor/canvas/EditWnd.h"
#include "lib/core/Strings.h"
#include "lib/window/Application.h"
#include "lib/window/Help.h"
#include "lib/window/ScopeExit.h"
#include "lib/window/WaitCursor.h"
#include "lib/window/WindowHelpers.h"
#include "platform/gui/MessageQueue.h"
#include "platform/gui/Window.h"
#include "shell/editor/EditorCommands.h"
#include "shell/res/Templates.rh"
#include "shell/templates/TemplateOrganizer.h"

#include <algorithm>

namespace qor::shell {

using namespace controls;
using namespace document;
using namespace editor;
using namespace gui;

namespace {

constexpr int CmPageList = 1024, CmTemplateList = 1025, CmHelp = 1026, CmCancel = 1027;
constexpr int PreviousPageBitmap = 1810, NextPageBitmap = 1812;
constexpr int TabChars = 18, ButtonChars = 10;
constexpr double ShareOfScreen = 0.7, AspectRatio = 1.41;
constexpr int LargestZoom = 2 * ActualSizeZoom;

class TTemplateBaseHandler : public TBaseEditHandler
{
public:
    using TBaseEditHandler::TBaseEditHandler;

    void KeyDown(int key, std::uint32_t keyData) override
    {
        if (key == VK_ESCAPE || key == VK_F1)
            PostMessage(Frame().Parent()->Handle(), WM_COMMAND, key == VK_F1 ? CmHelp : CmCancel);
        else
            TBaseEditHandler::KeyDown(key, keyData);
    }

    /// For null it shows the empty document that is its own.
    void ShowPage(std::shared_ptr<TGraphDocument> document, int page)
    {
        NotifyPictureChanging();
        m_borrowed = std::move(document);
        TGraphDocument& shown = m_borrowed ? *m_borrowed : *Documents[0];
        shown.GoToPage(page);
        SetCurrentDocument(&shown);
        Fit();
        NotifyPictureChanged();
    }

    const std::shared_ptr<TGraphDocument>& Borrowed() const { return m_borrowed; }

private:
    void Fit()
    {
        const TRect bounds = Picture->GetBounds();
        const TSize extent{bounds.Right + bounds.Width() / 20 + 1, bounds.Bottom + bounds.Height() / 20 + 1};
        Table().SetLogicalExtent(extent);
        Frame().ZoomToRect({0, 0, extent.Width, 1});
        Frame().SetZoom(std::min(Zoom, LargestZoom), true);
        Frame().ScrollToRect({0, 0, 1, 1}, ViewTopLeft);
    }

    std::shared_ptr<TGraphDocument> m_borrowed;
};

/// Plain white, without page or grid.
class TTemplateTableWnd : public TEditTable
{
public:
    using TEditTable::TEditTable;

protected:
    std::unique_ptr<TBaseEditHandler> CreateHandler() override { return std::make_unique<TTemplateBaseHandler>(*this); }
    void PaintPageFrame(TEdScrPort&) override {}
    void PaintGrid(TEdScrPort&) override {}

    void PaintWorkspace(TEdScrPort& port) override
    {
        port.UseDeviceUnits();
        port.Brush.SetSolid(graphics::WhiteColor);
        port.FillRect(ClientRect());
    }
};

class TTemplateEditWnd : public TEditWnd
{
public:
    using TEditWnd::TEditWnd;

    TEditTable& CreateTable() override { return Make<TTemplateTableWnd>(*this); }

    void FillWindowClass(WNDCLASS& windowClass) override
    {
        TEditWnd::FillWindowClass(windowClass);
        windowClass.Background = GetSysColorBrush(COLOR_WINDOW);
    }
};

/// Passes the codes of the pickers to the window.
class TTemplateInterface : public TGraphInterface
{
public:
    using TCodeHandler = std::function<bool(int code, TInterfaceArg first, TInterfaceArg second)>;

    explicit TTemplateInterface(TCodeHandler handler) : m_handler(std::move(handler)) {}
    bool HandleCommand(int code, TInterfaceArg first, TInterfaceArg second) override
    {
        return m_handler(code, first, second);
    }

private:
    TCodeHandler m_handler;
};

class TTemplateWindow : public window::TWindow
{
public:
    TTemplateWindow(TGrBaseHandler& editor, TTemplateDocBase& templates)
        : TWindow(nullptr, "Template Window"), m_templates(templates)
    {
        HelpContext = TOPIC_TEMPLATE_WINDOW;
        SetStyle(WS_POPUP | WS_CAPTION | WS_SYSMENU | WS_CLIPCHILDREN);
        SetParentWindowHandle(window::MainWindowHandle());
        const double width = ShareOfScreen * GetSystemMetrics(SM_CXSCREEN);
        SetClientSize({static_cast<int>(width), static_cast<int>(width / AspectRatio)});
        Position = TFormPosition::ScreenCenter;
        BuildControlLine();

        Handler().Interface = std::make_unique<TTemplateInterface>(std::bind_front(&TTemplateWindow::HandleCode, this));
        for (const auto& mode : editor.LocalHandlers())
            if (auto picker = mode->CreateTemplatePicker(Handler())) {
                m_modes.push_back(mode.get());
                TLocalHandler& added = Handler().AddLocalHandler(std::move(picker));
                if (mode.get() == editor.ActiveHandler())
                    Handler().SetActiveHandler(&added);
            }
    }

    TTemplateChoice Run()
    {
        window::CreateWindowObject(this, false);
        ArrangeChildren();
        ListTemplates();
        ShowTemplate(m_templates.Current() ? m_templates.Current() : FirstFixed());
        Handler().Activate();
        FocusCanvas();

        // The editor's keys are not for this window.
        window::OWLApplication()->SuspendMessageHook();
        const window::TScopeExit resume{[] { window::OWLApplication()->ResumeMessageHook(); }};
        ShowModal();
        Handler().Deactivate();
        return std::move(m_choice);
    }

    void CloseWindow() override { ModalResult = IDCANCEL; }

    void Dispatch(TMessage& message) override
    {
        if (message.Msg == WM_REDOCK)
            ArrangeChildren();
        else if (message.Msg == WM_LINEFOCUSFREED)
            FocusCanvas();
        else if (message.Msg == WM_EDITORREQUEST && message.WParam == RequestPageSelected)
            ShowTemplate(static_cast<TTemplateDocInfo*>(m_tabs.Selected()));
        else if (message.Msg == WM_COMMAND && message.LParam == 0)
            RunCommand(LOWORD(message.WParam));
        else
            TWindow::Dispatch(message);
    }

private:
    TTemplateBaseHandler& Handler() const { return static_cast<TTemplateBaseHandler&>(*m_frame.EditHandler()); }
    void FocusCanvas() { m_frame.Table().SetFocus(); }

    void BuildControlLine()
    {
        const auto spacer = [this] { return &Make<TSLSpacer>(&m_line, &m_line); };
        for (TSLControl* control : std::initializer_list<TSLControl*>{
                 spacer(), &m_templateList, spacer(), &m_pageList, spacer(),
                 &Make<TSLBmpHelpBtn>(&m_line, &m_line, PreviousPageBitmap, CM_PAGE_PREVIOUS,
                                      IDS_HINT_PREVIOUS_TEMPLATES),
                 &Make<TSLBmpHelpBtn>(&m_line, &m_line, NextPageBitmap, CM_PAGE_NEXT, IDS_HINT_NEXT_TEMPLATES)})
            m_line.InsertLeft(-1, control);
        for (TSLControl* control : std::initializer_list<TSLControl*>{
                 &Make<TSLTextHelpBtn>(&m_line, &m_line, "Help", CmHelp, 0, ButtonChars),
                 &Make<TSLTextHelpBtn>(&m_line, &m_line, "Cancel", CmCancel, 0, ButtonChars), spacer(),
                 &Make<TSLTextHelpBtn>(&m_line, &m_line, "Organizer", CM_TEMPLATE_ORGANIZER, IDS_HINT_ORGANIZER)})
            m_line.InsertRight(-1, control);
        m_templateList.Combo.FocusForm = m_pageList.Combo.FocusForm = this;
    }

    void ArrangeChildren()
    {
        TRect free = ClientRect();
        for (TControl* child : std::initializer_list<TControl*>{&m_line, &m_tabs, &m_frame})
            child->Perform(WM_DOCK, 1, ToParam(&free));
    }

    bool HandleCode(int code, TInterfaceArg first, TInterfaceArg second)
    {
        const auto& pickers = Handler().LocalHandlers();
        if (code == ifcAddModeButton) {
            m_line.InsertLeft(static_cast<int>(pickers.size()) - 1,
                              &Make<TSLTextButton>(&m_line, &m_line, second.As<const char>(), first.Int()));
        } else if (code == ifcSelectModeButton) {
            for (const auto& picker : pickers)
                m_line.CheckCommand(picker->CommandId, picker->CommandId == first.Int());
        } else if (code == ifcTemplatePicked || code == ifcTemplateObjectPicked) {
            // What is no structure goes to the next mode.
            const auto active =
                std::ranges::find(pickers, Handler().ActiveHandler(), &std::unique_ptr<TLocalHandler>::get);
            m_choice.Mode = m_modes[(active - pickers.begin() + (code == ifcTemplateObjectPicked)) % m_modes.size()];
            m_choice.Object = std::move(*second.As<std::unique_ptr<TTemplateObjectInfo>>());
            CloseWindow();
        } else {
            return false;
        }
        return true;
    }

    void RunCommand(int command)
    {
        const int page = Handler().Document->CurrentPageIndex();
        switch (command) {
        case CM_PAGE_NEXT:
        case CM_PAGE_PREVIOUS:
            return ShowPage(Handler().Borrowed(), command == CM_PAGE_NEXT ? page + 1 : page - 1);
        case CmPageList:
            return ShowPage(Handler().Borrowed(), m_pageList.GetItemIndex());
        case CmTemplateList:
            if (const int index = m_templateList.GetItemIndex(); index >= 0) {
                ShowTemplate(m_templates.Entries().at(index).get());
                ReportConfigWritten(m_templates.WriteConfig(), m_templates);
            }
            return;
        case CM_TEMPLATE_ORGANIZER:
            return RunOrganizer();
        case CmHelp:
            window::ShowHelpTopic(this, HelpContext);
            return;
        case CmCancel:
            return CloseWindow();
        default:
            Handler().ActivateHandlerById(command);
        }
    }

    void RunOrganizer()
    {
        // The tabs must not outlive the entries that are removed.
        m_tabs.SetPages({});
        m_choice.FileToOpen = RunTemplateOrganizer(this, m_templates).value_or("");
        if (!m_choice.FileToOpen.empty())
            return CloseWindow();
        ListTemplates();
        ShowTemplate(m_templates.Current());
    }

    TTemplateDocInfo* FirstFixed() const
    {
        const auto fixed = std::ranges::find(m_templates.Entries(), TPageKind::Fixed, &TTemplateDocInfo::Kind);
        return fixed != m_templates.Entries().end() ? fixed->get() : nullptr;
    }

    void ListTemplates()
    {
        TWinPageBox::TPages pages;
        std::vector<std::string> names;
        for (const auto& entry : m_templates.Entries()) {
            pages.push_back(entry.get());
            names.push_back(entry->Name.empty() ? "?" : entry->Name);
        }
        m_tabs.SetPages(std::move(pages));
        m_templateList.SetList(std::move(names));
    }

    void ShowTemplate(TTemplateDocInfo* entry)
    {
        const window::TWaitCursor waitCursor;
        const auto& entries = m_templates.Entries();
        const auto place = std::ranges::find(entries, entry, &std::unique_ptr<TTemplateDocInfo>::get);
        m_tabs.Select(entry);
        m_templateList.SetItemIndex(entry ? static_cast<int>(place - entries.begin()) : -1);

        const auto document = entry ? m_templates.ActivateDocument(*entry) : nullptr;
        std::vector<std::string> pages;
        for (int page = 0; document && page < document->PageCount(); ++page)
            pages.push_back(core::PadLeftBlanks(std::to_string(page + 1), 3) + "(" +
                            std::to_string(document->PageCount()) + ") " + document->PageCaption(page));
        m_pageList.SetList(std::move(pages));
        ShowPage(document, document ? document->CurrentPageIndex() : 0);
    }

    void ShowPage(const std::shared_ptr<TGraphDocument>& document, int page)
    {
        Handler().ShowPage(document, page);
        m_pageList.SetItemIndex(document ? document->CurrentPageIndex() : -1);
        m_line.EnableCommand(CM_PAGE_PREVIOUS, document && !document->IsFirstPage());
        m_line.EnableCommand(CM_PAGE_NEXT, document && !document->IsLastPage());
    }

    TTemplateDocBase& m_templates;
    TTemplateChoice m_choice;
    std::vector<TLocalHandler*> m_modes; ///< The editor's, one for each picker.
    TControlLine& m_line = Make<TControlLine>(this);
    TStrListComboControl& m_templateList =
        Make<TStrListComboControl>(&m_line, &m_line, IDS_HINT_TEMPLATE_LIST, CmTemplateList, 20);
    TStrListComboControl& m_pageList = Make<TStrListComboControl>(&m_line, &m_line, IDS_HINT_PAGE_LIST, CmPageList, 24);
    TWinPageBox& m_tabs = Make<TWinPageBox>(this, TWinPageBox::TPages(), TabChars, TTemplateDocBase::MaxFixed,
                                            TTemplateDocBase::MaxRecent);
    TTemplateEditWnd& m_frame = CreateEditWnd<TTemplateEditWnd>(this);
};

} // namespace

TTemplateChoice RunTemplateWindow(TGrBaseHandler& editor, TTemplateDocBase& templates)
{
    TTemplateWindow window(editor, templates);
    // Its children end while it is still whole.
    const window::TScopeExit free{[&] { window.Free(); }};
    return window.Run();
}

} // namespace qor::shell
