#include "tautomers/engine/rules/RingRuleTable.h"

#include "tautomers/engine/RingQuestions.h"

namespace qor::tautomers {
namespace {

template <int CountIfTwo, int CountOtherwise>
bool PiBonds(const TTautUtilMolecule& form, const RingDescriptor& view)
{
    return RingPiMatches(form, view, CountIfTwo, CountOtherwise);
}

constexpr auto NoCumulation = PiBonds<AnyCount, AnyCount>;

bool IsHydroxyAzine(const TRingSite& site)
{
    const auto& [form, view, fused] = site;
    return AllCarbonOrNitrogen(form, view.Atoms(2, 6)) && IsExocyclicHeteroCandidate(form, view.X[1]) &&
           IsRingPositionFree(form, view, 3, 6);
}

bool HasNaphthalenePiBonds(const TRingSite& site)
{
    const auto& [form, view, fused] = site;
    int doubles = form.IsDoubleBond(view.R[1], view.X[1]) + form.IsDoubleBond(view.R[1], view.R[6]);
    for (int place = 1; place < 6; ++place)
        doubles +=
            form.IsDoubleBond(view.R[place], view.R[place + 1]) + form.IsDoubleBond(fused.R[place], fused.R[place + 1]);
    int lent = 0;
    for (const int place : {5, 6})
        if (const int atom = view.X[place]; form.IsDoubleBond(view.R[place], atom)) {
            ++doubles;
            lent += IsLendingAtom(form, atom) && (form.Is(atom, "C") || form.AtomHasAromaticBond(atom));
        }
    return doubles == (lent == 2 ? 6 : 5);
}

bool IsFusedHydroxyAzine(const TRingSite& site)
{
    const auto& [form, view, fused] = site;
    return AllCarbonOrNitrogen(form, view.Atoms(2, 6)) && AllCarbonOrNitrogen(form, fused.Atoms(2, 6)) &&
           HasNaphthalenePiBonds(site) && IsExocyclicHeteroCandidate(form, view.X[1]) &&
           IsRingPositionFree(form, view, 5, 6);
}

bool IsHydroxyAzole(const TRingSite& site)
{
    const auto& [form, view, fused] = site;
    return form.Is(view.R[1], "C") && AllTautomerElements(form, view.Atoms()) &&
           AreHeterocycleAtoms(form, view.Atoms(2, 5)) && CountDivalent(form, view.Atoms(3, 5)) <= 1 &&
           IsExocyclicHeteroCandidate(form, view.X[1]) && IsRingPositionFree(form, view, 3, 5);
}

bool IsFusedHydroxyAzole(const TRingSite& site)
{
    const auto& [form, view, fused] = site;
    return form.Is(view.R[1], "C") && AllCarbonOrNitrogen(form, view.Atoms(2, 4)) &&
           AllCarbonOrNitrogen(form, fused.Atoms(2, 5)) &&
           (form.ValenceInUse(view.R[5]) == 2 || form.Is(view.R[5], "N")) &&
           IsExocyclicHeteroCandidate(form, view.X[1]);
}

bool IsAzinone(const TRingSite& site)
{
    const auto& [form, view, fused] = site;
    return form.IsDoubleBond(view.R[1], view.X[1]) && form.ValenceInUse(view.X[1]) == 2 &&
           AllTautomerElements(form, view.Atoms());
}

bool IsFreeAzinone(const TRingSite& site)
{
    return IsAzinone(site) && IsRingPositionFree(site.Form, site.View, 5, 6);
}

bool IsFusedAzinone(const TRingSite& site)
{
    return IsAzinone(site) && AllCarbonOrNitrogen(site.Form, site.Fused.Atoms(2, 5));
}

bool IsAzole(const TRingSite& site)
{
    return site.Form.Is(site.View.R[1], "N") && AllCarbonOrNitrogen(site.Form, site.View.Atoms());
}

bool IsFreeAzole(const TRingSite& site)
{
    return IsAzole(site) && IsRingPositionFree(site.Form, site.View, 2, 3);
}

bool IsFusedAzole(const TRingSite& site)
{
    const auto& [form, view, fused] = site;
    return IsAzole(site) && form.Is(view.R[3], "C") && form.Is(view.R[4], "C") &&
           AllCarbonOrNitrogen(form, fused.Atoms(2, 5));
}

bool IsAzolone(const TRingSite& site)
{
    const auto& [form, view, fused] = site;
    const auto isHetero = [&site](int atom) {
        const int valence = site.Form.ValenceInUse(atom);
        return site.Form.IsTautomerElement(atom) && !site.Form.Is(atom, "B") && (valence == 2 || valence == 3);
    };
    return form.IsDoubleBond(view.R[1], view.X[1]) && isHetero(view.X[1]) && isHetero(view.R[5]) &&
           AllTautomerElements(form, view.Atoms());
}

} // namespace

std::span<const TRingRule> RingRules()
{
    using enum TRingVerdict;
    // clang-format off
    static const TRingRule rules[] = {
        // 2-Hydroxypyridine and 2-pyridone.
        {6, RingPiPattern, {}, IsHydroxyAzine,
         {" Ar_I.1(F1)", "x1-r1 r1-r6 r1=r2 r2-r3 Hx1"},
         {" Ar_I.1(F2)", "x1=r1 r1-r6 r1-r2 r2-r3 Hr2"}, SixRingOxo},
        // 4-Hydroxypyridine and 4-pyridone.
        {6, RingPiPattern, {}, IsHydroxyAzine,
         {" Ar_I.2(F1)", "x1-r1 r1-r6 r1=r2 r2-r3 r3=r4 r4-r5 Hx1"},
         {" Ar_I.1(F2)", "x1=r1 r1-r6 r1-r2 r2=r3 r3-r4 r4-r5 Hr4"}, SixRingOxo},
        // The two pyrimidin-4-ones.
        {6, PiBonds<4, 3>, {}, IsFreeAzinone,
         {"_Ar_Ia (F1)", "r1-r2 r2-r3 r3=r4 r4-r5 r6-r1 Hr2", 2},
         {"_Ar_Ia (F2)", "r1-r2 r2=r3 r3-r4 r4-r5 r6-r1 Hr4", 4}, NitrogenHolds},
        // From one side of the oxo group to the other, as in pyrimidin-2-ones.
        {6, NoCumulation, {}, IsAzinone,
         {"_Ar_Ib (F1)", "r1-r2 r2-r3 r3=r4 r4-r5 r5=r6 r6-r1 Hr2", 2},
         {"_Ar_Ib (F2)", "r1-r2 r2=r3 r3-r4 r4=r5 r5-r6 r6-r1 Hr6", 6}, NitrogenHolds},
        // The same through a fused ring, as in quinazolin-2-ones.
        {6, NoCumulation, {4, 3}, IsFusedAzinone,
         {" Ar-Ic (F1)", "r1-r2 r2-r3 r3-r4 r4-r5 r5=r6 r6-r1 s1=s2 s2-s3 s3=s4 s4-s5 s5=s6 Hr2", 2},
         {" Ar-Ic (F2)", "r1-r2 r2=r3 r3-r4 r4=r5 r5-r6 r6-r1 s1-s2 s2=s3 s3-s4 s4=s5 s5-s6 Hr6", 6}, NitrogenHolds},
        // 4-Hydroxyquinoline and 4-quinolone.
        {6, nullptr, {2, 3}, IsFusedHydroxyAzine,
         {"Ar_I.3(F1)",  "x1-r1 r1-r6 r1=r2 r2-r3 r3=r4 r4-r5 s1-s2 s2=s3 s3-s4 s4=s5 s5-s6"},
         {"Ar_I.3 (F2)", "x1=r1 r1-r6 r1-r2 r2-r3 r3-r4 r4-r5 s1=s2 s2-s3 s3=s4 s4-s5 s5=s6"}, SixRingOxo},
        // Hydroxyazoles and azolones.
        {5, PiBonds<3, 2>, {}, IsHydroxyAzole,
         {"Ar_II (F1)", "x1-r1 r1-r5 r1=r2 Hx1"},
         {"Ar_II (F2)", "x1=r1 r1-r5 r1-r2 Hr2"}, FiveRingOxo},
        // The same through a fused ring, as in isoindolinone.
        {5, nullptr, {2, 3}, IsFusedHydroxyAzole,
         {"Ar_IIa (F1)", "x1-r1 r1-r5 r1=r2 r2-r3 r3=r4 r4-r5 s1-s2 s2=s3 s3-s4 s4=s5 s5-s6 Hx1"},
         {"Ar_IIa (F2)", "x1=r1 r1-r5 r1-r2 r2-r3 r3-r4 r4-r5 s1=s2 s2-s3 s3=s4 s4-s5 s5=s6 Hr4"}, FusedFiveRingOxo},
        // The 1,3-shift of imidazoles.
        {5, PiBonds<3, 2>, {}, IsFreeAzole,
         {" Ar-III.1(F1)", "r1-r2 r3-r4 r4-r5 r1=r5 Hr4", 4},
         {" Ar-III.2(F2)", "r1-r2 r3-r4 r4=r5 r1-r5 Hr1", 1}, AzoleNitrogen},
        // The 1,2-shift of pyrazoles.
        {5, PiBonds<3, 2>, {}, IsAzole,
         {" Ar-III (B1)", "r1=r2 r2-r3 r3=r4 r4-r5 r5-r1 Hr5", 5},
         {" Ar-III (B2)", "r1-r2 r2=r3 r3-r4 r4=r5 r5-r1 Hr1", 1}, AzoleNitrogen},
        // The same through a fused ring, as in indazoles.
        {5, NoCumulation, {3, 4}, IsFusedAzole,
         {" Ar-III.3(F1)", "r1=r2 r2-r3 r3-r4 r4-r5 r5-r1 s1=s2 s2-s3 s3=s4 s4-s5 s5=s6 Hr5", 5},
         {" Ar-III.3(F2)", "r1-r2 r2=r3 r3-r4 r4=r5 r5-r1 s1-s2 s2=s3 s3-s4 s4=s5 s5-s6 Hr1", 1}, AzoleNitrogen},
        // The double bond of an azolone, as in the two butenolides.
        {5, NoCumulation, {}, IsAzolone,
         {" Ar-IV (F1)", "r2=r3 r1-r2 r3-r4 r4-r5 r1-r5 Hr4", 4},
         {" Ar-IV (F1)", "r3=r4 r1-r2 r2-r3 r4-r5 r1-r5 Hr2", 2}, AlsoBetweenCarbons},
    };
    // clang-format on
    return rules;
}

} // namespace qor::tautomers
