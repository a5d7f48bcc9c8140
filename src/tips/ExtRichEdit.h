#pragma once

#include "platform/gui/RichEdit.h"

namespace qor::tips {

class TExtRichEdit : public gui::TRichEdit
{
public:
    using TRichEdit::TRichEdit;

    void Dispatch(gui::TMessage& message) override;

    /// Asks whether the clipboard's text is to keep its formats.
    void PasteSpecial();

    /// Takes neither clicks nor the focus, so that the text looks like a label.
    bool Locked = false;
};

} // namespace qor::tips
