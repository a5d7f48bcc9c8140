#include "bindings/Naming.h"

#include "lib/core/Exceptions.h"

namespace qor::bindings {

namespace {

constexpr std::string_view FullFile = "TERVOP.DLL";
constexpr std::string_view AlternativeFile = "TERVOD.DLL";
constexpr std::string_view FreeFile = "TERVOF.DLL";
constexpr std::string_view OwnFile = "ONOMIX.DLL";
constexpr std::string_view GeneratorFile = "NOTREL.DLL";

namespace NameOrdinal {
constexpr int LastError = 1, SetParentWindow = 2, GenerateName = 3, GetName = 4, GenerateAll = 5;
constexpr int FreeCount = 3, FullCount = 7;
} // namespace NameOrdinal

namespace GeneratorOrdinal {
constexpr int Version = 1, LastError = 2, ToMolFile = 3, ToStructure = 4;
}

constexpr int MaxNameErrorLength = 1023;
constexpr std::uint8_t NameFollows = 1;
constexpr std::uint8_t StructureFollows = 1;

} // namespace

bool NamingLibraryExists(std::string_view folder)
{
    return LibraryExists(FullFile, folder);
}

bool FreeNamingLibraryExists(std::string_view folder)
{
    return LibraryExists(FreeFile, folder) || LibraryExists(OwnFile, folder);
}

bool StructureGeneratorExists(std::string_view folder)
{
    return LibraryExists(GeneratorFile, folder);
}

TNameDll::TNameDll(std::initializer_list<std::string_view> fileNames, std::string_view folder, int ordinalCount)
    : TLibraryBinding(fileNames, folder)
{
    for (int ordinal = 1; ordinal <= ordinalCount; ++ordinal)
        if (!Entry<void()>(ordinal))
            throw core::EFail::CreateForObject(this);
}

std::optional<std::string> TNameDll::GenerateNames(const std::string& molFileName, bool formatted,
                                                   gui::HWND parent) const
{
    Call<gui::HWND>(NameOrdinal::SetParentWindow, parent);
    return AskForNames(molFileName.c_str(), formatted);
}

std::string TNameDll::GetLastErrorText() const
{
    return ErrorTextFrom(NameOrdinal::LastError, MaxNameErrorLength).value_or("");
}

TIUPACNameDLL::TIUPACNameDLL(std::string_view folder, bool tryAlternative)
    : TNameDll({FullFile, tryAlternative ? AlternativeFile : ""}, folder, NameOrdinal::FullCount)
{}

std::optional<std::string> TIUPACNameDLL::AskForNames(const char* molFileName, bool formatted) const
{
    int count = 0;
    if (!Entry<bool(const char*, int*, bool)>(NameOrdinal::GenerateAll)(molFileName, &count, formatted))
        return std::nullopt;
    std::string names;
    for (int index = 0; index < count; ++index) {
        TAnswerBuffer buffer;
        if (Entry<bool(int, char*, int)>(NameOrdinal::GetName)(index, buffer.Data(), TAnswerBuffer::Size))
            names += (names.empty() ? "" : "\r") + buffer.Text();
    }
    return names;
}

TNameFreeDLL::TNameFreeDLL(std::string_view folder) : TNameDll({FreeFile, OwnFile}, folder, NameOrdinal::FreeCount) {}

std::optional<std::string> TNameFreeDLL::AskForNames(const char* molFileName, bool formatted) const
{
    TAnswerBuffer buffer;
    const auto generate = Entry<bool(const char*, char*, int, bool)>(NameOrdinal::GenerateName);
    if (!generate(molFileName, buffer.Data(), TAnswerBuffer::Size, formatted))
        return std::nullopt;
    return buffer.Text();
}

TStrGenDLL::TStrGenDLL(std::string_view folder) : TLibraryBinding({GeneratorFile}, folder)
{
    RequireLoaded();
}

int TStrGenDLL::GetVersion() const
{
    return Call<int>(GeneratorOrdinal::Version);
}

std::string TStrGenDLL::GetLastErrorText() const
{
    return ErrorTextFrom(GeneratorOrdinal::LastError).value_or("Cannot start Notrel");
}

int TStrGenDLL::NameToMolFile(const std::string& name, const std::string& molFileName) const
{
    return Call<int>(GeneratorOrdinal::ToMolFile, name.c_str(), molFileName.c_str());
}

std::optional<molecule::TEdMolecule> TStrGenDLL::NameToStructure(std::string_view name, gui::HWND owner) const
{
    if (GetVersion() < StreamVersion)
        return std::nullopt;
    try {
        // The library may answer in the same block, or free it and give another.
        core::TGMStream request(4096, 4096);
        request.WriteByte(NameFollows);
        request.WriteString(name);
        system::HGLOBAL handle = request.Handle;
        const bool generated = Call<bool>(GeneratorOrdinal::ToStructure, &handle, owner);

        TOwnedBlock answer(handle);
        if (!generated || !(answer.ReadByte() & StructureFollows))
            return std::nullopt;
        answer.BeginLoadAnyVersion();
        return molecule::TEdMolecule::CreateFromStream(answer);
    } catch (const core::EQorException&) {
        return std::nullopt;
    }
}

} // namespace qor::bindings
