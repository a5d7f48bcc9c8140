#pragma once

#include "viewer3d/dialogs/ElementDialog.h"
#include "viewer3d/render/ElementTables.h"

namespace qor::viewer3d {

/// Offers the eight colours of the palette, each with a swatch and its name.
class TColor8ComboBox : public gui::TComboBox
{
public:
    explicit TColor8ComboBox(gui::TComponent* owner);

    TColour Colour() const { return static_cast<TColour>(ItemIndex() + 1); }
    void SetColour(TColour colour) { SetItemIndex(static_cast<int>(colour) - 1); }

protected:
    void DrawItem(const gui::DRAWITEMSTRUCT& item) override;
};

class TColorDialog : public TElementDialog
{
public:
    TColorDialog();

    /// Answers whether anything was changed.
    bool Execute(TColourTable& elements, TColour& background, TColour& selection);

private:
    struct TChoice
    {
        TColourTable Elements{};
        TColour Background{};
        TColour Selection{};

        bool operator==(const TChoice&) const = default;
    };

    bool IsChanged() const override { return m_choice != m_original; }
    TColor8ComboBox& AddPicker(gui::TControl& group, int top, std::string_view label, TColour& target);
    void ShowElementColour();

    TColor8ComboBox* m_bkColorBox = nullptr;
    TColor8ComboBox* m_selColorBox = nullptr;
    TColor8ComboBox* m_elemColorBox = nullptr;
    gui::TComboBox* m_elemBox = nullptr;
    TChoice m_original;
    TChoice m_choice;
};

} // namespace qor::viewer3d
