#pragma once

#include "controls/toolbars/Tools.h"

namespace qor::controls {

/// A copy of the top-left part that is no larger than `largest`; empty for no bitmap.
gui::TOwned<gui::HBITMAP> CropBitmap(gui::HBITMAP bitmap, TSize largest);

/// A push button whose image is a BMP file.
class TBMPButton : public TToolButton
{
public:
    /// Throws EFail when the file cannot be read. A side of `largest` that is not positive sets no limit.
    TBMPButton(TToolbar& owner, int commandId, const std::string& fileName, const core::TTextOrId& helpText,
               TSize largest = {});
};

} // namespace qor::controls
