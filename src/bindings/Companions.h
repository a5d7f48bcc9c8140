#pragma once

// The suite's own libraries. Each constructor throws `EFail` when its library cannot be loaded.

#include "bindings/LibraryBinding.h"
#include "molecule/AtomNMRLabels.h"

#include <memory>
#include <vector>

namespace qor::molecule {
class TEdMolecule;
class TMolecule;
} // namespace qor::molecule

namespace qor::window {
class TQorMenuItem;
}

namespace qor::bindings {

bool LabelsLibraryExists(std::string_view folder = {});
bool TautomerLibraryExists(std::string_view folder = {});
bool SmilesLibraryExists(std::string_view folder = {});

/// Numbers atoms for NMR.
class TLabelDLL : public TLibraryBinding
{
public:
    explicit TLabelDLL(std::string_view folder = {});

    std::optional<molecule::TAtomNMRLabels> GetLabels(const molecule::TEdMolecule& structure) const;
};

class TTautFormsDll : public TLibraryBinding
{
public:
    explicit TTautFormsDll(std::string_view folder = {});

    /// Lets the user choose a form, which the window receives as a `LibraryAnswer`. When `quiet`, the library shows no
    /// messages and offers to continue.
    bool CheckTautomers(const molecule::TMolecule& molecule, gui::HWND window, bool quiet, int& selected) const;
};

/// Calculates properties, which are numbered from 0.
class TVardexPropsDLL : public TLibraryBinding
{
public:
    explicit TVardexPropsDLL(std::string_view folder = {});

    /// "name/symbol;" for each property.
    std::string GetInfoText() const;
    int PropertyCount() const { return static_cast<int>(Entries().size()); }
    /// These three are empty for a number out of range. The symbol is markup.
    std::string PropertyEntry(int index) const;
    std::string PropertyName(int index) const;
    std::string PropertySymbol(int index) const;
    /// Null when there are no properties.
    std::unique_ptr<window::TQorMenuItem> BuildPropertyMenu(int firstCommand) const;

    /// The value with its error and unit.
    std::optional<std::string> Calculate(int index, const molecule::TEdMolecule& structure) const;

private:
    std::vector<std::string> Entries() const;
};

/// An exception in the library is shown to the user and counts as failure.
class TSmilesDLL : public TLibraryBinding
{
public:
    explicit TSmilesDLL(std::string_view folder = {});

    std::string GetLastErrorText() const;
    /// Throws `core::EPCharError` for a notation of absurd length.
    std::optional<std::string> GetSmiles(const std::string& molFileName) const;
    /// Writes the molfile.
    bool GetStructure(const std::string& smiles, const std::string& molFileName) const;
};

} // namespace qor::bindings
