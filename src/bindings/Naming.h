#pragma once

// From structures to names and back. Each constructor throws `EFail` when its library cannot be used.

#include "bindings/LibraryBinding.h"
#include "molecule/EdMolecule.h"

namespace qor::bindings {

bool NamingLibraryExists(std::string_view folder = {});
bool FreeNamingLibraryExists(std::string_view folder = {});
bool StructureGeneratorExists(std::string_view folder = {});

class TNameDll : public TLibraryBinding
{
public:
    /// The names of the molfile's structure, separated by CR; with `formatted`, in markup. `parent` owns the library's
    /// windows. Exceptions of the library pass.
    std::optional<std::string> GenerateNames(const std::string& molFileName, bool formatted, gui::HWND parent) const;
    std::string GetLastErrorText() const;

protected:
    /// The library must have the ordinals from 1 to `ordinalCount`.
    TNameDll(std::initializer_list<std::string_view> fileNames, std::string_view folder, int ordinalCount);

    virtual std::optional<std::string> AskForNames(const char* molFileName, bool formatted) const = 0;
};

/// The full edition, which may give several names.
class TIUPACNameDLL : public TNameDll
{
public:
    explicit TIUPACNameDLL(std::string_view folder = {}, bool tryAlternative = false);

protected:
    std::optional<std::string> AskForNames(const char* molFileName, bool formatted) const override;
};

/// The free edition. The suite's own naming library has the same exports and serves in its absence.
class TNameFreeDLL : public TNameDll
{
public:
    explicit TNameFreeDLL(std::string_view folder = {});

protected:
    std::optional<std::string> AskForNames(const char* molFileName, bool formatted) const override;
};

/// Generates a structure from a name.
class TStrGenDLL : public TLibraryBinding
{
public:
    /// From this version on the library has `NameToStructure`, and asks for a missing name itself.
    static constexpr int StreamVersion = 2;

    explicit TStrGenDLL(std::string_view folder = {});

    int GetVersion() const;
    std::string GetLastErrorText() const;
    /// Above 0 when the molfile was written.
    int NameToMolFile(const std::string& name, const std::string& molFileName) const;
    std::optional<molecule::TEdMolecule> NameToStructure(std::string_view name, gui::HWND owner) const;
};

} // namespace qor::bindings
