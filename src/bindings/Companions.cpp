#include "bindings/Companions.h"

#include "chemobjects/Messages.h"
#include "lib/window/Help.h"
#include "lib/window/menus/Menus.h"
#include "molecule/molfile/MolText.h"

namespace qor::bindings {

using namespace molecule;

namespace {

constexpr std::string_view LabelsFile = "LABELS.DLL";
constexpr std::string_view TautomersFile = "EQUILO.DLL";
constexpr std::string_view PropertiesFile = "MEASURA.DLL";
constexpr std::string_view SmilesFile = "STRANDEL.DLL";

namespace Ordinal {
constexpr int LabelsFromPChar = 2;
constexpr int SetAppHelpName = 4;
constexpr int GetPropertiesInfo = 1, CalculateProperty = 2;
constexpr int SmilesLastError = 2, GetSmilesStr = 3, GetStructFromSmiles = 4;
} // namespace Ordinal

/// The structure argument is molfile text, not the name of a file.
constexpr int IsText = 0;

template <typename... Args>
bool CallAndReport(bool (*entry)(Args...), Args... args)
{
    try {
        return entry && entry(args...);
    } catch (...) {
        chemobjects::ShowOperationFailed({});
        return false;
    }
}

} // namespace

bool LabelsLibraryExists(std::string_view folder)
{
    return LibraryExists(LabelsFile, folder);
}

bool TautomerLibraryExists(std::string_view folder)
{
    return LibraryExists(TautomersFile, folder);
}

bool SmilesLibraryExists(std::string_view folder)
{
    return LibraryExists(SmilesFile, folder);
}

// Labels

TLabelDLL::TLabelDLL(std::string_view folder) : TLibraryBinding({LabelsFile}, folder)
{
    RequireLoaded();
}

std::optional<TAtomNMRLabels> TLabelDLL::GetLabels(const TEdMolecule& structure) const
{
    try {
        const std::string text = SDFMoleculeToMolText(TSDFMolecule::CreateFrom3DCoords(structure));
        const auto handle = Call<system::HGLOBAL>(Ordinal::LabelsFromPChar, text.c_str(), IsText);
        if (!handle)
            return std::nullopt;
        TOwnedBlock answer(handle);
        answer.BeginLoadAnyVersion();
        return TAtomNMRLabels::CreateFromStream(answer);
    } catch (const core::EQorException&) {
        return std::nullopt;
    }
}

// Tautomers

TTautFormsDll::TTautFormsDll(std::string_view folder) : TLibraryBinding({TautomersFile}, folder)
{
    RequireLoaded();
}

bool TTautFormsDll::CheckTautomers(const TMolecule& molecule, gui::HWND window, bool quiet, int& selected) const
{
    const std::string text = MoleculeToMolText(molecule);
    if (text.empty())
        return false;
    Call<void>(Ordinal::SetAppHelpName, window::GetHelpFileName().c_str());
    selected = 0;
    return Call<bool>("CheckTautomersExt", text.c_str(), IsText, window, &selected, quiet ? ~0 : 0);
}

// Properties

TVardexPropsDLL::TVardexPropsDLL(std::string_view folder) : TLibraryBinding({PropertiesFile}, folder)
{
    RequireLoaded();
}

std::string TVardexPropsDLL::GetInfoText() const
{
    const int length = Call<int>(Ordinal::GetPropertiesInfo, static_cast<char*>(nullptr), 0);
    if (length <= 0)
        return {};
    std::string buffer(length + 1, '\0');
    return Call<int>(Ordinal::GetPropertiesInfo, buffer.data(), length) > 0 ? buffer.c_str() : "";
}

std::vector<std::string> TVardexPropsDLL::Entries() const
{
    const std::string text = GetInfoText();
    std::vector<std::string> entries;
    for (std::size_t start = 0, end; (end = text.find(';', start)) != std::string::npos; start = end + 1)
        entries.push_back(text.substr(start, end - start));
    return entries;
}

std::string TVardexPropsDLL::PropertyEntry(int index) const
{
    const std::vector<std::string> entries = Entries();
    return index >= 0 && index < std::ssize(entries) ? entries[index] : std::string();
}

std::string TVardexPropsDLL::PropertyName(int index) const
{
    const std::string entry = PropertyEntry(index);
    return entry.substr(0, entry.find('/'));
}

std::string TVardexPropsDLL::PropertySymbol(int index) const
{
    const std::string entry = PropertyEntry(index);
    const std::size_t slash = entry.find('/');
    return slash == std::string::npos ? "" : entry.substr(slash + 1, entry.find('/', slash + 1) - slash - 1);
}

std::unique_ptr<window::TQorMenuItem> TVardexPropsDLL::BuildPropertyMenu(int firstCommand) const
{
    const int count = PropertyCount();
    if (count == 0)
        return nullptr;
    auto menu = window::MenuCreatePopup();
    for (int index = 0; index < count; ++index)
        window::MenuAppendItem(menu.get(), gui::MF_STRING, firstCommand + index, PropertyName(index));
    return menu;
}

std::optional<std::string> TVardexPropsDLL::Calculate(int index, const TEdMolecule& structure) const
{
    char result[4096] = {};
    if (!Call<bool>(Ordinal::CalculateProperty, index, MoleculeToMolText(structure).c_str(), IsText, result))
        return std::nullopt;
    return result;
}

// SMILES

TSmilesDLL::TSmilesDLL(std::string_view folder) : TLibraryBinding({SmilesFile}, folder)
{
    RequireLoaded();
}

std::string TSmilesDLL::GetLastErrorText() const
{
    return ErrorTextFrom(Ordinal::SmilesLastError).value_or("");
}

std::optional<std::string> TSmilesDLL::GetSmiles(const std::string& molFileName) const
{
    TAnswerBuffer buffer;
    const auto entry = Entry<bool(const char*, char*, int)>(Ordinal::GetSmilesStr);
    if (!CallAndReport(entry, molFileName.c_str(), buffer.Data(), TAnswerBuffer::Size))
        return std::nullopt;
    return buffer.Text();
}

bool TSmilesDLL::GetStructure(const std::string& smiles, const std::string& molFileName) const
{
    const auto entry = Entry<bool(const char*, const char*)>(Ordinal::GetStructFromSmiles);
    return CallAndReport(entry, smiles.c_str(), molFileName.c_str());
}

} // namespace qor::bindings
