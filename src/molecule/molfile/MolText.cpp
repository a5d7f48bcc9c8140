#include "molecule/molfile/MolText.h"

#include "lib/core/Strings.h"
#include "molecule/Elements.h"
#include "molecule/Hydrogens.h"
#include "molecule/Kekule.h"
#include "platform/system/File.h"

#include <algorithm>

namespace qor::molecule {
namespace {

std::string& ReaderError()
{
    static std::string text;
    return text;
}

std::nullptr_t Refuse(std::string reason)
{
    ReaderError() = std::move(reason);
    return nullptr;
}

/// Why the molecule cannot be used; null when it can.
const char* FindFlaw(TSDFMolecule& molecule, TMolTextChecks checks)
{
    if (molecule.Count() == 0)
        return "Mol-file does not contain atoms";
    if (!checks.SkipAromaticity && !ResolveAromaticBonds(molecule))
        return "Bad aromaticity bonds in the mol-file";

    const auto isKnown = [](const TAtom& atom) { return ElementNumberOfSymbol(atom.Element) != 0; };
    const auto isUntypical = [&](const TAtom& atom) {
        return atom.Element.IsGeneric() ? !checks.AllowGenericAtoms : isKnown(atom) && !AtomValenceIsTypical(atom);
    };
    if (!checks.AllowUntypicalAtoms && std::ranges::any_of(molecule.Atoms(), isUntypical))
        return "The mol-file contains atom(s) in nontypical state.";
    for (const TAtom& atom : molecule.Atoms())
        if (!isKnown(atom) && !(checks.AllowGenericAtoms && atom.Element.IsGeneric()))
            return "The mol-file contains atom symbol that Qor/Vaze does not recognize";
    return nullptr;
}

std::unique_ptr<TSDFMolecule> ReadAndCheck(std::string_view text, TMolTextChecks checks)
{
    if (core::TrimView(text).empty())
        return Refuse("Cannot read molecule from empty mol-file");
    std::unique_ptr<TSDFMolecule> molecule = MolTextToMolecule(text);
    if (!molecule || molecule->Count() > MaxAtoms)
        return Refuse("Cannot read molecule: mol-file is invalid");
    if (const char* flaw = FindFlaw(*molecule, checks))
        return Refuse(flaw);
    return molecule;
}

} // namespace

std::unique_ptr<TSDFMolecule> MolTextToSDFMolecule(std::string_view textOrFileName, bool isFileName,
                                                   TMolTextChecks checks)
{
    ReaderError().clear();
    if (!isFileName)
        return ReadAndCheck(textOrFileName, checks);
    const std::string fileName(textOrFileName);
    const std::optional<std::string> text = system::ReadWholeFile(fileName);
    return text ? ReadAndCheck(*text, checks) : Refuse("Cannot open mol-file " + fileName);
}

std::string TakeReaderError()
{
    return std::exchange(ReaderError(), {});
}

std::unique_ptr<TSDFMolecule> MolTextToMolecule(std::string_view text)
{
    try {
        TLineReader reader(text);
        return std::make_unique<TSDFMolecule>(TSDFMolecule::CreateFromTextFile(reader));
    } catch (const core::EFail&) {
        return nullptr;
    }
}

std::string MoleculeToMolText(const TMolecule& molecule)
{
    return SDFMoleculeToMolText(TSDFMolecule::CreateFromMolecule(molecule));
}

std::string SDFMoleculeToMolText(const TSDFMolecule& molecule)
{
    try {
        std::string text;
        molecule.WriteSDRecord(text, true);
        return text;
    } catch (const core::EFail&) {
        return {};
    }
}

} // namespace qor::molecule
