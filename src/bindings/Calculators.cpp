#include "bindings/Calculators.h"

#include "molecule/EdMolecule.h"
#include "molecule/molfile/MolText.h"
#include "platform/gui/Screen.h"
#include "platform/system/File.h"

namespace qor::bindings {

namespace {

constexpr std::string_view BoilingPointFile = "THERMIX.DLL";
constexpr std::string_view LightBoilingPointFile = "THERMIXLT.DLL";

constexpr int ButtonBitmapId = 1;
constexpr int ButtonCaptionId = 50;
constexpr std::size_t MaxCaptionLength = 100;

bool WriteRecord(const molecule::TMolecule& molecule, const TScratchFile& file)
{
    const std::string text = MoleculeToMolText(molecule);
    return !text.empty() && system::WriteWholeFile(file.Path, text);
}

} // namespace

bool BoilingPointLibraryExists(std::string_view folder)
{
    return LibraryExists(BoilingPointFile, folder) || LibraryExists(LightBoilingPointFile, folder);
}

TBPInterfaceLib::TBPInterfaceLib(std::string_view folder)
    : TLibraryBinding({BoilingPointFile, LightBoilingPointFile}, folder)
{
    RequireLoaded();
}

bool TBPInterfaceLib::Calculate(const molecule::TEdMolecule& structure, gui::HWND owner) const
{
    const TScratchFile file("BPDLL");
    return WriteRecord(structure, file) && Call<bool>("CalculateBoilingPointForMolFile", file.Path.c_str(), owner);
}

TSubstConstantsDll::TSubstConstantsDll(std::string_view folder) : TLibraryBinding({"PELVO.DLL", "PELVOLT.DLL"}, folder)
{
    RequireLoaded();
}

TLibraryButton TSubstConstantsDll::LoadLibraryResources() const
{
    return {gui::TOwned<gui::HBITMAP>(gui::LoadBitmap(Module(), ButtonBitmapId)),
            system::LoadString(Module(), ButtonCaptionId).substr(0, MaxCaptionLength)};
}

std::string TSubstConstantsDll::GetLastErrorText() const
{
    return ErrorTextFrom("GetLastError").value_or("");
}

int TSubstConstantsDll::SetParentWindow(gui::HWND window) const
{
    return Call<int>("SetParentWindow", window);
}

std::optional<std::uint16_t> TSubstConstantsDll::Calculate(const molecule::TEdMolecule& molecule,
                                                           gui::HWND window) const
{
    const TScratchFile file("SC");
    std::uint16_t size = 0;
    if (WriteRecord(molecule, file) && SetParentWindow(window) != 0 &&
        Call<int>("CalculateSubstConstants", file.Path.c_str(), &size) != 0)
        return size;
    return std::nullopt;
}

int TSubstConstantsDll::GetResult(std::span<char> buffer) const
{
    return Call<int>("GetSubstConstants", buffer.data(), static_cast<int>(buffer.size()));
}

} // namespace qor::bindings
