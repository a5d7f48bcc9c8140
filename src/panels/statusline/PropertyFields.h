#pragma once

#include "controls/lines/LineControls.h"

// The fields of the status line that show formula and properties of the structures.
namespace qor::panels {

class TSLFormulaControl : public controls::TCommentControl
{
public:
    TSLFormulaControl(gui::TComponent* owner, controls::TStatusLine* line, const core::TTextOrId& text = " ");

    /// Whether digits are subscripts, as they are at first.
    void SetFormatting(bool on);
    int NeededWidth() const override;

protected:
    void PaintContents() override;

private:
    bool m_formatting = true;
};

/// In its text "_" starts a subscript, "^" a superscript and "$" the Symbol font; "}" ends them and "{" is ignored.
class TSLPropControl : public controls::TCommentControl
{
public:
    TSLPropControl(gui::TComponent* owner, controls::TStatusLine* line, const core::TTextOrId& text = " ");

    int NeededWidth() const override;

protected:
    void PaintContents() override;
};

} // namespace qor::panels
