#include "controls/mixed/PenWidthCombos.h"

#include "controls/panels/PanelMessages.h"
#include "controls/values/ValueText.h"
#include "graphics/geometry/Numbers.h"
#include "lib/core/Numbers.h"
#include "lib/core/ResourceStrings.h"
#include "lib/core/Strings.h"

#include <algorithm>
#include <cmath>

namespace qor::controls {

using namespace gui;
using namespace graphics;

namespace {

constexpr float ListedWidths[] = {0, 0.2f, 0.5f, 0.7f, 1, 1.2f, 1.7f, 1.9f, 2.4f, 3.1f, 4.1f, 5, 6, 7, 8.2f};

std::string WidthText(float points)
{
    return std::abs(points) < Epsilon ? core::LoadStringRes(MinimumTextId) : FormatValueWithUnit(points, TUnit::Point);
}

std::string SpecialText(TSpecialEntry entry)
{
    return entry == TSpecialEntry::Mixed ? MixedText() : OwnText();
}

int MarkerOf(TSpecialEntry entry)
{
    return entry == TSpecialEntry::Mixed ? MixedMarker : OwnMarker;
}

int ToLogical(float points)
{
    return UnitsToDevice(TUnit::Point, LogicalResolution, points);
}

bool IsEmptyOr(std::string_view text, std::string_view word)
{
    text = core::TrimView(text);
    return text.empty() || core::EqualNoCase(text, word);
}

} // namespace

float RoundForPoints(float points)
{
    return static_cast<float>(std::round(points * 10.0) / 10);
}

TDMPenWidthDI::TDMPenWidthDI(float points)
    : Label(WidthText(RoundForPoints(points))), Width(ToLogical(RoundForPoints(points)))
{}

TDMPenWidthDI::TDMPenWidthDI(TSpecialEntry entry) : Label(SpecialText(entry)), Width(MarkerOf(entry)) {}

void TDMPenWidthDI::DrawContents(TDCPort& port, const TRect& rect)
{
    constexpr int LabelChars = 8;
    constexpr float UnitsPerPoint = 4; // near enough for a sample
    if (Width == MixedMarker || Width == OwnMarker)
        return DrawEntryText(port, rect, Label, AlignCentre);
    const int thickness = core::TrueRound(port.FromPoints(static_cast<float>(Width) / UnitsPerPoint));
    DrawWidthEntry(port, rect, thickness, Label, LabelChars);
}

TDMPenWidthCombo::TDMPenWidthCombo(TControl* page, int id, int resolution, int maximum)
    : TPDComboBox(page, id), m_resolution(resolution), m_maximum(DeviceToUnits(TUnit::Point, maximum, resolution)),
      m_current(m_maximum / 2)
{
    SetComboStyle(TComboStyle::DropDown);
    for (const float points : ListedWidths)
        AddItem(std::make_unique<TDMPenWidthDI>(points));
}

void TDMPenWidthCombo::InitWindow()
{
    const std::string shown = Text();
    TPDComboBox::InitWindow();
    SetEditText(shown);
}

std::string TDMPenWidthCombo::EntryText(const TDlgDrawItem& item) const
{
    return static_cast<const TDMPenWidthDI&>(item).Label;
}

void TDMPenWidthCombo::KeyPress(char& key)
{
    if (key != VK_RETURN && key != VK_ESCAPE)
        return TPDComboBox::KeyPress(key);
    key = 0;
    ReportEditEvent(*this, TEditEvent::Confirmed);
}

void TDMPenWidthCombo::SetEditText(std::string_view text)
{
    SetText(text);
    Select(static_cast<int>(Text().size()), 0);
}

void TDMPenWidthCombo::SetCurrent(float points)
{
    m_current = TValueRange{.Maximum = m_maximum}.Limited(RoundForPoints(points));
}

bool TDMPenWidthCombo::AcceptText(std::string_view text)
{
    const auto typed = IsEmptyOr(text, WidthText(0)) ? TValueWithUnit{} : ParseValueWithUnit(text);
    if (typed)
        SetCurrent(typed->In(TUnit::Point));
    return typed.has_value();
}

std::string TDMPenWidthCombo::FormatCurrent() const
{
    return WidthText(m_current);
}

void TDMPenWidthCombo::SetWidthPoints(float points)
{
    SetCurrent(DeviceToUnits(TUnit::Point, UnitsToDevice(TUnit::Point, m_resolution, points), m_resolution));
}

void TDMPenWidthCombo::ShowWidth(float points)
{
    SetWidthPoints(points);
    SetEditText(FormatCurrent());
}

float TDMPenWidthCombo::GetWidth()
{
    AcceptText(Text());
    ShowWidth(m_current);
    return m_current;
}

void TDMPenWidthCombo::SetLogicalWidth(int width)
{
    ShowWidth(DeviceToUnits(TUnit::Point, width, LogicalResolution));
}

void TDMPenWidthCombo::GetLogicalWidth(int& width)
{
    width = ToLogical(GetWidth());
}

int TDMPenWidthCombo::LogicalWidth()
{
    int width = OwnMarker;
    GetLogicalWidth(width);
    return width;
}

void TOwnPenWidthCombo::SetSpecialEntry(TSpecialEntry entry)
{
    if (entry == m_special)
        return;
    if (std::exchange(m_special, entry) != TSpecialEntry::None)
        RemoveItem(DrawItems.front().get());
    if (entry != TSpecialEntry::None)
        DrawItems.insert(DrawItems.begin(), std::make_unique<TDMPenWidthDI>(entry));
    m_showsSpecial = false;
    FillList();
    SetEditText(FormatCurrent());
}

void TOwnPenWidthCombo::SetLogicalWidth(int width)
{
    m_showsSpecial = m_special != TSpecialEntry::None && width == MarkerOf(m_special);
    if (m_showsSpecial)
        SetEditText(FormatCurrent());
    else if (width != MixedMarker && width != OwnMarker)
        TDMPenWidthCombo::SetLogicalWidth(width);
}

void TOwnPenWidthCombo::GetLogicalWidth(int& width)
{
    const float points = GetWidth();
    if (!m_showsSpecial)
        width = ToLogical(points);
    else if (m_special == TSpecialEntry::Mixed)
        width = MixedMarker;
}

bool TOwnPenWidthCombo::AcceptText(std::string_view text)
{
    const bool special = m_special != TSpecialEntry::None && IsEmptyOr(text, SpecialText(m_special));
    if (!special && !TDMPenWidthCombo::AcceptText(text))
        return false;
    m_showsSpecial = special;
    return true;
}

std::string TOwnPenWidthCombo::FormatCurrent() const
{
    return m_showsSpecial ? SpecialText(m_special) : TDMPenWidthCombo::FormatCurrent();
}

void TOwnPenWidthCombo::SetWidthPoints(float points)
{
    if (!m_showsSpecial)
        TDMPenWidthCombo::SetWidthPoints(points);
}

} // namespace qor::controls
