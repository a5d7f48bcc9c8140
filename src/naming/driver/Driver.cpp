#include "naming/driver/Driver.h"

#include "naming/assembly/AssemblyState.h"
#include "naming/assembly/TextBuffer.h"
#include "naming/atoms/Composition.h"
#include "naming/components/LastMolecule.h"
#include "naming/driver/ChargedAtoms.h"
#include "naming/salts/SaltNames.h"
#include "naming/state/ErrorInfo.h"
#include "naming/state/Preferences.h"
#include "naming/tautomers/TautomerSet.h"
#include "naming/text/NameText.h"

#include <algorithm>

namespace qor::naming {
namespace {

int CountDeuterium(const TMolecule& molecule)
{
    return static_cast<int>(std::ranges::count(molecule.Atoms(), TElementCode("D"), &TAtom::Element));
}

/// A name that has no room for the ending is dropped.
void AppendToNames(TIUPACItemCollection& names, std::string_view ending)
{
    for (TIUPACItem& item : names)
        if (!item.Name.empty())
            item.Name += ending;
    names.RemoveIf([](const TIUPACItem& item) { return item.Name.size() > MaxNameLength; });
    if (names.IsEmpty())
        ErrorInfo.SetMessage(Msg::NameTooLong);
}

void AddDeuteriumSuffix(TIUPACItemCollection& names, int count)
{
    AppendToNames(names, " %{d}_{" + std::to_string(count) + '}');
}

void MarkNonPreferred(TIUPACItemCollection& names)
{
    AppendToNames(names, " (non-preferred name)");
}

void ApplyEnclosingMarks(TIUPACItemCollection& names)
{
    for (TIUPACItem& item : names)
        NestEnclosingMarks(item.Name);
}

void AddHydrogenAtoms(TProtocolItem& entry, const TMolecule& molecule)
{
    for (const int atom : std::vector(entry.Atoms()))
        for (const TNeighbourEntry& bond : molecule.GetAtom(atom).Bonds())
            if (molecule.AtomSymbol(bond.Atom) == "H")
                entry.AddAtom(bond.Atom);
}

void MarkImplicitHydrogens(TIUPACItemCollection& names, const TMolecule& molecule)
{
    for (TIUPACItem& item : names)
        for (TProtocolItem& entry : item.Protocol)
            AddHydrogenAtoms(entry, molecule);
}

TIUPACItemCollection NameTautomer(const TMolecule& tautomer, bool& cancelled)
{
    if (tautomer.FragmentCount > 1)
        return NameSalt(tautomer, cancelled);
    return TLastMolecule(tautomer).NameComponent(cancelled, true);
}

std::vector<TMolecule> TautomersToName(const TMolecule& molecule)
{
    std::vector<TMolecule> tautomers;
    if (Preferences().PreferredTautomer && AssemblyState.InnerSaltCount == 0)
        tautomers = PreferredTautomers(molecule);
    if (tautomers.empty())
        tautomers.push_back(molecule);
    return tautomers;
}

/// Makes the molecule the tautomer with the best names.
TIUPACItemCollection NameBestTautomer(const std::vector<TMolecule>& tautomers, TMolecule& molecule)
{
    TIUPACItemCollection best;
    TTautInfo bestInfo;
    const TMolecule* chosen = nullptr;
    for (const TMolecule& tautomer : tautomers) {
        bool cancelled = false;
        TIUPACItemCollection names = NameTautomer(tautomer, cancelled);
        if (cancelled)
            return {};
        const TTautInfo info{LastGroupCode, LastGroupCount};
        if (!names.IsEmpty() && (!chosen || IsBetterTautomerName(names, best, info, bestInfo))) {
            best = std::move(names);
            bestInfo = info;
            chosen = &tautomer;
        }
    }
    if (chosen)
        molecule = *chosen;
    return best;
}

bool IsRefusalOfExtension(int message)
{
    static constexpr int Refusals[] = {
        Msg::FusedMultiparent,         Msg::ComplexBridgedFused,        Msg::MultiplicativeName,
        Msg::NaturalProductDerivative, Msg::NaturalProductModification, Msg::CarbohydrateDerivative,
        Msg::Polysaccharide,           Msg::AminoAcidDerivative};
    return std::ranges::count(Refusals, message) > 0;
}

void SwitchExtensionsOff(TNamingOptions& options)
{
    options.AllowFusedMultiparentNames = options.AllowComplexBridgedFused = options.AllowMultiplicativeNames = false;
    options.NameSteroids = options.NameCarbohydrates = options.NameAminoAcids = false;
}

} // namespace

bool IsBetterTautomerName(const TIUPACItemCollection& names, const TIUPACItemCollection& best, const TTautInfo& info,
                          const TTautInfo& bestInfo)
{
    if (names.IsEmpty() || best.IsEmpty())
        return false;
    if (info != bestInfo)
        return info > bestInfo;
    const auto key = [](const TIUPACItem& item) { return NameSortKey(BufferToString(item.Name)); };
    return !names[0].Name.empty() && !best[0].Name.empty() && CompareLocantTexts(key(names[0]), key(best[0])) < 0;
}

TIUPACItemCollection GenerateNames(TMolecule& molecule)
{
    ErrorInfo.Clear();
    AssemblyState = {};
    if (NonHydrogenAtomCount(molecule) > AtomLimit) {
        ErrorInfo.SetMessage(AtomLimitMessage());
        return {};
    }
    const int deuterium = CountDeuterium(molecule);
    NeutralizeChalcogenPairs(molecule);
    if (IsCASMode())
        AssemblyState.InnerSaltCount = NeutraliseChargedAtoms(molecule);

    TIUPACItemCollection names = NameBestTautomer(TautomersToName(molecule), molecule);
    if (names.IsEmpty()) {
        ErrorInfo.SetMessage(Msg::UnsupportedFragment);
        return names;
    }
    if (deuterium > 0)
        AddDeuteriumSuffix(names, deuterium);
    if (Preferences().NestEnclosingMarks)
        ApplyEnclosingMarks(names);
    MarkImplicitHydrogens(names, molecule);
    return names;
}

TIUPACItemCollection GenerateNamesWithRetry(TMolecule& molecule)
{
    TIUPACItemCollection names = GenerateNames(molecule);
    if (!names.IsEmpty() || IsCASMode() || !Preferences().RetryWithoutExtensions ||
        !IsRefusalOfExtension(ErrorInfo.MessageId()))
        return names;

    const TPreferenceScope plainNomenclature;
    SwitchExtensionsOff(Preferences());
    names = GenerateNames(molecule);
    MarkNonPreferred(names);
    return names;
}

} // namespace qor::naming
