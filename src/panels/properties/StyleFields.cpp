#include "panels/properties/StyleFields.h"

#include "graphics/units/Units.h"

#include <bit>

namespace qor::panels {

using namespace chemobjects;
using namespace controls;
using namespace graphics;
using gui::Make;

namespace {

constexpr int WidestBond = 100;

auto Merged(const auto& records, unsigned mask, auto markDifferences)
{
    auto merged = records[mask != 0 ? std::countr_zero(mask) : 0];
    ForEachChosen(records, mask, [&](const auto& record) { markDifferences(merged, record); });
    return merged;
}

/// Copies a field that has changed to the chosen records, unless it now says that each keeps its own.
template <typename Record, typename Field>
bool StoreChange(auto& records, unsigned mask, Field Record::*field, const Record& shown, const Record& now, Field own)
{
    const bool changed = now.*field != shown.*field && now.*field != own;
    if (changed)
        ForEachChosen(records, mask, [&](Record& record) { record.*field = now.*field; });
    return changed;
}

void ShowColour(TMixedColorButton& button, COLORREF colour)
{
    button.SetMixedMode(colour == MixedColor);
    button.SetOwnMode(colour == DifferingColor);
    button.SetColor(colour);
}

} // namespace

TGrFontInfo MergedFont(const TAtomStyle& style, unsigned parts)
{
    return Merged(style.Fonts, parts, MarkDifferingFontFields);
}

TGrPenInfo MergedPen(const TBondStyle& style, unsigned kinds)
{
    return Merged(style.Pens, kinds, MarkDifferingPenFields);
}

TLengthField::TLengthField(gui::TControl* page, int id, float minimum, float maximum)
    : Edit(Make<TDMMixValueEdit>(page, id, TUnit::Point, minimum, maximum, true))
{}

void TLengthField::Show(int length)
{
    Edit.SetState(length, length == MixedMarker, length == DifferingNumber);
    Edit.GetLogicalValue(m_shown = length);
}

std::optional<int> TLengthField::TakeChange()
{
    int length = m_shown;
    Edit.AcceptTypedText();
    Edit.GetLogicalValue(length);
    return std::exchange(m_shown, length) != length ? std::optional(length) : std::nullopt;
}

TFontFields::TFontFields(gui::TControl* page, int faceId, int styleId, int colourId, int sizeId)
    : m_face(Make<mixed::TFontNameCombo>(page, faceId)), m_style(Make<mixed::TFontStyleControl>(page, styleId)),
      m_colour(Make<TMixedColorButton>(page, colourId)),
      m_size(sizeId != 0 ? &Make<mixed::TFontSizeCombo>(page, sizeId) : nullptr)
{}

void TFontFields::Show(const TAtomStyle& style, unsigned parts)
{
    m_shown = MergedFont(style, parts);
    m_face.SetMixedItem(m_shown.Face.empty());
    m_face.SetOwnItem(m_shown.Face == DifferingFace);
    m_face.SelectName(m_shown.Face);
    m_style.SetMixedButton(m_shown.Style == mixed::MixedStyleWord);
    m_style.SetOwnButton(m_shown.Style == mixed::OwnStyleWord);
    m_style.SetStyle(m_shown.Style);
    ShowColour(m_colour, m_shown.Color);
    if (m_size) {
        m_size->SetMixedItem(m_shown.Size == MixedMarker);
        m_size->SetOwnItem(m_shown.Size == DifferingNumber);
        m_size->ShowSize(m_shown.Size);
    }
    m_shown = Read();
}

TGrFontInfo TFontFields::Read() const
{
    TGrFontInfo font = m_shown;
    if (m_face.ItemIndex() >= 0)
        m_face.GetName(font.Face);
    m_style.GetStyle(font.Style);
    m_colour.GetColor(font.Color);
    if (m_size)
        m_size->GetSize(font.Size);
    return font;
}

void TFontFields::Store(TAtomStyle& style, unsigned parts)
{
    const TGrFontInfo now = Read();
    StoreChange(style.Fonts, parts, &TGrFontInfo::Face, m_shown, now, std::string(DifferingFace));
    StoreChange(style.Fonts, parts, &TGrFontInfo::Style, m_shown, now, mixed::OwnStyleWord);
    StoreChange(style.Fonts, parts, &TGrFontInfo::Color, m_shown, now, DifferingColor);
    StoreChange(style.Fonts, parts, &TGrFontInfo::Size, m_shown, now, DifferingNumber);
    if (now != m_shown)
        Show(style, parts);
}

TPenFields::TPenFields(gui::TControl* page, int widthId, int colourId)
    : m_width(Make<TOwnPenWidthCombo>(page, widthId, LogicalResolution, WidestBond)),
      m_colour(Make<TMixedColorButton>(page, colourId))
{}

void TPenFields::Show(const TBondStyle& style, unsigned kinds)
{
    m_shown = MergedPen(style, kinds);
    m_width.SetMixedItem(m_shown.Width == MixedMarker);
    m_width.SetOwnItem(m_shown.Width == DifferingNumber);
    m_width.SetLogicalWidth(m_shown.Width);
    ShowColour(m_colour, m_shown.Color);
    m_shown = Read();
}

TGrPenInfo TPenFields::Read() const
{
    TGrPenInfo pen = m_shown;
    m_width.GetLogicalWidth(pen.Width);
    m_colour.GetColor(pen.Color);
    return pen;
}

bool TPenFields::Store(TBondStyle& style, unsigned kinds)
{
    const TGrPenInfo now = Read();
    StoreChange(style.Pens, kinds, &TGrPenInfo::Color, m_shown, now, DifferingColor);
    const bool widthChanged = StoreChange(style.Pens, kinds, &TGrPenInfo::Width, m_shown, now, DifferingNumber);
    if (now != m_shown)
        Show(style, kinds);
    return widthChanged;
}

void ShowFlag(TMixedCheckBox& box, TFlagState flag)
{
    box.SetThreeState(flag == TFlagState::Mixed);
    box.SetValue(static_cast<std::uint8_t>(flag));
}

TFlagState FlagOf(const TMixedCheckBox& box)
{
    return static_cast<TFlagState>(box.GetValue());
}

} // namespace qor::panels
