#pragma once

#include "graphics/text/DrawText.h"

namespace qor::drawmode {

struct TCaretRange
{
    int Anchor = 0;
    int Caret = 0;
};

/// What the undo records need of the tool that edits texts. While it is edited a text stands upright, at the end of
/// the picture's list.
class TTextEditSite
{
public:
    /// Null when none is edited.
    virtual graphics::TDrawText* EditedText() const = 0;
    /// Where the text goes back to in the picture; -1 when none is edited.
    virtual int EditedIndex() const = 0;
    /// The orientation that the text goes back to.
    virtual graphics::TTextAxes SavedOrientation() const = 0;
    virtual TCaretRange CaretRange() const = 0;

    virtual void BeginEdit(graphics::TDrawText* text) = 0;
    /// Goes on editing with `text`, which was made for the picture and may be upright or turned, in place of the edited
    /// text, and repaints. `orientation` becomes the saved one. Without a range the caret goes to the end.
    virtual void ReplaceEditedText(std::unique_ptr<graphics::TDrawText> text, const graphics::TTextAxes& orientation,
                                   const TCaretRange* range) = 0;

protected:
    ~TTextEditSite() = default;
};

} // namespace qor::drawmode
