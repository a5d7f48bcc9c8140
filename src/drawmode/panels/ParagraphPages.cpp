#include "drawmode/panels/ParagraphPages.h"

#include "document/editing/ViewPref.h"
#include "drawmode/styles/StyleGroup.h"
#include "lib/core/ResourceStrings.h"

#include <algorithm>

namespace qor::drawmode {

using namespace controls;
using namespace graphics;
using namespace gui;

namespace {

constexpr int IdFirstField = 101, IdPanelJustification = 102;
constexpr int IdMixedJustification = 101, IdMixedIndents = 102, IdMixedSpacing = 105;
constexpr TValueRange SpaceRange{0, 72, 1};

constexpr std::pair<int, TParAlignment> Justifications[] = {
    {206, TParAlignment::Left},      {207, TParAlignment::Right}, {208, TParAlignment::Centred},
    {209, TParAlignment::Justified}, {210, TParAlignment::Plain}, {211, TParAlignment::Mixed}};

} // namespace

void TParStyleControl::SetValue(TParAlignment value)
{
    m_value = value;
    for (const auto& [command, listed] : Justifications)
        ToolBar.CheckTool(command, listed == value);
}

void TParStyleControl::ToolClicked(int command)
{
    for (const auto& [listed, value] : Justifications) {
        if (listed == command) {
            SetValue(value);
            NotifyParent(NotifyClicked);
        }
    }
}

TLineSpacingControl::TLineSpacingControl(TControl* page, int id) : TOWLComboBox(window::CreateForItem, page, id)
{
    for (int text = IDS_FIRST_SPACING_RULE; text <= IDS_LAST_SPACING_RULE; ++text)
        AddString(core::LoadStringRes(text));
}

void TLineSpacingControl::SetRule(TSpacingRule rule)
{
    const int index = static_cast<int>(rule) - 1;
    SetItemIndex(index < Count() ? index : -1);
}

void TLineSpacingControl::GetRule(TSpacingRule& rule) const
{
    if (ItemIndex() >= 0)
        rule = static_cast<TSpacingRule>(ItemIndex() + 1);
}

TParagraphPage::TParagraphPage(TControl* panel, TControl* pages, int dialog, const TRecord& paragraph)
    : TStylePage(panel, pages, dialog, paragraph), m_unit(document::ViewPref().Units)
{}

TDrPnlMixValueEdit& TParagraphPage::AddField(int id, int TRecord::*length, bool inViewUnit)
{
    auto& edit = Make<TDrPnlMixValueEdit>(this, id, inViewUnit ? m_unit : TUnit::Point,
                                          inViewUnit ? GetUnitLimits(m_unit) : SpaceRange);
    m_fields.push_back({length, &edit, inViewUnit});
    return edit;
}

void TParagraphPage::AddIndents(int firstId)
{
    int id = firstId;
    m_left = &AddField(id++, &TRecord::LeftIndent);
    AddField(id++, &TRecord::RightIndent);
    m_firstLine = &AddField(id, &TRecord::FirstIndent);
}

void TParagraphPage::AddSpacing(int firstId)
{
    int id = firstId;
    AddField(id++, &TRecord::SpaceBefore, false);
    AddField(id++, &TRecord::SpaceAfter, false);
    AddField(id++, &TRecord::TabStep);
    m_rule = &Make<TLineSpacingControl>(this, id++);
    m_spacingValue = &AddField(id, &TRecord::SpacingValue);
}

void TParagraphPage::ShowValues()
{
    for (const TField& field : m_fields)
        field.Edit->SetLength(Info.*field.Length);
    if (m_left)
        LimitFirstLine();
    if (m_rule) {
        m_rule->SetRule(Info.SpacingRule);
        EnableSpacingValue();
    }
}

void TParagraphPage::ReadValues()
{
    for (const TField& field : m_fields)
        if (TakesMixed() || !field.Edit->IsMixed())
            Info.*field.Length = field.Edit->GetLength();
    if (m_rule)
        m_rule->GetRule(Info.SpacingRule);
    if (Info.TabStep != MixedMarker)
        Info.TabStep = std::max(Info.TabStep, 1);
}

/// The first line may reach back to the left margin.
void TParagraphPage::LimitFirstLine()
{
    const int left = m_left->GetLength(), first = m_firstLine->GetLength();
    m_firstLine->Range.Minimum = left == MixedMarker ? 0 : -DeviceToUnits(m_unit, left, LogicalResolution);
    if (left != MixedMarker && first != MixedMarker && first < -left)
        m_firstLine->SetLength(-left);
}

void TParagraphPage::EnableSpacingValue()
{
    m_rule->GetRule(Info.SpacingRule);
    m_spacingValue->SetEnabled(Info.SpacingRule < TSpacingRule::Single || Info.SpacingRule > TSpacingRule::Double);
}

void TParagraphPage::ValueChanged(int id)
{
    if (m_left && id == m_left->GetId())
        LimitFirstLine();
}

void TParagraphPage::SelectionChanged(int id)
{
    if (m_rule && id == m_rule->GetId())
        EnableSpacingValue();
}

void TParagraphPage::RefreshUnit()
{
    const TUnit unit = document::ViewPref().Units;
    if (unit == m_unit)
        return;
    const TRecord paragraph = GetStyle();
    m_unit = unit;
    const auto [minimum, maximum, step] = GetUnitLimits(unit);
    for (const TField& field : m_fields)
        if (field.InViewUnit)
            field.Edit->SetUnit(unit, minimum, maximum, step);
    SetStyle(paragraph);
}

TParIndentPage::TParIndentPage(TControl* panel, TControl* pages, const TRecord& paragraph)
    : TParagraphPage(panel, pages, IDD_INDENT_PAGE, paragraph)
{
    AddIndents(IdFirstField);
}

TParSpacingPage::TParSpacingPage(TControl* panel, TControl* pages, const TRecord& paragraph)
    : TParagraphPage(panel, pages, IDD_SPACING_PAGE, paragraph)
{
    AddSpacing(IdFirstField);
}

TParMixStylePage::TParMixStylePage(TControl* panel, TControl* pages, const TRecord& paragraph)
    : TParagraphPage(panel, pages, IDD_MIXED_PARAGRAPH_PAGE, paragraph),
      m_justification(Make<TParStyleControl>(this, IdMixedJustification, IDT_MIXED_JUSTIFICATION))
{
    AddIndents(IdMixedIndents);
    AddSpacing(IdMixedSpacing);
}

void TParMixStylePage::ShowValues()
{
    TParagraphPage::ShowValues();
    m_justification.SetValue(Info.Alignment);
}

void TParMixStylePage::ReadValues()
{
    TParagraphPage::ReadValues();
    Info.Alignment = m_justification.GetValue();
}

TParStylePanel::TParStylePanel(TComponent* owner, const TGrParInfo& paragraph, document::TGraphInterface* host)
    : TDefaultStylePanel(owner,
                         {TPanelKind::Paragraph, IDD_PARAGRAPH_PANEL, IDS_PARAGRAPH_PANEL, TOPIC_PARAGRAPH_PANEL,
                          StylePart::Paragraph},
                         paragraph, host),
      m_justification(Make<TParStyleControl>(this, IdPanelJustification, IDT_JUSTIFICATION)),
      m_pages(Make<TGrSubDlgControl>(this, IdPages)), m_indents(Make<TParIndentPage>(this, &m_pages, paragraph)),
      m_spacing(Make<TParSpacingPage>(this, &m_pages, paragraph))
{
    m_pages.AddPage(&m_indents);
    m_pages.AddPage(&m_spacing);
}

void TParStylePanel::Activated()
{
    m_indents.RefreshUnit();
    m_spacing.RefreshUnit();
}

void TParStylePanel::ShowRecord()
{
    const auto& paragraph = std::get<TGrParInfo>(Record());
    m_justification.SetValue(paragraph.Alignment);
    m_indents.SetStyle(paragraph);
    m_spacing.SetStyle(paragraph);
}

TStyleRecord TParStylePanel::ReadRecord()
{
    TGrParInfo paragraph = m_spacing.GetStyle();
    const TGrParInfo& indents = m_indents.GetStyle();
    paragraph.Alignment = m_justification.GetValue();
    paragraph.LeftIndent = indents.LeftIndent;
    paragraph.RightIndent = indents.RightIndent;
    paragraph.FirstIndent = indents.FirstIndent;
    return paragraph;
}

} // namespace qor::drawmode
