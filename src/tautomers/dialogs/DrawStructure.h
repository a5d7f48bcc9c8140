#pragma once

#include "lib/window/objects/Window.h"

namespace qor::chemobjects {
class TDrawEdMol;
}
namespace qor::molecule {
class TMolecule;
}

namespace qor::tautomers {

/// Takes the place of a dialog item and shows a structure with a number in its corner.
class TDrawStructure : public window::TWindow
{
public:
    TDrawStructure(gui::TControl* dialog, int placeholderId);
    ~TDrawStructure() override;

    /// One that cannot be drawn leaves the window empty.
    void SetStructure(const molecule::TMolecule& structure, int number);

    std::string WindowClassName() const override { return "TautStrWnd"; }
    void DrawContents(gui::HDC dc, const gui::PAINTSTRUCT& paint) override;

private:
    std::unique_ptr<chemobjects::TDrawEdMol> m_drawing;
    int m_number = 0;
};

} // namespace qor::tautomers
