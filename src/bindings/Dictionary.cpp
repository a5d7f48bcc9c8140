#include "bindings/Dictionary.h"

#include "lib/core/Exceptions.h"
#include "lib/window/Application.h"
#include "lib/window/Help.h"
#include "molecule/Molecule.h"

namespace qor::bindings {

namespace {

constexpr std::string_view FileName = "GLOSSA.DLL";
constexpr int OpenOrdinal = 1;
constexpr int SetHelpFileOrdinal = 2;
constexpr int SearchOrdinal = 3;

} // namespace

bool DictionaryLibraryExists(std::string_view folder)
{
    return LibraryExists(FileName, folder);
}

TDictionaryDll::TDictionaryDll(gui::HWND owner, std::string_view folder) : TLibraryBinding({FileName}, folder)
{
    RequireLoaded();
    TakeState(Call<system::HGLOBAL>(OpenOrdinal, "DICT.DAT", owner ? owner : window::MainWindowHandle()));
}

/// Throws `EFail` when the answer is no block.
void TDictionaryDll::TakeState(system::HGLOBAL answer)
{
    TOwnedBlock block(answer);
    const int size = block.ReadLongInt();
    if (block.IsOk() && size >= 0 && size <= block.GetSize() - block.GetPosition())
        m_state = block.ReadBytes(size);
}

bool TDictionaryDll::Search(const molecule::TMolecule* molecule, gui::HWND owner)
{
    Call<void>(SetHelpFileOrdinal, window::GetHelpFileName().c_str());

    TOwnedBlock request;
    request.BeginStore(0);
    request.WriteBoolean(m_state.has_value());
    if (m_state) {
        request.WriteLongInt(static_cast<int>(m_state->size()));
        request.WriteBytes(*m_state);
    }
    request.WriteBoolean(molecule != nullptr);
    if (molecule)
        molecule->WriteTo(request);
    request.EndStore();

    try {
        TakeState(Call<system::HGLOBAL>(SearchOrdinal, request.Handle, owner));
        return true;
    } catch (const core::EFail&) {
        return false;
    }
}

} // namespace qor::bindings
