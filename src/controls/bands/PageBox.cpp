#include "controls/bands/PageBox.h"

#include "controls/bands/Docking.h"
#include "controls/drawing/Look.h"
#include "lib/window/WindowHelpers.h"
#include "platform/gui/MessageQueue.h"

#include <algorithm>

namespace qor::controls {

using namespace gui;
using namespace window;

namespace {

constexpr int FontHalfPoints = 20;
constexpr int ColumnPadding = 18;
constexpr int Gap = 6; ///< round the page area, and between the two sections
constexpr int TextIndent = 6;
constexpr int LeastHeight = 8;

} // namespace

TWinPageBox::TWinPageBox(TComponent* owner, TPages pages, int widthInChars, int fixedRows, int maxRecent)
    : TBandWindow(owner, WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS | WS_CLIPCHILDREN), m_fixedRows(fixedRows),
      m_maxRecent(maxRecent)
{
    Port.Font.AllowAnyFont();
    Port.Font.Define("MS Sans Serif", FontHalfPoints, graphics::FontBold, Look().Text);
    m_columnWidth = widthInChars * Port.Font.AverageCharWidth() + ColumnPadding;
    SetPages(std::move(pages));
    SetSize(NeededSize());
}

const THandlerTable& TWinPageBox::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TBandWindow::Handlers(), {
        {WM_DOCK, &TWinPageBox::WMDock},
        {WM_MOUSEMOVE, [](TWinPageBox& self, TMessage& message) {
            self.SetHot(self.PageAt(PointFromParam(message.LParam)));
        }},
        {CM_MOUSELEAVE, [](TWinPageBox& self) { self.SetHot(nullptr); }},
    }};
    // clang-format on
    return table;
}

int TWinPageBox::RowHeight() const
{
    return Port.Font.Height() + 6;
}

TSize TWinPageBox::NeededSize() const
{
    const int rows = m_fixedRows + m_maxRecent;
    return {m_columnWidth, rows == 0 ? LeastHeight : rows * RowHeight() + 3 * Gap};
}

void TWinPageBox::SetPages(TPages pages)
{
    m_pages = std::move(pages);
    m_fixed.clear();
    m_recent.clear();
    m_selected = m_hot = nullptr;
    for (TWinPageInfo* page : m_pages) {
        if (page->Kind == TPageKind::Fixed)
            m_fixed.push_back(page);
        else if (page->Kind == TPageKind::Recent)
            m_recent.push_back(page);
    }
    std::ranges::stable_sort(m_recent, {}, &TWinPageInfo::Rank);
    Invalidate();
}

void TWinPageBox::Select(TWinPageInfo* page)
{
    if (std::exchange(m_selected, page) == page)
        return;
    if (page && page->Kind == TPageKind::Unlisted) {
        m_recent.push_back(page);
        page->SetKind(TPageKind::Recent);
        if (std::ssize(m_recent) > m_maxRecent) {
            m_recent.front()->SetKind(TPageKind::Unlisted);
            m_recent.erase(m_recent.begin());
        }
    }
    Invalidate();
}

TRect TWinPageBox::TabRect(const TWinPageInfo* page) const
{
    const auto tab = [this](std::ptrdiff_t row, int top) {
        return TRect::At({Gap / 2, top + static_cast<int>(row) * RowHeight()}, {m_columnWidth - Gap, RowHeight()});
    };
    if (const auto fixed = std::ranges::find(m_fixed, page); fixed != m_fixed.end())
        return tab(fixed - m_fixed.begin(), Gap);
    if (const auto recent = std::ranges::find(m_recent, page); recent != m_recent.end())
        return tab(recent - m_recent.begin() + m_fixedRows, 2 * Gap);
    return {};
}

TWinPageInfo* TWinPageBox::PageAt(TPoint point) const
{
    const auto found = std::ranges::find_if(m_pages, [&](auto* page) { return TabRect(page).Contains(point); });
    return found != m_pages.end() ? *found : nullptr;
}

void TWinPageBox::SetHot(TWinPageInfo* page)
{
    if (page == m_hot)
        return;
    InvalidatePart(TabRect(std::exchange(m_hot, page)));
    InvalidatePart(TabRect(page));
}

void TWinPageBox::WMLButtonDown(TMessage& message)
{
    TWinPageInfo* page = PageAt(PointFromParam(message.LParam));
    if (!page || page == m_selected)
        return;
    Select(page);
    SendMessage(ControlHandle(ParentWindow()), WM_EDITORREQUEST, RequestPageSelected,
                std::ranges::find(m_pages, page) - m_pages.begin());
}

void TWinPageBox::WMDock(TMessage& message)
{
    // The box frames the window that docks after it.
    TRect& free = FreeRectOf(message);
    if (message.WParam != 0) {
        SetBoundsRect(free);
        SendToBack();
    }
    free = {free.Left + m_columnWidth + 1, free.Top + Gap, free.Right - Gap, free.Bottom - Gap};
}

void TWinPageBox::PaintContents()
{
    FrameRect(Port.DC, {m_columnWidth, Gap - 1, Width() - Gap + 1, Height() - Gap + 1}, Look().StrongEdge);
    const int separatorTop = Gap + m_fixedRows * RowHeight() + Gap / 2;
    FillRect(Port.DC, {Gap, separatorTop, m_columnWidth - Gap, separatorTop + 1}, Look().Edge);
    for (const TPages* section : {&m_fixed, &m_recent})
        for (const TWinPageInfo* page : *section)
            PaintTab(*page);
}

void TWinPageBox::PaintTab(const TWinPageInfo& page)
{
    const bool selected = &page == m_selected;
    const TRect tab = TabRect(&page);
    DrawButtonFace(Port.DC, tab, {.Hot = &page == m_hot, .Checked = selected});
    Port.Font.SetStyle(selected ? graphics::FontBold : 0);
    Port.Font.SetColor(selected ? Look().AccentText : Look().Text);
    Port.DrawTextInRect(tab.Inflated(-TextIndent, 0), page.Name, graphics::AlignLeft | graphics::AlignMiddle);
}

} // namespace qor::controls
