#pragma once

#include "chemobjects/chemistry/Formula.h"

namespace qor::controls {
class TCommentControl;
class TStatusLine;
} // namespace qor::controls

namespace qor::editor {
class TMolHandler;
}

namespace qor::shell {

/// What the status line tells of the selected structures, or of all: their number, their formula and one property.
class TFormulaLine
{
public:
    // Values of `PropertyKind`.
    static constexpr int WeightKind = 0;
    static constexpr int CompositionKind = 1;
    static constexpr int FirstLibraryKind = 2;

    TFormulaLine(editor::TMolHandler& handler, controls::TStatusLine& line);
    TFormulaLine(const TFormulaLine&) = delete;
    TFormulaLine& operator=(const TFormulaLine&) = delete;
    ~TFormulaLine();

    /// Takes effect with the next forced update.
    int PropertyKind = WeightKind;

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
    controls::TCommentControl& m_formulaField;
    controls::TCommentControl& m_propertyField;
    chemobjects::TGrossFormula m_formula;
    bool m_shown = false;
};

} // namespace qor::shell
