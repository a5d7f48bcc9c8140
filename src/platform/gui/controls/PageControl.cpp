#include "platform/gui/Form.h"
#include "platform/gui/Panels.h"
#include "platform/gui/toolkit/Peer.h"

#include <QPainter>
#include <QTabBar>

#include <algorithm>

namespace qor::gui {
namespace {

constexpr int TabHeight = 24;

/// Flat tabs, the chosen one open towards its page.
class TTabsWidget : public QTabBar
{
public:
    explicit TTabsWidget(QWidget* parent) : QTabBar(parent)
    {
        setExpanding(false);
        setFocusPolicy(Qt::NoFocus);
        setAttribute(Qt::WA_Hover);
    }

protected:
    QSize tabSizeHint(int index) const override
    {
        constexpr int Padding = 8;
        return {fontMetrics().size(Qt::TextShowMnemonic, tabText(index)).width() + 2 * Padding, TabHeight};
    }

    void paintEvent(QPaintEvent*) override
    {
        QPainter painter(this);
        for (int index = 0; index < count(); ++index) {
            const QRect tab = tabRect(index);
            if (index == currentIndex()) {
                painter.fillRect(tab, QtColor(GetSysColor(COLOR_BTNSHADOW)));
                painter.fillRect(tab.adjusted(1, 0, -1, 0), palette().window());
                painter.fillRect(QRect(tab.topLeft(), QSize(tab.width(), 2)), palette().highlight());
            }
            QFont face = font();
            face.setUnderline(index == currentIndex() && parentWidget()->hasFocus());
            painter.setFont(face);
            painter.setPen(palette().color(QPalette::WindowText));
            painter.drawText(tab, Qt::AlignCenter | Qt::TextShowMnemonic, tabText(index));
        }
    }
};

class TPagesWidget : public QWidget
{
public:
    TPagesWidget() : Tabs(AddWidget<TTabsWidget>(this)) {}

    TTabsWidget& Tabs;

protected:
    void resizeEvent(QResizeEvent*) override { Tabs.setGeometry(0, 0, width(), TabHeight); }
    void focusInEvent(QFocusEvent*) override { Tabs.update(); }
    void focusOutEvent(QFocusEvent*) override { Tabs.update(); }

