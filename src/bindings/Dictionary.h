#pragma once

#include "bindings/LibraryBinding.h"

namespace qor::molecule {
class TMolecule;
}

namespace qor::bindings {

bool DictionaryLibraryExists(std::string_view folder = {});

/// Bytes that only a library understands. In a stream their 32-bit count comes first.
using TBLOB = std::string;

/// The dictionary of another product. It keeps the library's state between searches.
class TDictionaryDll : public TLibraryBinding
{
public:
    /// Opens the dictionary; throws `EFail` when it cannot. Without an owner the main window is taken.
    explicit TDictionaryDll(gui::HWND owner = {}, std::string_view folder = {});

    /// Shows the dictionary, at the molecule if one is given. False when the library gave no answer.
    bool Search(const molecule::TMolecule* molecule, gui::HWND owner);

private:
    void TakeState(system::HGLOBAL answer);

    std::optional<TBLOB> m_state;
};

} // namespace qor::bindings
