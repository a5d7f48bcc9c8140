#include "naming/polycycles/SpiroIndexNames.h"

#include "naming/fused/IndicatedHydrogen.h"
#include "naming/polycycles/AssemblyParent.h"
#include "naming/polycycles/RingCriteria.h"
#include "naming/polycycles/SpiroComponents.h"
#include "naming/ringnames/Unsaturation.h"

namespace qor::naming {

namespace {

/// Starts from a component in which some atoms have no hydrogen to give, and hands it back to them one after another.
/// Indicated hydrogen that vanishes in such a step was there for that atom alone: it is added hydrogen.
class TAddedHydrogenSearch
{
public:
    TAddedHydrogenSearch(const TPolyCycleMolecule& component, const TIUPACItem& name)
        : m_component(component), m_copy(component), m_numbering(component.AtomInfosOf(name)), m_found(m_numbering)
    {}

    void TakeHydrogens(std::span<const int> atoms)
    {
        for (const int atom : atoms)
            m_copy.SetHydrogenCount(atom, 0);
    }

    void Detect(std::span<const int> restoredAtoms)
    {
        for (int atom = 1; atom <= m_copy.Count(); ++atom)
            m_copy.SetAtomMark(atom, HydroMark, IsIndicated(m_found[atom - 1]) ? HydrogenRequired : 0);
        for (const int atom : restoredAtoms) {
            m_copy.SetHydrogenCount(atom, m_component.HydrogenCount(atom));
            m_copy.SetAtomMark(atom, HydroMark, HydrogenRequired);
        }

        const TAtomsInfo before = std::exchange(m_found, m_numbering);
        DetermineIndicatedHydrogen(m_copy, m_found);
        for (std::size_t index = 0; index < m_found.size(); ++index) {
            if (IsIndicated(before[index]) && !IsIndicated(m_found[index]))
                m_found[index].Class = AtomClass::AddedHydrogen;
            else if (m_found[index].Class == AtomClass::AddedHydrogen)
                m_found[index].Class = AtomClass::None;
        }
    }

    std::string Locants(int atomClass) const { return TSortAtomsInfo(m_found).CodedLocantsOfSet({atomClass}); }

private:
    static bool IsIndicated(const TAtomInfo& position) { return position.Class == AtomClass::IndicatedHydrogen; }

