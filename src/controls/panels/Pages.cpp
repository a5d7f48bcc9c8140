#include "controls/panels/Pages.h"

#include "controls/drawing/Look.h"

namespace qor::controls {

using namespace gui;
using namespace window;

TGrPanelSubDlg::TGrPanelSubDlg(TControl* ownerDialog, TControl* parent, const system::TResourceId& name)
    : TControlHostOf(CreateFromResource, parent, name), OwnerDialog(ownerDialog)
{
    OnShow = [this] { PageShown(); };
}

void TGrPanelSubDlg::InitWindow()
{
    TControlHostOf::InitWindow();
    OffsetChildren(*this, TPoint{ContentMargin, ContentMargin} - GetChildrenBounds(*this, false).TopLeft(), false);
    ShowValues();
    m_filled = true;

    // The first page of a window that is on the screen shows before it is ready to be fitted.
    if (Showing() && OnShow)
        OnShow();
}

void TGrPanelSubDlg::PageShown()
{
    auto* pages = dynamic_cast<TGrSubDlgControl*>(PageControl());
    if (m_filled && pages && pages->ActivePage() == this && std::exchange(pages->m_firstShowPending, false))
        pages->SubDlgPageChanged();
}

TGrSubDlgControl::TGrSubDlgControl(TControl* dialog, int id) : TOWLPageControl(dialog)
{
    if (id != 0 && FindChildById(dialog, id))
        TakeOverItem(dialog, id);
    SetWindowId(id);
    SetStyle(WS_CHILD | WS_VISIBLE | WS_TABSTOP);
}

TGrSubDlgControl::TGrSubDlgControl(TControl* parent, int left, int top, int width, int height)
    : TOWLPageControl(parent, 0, TRect::At({left, top}, {width, height}))
{}

void TGrSubDlgControl::AddPage(TOWLTabSheet* page, std::string_view caption)
{
    if (!page)
        return;
    if (!caption.empty())
        page->SetText(caption);
    page->SetPageControl(this);
}

void TGrSubDlgControl::SelectPage(int index)
{
    if (index < 0 || index >= PageCount() || index == ActivePageIndex() || !PageChanging())
        return;
    SetActivePageIndex(index);
    SubDlgPageChanged();
}

bool TGrSubDlgControl::PageChanging()
{
    auto* page = dynamic_cast<TGrPanelSubDlg*>(ActivePage());
    return (!page || page->CanLeave()) && CanChangePage();
}

void TGrSubDlgControl::SubDlgPageChanged()
{
    // A page without a window has its turn when it first shows.
    if (auto* page = dynamic_cast<TGrPanelSubDlg*>(ActivePage()); page && page->HandleAllocated()) {
        FitPageToContents(*page);
        page->Activated();
    }
    PageChanged();
}

void FreePageControl(TGrSubDlgControl* control)
{
    if (control)
        control->Free();
}

TOnePageControl::TOnePageControl(TControl* panel, int id) : TWindowsObject(panel)
{
    if (id != 0 && FindChildById(panel, id))
        TakeOverItem(panel, id);
    SetWindowId(id);
    SetStyle(WS_CHILD | WS_VISIBLE);
    SetColor(Look().Face);
}

void TOnePageControl::SetPage(TGrPanelSubDlg* page)
{
    if (m_page && m_page != page)
        m_page->Hide();
    m_page = page;
    if (!page)
        return;
    AddChild(page);
    page->SetParent(this);
    page->SetAlign(TAlign::Client);
    page->OnShow = [page] { FitPageToContents(*page); };
    page->Show();
}

void TOnePageControl::Notification(TComponent& removed)
{
    if (&removed == m_page)
        m_page = nullptr;
    TWindowsObject::Notification(removed);
}

} // namespace qor::controls
