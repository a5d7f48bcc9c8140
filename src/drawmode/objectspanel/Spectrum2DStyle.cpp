#include "drawmode/objectspanel/Spectrum2DStyle.h"

#include "drawmode/objectspanel/Spectrum2DPages.h"
#include "spectra/twod/GraphSpectrum.h"

namespace qor::drawmode {

using namespace graphics;
using spectra::TD2GraphSpectrum;

T2DNMRSpectrumStyle::T2DNMRSpectrumStyle() : TGraphObjectStyle(TOPIC_2D_SPECTRUM) {}

bool T2DNMRSpectrumStyle::ServesTypeCode(TObjectType typeCode) const
{
    return typeCode == TObjectType::Spectrum2D;
}

void T2DNMRSpectrumStyle::CollectFrom(const TGraphObject& object)
{
    if (const auto* spectrum = dynamic_cast<const TD2GraphSpectrum*>(&object))
        m_settings.Collect(*spectrum);
}

void T2DNMRSpectrumStyle::ApplyTo(TGraphObject& object) const
{
    if (auto* spectrum = dynamic_cast<TD2GraphSpectrum*>(&object))
        m_settings.ApplyTo(*spectrum);
}

void T2DNMRSpectrumStyle::GetPen(std::optional<TGrPenInfo>& pen) const
{
    if (m_settings.LabelPen)
        MergeInto(pen, *m_settings.LabelPen);
}

void T2DNMRSpectrumStyle::GetFont(std::optional<TGrFontInfo>& font) const
{
    if (m_settings.LabelFont)
        MergeInto(font, *m_settings.LabelFont);
}

void T2DNMRSpectrumStyle::SetPen(const TGrPenInfo& pen)
{
    for (auto* own : {&m_settings.LabelPen, &m_settings.RulerPen, &m_settings.TracePen})
        if (*own)
            ApplyPenInfo(**own, pen);
}

void T2DNMRSpectrumStyle::SetFont(const TGrFontInfo& font)
{
    for (auto* own : {&m_settings.LabelFont, &m_settings.RulerFont})
        if (*own)
            ApplyFontInfo(**own, font);
}

controls::TGrSubDlgControl* T2DNMRSpectrumStyle::CreatePage(gui::TControl* panel, const TRect& bounds)
{
    return &gui::Make<TD2NMRSpectrumPage>(panel, bounds, m_settings);
}

void T2DNMRSpectrumStyle::ReadFromPage(TPageControl& page)
{
    static_cast<TD2NMRSpectrumPage&>(page).ReadInto(m_settings);
}

void T2DNMRSpectrumStyle::UpdatePage(TPageControl& page) const
{
    static_cast<TD2NMRSpectrumPage&>(page).ShowSettings(m_settings);
}

void T2DNMRSpectrumStyle::TakeGroup(const TDrStyleGroup& group)
{
    if (group.Pen && m_settings.LabelPen)
        m_settings.LabelPen = group.Pen;
    if (group.Font && m_settings.LabelFont)
        m_settings.LabelFont = group.Font;
}

void T2DNMRSpectrumStyle::StoreInto(TDrStyleGroup& group) const
{
    GetPen(group.Pen);
    GetFont(group.Font);
}

} // namespace qor::drawmode
