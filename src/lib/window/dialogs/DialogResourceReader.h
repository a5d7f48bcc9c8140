#pragma once

#include "lib/core/BaseObject.h"
#include "lib/window/dialogs/ResourceId.h"
#include "platform/gui/drawing/Handles.h"

#include <optional>

namespace qor::window {

/// One control of a dialog template.
struct TDialogItem
{
    system::TResourceId WindowClass;
    system::TResourceId Title; ///< a text, or the number of an icon or bitmap
    std::string CreationData;
    std::uint32_t Style = 0;
    std::uint32_t ExStyle = 0;
    TRect Bounds; ///< in dialog units
    int Id = 0;

    /// The class's name, also for the predefined classes, which the template gives by number.
    std::string WindowClassText() const;
    /// Empty when the title is a number.
    std::string TitleText() const { return ResourceIdText(Title); }
};

/// A DIALOG resource, read into its header and items.
class TDialogResourceReader : public core::TBaseObject
{
public:
    TDialogResourceReader() = default;
    /// Reads the module's resource; `IsLoaded` is false when there is none.
    explicit TDialogResourceReader(const system::TResourceId& name);

    /// Takes a template in the classic layout. One that ends too early is refused whole.
    bool Parse(std::string_view bytes);

    bool IsLoaded() const { return m_loaded; }
    const std::vector<TDialogItem>& Items() const { return m_items; }
    const TDialogItem& Item(int index) const { return m_items.at(index); }

    /// Measured on first use.
    TSize BaseUnits() const;
    /// The dialog's window in pixels, with its caption and frame.
    TRect WindowBounds() const;
    /// A rectangle of dialog units in pixels.
    TRect ItemBounds(const TRect& dialogUnits) const;

    std::uint32_t Style = 0;
    std::uint32_t ExStyle = 0;
    TRect Bounds; ///< of the client area, in dialog units
    system::TResourceId Menu;
    system::TResourceId WindowClass;
    std::string Caption;
    std::string FontFace;
    int PointSize = 0;

    /// Lay out by the template's font instead of the interface font.
    bool UseTemplateFont = false;
    /// Where icons and bitmaps come from; null for the module's own resources.
    const TResourceIndex* ResourceIndex = nullptr;

private:
    bool m_loaded = false;
    std::vector<TDialogItem> m_items;
    mutable std::optional<TSize> m_baseUnits;
};

/// The picture that an item names; null when it cannot be had.
gui::TOwned<gui::HBITMAP> LoadDialogBitmap(const TDialogResourceReader& reader, const system::TResourceId& name);
gui::TOwned<gui::HBITMAP> LoadDialogIcon(const TDialogResourceReader& reader, const system::TResourceId& name);

} // namespace qor::window
