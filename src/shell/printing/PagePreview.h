#pragma once

#include "controls/pickers/Previews.h"
#include "graphics/page/PageStruct.h"

namespace qor::shell {

/// A small page with its margins, a symbolic drawing and the seams between the sheets of a poster.
class TPagePreview : public controls::TPnlPreviewControl
{
public:
    /// Layout and printer must outlive the control.
    TPagePreview(gui::TControl* dialog, int id, const graphics::TPageStruct& layout,
                 const graphics::TPrinterSheet& printer);

protected:
    void PaintContents(graphics::TDCPort& port) override;

private:
    void DrawSeams(graphics::TDCPort& port, const TRect& page, float scale) const;

    const graphics::TPageStruct& m_layout;
    const graphics::TPrinterSheet& m_printer;
};

} // namespace qor::shell
