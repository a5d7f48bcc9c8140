#include "naming/driver/MolfileNaming.h"

#include "lib/core/Exceptions.h"
#include "lib/core/TextFile.h"
#include "molecule/molfile/MolLines.h"
#include "molecule/molfile/SDFMolecule.h"
#include "molecule/molfile/VodaMolecule.h"
#include "naming/driver/Driver.h"
#include "naming/state/ErrorInfo.h"
#include "naming/state/Preferences.h"
#include "naming/state/Progress.h"
#include "naming/stereo/Descriptors.h"
#include "naming/stereo/Perception.h"

#include <algorithm>

namespace qor::naming {

using namespace molecule;

namespace {

TNamingResult Refusal(int message)
{
    return {.Error = MessageText(message)};
}

/// Empty when the structure can go on to naming.
std::string CheckMolfileStructure(TVodaAromaMolecule& structure)
{
    if (structure.Count() > AtomLimit)
        return "Error: Structure contains more than 255 atoms";
    if (!structure.ResolveAromaticBonds())
        return "Error: bad aromaticity";
    if (structure.HasUnknownAlias())
        return "Error: unknown alias(es) in the molfile";
    return {};
}

/// Hydrogen of mass 2 is deuterium. False for any other label, which the name would pass over in silence.
bool ResolveIsotopes(TMolecule& structure)
{
    for (TAtom& atom : structure.Atoms())
        if (atom.Element == "H" && atom.Isotope == 2)
            atom.Element = "D";
    return std::ranges::all_of(structure.Atoms(),
                               [](const TAtom& atom) { return atom.Isotope == 0 || atom.Element == "D"; });
}

bool HasQueryBond(const TMolFile& file)
{
    return std::ranges::any_of(file.Bonds, &TMolFileBond::IsQuery);
}

/// Takes the E or Z from both ends of the atom's double bond or cumulene.
void ClearConfiguration(TMolecule& structure, int atom, int previous = 0)
{
    if (IsDoubleBondDescriptor(structure.AtomMark(atom, DescriptorMark)))
        structure.SetAtomMark(atom, DescriptorMark, Descriptor::None);
    for (const TNeighbourEntry& bond : structure.Atom(atom).Bonds())
        if (bond.Atom != previous && BondKind(bond.Bond) == ChainDouble)
            ClearConfiguration(structure, bond.Atom, atom);
}

/// The molecule keeps only how a double bond is drawn, not that a crossed or wavy bond leaves it open.
void ClearOpenConfigurations(TMolecule& structure, const TMolFile& file)
{
    for (const TMolFileBond& bond : file.Bonds)
        if (bond.Stereo == TMolBondStereo::CisOrTrans || bond.Stereo == TMolBondStereo::Either)
            ClearConfiguration(structure, bond.First);
}

TNamingResult NameCheckedStructure(TMolecule structure, const TMolFile& file)
{
    ErrorInfo.Clear();
    NamingCancelFlag = false;
    structure.ClassifyRingBonds();
    structure.NumberFragments();
    if (!Preferences().IgnoreStereo) {
        if (!PerceiveStereo(structure) && !ErrorInfo.IsClear())
            return Refusal(ErrorInfo.MessageId());
        ClearOpenConfigurations(structure, file);
    }
    TIUPACItemCollection names = GenerateNamesWithRetry(structure);
    names.RemoveIf([](const TIUPACItem& item) { return item.Name.empty(); });
    if (!names.IsEmpty())
        return {.Names = std::move(names)};
    ErrorInfo.SetMessage(Msg::UnsupportedFragment);
    return Refusal(ErrorInfo.MessageId());
}

std::optional<TSDFMolecule> ReadRecord(TLineReader& reader)
{
    const TLineReader start = reader;
    try {
        return TSDFMolecule::CreateFromTextFile(reader);
    } catch (const core::EFail&) {
        reader = start;
        while (!reader.AtEnd() && !reader.ReadLine().starts_with(SDRecordEnd)) {
        }
        return std::nullopt;
    }
}

} // namespace

TNamingResult NameStructure(const TSDFMolecule& record)
{
    TVodaAromaMolecule structure = TVodaAromaMolecule::CreateFromMolecule(record);
    if (std::string error = CheckMolfileStructure(structure); !error.empty())
        return {.Error = std::move(error)};
    if (!ResolveIsotopes(structure))
        return Refusal(Msg::UnsupportedAtom);
    if (HasQueryBond(record.MolFile))
        return Refusal(Msg::UnsupportedFragment);
    try {
        return NameCheckedStructure(std::move(structure), record.MolFile);
    } catch (const std::exception&) {
        return Refusal(Msg::UnsupportedFragment);
    }
}

TNamingResult NameNextRecord(TLineReader& reader, std::string_view source)
{
    if (const std::optional<TSDFMolecule> record = ReadRecord(reader))
        return NameStructure(*record);
    return {.Error = "Cannot read chemical structure from " + std::string(source)};
}

std::optional<std::string> ReadMolfileText(const std::string& path)
{
    core::TTextFile file;
    AssignTextToFile(file, path);
    if (file.Open(core::TTextMode::Input) != core::TIoResult::Ok)
        return std::nullopt;
    return ReadRemainingText(file);
}

TNamingResult NameMolfile(const std::string& path)
{
    const std::optional<std::string> text = ReadMolfileText(path);
    if (!text)
        return {.Error = "Cannot open " + path};
    TLineReader reader(*text);
    return NameNextRecord(reader, path);
}

} // namespace qor::naming
