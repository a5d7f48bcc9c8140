#include "naming/chains/ChainName.h"

#include "lib/core/Strings.h"
#include "molecule/Elements.h"
#include "molecule/Molecule.h"
#include "naming/atoms/Seniority.h"
#include "naming/chains/Chain.h"
#include "naming/state/Preferences.h"
#include "naming/stereo/Descriptors.h"
#include "naming/text/NameText.h"
#include "naming/text/Numerals.h"
#include "naming/text/RetainedNames.h"

#include <algorithm>

namespace qor::naming {
namespace {

void AppendToList(std::string& list, const std::string& item)
{
    list += (list.empty() ? "" : ",") + item;
}

std::string LocantList(std::span<const int> locants)
{
    std::string list;
    for (const int locant : locants)
        AppendToList(list, std::to_string(locant));
    return list;
}

std::string NumberOfCode(char code)
{
    return std::to_string(static_cast<unsigned char>(code));
}

std::string Without(std::string_view ending, std::string name)
{
    if (name.ends_with(ending))
        name.resize(name.size() - ending.size());
    return name;
}

std::string WithoutFinalVowel(const std::string& name)
{
    return EndsWithVowel(name) ? ElideFinalLetter(name) : name;
}

std::string Enclosed(const std::string& descriptors)
{
    return descriptors.empty() ? "" : "<(" + descriptors + ")>";
}

/// An unsaturated name, cut where its first locants may stand.
struct TUnsaturatedName
{
    std::string Stem;
    std::string Locants;
    std::string Endings;
};

TUnsaturatedName Unsaturate(const std::string& stem, std::span<const int> doubles, std::span<const int> triples)
{
    const auto multiplied = [](std::span<const int> locants, const char* ending) {
        return MultiplyingPrefix(static_cast<int>(locants.size())) + ending;
    };
    const std::span<const int> first = doubles.empty() ? triples : doubles;
    std::string endings = multiplied(first, doubles.empty() ? "yne" : "ene");
    if (!doubles.empty() && !triples.empty()) {
        if (triples.size() == 1)
            endings.pop_back();
        endings += "-" + LocantList(triples) + "-" + multiplied(triples, "yne");
    }
    return {stem + (first.size() > 1 ? "a" : ""), LocantList(first), endings};
}

/// Builds the name of one chain in one role.
class TChainNamer
{
public:
    TChainNamer(const TChain& chain, const TMolecule& molecule, bool parent)
        : m_chain(chain), m_molecule(molecule), m_parent(parent), m_size(chain.AtomCount(parent)),
          m_oniumSingle(chain.IsOniumSingleAtom(molecule, parent))
    {}

    std::string SkeletonName(bool excludeFirst) const;
    std::string MetalName() const;
    std::string StereoDescriptors(bool withAttachment) const;

private:
    bool IsHeteroHydride() const { return m_chain.IsHomoHeteroChain() || m_chain.IsAlternatingChain(); }
    int DescriptorOf(int atom) const { return m_molecule.AtomMark(atom, DescriptorMark); }
    bool CitesDescriptorAt(int bond) const;

    std::string HomoChainName(bool excludeFirst) const;
    std::string AlternatingChainName() const;
    std::string UnsaturationEndings(const std::string& name) const;
    std::string LambdaMarks() const;
    std::string OniumSuffix(const std::string& name) const;
    std::string ApplyReplacementPrefixes(const std::string& name) const;
    std::string SubstituentEnding(const std::string& name) const;

