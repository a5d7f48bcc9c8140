#include "tautomers/dialogs/DrawStructure.h"

#include "chemobjects/preview/DrawEdMol.h"
#include "controls/dialogs/Placeholder.h"
#include "graphics/ports/DCPort.h"
#include "lib/core/Exceptions.h"
#include "platform/gui/drawing/Fonts.h"

namespace qor::tautomers {

using namespace gui;

namespace {

constexpr int Border = 2;
constexpr TPoint NumberPosition{5, 3};
constexpr COLORREF NumberColour = RGB(0, 0, 255), PaperColour = RGB(255, 255, 255);

} // namespace

TDrawStructure::TDrawStructure(TControl* dialog, int placeholderId) : TWindow(dialog)
{
    controls::CoverPlaceholder(*this, dialog, placeholderId);
}

TDrawStructure::~TDrawStructure() = default;

void TDrawStructure::SetStructure(const molecule::TMolecule& structure, int number)
{
    m_number = number;
    try {
        m_drawing = std::make_unique<chemobjects::TDrawEdMol>(structure);
    } catch (const core::EFail&) {
        m_drawing.reset();
    }
    if (HandleAllocated())
        Repaint();
}

void TDrawStructure::DrawContents(HDC dc, const PAINTSTRUCT&)
{
    FillRect(dc, ClientRect(), PaperColour);
    if (!m_drawing)
        return;
    {
        graphics::TDCPort port;
        const graphics::TPortAttachment attachment(port, dc);
        m_drawing->DrawInto(port, ClientRect().Inflated(-Border, -Border));
        if (m_drawing->HasHighlights())
            m_drawing->DrawHighlights(port);
    }
    SetBkColor(dc, PaperColour);
    SetTextColor(dc, NumberColour);
    TextOut(dc, NumberPosition, std::to_string(m_number));
}

} // namespace qor::tautomers
