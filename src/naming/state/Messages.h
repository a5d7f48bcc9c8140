#pragma once

/// Ids of the naming library's string table.
namespace qor::naming::Msg {

// Refusals.
inline constexpr int UnsupportedGroup = 9506;
inline constexpr int UnsupportedFragment = 9507;
inline constexpr int TooManyRings = 9509;
inline constexpr int TooManyAtoms = 9510;
inline constexpr int DisallowedValence = 9515;
inline constexpr int UnsupportedAtom = 9518;
inline constexpr int TerminatedByUser = 9519;
inline constexpr int TooManyFragments = 9523;
inline constexpr int ChargeNotZero = 9525;
inline constexpr int ChargedRingAtom = 9526;
inline constexpr int MultiplicativeName = 9527;
inline constexpr int UnsupportedRingAtom = 9528;
inline constexpr int ChargedCarbon = 9530;
inline constexpr int MisplacedStereoBond = 9532;
inline constexpr int UnsupportedAssembly = 9534;
inline constexpr int CumulatedRingBonds = 9535;
inline constexpr int BranchingSpiroAtom = 9537;
inline constexpr int ComplexBridgedFused = 9538;
inline constexpr int IUPACFusedTableMissing = 9542;
inline constexpr int IUPACGroupsMissing = 9544;
inline constexpr int CoordinatingBond = 9546;
inline constexpr int IUPACFusedTableOld = 9555;
inline constexpr int IUPACGroupsOld = 9556;
inline constexpr int FusedMultiparent = 9558;
inline constexpr int TooManySpiroNumberings = 9559;
inline constexpr int IUPACReplacementsMissing = 9560;
inline constexpr int CASGroupsMissing = 9564;
inline constexpr int CASGroupsOld = 9565;
inline constexpr int IUPACReplacementsOld = 9566;
inline constexpr int CASReplacementsMissing = 9567;
inline constexpr int CASReplacementsOld = 9568;
inline constexpr int CASFusedTableMissing = 9569;
inline constexpr int CASFusedTableOld = 9570;
inline constexpr int AnionicGroup = 9573;
inline constexpr int TooManyCharges = 9579;
inline constexpr int SeveralNontrivialComponents = 9585;
inline constexpr int RefusedTableMissing = 9586;
inline constexpr int RefusedTableOld = 9587;
inline constexpr int AminoAcidDerivative = 9589;
inline constexpr int UnsupportedEster = 9590;
inline constexpr int UnsupportedCoordination = 9592;
inline constexpr int SeveralMetalAtoms = 9593;
inline constexpr int OnlyTrivialComponents = 9594;
inline constexpr int NaturalProductDerivative = 9596;
inline constexpr int NaturalProductModification = 9597;
inline constexpr int CASSteroidsMissing = 9598;
inline constexpr int IUPACSteroidsMissing = 9599;
inline constexpr int CASSteroidsOld = 9600;
inline constexpr int IUPACSteroidsOld = 9601;
inline constexpr int CarbohydrateDerivative = 9602;
inline constexpr int Polysaccharide = 9604;
inline constexpr int TooManySuffixGroups = 9605;
inline constexpr int ImportedWithoutNaming = 9606;
inline constexpr int NameTooLong = 9612;

// Progress captions.
inline constexpr int DetectingGroups = 9500;
inline constexpr int DetectingPolycycles = 9501;
inline constexpr int SelectingParent = 9502;
inline constexpr int AnalyzingFusedSystem = 9503;
inline constexpr int CreatingPolycyclicName = 9504;
inline constexpr int CreatingFusedName = 9505;
inline constexpr int AnalyzingFusedRings = 9547;
inline constexpr int SearchingMainComponent = 9548;
inline constexpr int SearchingAttachedComponents = 9549;
inline constexpr int CreatingReplacementName = 9552;
inline constexpr int CheckingMultiparent = 9553;
inline constexpr int SearchingBenzoheterocycles = 9554;
inline constexpr int SearchingMainRing = 9561;
inline constexpr int SearchingSpiroAtoms = 9562;
inline constexpr int SearchingMainBridge = 9563;
inline constexpr int DetectingNaturalProduct = 9595;
inline constexpr int LowestDoubleBondLocants = 9607;
inline constexpr int LowestUnsaturationLocants = 9608;
inline constexpr int LowestGroupLocants = 9609;
inline constexpr int LowestIndicatedHydrogenLocants = 9610;
inline constexpr int LowestAlphanumericalOrder = 9611;

} // namespace qor::naming::Msg
