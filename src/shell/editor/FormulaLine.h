#pragma once

#include "chemobjects/chemistry/Formula.h"

namespace qor::controls {
class TCommentControl;
class TStatusLine;
} // namespace qor::controls

namespace qor::editor {
class TMolHandler;
}

namespace qor::panels {
class TSLFormulaControl;
class TSLPropButton;
} // namespace qor::panels

namespace qor::shell {

/// What the status line tells of the selected structures, or of all: their number, their formula and one property.
class TFormulaLine
{
public:
    TFormulaLine(editor::TMolHandler& handler, controls::TStatusLine& line);
    TFormulaLine(const TFormulaLine&) = delete;
    TFormulaLine& operator=(const TFormulaLine&) = delete;
    ~TFormulaLine();

    void ShowStatusControls();
    void HideStatusControls();
    /// Unless it is forced, nothing is done while the structures are as they were.
    void UpdateFormulaLine(bool forced);

private:
    std::string PropertyText() const;
    void ArrangeFields();

    editor::TMolHandler& m_handler;
    controls::TStatusLine& m_line;
    controls::TCommentControl& m_countField;
    panels::TSLFormulaControl& m_formulaField;
    controls::TCommentControl& m_propertyField;
    panels::TSLPropButton& m_propertyButton;
    chemobjects::TGrossFormula m_formula;
    bool m_shown = false;
};

} // namespace qor::shell
