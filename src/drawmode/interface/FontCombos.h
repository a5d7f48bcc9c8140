#pragma once

#include "controls/lines/LineCombos.h"
#include "document/editing/GraphInterface.h"

namespace qor::drawmode {

/// The face of the text being edited. It reports a choice to the interface.
class TSLFontListCombo : public controls::TSLComboHelpControl
{
public:
    TSLFontListCombo(controls::TStatusLine& line, document::TGraphInterface& target);

    /// Empty when the faces are mixed.
    void SetFaceName(std::string_view face) { Combo.SetText(face); }
    /// Lists the installed faces, which takes too long to be done at every start.
    void FillList();
    bool ApplyText(const std::string& text) override;

private:
    document::TGraphInterface& m_target;
    bool m_filled = false;
};

/// Its size, in whole points.
class TSLFontSizeCombo : public controls::TSLComboHelpControl
{
public:
    TSLFontSizeCombo(controls::TStatusLine& line, document::TGraphInterface& target);

    /// In half points; the mixed marker empties the field.
    void SetSize(int size);
    bool ApplyText(const std::string& text) override;

private:
    document::TGraphInterface& m_target;
};

} // namespace qor::drawmode
