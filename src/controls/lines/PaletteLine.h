#pragma once

#include "controls/lines/LineControls.h"
#include "controls/popups/Palettes.h"

namespace qor::controls {

class TColorSelector;
class TPaletteLine;

/// A row of colour cells, led by one for no colour.
class TSLPaletteControl : public TSLControl
{
public:
    TSLPaletteControl(TPaletteLine& line, const TPaletteInfo& palette);

    const window::THandlerTable& Handlers() const override;
    int NeededWidth() const override { return CellSize() * (Palette.Count() + 1); }
    int NeededHeight() const override { return CellSize(); }
    void WMLButtonDown(gui::TMessage& message) override;

    const TPaletteInfo& Palette;

protected:
    void PaintContents() override;

private:
    int CellSize() const;
    TRect CellRect(int cell) const;
    std::optional<gui::COLORREF> ColorAt(TPoint point) const;
    void WMRButtonDown(gui::TMessage& message);

    TPaletteLine& m_paletteLine;
};

/// "More...": opens the colour selector.
class TSLPaletteBtn : public TSLTextButton
{
public:
    explicit TSLPaletteBtn(TPaletteLine& line);

    const window::THandlerTable& Handlers() const override;
    void Execute() override;

    TColorSelector* Selector = nullptr; ///< while it is open

private:
    void OnLeftPick(gui::TMessage& message);
    void OnRightPick(gui::TMessage& message);
    void OnSelectorClosed();

    TPaletteLine& m_paletteLine;
};

/// Posts the colours that the user clicks to its parent, as WM_EDITORREQUEST.
class TPaletteLine : public TStatusLine
{
public:
    explicit TPaletteLine(gui::TComponent* owner);

    void LeftClick(gui::COLORREF colour) { PostColor(colour, RequestLeftColor, RequestLeftNoColor); }
    void RightClick(gui::COLORREF colour) { PostColor(colour, RequestRightColor, RequestRightNoColor); }

    TSLPaletteBtn& MoreButton;
    TSLPaletteControl& PaletteControl;

private:
    void PostColor(gui::COLORREF colour, int request, int noColorRequest);
};

} // namespace qor::controls
