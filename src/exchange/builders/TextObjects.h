#pragma once

#include "graphics/text/DrawText.h"

// Text boxes from strings. In markup, `${..}` is written in the Symbol face, `%{..}` in italics, `^{..}` raised and
// `_{..}` lowered; `$a` is one Symbol character and `$$` a dollar sign.
namespace qor::exchange {

/// The text is wrapped at the rectangle's width, and the box then shrinks to it. The box is made for the picture and
/// not added to it. Null without a picture or a text.
std::unique_ptr<graphics::TDrawText> CreateTextObjectWithFont(graphics::TBasePicture* picture, std::string_view text,
                                                              const TRect& rect, bool markup,
                                                              const graphics::TGrFontInfo& font);
/// In the default font; the size is in half points.
std::unique_ptr<graphics::TDrawText> CreateTextObject(graphics::TBasePicture* picture, std::string_view text,
                                                      const TRect& rect, bool markup,
                                                      int fontSize = graphics::DefaultFontInfo.Size);

/// Reads the run at `position`, which moves past it, and turns `font` from the base font into that of the run. The run
/// may be empty. False when nothing is left.
bool ReadMarkupRun(std::string_view text, std::size_t& position, std::string& run, graphics::TGrFontInfo& font);

} // namespace qor::exchange
