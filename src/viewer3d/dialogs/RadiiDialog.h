#pragma once

#include "viewer3d/dialogs/ElementDialog.h"
#include "viewer3d/render/ElementTables.h"

#include <optional>

namespace qor::viewer3d {

/// The table entry for a radius typed in ångström; nothing when that is no number.
std::optional<int> ParseRadius(std::string_view text);

class TRadiiDialog : public TElementDialog
{
public:
    TRadiiDialog();

    /// Answers whether the table was changed.
    bool Execute(TRadiusTable& radii);

private:
    bool IsChanged() const override { return m_radii != m_original; }
    std::string ElementText(int entry) const override;
    void EditBtnClick();

    gui::TListBox* m_elemList = nullptr;
    TRadiusTable m_original{};
    TRadiusTable m_radii{};
};

} // namespace qor::viewer3d