    void paintEvent(QPaintEvent*) override
    {
        const QRect pane = rect().adjusted(0, TabHeight - 1, 0, 0);
        QPainter painter(this);
        painter.fillRect(pane, QtColor(GetSysColor(COLOR_BTNSHADOW)));
        painter.fillRect(pane.adjusted(1, 1, -1, -1), palette().window());
    }
};

int IndexIn(const std::vector<TTabSheet*>& pages, const TTabSheet* page)
{
    const auto found = std::ranges::find(pages, page);
    return found == pages.end() ? -1 : static_cast<int>(found - pages.begin());
}

} // namespace

TTabSheet::TTabSheet(TComponent* owner) : TControl(owner)
{
    Hide();
}

TTabSheet::~TTabSheet()
{
    if (!m_pageControl)
        return;
    std::erase(m_pageControl->m_pages, this);
    if (m_pageControl->m_activePage == this)
        m_pageControl->m_activePage = nullptr;
    if (TPageControl* pages = m_pageControl; pages->Peer())
        pages->Peer()->Defer([pages] { pages->PagesChanged(); });
}

void TTabSheet::Dispatch(TMessage& message)
{
    if (message.Msg == CM_TEXTCHANGED && m_pageControl)
        m_pageControl->PagesChanged();
    TControl::Dispatch(message);
}

void TTabSheet::SetPageControl(TPageControl* pageControl)
{
    if (pageControl == m_pageControl)
        return;
    if (TPageControl* old = std::exchange(m_pageControl, pageControl)) {
        std::erase(old->m_pages, this);
        old->PagesChanged();
    }
    Hide();
    SetParent(pageControl);
    SetAlign(pageControl ? TAlign::Client : TAlign::None);
    if (pageControl) {
        pageControl->m_pages.push_back(this);
        pageControl->PagesChanged();
    }
}

int TTabSheet::PageIndex() const
{
    return m_pageControl ? IndexIn(m_pageControl->m_pages, this) : -1;
}

void TTabSheet::SetTabVisible(bool visible)
{
    if (std::exchange(m_tabVisible, visible) != visible && m_pageControl)
        m_pageControl->PagesChanged();
}

void TTabSheet::ShowingChanged()
{
    if (const auto& event = Showing() ? OnShow : OnHide)
        event();
}

TPageControl::TPageControl(TComponent* owner) : TControl(owner)
{
    TabStop = true;
    SetSize({289, 193});
}

TPageControl::~TPageControl()
{
    for (TTabSheet* page : m_pages)
        page->m_pageControl = nullptr;
}

void TPageControl::Dispatch(TMessage& message)
{
    const int key = static_cast<int>(message.WParam);
    const auto tabs = message.Msg == CM_DIALOGCHAR && CanFocus() ? PagesWithTabs() : std::vector<TTabSheet*>{};
    const auto named = std::ranges::find_if(tabs, [key](const TTabSheet* page) { return IsAccel(key, page->Text()); });
    if (named != tabs.end()) {
        message.Result = 1;
        ChangePage(*named);
    } else if (message.Msg == CM_DIALOGKEY && key == VK_TAB && GetShiftState().Ctrl && CanFocus()) {
        message.Result = 1;
        SelectNextPage(!GetShiftState().Shift);
    } else if (message.Msg == WM_KEYDOWN && (key == VK_LEFT || key == VK_RIGHT)) {
        SelectNextPage(key == VK_RIGHT);
    } else if (message.Msg == WM_GETDLGCODE) {
        message.Result = DLGC_WANTARROWS;
    } else {
        TControl::Dispatch(message);
    }
}

std::vector<TTabSheet*> TPageControl::PagesWithTabs() const
{
    std::vector<TTabSheet*> pages = m_pages;
    std::erase_if(pages, [](const TTabSheet* page) { return !page->TabVisible(); });
    return pages;
}

void TPageControl::PagesChanged()
{
    if (IndexIn(m_pages, m_activePage) < 0) {
        const auto tabs = PagesWithTabs();
        m_activePage = nullptr;
        SetActivePage(tabs.empty() ? nullptr : tabs.front());
    }
    PropertyChanged();
}

void TPageControl::SetActivePage(TTabSheet* page)
{
    if (page == m_activePage || (page && page->m_pageControl != this))
        return;
    TTabSheet* old = std::exchange(m_activePage, page);
    TForm* form = ParentForm();
    const bool hadFocus = old && form && old->ContainsControl(form->ActiveControl());
    PropertyChanged();
    if (page)
        page->Show();
    if (hadFocus && !(page && form->SelectNext(page, true)))
        SetFocus();
    if (old)
        old->Hide();
}

int TPageControl::ActivePageIndex() const
{
    return IndexIn(m_pages, m_activePage);
}

void TPageControl::SetActivePageIndex(int index)
{
    SetActivePage(index >= 0 && index < PageCount() ? m_pages[index] : nullptr);
}

void TPageControl::SelectNextPage(bool forward)
{
    const auto tabs = PagesWithTabs();
    if (const int count = static_cast<int>(tabs.size()))
        ChangePage(tabs[(IndexIn(tabs, m_activePage) + (forward ? 1 : count - 1) + count) % count]);
}

void TPageControl::ChangePage(TTabSheet* page)
{
    if (page == m_activePage || !CanChange())
        return PropertyChanged();
    SetActivePage(page);
    Change();
}

bool TPageControl::CanChange()
{
    return !OnChanging || OnChanging();
}

void TPageControl::Change()
{
    if (OnChange)
        OnChange();
}

TRect TPageControl::DisplayRect() const
{
    constexpr int Inset = 4;
    return {Inset, TabHeight + Inset, Width() - Inset, Height() - Inset};
}

std::unique_ptr<TPeer> TPageControl::MakePeer(const TCreateParams&)
{
    auto peer = TPeer::Around<TPagesWidget>();
    QTabBar& bar = peer->As<TPagesWidget>().Tabs;
    peer->Connect(bar, &QTabBar::currentChanged, [this, &bar] {
        Peer()->Defer([this, index = bar.currentIndex()] {
            if (const auto tabs = PagesWithTabs(); index >= 0 && index < std::ssize(tabs))
                ChangePage(tabs[index]);
        });
    });
    return peer;
}

void TPageControl::UpdatePeer()
{
    QTabBar& bar = Peer()->As<TPagesWidget>().Tabs;
    const auto tabs = PagesWithTabs();
    while (bar.count() > std::ssize(tabs))
        bar.removeTab(bar.count() - 1);
    for (int index = 0; index < std::ssize(tabs); ++index) {
        if (index == bar.count())
            bar.addTab({});
        bar.setTabText(index, QtText(tabs[index]->Text()));
    }
    bar.setCurrentIndex(IndexIn(tabs, m_activePage));
}

} // namespace qor::gui
