#include "naming/polycycles/PolycycleDetectMolecule.h"

#include "naming/ringnames/PolyCycleMolecule.h"
#include "naming/state/ErrorInfo.h"
#include "naming/state/Preferences.h"
#include "naming/state/Progress.h"

namespace qor::naming {

namespace {

/// A pattern atom; 0 when there is none.
int RAtomInPart(const TFunctionalGroup& group, const TAtomMap& partOfAtom, int part, int otherThan)
{
    for (int atom = 1; atom <= group.Count(); ++atom)
        if (atom != otherThan && group.IsRAtom(atom) && partOfAtom[group.Target(atom)] == part)
            return atom;
    return 0;
}

} // namespace

bool TPolycycleDetectMolecule::DetectPolycyclicParts()
{
    RingParts.clear();
    const int lastPart = std::ranges::max(PartOfAtom);
    for (int part = ChainPartCount + 1; part <= lastPart; ++part) {
        if (!ContinueSearch(Msg::DetectingPolycycles, part, lastPart))
            return false;
        auto system = std::make_unique<TPolyCycleMolecule>(*this, part, PartOfAtom);
        if (system->RingCount() > RingLimit)
            return Refuse(RingLimitMessage());
        if (!system->PerceiveStructure())
            return Refuse(Msg::UnsupportedFragment);

        if (!LiesInNaturalProduct(part)) {
            system->Names = system->NameRingSystem();
            if (NamingCancelFlag)
                return false;
            if (system->Names.IsEmpty() && (!system->IsPolycyclicSpiro() || system->SubSystems.empty()))
                return Refuse(Msg::UnsupportedFragment);
        }
        RingParts.push_back(std::move(system));
    }
    return true;
}

bool TPolycycleDetectMolecule::LiesInNaturalProduct(int part) const
{
    return !NaturalProductPositions.empty() && std::ranges::any_of(Atoms(), [&](const TAtom& atom) {
        return PartOfAtom[atom.Number] == part && OwnerOf(NaturalProductPositions, atom.Number);
    });
}

bool TPolycycleDetectMolecule::PrincipalGroupLinksParts(int partA, int partB, int code) const
{
    return std::ranges::any_of(PrincipalEntries(code), [&](const TFunctionalGroup* group) {
        const int first = RAtomInPart(*group, PartOfAtom, partA, 0);
        return first != 0 && RAtomInPart(*group, PartOfAtom, partB, first) != 0;
    });
}

TPolyCycleMolecule& TPolycycleDetectMolecule::RingPart(int part) const
{
    return static_cast<TPolyCycleMolecule&>(*RingParts.at(part - ChainPartCount - 1));
}

int TPolycycleDetectMolecule::PartNumberOf(const TPolyCycleMolecule& system) const
{
    for (int part = ChainPartCount + 1; part <= LastPart(); ++part)
        if (&RingPart(part) == &system)
            return part;
    return 0;
}

} // namespace qor::naming
