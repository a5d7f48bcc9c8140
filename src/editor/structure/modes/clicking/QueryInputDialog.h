#pragma once

#include "controls/panels/GrDialog.h"

namespace qor::editor {

/// "C, N;O" gives "[C,N,O]", or "not[C,N,O]". Empty unless the text lists elements, and hydrogen is not among them.
std::string LabelOfAtomList(std::string_view list, bool notInList);
/// "not[C,N]" gives "C,N". Any other label stays as it is.
std::string AtomListOfLabel(std::string_view label);

/// Asks for the elements that a query atom may or may not be.
class TQueryInputDialog : public controls::TGrBaseDialog
{
public:
    static constexpr int IdList = 101, IdPrompt = 102;

    /// `text` is the list to propose, and after OK the atom's label.
    TQueryInputDialog(gui::TComponent* owner, std::string& text, bool notInList);

    bool CanClose() override;

private:
    std::string& m_text;
    bool m_notInList;
};

} // namespace qor::editor
