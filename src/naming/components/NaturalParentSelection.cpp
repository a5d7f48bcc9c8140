// Whether a natural product, a carbohydrate or an amino acid is the parent.

#include "naming/components/LastMolecule.h"
#include "naming/natural/Residues.h"
#include "naming/natural/SteroidsTable.h"
#include "naming/ringnames/PolyCycleMolecule.h"
#include "naming/state/ErrorInfo.h"

namespace qor::naming {

namespace {

/// The code of the group with which a unit competes for the parent.
int CarbohydrateLevel(const TSugarParentPresentation& unit)
{
    const int rank = IsCASMode() ? 0 : unit.OxidationRank();
    return rank < 1     ? GroupCode::Alcohol
           : rank < 10  ? GroupCode::Ketone
           : rank < 100 ? GroupCode::Aldehyde
                        : GroupCode::Acid;
}

} // namespace

bool TLastMolecule::SelectCompulsoryNaturalParent(TParentDecision& decision)
{
    const auto isBisglycoside = [this](const auto& unit) { return HasTwoGlycosidicCarbons(*this, unit); };
    const bool steroid = !NaturalProductPositions.empty() && IsSteroidClassEntry(*NaturalProductPositions[0].Entry);
    const bool sugar = std::ranges::any_of(CarbohydrateParents, &TSugarParentPresentation::IsPrimaryParentForm);
    if (std::ranges::count_if(CarbohydrateParents, isBisglycoside) > 1) {
        decision.Ok = Refuse(Msg::CarbohydrateDerivative);
    } else if (decision.MetalCentre + steroid + sugar > 1) {
        decision.Ok = Refuse(Msg::UnsupportedFragment);
    } else if (steroid) {
        AttachSuffixGroups(NaturalProductPositions.front(), SeniorGroupCode());
        decision.Position = &NaturalProductPositions.front();
    } else if (sugar) {
        decision.Carbohydrate = true;
    } else if (const TSteroidPosition* residue = ParentResidue(); residue && !decision.MetalCentre) {
        decision.AminoAcid = !IsIsolatedResidue(*residue);
    }
    return !decision.Ok || decision.HasNaturalParent();
}

const TSteroidPosition* TLastMolecule::ParentResidue() const
{
    const bool found = !AminoAcidPositions.empty() && ResidueEndsAreHetero(*this, AminoAcidPositions.front());
    return found ? &AminoAcidPositions.front() : nullptr;
}

void TLastMolecule::SelectNaturalProduct(TParentDecision& decision, int code)
{
    for (TSteroidPosition& position : NaturalProductPositions) {
        AttachSuffixGroups(position, code);
        if (std::ssize(position.AttachedGroups) >=
            std::max({decision.RingCount, decision.ChainCount, decision.ProductCount()}))
            decision.Position = &position;
    }
}

bool TLastMolecule::CarbohydrateWins(const TParentDecision& decision, const TSeniorGroup& principal) const
{
    if (CarbohydrateParents.empty())
        return false;
    const TSteroidPosition* residue = ParentResidue();
    const int rival = std::max(principal.Code, residue ? ResidueEndRanks(*this, *residue).Highest : 0);
    const bool rivalHasParent = decision.RingCount + decision.ChainCount + decision.ProductCount() > 0 ||
                                principal.Kinds.Has(TGroupKind::ClassName) ||
                                principal.Kinds.Has(TGroupKind::ParentClassName) ||
                                principal.Kinds.Has(TGroupKind::Anhydride);
    return !rivalHasParent ||
           std::ranges::any_of(CarbohydrateParents, [&](const auto& unit) { return CarbohydrateLevel(unit) >= rival; });
}

bool TLastMolecule::AminoAcidWins(const TParentDecision& decision, int code) const
{
    const TSteroidPosition* residue = ParentResidue();
    if (!residue)
        return false;
    const TEndRanks ranks = ResidueEndRanks(*this, *residue);
    const TChain* chain = decision.Chain();
    const TPolyCycleMolecule* ring = decision.RingPart();
    return (!chain || ResiduePrecedesSkeleton(*residue, ranks, code, decision.ChainCount, chain->AtomCount(true))) &&
           (!ring || ResiduePrecedesSkeleton(*residue, ranks, code, decision.RingCount, ring->Count())) &&
           (!decision.Position || ResiduePrecedesParent(ranks, code, decision.ProductCount()));
}

} // namespace qor::naming
