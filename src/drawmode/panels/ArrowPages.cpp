#include "drawmode/panels/ArrowPages.h"

#include "drawmode/styles/StyleGroup.h"

#include <algorithm>

namespace qor::drawmode {

using namespace controls;
using namespace graphics;
using namespace graphics::ArrowSlot;
using namespace gui;

namespace {

constexpr int IdFirstHead = 110, IdSwap = 70;
constexpr int IdPresets = 101, IdSize = 102, IdWidth = 103, IdHeight = 104, IdBody = 105;
constexpr int IdBodyBox = 106, IdHeadsBox = 107, IdToggle = 71;
constexpr int IdMixedBody = 101, IdMixedWidth = 102, IdMixedHeight = 103;

constexpr int SmallestHead = 1, LargestHead = 99;
constexpr TValueRange MixedHeadRange{0, 32, 1};
constexpr int UsualDoubleBody = 4;

/// The slots of the two lines at each end.
constexpr std::pair<int, int> Ends[] = {{EndFirstLine, EndSecondLine}, {StartFirstLine, StartSecondLine}};

} // namespace

TArrowPage::TArrowPage(TControl* panel, TControl* pages, const TRecord& arrow, int bodyId, bool mixed)
    : TStylePage(panel, pages, mixed ? IDD_MIXED_ARROW_PAGE : IDD_ARROW_PAGE, arrow),
      m_body(Make<TArrowBodyCombo>(this, bodyId, true, mixed))
{
    for (int slot = 0; slot < std::ssize(arrow.Heads); ++slot)
        m_heads.push_back(&Make<TArrowBtn>(this, IdFirstHead + slot, slot, mixed));
    Make<TPanelTextBtn>(this, IdSwap);
}

void TArrowPage::ShowShape(bool visible)
{
    for (const auto& [first, second] : Ends) {
        if (IsBlockHead(Info.Heads[second]))
            Info.Heads[first] = std::exchange(Info.Heads[second], ArrowHead::None);
        if (IsBlockHead(Info.Heads[first]) && Info.BodyWidth <= 0)
            Info.BodyWidth = Info.HeadHeight > 0 ? 2 * Info.HeadHeight : UsualDoubleBody;
    }
    m_body.ShowStyle(Info);
    for (TArrowBtn* head : m_heads)
        head->ShowStyle(Info);

    for (const int id : {m_body.GetId(), IdSwap})
        ShowDlgItem(id, visible);
    for (const auto& [first, second] : Ends) {
        m_heads[first]->SetVisible(visible);
        m_heads[second]->SetVisible(visible && Info.BodyWidth != 0 && !IsBlockHead(Info.Heads[first]));
    }
}

void TArrowPage::ReadValues()
{
    for (const TArrowBtn* head : m_heads)
        head->StoreStyle(Info);
    m_body.StoreStyle(Info);
}

void TArrowPage::TakeBody()
{
    ReadValues();
    for (std::uint8_t& head : Info.Heads)
        if (Info.BodyWidth == 0 && IsBlockHead(head))
            head = (head & ArrowHead::Filled) | ArrowHead::BothBarbs;
}

void TArrowPage::SelectionChanged(int id)
{
    if (id == m_body.GetId())
        TakeBody();
    else
        ReadValues();
    ShowValues();
}

void TArrowPage::ControlClicked(int id)
{
    if (id != IdSwap)
        return;
    ReadValues();
    std::swap(Info.Heads[EndFirstLine], Info.Heads[StartFirstLine]);
    std::swap(Info.Heads[EndSecondLine], Info.Heads[StartSecondLine]);
    ShowValues();
}

TArrowStylePage::TArrowStylePage(TControl* panel, TControl* pages, const TRecord& arrow)
    : TArrowPage(panel, pages, arrow, IdBody, false), m_presets(Make<TArrowBtn>(this, IdPresets, WholeArrow)),
      m_toggle(Make<TPanelSysButton>(this, IdToggle, AddToolImageFromResource(IDB_EXPAND))),
      m_size(Make<THeadsSizeControl>(this, IdSize)),
      m_width(Make<TIntEditControl>(this, IdWidth, SmallestHead, LargestHead)),
      m_height(Make<TIntEditControl>(this, IdHeight, SmallestHead, LargestHead))
{
    m_toggle.Placement = AlignRight | AlignMiddle;
}

void TArrowStylePage::ShowValues()
{
    ShowShape(m_expanded);
    for (const int id : {IdBodyBox, IdHeadsBox})
        ShowDlgItem(id, m_expanded);
    m_presets.ShowStyle(Info);
    ShowSize();
}

void TArrowStylePage::ShowSize()
{
    m_size.ShowStyle(Info);
    m_width.SetValue(Info.HeadWidth);
    m_height.SetValue(Info.HeadHeight);
}

void TArrowStylePage::ReadValues()
{
    TArrowPage::ReadValues();
    if (m_width.TakeText())
        ValueChanged(IdWidth);
    if (m_height.TakeText())
        ValueChanged(IdHeight);
}

void TArrowStylePage::SetExpanded(bool expanded)
{
    m_expanded = expanded;
    m_toggle.SetImage(AddToolImageFromResource(expanded ? IDB_COLLAPSE : IDB_EXPAND));
    ShowValues();
    FitPageToContents(*this);
}

void TArrowStylePage::SelectionChanged(int id)
{
    if (id == IdSize) {
        m_size.StoreStyle(Info);
        ShowSize();
    } else if (id != IdPresets) {
        TArrowPage::SelectionChanged(id);
    } else if (m_presets.IsCustomChosen()) {
        SetExpanded(true);
    } else {
        m_presets.StoreStyle(Info);
        ShowValues();
    }
}

void TArrowStylePage::ControlClicked(int id)
{
    if (id == IdToggle)
        SetExpanded(!m_expanded);
    else
        TArrowPage::ControlClicked(id);
}

void TArrowStylePage::ValueChanged(int /*id*/)
{
    Info.HeadWidth = m_width.GetValue();
    Info.HeadHeight = m_height.GetValue();
    m_size.ShowStyle(Info);
}

TArrowStylePanel::TArrowStylePanel(TComponent* owner, const TRecord& arrow, document::TGraphInterface* host)
    : TOnePagePanel(owner, {TPanelKind::Arrow, IDD_STYLE_PANEL, IDS_ARROW_PANEL, TOPIC_ARROW_PANEL, StylePart::Arrow},
                    arrow, host)
{}

TArrowMixStylePage::TArrowMixStylePage(TControl* panel, TControl* pages, const TRecord& arrow)
    : TArrowPage(panel, pages, arrow, IdMixedBody, true),
      m_width(Make<TDrPnlMixValueEdit>(this, IdMixedWidth, TUnit::Point, MixedHeadRange)),
      m_height(Make<TDrPnlMixValueEdit>(this, IdMixedHeight, TUnit::Point, MixedHeadRange))
{}

void TArrowMixStylePage::ShowValues()
{
    constexpr TGrArrowInfo Usual;
    if (std::ranges::any_of(Info.Heads,
                            [](auto head) { return head != ArrowHead::None && head != ArrowHead::Mixed; })) {
        Info.HeadWidth = Info.HeadWidth != 0 ? Info.HeadWidth : Usual.HeadWidth;
        Info.HeadHeight = Info.HeadHeight != 0 ? Info.HeadHeight : Usual.HeadHeight;
    }
    ShowShape(true);
    m_width.SetNumber(Info.HeadWidth);
    m_height.SetNumber(Info.HeadHeight);
}

void TArrowMixStylePage::ReadValues()
{
    TArrowPage::ReadValues();
    Info.HeadWidth = m_width.GetNumber();
    Info.HeadHeight = m_height.GetNumber();
}

} // namespace qor::drawmode
