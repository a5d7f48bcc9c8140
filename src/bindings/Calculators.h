#pragma once

// Calculators of other products, which are used where they are installed. Each constructor throws `EFail` when neither
// the full nor the light edition can be loaded.

#include "bindings/LibraryBinding.h"
#include "platform/gui/drawing/Handles.h"

#include <span>

namespace qor::molecule {
class TEdMolecule;
}

namespace qor::bindings {

bool BoilingPointLibraryExists(std::string_view folder = {});

class TBPInterfaceLib : public TLibraryBinding
{
public:
    explicit TBPInterfaceLib(std::string_view folder = {});

    /// The library shows its result itself.
    bool Calculate(const molecule::TEdMolecule& structure, gui::HWND owner) const;
};

/// What a library offers for its button on the tool bar; either may be empty.
struct TLibraryButton
{
    gui::TOwned<gui::HBITMAP> Bitmap;
    std::string Caption;
};

class TSubstConstantsDll : public TLibraryBinding
{
public:
    explicit TSubstConstantsDll(std::string_view folder = {});

    TLibraryButton LoadLibraryResources() const;
    std::string GetLastErrorText() const;
    int SetParentWindow(gui::HWND window) const;
    /// Answers the size of the result.
    std::optional<std::uint16_t> Calculate(const molecule::TEdMolecule& molecule, gui::HWND window) const;
    /// Zero-terminated lines, up to an empty one. 0 on failure.
    int GetResult(std::span<char> buffer) const;
};

} // namespace qor::bindings
