#include "spectra/oned/StyleEdits.h"

#include "document/shapes/ExternGraphObject.h"

namespace qor::spectra {

using namespace graphics;

void TStyleEdits::ApplyPenRecord(int index, const TGrPenInfo& record)
{
    const TPenStyle* style = m_object.PenStyleAt(index);
    if (!style)
        return;
    TGrPenInfo pen = style->Info;
    ApplyPenInfo(pen, record);
    if (pen != style->Info)
        m_pens.emplace_back(index, pen);
}

void TStyleEdits::ApplyFontRecord(int index, const TGrFontInfo& record)
{
    const TFontStyle* style = m_object.FontStyleAt(index);
    if (!style)
        return;
    TGrFontInfo font = style->Info();
    ApplyFontInfo(font, record);
    if (font != style->Info())
        m_fonts.emplace_back(index, font);
}

void TStyleEdits::Commit()
{
    for (const auto& [index, pen] : m_pens)
        m_object.ReplacePenStyle(pen, index);
    for (const auto& [index, font] : m_fonts)
        m_object.ReplaceFontStyle(font, index);
}

} // namespace qor::spectra