    const TChain& m_chain;
    const TMolecule& m_molecule;
    bool m_parent = true;
    int m_size = 0;
    bool m_oniumSingle = false;
};

std::string TChainNamer::SkeletonName(bool excludeFirst) const
{
    const bool homogeneous = m_chain.IsHomoHeteroChain();
    if (m_chain.Bonds.empty() && !homogeneous)
        return "methane";
    std::string name = homogeneous                    ? HomoChainName(excludeFirst)
                       : m_chain.IsAlternatingChain() ? AlternatingChainName()
                                                      : NumeralName(m_size, false);
    if (name.empty())
        return name;
    name = UnsaturationEndings(name);
    if (IsHeteroHydride())
        name = OniumSuffix(LambdaMarks() + name);
    else if (m_chain.IsReplacementChain())
        name = ApplyReplacementPrefixes(name);
    if (!m_parent)
        name = SubstituentEnding(name);
    if (!homogeneous)
        return name;
    name = ChainRetainedName(name);
    return Preferences().NoRetainedNames ? name : ChainRetainedNameByFlag(name, m_parent);
}

std::string TChainNamer::HomoChainName(bool excludeFirst) const
{
    std::string stem = ChainHeteroStem(m_chain.Kind);
    if (m_oniumSingle) {
        const std::pair<TElementCode, const char*> irregular[] = {
            {"N", "ammo"}, {"O", "oxo"}, {"Se", "seleno"}, {"Te", "telluro"}};
        const auto found = std::ranges::find(irregular, m_chain.Kind, [](const auto& row) { return row.first; });
        stem = found != std::end(irregular) ? found->second : ElideFinalLetter(stem) + "o";
    }
    std::string multiplier = MultiplyingPrefix(m_chain.AtomCount(m_parent && !excludeFirst));
    if (stem.starts_with('a') || stem.starts_with('e'))
        multiplier = Without("a", multiplier);
    return multiplier + stem + "ne";
}

std::string TChainNamer::AlternatingChainName() const
{
    if (m_size <= 2)
        return {};
    const TChainBond& last = m_chain.Bonds.back();
    const std::string outer = MultiplyingPrefix(m_size / 2 + 1) + ReplacementPrefix(m_molecule.AtomSymbol(last.To));
    const std::string inner = ReplacementPrefix(m_molecule.AtomSymbol(last.From));
    return ElideFinalLetter((StartsWithVowel(inner) ? WithoutFinalVowel(outer) : outer) + inner) + "ane";
}

std::string TChainNamer::UnsaturationEndings(const std::string& name) const
{
    const std::vector<int> doubles = m_chain.MultipleBondLocants(m_parent, 2);
    const std::vector<int> triples = m_chain.MultipleBondLocants(m_parent, 3);
    if (doubles.empty() && triples.empty())
        return name;
    const std::string stem = Without("ane", name);
    if (m_size == 2)
        return stem + (doubles.empty() ? "yne" : "ene");
    if (Preferences().LocantsBeforeName && !m_chain.IsReplacementChain() && !m_chain.IsAlternatingChain())
        return EndingsLocantsFirst(stem, doubles, triples);
    return EndingsLocantsInside(stem, doubles, triples);
}

std::string TChainNamer::LambdaMarks() const
{
    const auto [locants, valences] = SplitAlternate(m_chain.LambdaCodes(m_molecule, m_parent));
    std::string marks;
    for (std::size_t i = 0; i < locants.size(); ++i)
        AppendToList(marks, (m_size > 1 ? NumberOfCode(locants[i]) : "") + "${l}^{" + NumberOfCode(valences[i]) + "}");
    return marks.empty() ? marks : marks + "-";
}

std::string TChainNamer::OniumSuffix(const std::string& name) const
{
    const std::string codes = m_chain.OniumPositionCodes(m_molecule, m_parent);
    if (codes.empty())
        return name;
    if (m_size == 1)
        return WithoutFinalVowel(name) + "ium";
    std::string locants;
    for (const char code : codes)
        AppendToList(locants, NumberOfCode(code));
    const auto count = static_cast<int>(codes.size());
    return (count == 1 ? WithoutFinalVowel(name) : name) + "-" + locants + "-" + MultiplyingPrefix(count) + "ium";
}

std::string TChainNamer::ApplyReplacementPrefixes(const std::string& name) const
{
    if (m_size <= 3)
        return name;
    std::string prefixes;
    m_chain.HeteroPositions(m_molecule, m_parent, THeteroOrder::OniumLast)
        .ReplacementPrefixes(prefixes, NoPlaceholder, false, m_size);
    return prefixes + (!prefixes.empty() && StartsWithLocantOrMark(name) ? "-" : "") + name;
}

std::string TChainNamer::SubstituentEnding(const std::string& name) const
{
    if (m_oniumSingle)
        return Without("um", name) + "o";
    const int order = m_chain.Bonds.front().Order;
    const char* ending = order == 2 ? "ylidene" : order == 3 ? "ylidyne" : "yl";
    const std::string stem = Without(!IsHeteroHydride() && name.ends_with("ane") ? "ane" : "e", name);
    return stem + (m_chain.IsReplacementChain() ? "-1-" : "") + ending;
}

std::string TChainNamer::MetalName() const
{
    if (!m_parent)
        return ElideFinalLetter(ReplacementPrefix(m_molecule.AtomSymbol(m_chain.Bonds.front().To))) + "io";
    const TAtom& atom = m_molecule.GetAtom(m_chain.Atom);
    const int charge = atom.FormalCharge();
    if (charge < 0)
        return ChainPrefixStem(atom.Element) + "te(" + std::to_string(-charge) + "-)";

    const molecule::TElement* element = molecule::TElementCollection::FindByCode(atom.Element);
    if (!element)
        return {};
    const std::string name = atom.Element == "Al" ? "aluminum" : core::LowerCaseStr(element->Name);
    const bool chargeIsEvident =
        atom.HCount == 0 && AtomRecordDegree(atom) == 0 && element->OxidationStateList().size() <= 1;
    return charge == 0 || chargeIsEvident ? name : name + "(" + std::to_string(charge) + "+)";
}

/// Whether the descriptor of the bond's first atom is cited. Both ends of a double bond or an allene have one.
bool TChainNamer::CitesDescriptorAt(int bond) const
{
    const int code = DescriptorOf(m_chain.Bonds[bond].From);
    if (bond == 0 && !m_parent)
        return IsDoubleBondDescriptor(code) && m_chain.Bonds[0].Order == 2;
    const int orderBefore = bond > 0 ? m_chain.Bonds[bond - 1].Order : 1;
    return IsDoubleBondDescriptor(code) ? orderBefore != 2 : IsChiralityDescriptor(code) && orderBefore == 1;
}

std::string TChainNamer::StereoDescriptors(bool withAttachment) const
{
    const int start = m_parent ? 0 : 1;
    std::string list;
    for (int i = withAttachment ? 0 : start; i < m_chain.Count(); ++i) {
        if (!CitesDescriptorAt(i))
            continue;
        const TChainBond& bond = m_chain.Bonds[i];
        const bool onlyBond = m_size == 2 && i == start && bond.Order == 2;
        const int locant = std::max(1, i + 1 - start);
        AppendToList(list, (onlyBond ? "" : std::to_string(locant)) + DescriptorText(DescriptorOf(bond.From)));
    }
    const std::string last = DescriptorText(DescriptorOf(m_chain.LastAtom()));
    if (!last.empty() && (m_chain.Bonds.empty() || m_chain.Bonds.back().Order == 1))
        AppendToList(list, (m_size == 1 ? "" : std::to_string(m_size)) + last);
    return Enclosed(list);
}

} // namespace

std::string DescriptorText(int code)
{
    if (!IsChiralityDescriptor(code) && !IsDoubleBondDescriptor(code))
        return {};
    return std::string("%{") + "SREZ"[code - Descriptor::S] + "}";
}

std::string EndingsLocantsFirst(const std::string& stem, std::span<const int> doubles, std::span<const int> triples)
{
    const TUnsaturatedName name = Unsaturate(stem, doubles, triples);
    return name.Locants + "-" + name.Stem + name.Endings;
}

std::string EndingsLocantsInside(const std::string& stem, std::span<const int> doubles, std::span<const int> triples)
{
    const TUnsaturatedName name = Unsaturate(stem, doubles, triples);
    return name.Stem + "-" + name.Locants + "-" + name.Endings;
}

void TChain::BuildName(const TMolecule& molecule, bool parent, bool withAttachmentStereo, bool excludeFirst)
{
    if (!parent && Bonds.empty())
        return;
    const TChainNamer namer(*this, molecule, parent);
    Name = IsMetalChain() ? namer.MetalName() : namer.SkeletonName(excludeFirst);
    if (!IsMetalChain() && !Name.empty() && !Preferences().IgnoreStereo)
        Name.insert(0, namer.StereoDescriptors(withAttachmentStereo));
}

} // namespace qor::naming
