#include "tautomers/engine/RingPattern.h"

namespace qor::tautomers {

TRingPattern::TRingPattern(const char* text)
{
    for (std::string_view rest = text; !rest.empty();) {
        const std::string_view word = rest.substr(0, rest.find(' '));
        const auto place = [&](int at) { return TPlace{word.at(at), word.at(at + 1) - '0'}; };
        if (word.starts_with('H'))
            m_hydrogen = place(1);
        else
            m_bonds.push_back({place(0), place(3), word[2] == '=' ? 2 : 1});
        rest.remove_prefix(std::min(word.size() + 1, rest.size()));
    }
}

int TRingPattern::TPlace::AtomIn(const RingDescriptor& view, const RingDescriptor& fused) const
{
    return (Letter == 'r' ? view.R : Letter == 'x' ? view.X : fused.R)[Number];
}

bool TRingPattern::Matches(const TTautUtilMolecule& form, const RingDescriptor& view, const RingDescriptor& fused) const
{
    if (m_hydrogen && !form.HasHydrogens(m_hydrogen->AtomIn(view, fused)))
        return false;
    return std::ranges::all_of(m_bonds, [&](const TBond& bond) {
        return form.BondOrderBetween(bond.From.AtomIn(view, fused), bond.To.AtomIn(view, fused)) == bond.Order;
    });
}

void TRingPattern::ShiftTo(const TRingPattern& target, TTautUtilMolecule& form, const RingDescriptor& view,
                           const RingDescriptor& fused) const
{
    // All double bonds go before the new ones come, so that no atom has two on the way.
    for (const TBond& bond : m_bonds)
        if (bond.Order == 2)
            form.BreakDoubleBond(bond.From.AtomIn(view, fused), bond.To.AtomIn(view, fused));
    for (const TBond& bond : target.m_bonds)
        if (bond.Order == 2)
            form.MakeDoubleBond(bond.From.AtomIn(view, fused), bond.To.AtomIn(view, fused));
}

} // namespace qor::tautomers
