#pragma once

#include "graphics/ports/FormText.h"
#include "graphics/ports/GraphPort.h"

namespace qor::graphics {

/// What the drawing ports and the measuring port share: collecting form text and measuring fonts.
class TFormTextPort : public TGraphPort
{
public:
    int Resolution() const override { return ResolutionValue; }

    void BeginFormText() override;
    void EndFormText() override;
    void ClearFormText() override;
    TRect GetFormTextRect() const override;
    void WriteText(std::string_view text) override;
    void LayoutFormText(std::uint8_t alignment, int width, std::string_view breakCharacters) override;
    void NewLine() override;

    int ResolutionValue = gui::ScreenPixelsPerInch;
    TFormText FormText;
    bool Collecting = false;
    /// The font as it was at `BeginFormText`.
    TGrFontInfo SavedFontInfo;

protected:
    /// Selects the font into `dc` and loads its metrics, falling back to Arial for a face that will not scale.
    gui::TOwned<gui::HFONT> MeasureFont(gui::HDC dc);
};

} // namespace qor::graphics