    const TPolyCycleMolecule& m_component;
    THydroDetectMolecule m_copy;
    TAtomsInfo m_numbering;
    TAtomsInfo m_found;
};

/// The junction locants "x,y", each with the hydrogen that was added for it.
std::array<TDoubleLocant, 2> JunctionOf(const TIUPACItem& name, std::string_view pair)
{
    const auto indicated = TMarkedLocants::CreateFromTokens(name.FirstStereoList);
    const auto added = TDoubleLocants::CreateFromTokens(name.SecondStereoList);
    const auto withHydrogen = [&](std::string_view text) {
        TDoubleLocant locant{ParseLocant(text), std::nullopt};
        if (const TMarkedLocant* hydrogen = added.FirstOfPairWithSecond(*locant.First);
            hydrogen && !indicated.Contains(*locant.First))
            locant.Second = *hydrogen;
        return locant;
    };
    const std::size_t comma = pair.find(',');
    return {withHydrogen(pair.substr(0, comma)), withHydrogen(pair.substr(comma + 1))};
}

std::vector<std::string> Split(std::string_view text, char separator)
{
    std::vector<std::string> pieces(1);
    for (const char character : text) {
        if (character == separator)
            pieces.emplace_back();
        else
            pieces.back() += character;
    }
    return pieces;
}

} // namespace

void SpiroComponentHydroTexts(const TMolecule& system, const TPolyCycleMolecule& component, TIUPACItem& name,
                              const TMarkedLocants& spiroLocants)
{
    name.SetStereoLists({}, {}, {});
    if (!component.IsFusedKind() || IsNamedSaturated(component, component.Names[0].ComponentText))
        return;

    std::vector<int> attached;
    for (int atom = 1; atom <= component.Count(); ++atom)
        if (system.AtomMark(SystemAtomOf(component, atom), HydroMark) == HydrogenRequired)
            attached.push_back(atom);

    TAddedHydrogenSearch search(component, name);
    search.TakeHydrogens(attached);
    search.TakeHydrogens(SpiroAtomsOf(component));
    search.Detect({});
    name.ThirdList = search.Locants(AtomClass::Hydro);

    search.Detect(attached);
    name.SecondStereoList = search.Locants(AtomClass::AddedHydrogen);
    for (int index = spiroLocants.Count() - 1; index >= 0; --index) {
        const TMarkedLocant& spiro = spiroLocants[index];
        search.Detect({&spiro.Atom, 1});
        if (const std::string added = search.Locants(AtomClass::AddedHydrogen); !added.empty())
            name.SecondStereoList.append(name.SecondStereoList.empty() ? "" : ",")
                .append(added)
                .append({'-', static_cast<char>(spiro.Number), spiro.Letter});
    }
    name.FirstStereoList = search.Locants(AtomClass::IndicatedHydrogen);
}

void CiteSpiroAddedHydrogen(TIUPACItem& name)
{
    std::string text;
    bool isJunction = false;
    for (const std::string& piece : Split(name.ComponentText, JunctionMarker)) {
        if (std::exchange(isJunction, !isJunction)) {
            const auto [left, right] = JunctionOf(name, piece);
            text += LocantWithHydrogenText(left) + ',' + LocantWithHydrogenText(right);
        } else {
            text += piece;
        }
    }
    name.SetComponentText(std::move(text));
}

void CiteSpiroBiAddedHydrogen(TIUPACItem& name)
{
    std::erase(name.ComponentText, JunctionMarker);
    const std::size_t end = name.ComponentText.find('-');
    std::vector<TDoubleLocant> junctions;
    for (const std::string& pair : Split(std::string_view(name.ComponentText).substr(0, end), ':')) {
        auto [left, right] = JunctionOf(name, pair);
        if (left.Second && right.Second && right.Second->IsLower(*left.Second))
            std::swap(left.Second, right.Second);
        junctions.insert(junctions.end(), {left, right});
    }
    name.ComponentText.replace(0, end, TAnsParent::IndicatedHydrogenText(junctions));
}

const TPolySelectItem& ChooseSharedUnsaturationComponent(const TPolySelectItems& components)
{
    const auto setsOf = [](const TPolySelectItem& item) {
        return std::pair(UnsaturationLocantSet(*item.Part, item.NameCopies[0]),
                         DoubleBondOnlyLocantSet(*item.Part, item.NameCopies[0]));
    };
    return *std::ranges::min_element(components, [&](const TPolySelectItem& a, const TPolySelectItem& b) {
        const auto [allOfA, doublesOfA] = setsOf(a);
        const auto [allOfB, doublesOfB] = setsOf(b);
        if (allOfA.Count() != allOfB.Count())
            return allOfA.Count() < allOfB.Count();
        if (!allOfA.Equals(allOfB))
            return allOfA.IsLowerSet(allOfB);
        return doublesOfA.Count() != doublesOfB.Count() ? doublesOfA.Count() > doublesOfB.Count()
                                                        : doublesOfA.IsLowerSet(doublesOfB);
    });
}

void ApplySharedUnsaturationName(TPolySelectItems& components)
{
    const bool same = HaveSameComponentName(components);
    const std::string shared =
        same ? InsertUnsaturationEndings(ChooseSharedUnsaturationComponent(components).NameCopies[0]) : "";
    for (TPolySelectItem& component : components) {
        for (TIUPACItem& name : component.NameCopies)
            name.SetComponentText(same ? shared : InsertUnsaturationEndings(name));
        component.Part->ComponentName = component.NameCopies[0].ComponentText;
    }
}

bool HaveSameComponentName(const TPolySelectItems& components)
{
    return std::ranges::all_of(components, [&](const TPolySelectItem& component) {
        return component.Part->ComponentName == components.front().Part->ComponentName;
    });
}

} // namespace qor::naming
