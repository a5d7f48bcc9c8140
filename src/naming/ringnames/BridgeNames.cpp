#include "naming/ringnames/BridgeNames.h"

#include "naming/atoms/Seniority.h"
#include "naming/atoms/Valence.h"
#include "naming/state/Preferences.h"
#include "naming/tables/Replacements.h"
#include "naming/text/NameText.h"
#include "naming/text/Numerals.h"

#include <algorithm>
#include <array>

namespace qor::naming {

namespace {

/// By rank, from 1.
constexpr std::string_view BondSigns = "-=%<>";
/// An element code and a bond sign.
constexpr int UnitLength = 3;

/// Ascending.
using TYls = std::vector<TYl>;
using TPositionList = std::vector<int>;

char BondSign(int code)
{
    return code >= 1 && code <= std::ssize(BondSigns) ? BondSigns[code - 1] : '-';
}

int BondSignRank(char sign)
{
    return static_cast<int>(BondSigns.find(sign) + 1);
}

/// The code of two valences on one atom; 0 when no sign stands for them.
int MergedCode(int a, int b)
{
    return std::min(a, b) == 1 && std::max(a, b) <= 2 ? a + b + 2 : 0;
}

int AtomCountOf(std::string_view formula)
{
    return static_cast<int>(formula.size()) / UnitLength;
}

/// Atoms are counted from 1.
std::string_view ElementAt(std::string_view formula, int atom)
{
    return formula.substr((atom - 1) * UnitLength + 1, 2);
}

/// The atoms of one element at the start of the formula, with the signs on both sides.
std::string_view AtomRun(std::string_view formula)
{
    int count = 1;
    while (count < AtomCountOf(formula) && ElementAt(formula, count + 1) == ElementAt(formula, 1))
        ++count;
    return formula.substr(0, count * UnitLength + 1);
}

std::vector<std::string_view> SplitIntoRuns(std::string_view formula)
{
    std::vector<std::string_view> runs;
    for (; AtomCountOf(formula) > 0; formula.remove_prefix(runs.back().size() - 1))
        runs.push_back(AtomRun(formula));
    return runs;
}

/// The inner bonds that have one of the signs.
TPositionList UnsaturationLocantsOfFormula(std::string_view formula, std::string_view signs)
{
    TPositionList locants;
    for (int atom = 1; atom < AtomCountOf(formula); ++atom)
        if (signs.find(formula[atom * UnitLength]) != std::string_view::npos)
            locants.push_back(atom);
    return locants;
}

std::string Bracketed(const TPositionList& locants)
{
    std::string text;
    for (const int locant : locants)
        text += (text.empty() ? "[" : ",") + std::to_string(locant);
    return text + ']';
}

std::string BridgeElementStem(TElementCode element)
{
    if (element == "O")
        return "oxy";
    return ReplacementPrefix(element) + (IsChalcogenAtom(element) ? "" : "ne");
}

/// A run's name while its endings are added.
class TRunName
{
public:
    explicit TRunName(std::string_view run) : m_run(run), m_atomCount(AtomCountOf(run))
    {
        const TElementCode element = ElementAt(run, 1);
        m_text = element == "C" ? NumeralName(m_atomCount, false)
                                : MultiplyingPrefix(m_atomCount) + BridgeElementStem(element);
    }

    std::string Build(std::optional<TYl> middle)
    {
        AddUnsaturation();
        AddFreeValences(middle);
        return m_text;
    }

private:
    void AddEnding(const TPositionList& locants, bool cite, const char* word)
    {
        if (locants.empty())
            return;
        if (cite)
            m_text.insert(std::exchange(m_inFront, false) ? 0 : m_text.size(), Bracketed(locants));
        m_text += MultiplyingPrefix(static_cast<int>(locants.size())) + word;
    }

    void AddUnsaturation()
    {
        const TPositionList doubles = UnsaturationLocantsOfFormula(m_run, "=");
        const TPositionList triples = UnsaturationLocantsOfFormula(m_run, "%");
        if (doubles.empty() && triples.empty())
            return;
        if (m_text.ends_with("ane"))
            m_text.resize(m_text.size() - 3);
        else if (EndsWithVowel(m_text))
            m_text.pop_back();
        if ((doubles.empty() ? triples : doubles).size() > 1)
            m_text += 'a';
        AddEnding(doubles, m_atomCount > 2, triples.size() == 1 ? "en" : "ene");
        AddEnding(triples, m_atomCount > 2, "yne");
        m_inFront = false;
    }

    void AddFreeValences(std::optional<TYl> middle)
    {
        constexpr int TwoSingles = 4;
        std::array<TPositionList, 3> byOrder;
        const auto add = [&](TYl valence) {
            if (valence.Code >= TwoSingles) {
                byOrder[0].push_back(valence.Position);
                valence.Code -= TwoSingles - 1;
            }
            byOrder[valence.Code - 1].push_back(valence.Position);
        };
        add({1, BondSignRank(m_run.front())});
        if (middle)
            add(*middle);
        add({m_atomCount, BondSignRank(m_run.back())});

        const auto& [singles, doubles, triples] = byOrder;
        const std::size_t total = singles.size() + doubles.size() + triples.size();
        if (total == 2 && singles.size() == 2) {
            m_text.back() = 'o';
            return;
        }
        if ((!singles.empty() ? singles : !doubles.empty() ? doubles : triples).size() == 1)
            m_text.pop_back();
        const bool cite = m_atomCount > 2 || (m_atomCount > 1 && total > 2);
        AddEnding(singles, cite, "yl");
        AddEnding(doubles, cite, triples.size() == 1 ? "yliden" : "ylidene");
        AddEnding(triples, cite, "ylidyne");
    }

    std::string_view m_run;
    int m_atomCount = 0;
    std::string m_text;
    bool m_inFront = Preferences().LocantsBeforeName;
};

std::string ChalcogenRunName(TElementCode element, int count, bool first)
{
    const bool oxygen = element == "O";
    const std::string stem = oxygen ? "oxy" : ElideFinalLetter(ReplacementPrefix(element)) + 'o';
    return (!first ? "" : oxygen && count == 1 ? "ep" : "epi") + MultiplyingPrefix(count) + stem;
}

std::string BridgeRunName(std::string run, bool first = false, std::optional<TYl> middle = {})
{
    const int count = AtomCountOf(run);
    if (!middle)
        if (const std::optional<std::string> name = ReplacementLookup(ReplKind::Bridge, run)) {
            if (first && !IsCASMode() && (*name == "imino" || *name == "azeno"))
                return (*name == "imino" ? "ep" : "epi") + *name;
            return *name;
        }

    const TElementCode element = ElementAt(run, 1);
    if (!middle && IsChalcogenAtom(element) && run.find_first_of("=%") == std::string::npos)
        return ChalcogenRunName(element, count, first);
    return TRunName(run).Build(middle);
}

template <class T>
int Compare(const T& a, const T& b)
{
    return (b < a) - (a < b);
}

int CompareAtomRuns(std::string_view a, std::string_view b)
{
    if (const int order = Compare(HeteroAtomSeniority(ElementAt(a, 1)), HeteroAtomSeniority(ElementAt(b, 1))))
        return order;
    if (a.size() != b.size())
        return Compare(b.size(), a.size());
    for (const std::string_view signs : {"=%", "="}) {
        const TPositionList first = UnsaturationLocantsOfFormula(a, signs);
        const TPositionList second = UnsaturationLocantsOfFormula(b, signs);
        if (first != second)
            return first.empty() ? 1 : second.empty() ? -1 : Compare(first, second);
    }
    return a == b ? 0 : Compare(NameSortKey(BridgeRunName(std::string(a))), NameSortKey(BridgeRunName(std::string(b))));
}

int CompareFormulaEnds(std::string_view a, std::string_view b)
{
    return Compare(std::pair(BondSignRank(a.front()), BondSignRank(a.back())),
                   std::pair(BondSignRank(b.front()), BondSignRank(b.back())));
}

TYls FreeValences(const TMolecule& system, const TBridgeChain& bridge)
{
    TYls valences;
    int position = 0;
    for (const int atom : bridge.Atoms()) {
        ++position;
        for (const TNeighbourEntry& bond : system.Atom(atom).Bonds())
            if (!bridge.ContainsAtom(bond.Atom))
                valences.push_back({position, molecule::BondOrderOfCode(bond.Bond)});
    }
    std::ranges::sort(valences);
    return valences;
}

/// As the bridge lies; nothing unless both ends are attached and there are at most three valences.
std::optional<TBridgeFormula> BridgeFormula(const TMolecule& system, const TBridgeChain& bridge)
{
    TYls valences = FreeValences(system, bridge);
    if (valences.size() < 2 || valences.size() > 3 || valences.front().Position != 1 ||
        valences.back().Position != bridge.AtomCount(true))
        return std::nullopt;

    TBridgeFormula formula;
    if (valences.size() == 3) {
        const TYl middle = valences[1];
        TYl& end = middle.Position == 1 ? valences.front() : valences.back();
        if (end.Position == middle.Position && MergedCode(end.Code, middle.Code) != 0)
            end.Code = MergedCode(end.Code, middle.Code);
        else
            formula.Middle = middle;
    }
    formula.Text = BondSign(valences.front().Code) + system.AtomSymbol(bridge.FirstAtom()).Text();
    for (const TChainBond& bond : bridge.Bonds)
        formula.Text += BondSign(bond.Order) + system.AtomSymbol(bond.To).Text();
    formula.Text += BondSign(valences.back().Code);
    return formula;
}

} // namespace

void ReverseBridgeChain(TBridgeChain& bridge)
{
    bridge.Atom = bridge.LastAtom();
    std::ranges::reverse(bridge.Bonds);
    for (TChainBond& bond : bridge.Bonds)
        std::swap(bond.From, bond.To);
}

std::string ReversedBridgeFormula(std::string_view formula)
{
    std::string reversed(1, formula.back());
    for (int atom = AtomCountOf(formula); atom >= 1; --atom)
        reversed.append(ElementAt(formula, atom)) += formula[(atom - 1) * UnitLength];
    return reversed;
}

int CompareBridgeFormulas(std::string_view a, std::string_view b)
{
    const std::vector<std::string_view> runsOfA = SplitIntoRuns(a);
    const std::vector<std::string_view> runsOfB = SplitIntoRuns(b);
    for (std::size_t index = 0; index < std::min(runsOfA.size(), runsOfB.size()); ++index)
        if (const int order = CompareAtomRuns(runsOfA[index], runsOfB[index]))
            return order;
    return CompareFormulaEnds(a, b);
}

std::optional<TBridgeFormula> OrientBridge(const TMolecule& system, TBridgeChain& bridge)
{
    std::optional<TBridgeFormula> formula = BridgeFormula(system, bridge);
    if (!formula)
        return formula;
    const std::string reversed = ReversedBridgeFormula(formula->Text);
    bridge.Symmetric = reversed == formula->Text && !formula->Middle;

    const int order = CompareBridgeFormulas(formula->Text, reversed);
    const int mirrored = formula->Middle ? bridge.AtomCount(true) + 1 - formula->Middle->Position : 0;
    if (order > 0 || (order == 0 && formula->Middle && mirrored < formula->Middle->Position)) {
        ReverseBridgeChain(bridge);
        formula->Text = reversed;
        if (formula->Middle)
            formula->Middle->Position = mirrored;
    }
    return formula;
}

std::string NameBridge(const TBridgeFormula& formula)
{
    const std::vector<std::string_view> runs = SplitIntoRuns(formula.Text);
    std::string name;
    int atomsBefore = 0;
    for (const std::string_view run : runs) {
        std::optional<TYl> middle;
        if (formula.Middle && formula.Middle->Position > atomsBefore &&
            formula.Middle->Position <= atomsBefore + AtomCountOf(run))
            middle = TYl{formula.Middle->Position - atomsBefore, formula.Middle->Code};
        name += BridgeRunName(std::string(run), atomsBefore == 0, middle);
        atomsBefore += AtomCountOf(run);
    }
    return runs.size() > 1 ? '(' + name + ')' : name;
}

bool BridgesIdentical(const TMolecule& system, const TBridgedFused& reading)
{
    if (reading.Bridges.size() < 2)
        return false;
    const std::optional<TBridgeFormula> first = BridgeFormula(system, reading.Bridges[0]);
    const std::optional<TBridgeFormula> second = BridgeFormula(system, reading.Bridges[1]);
    return first && second && first->Text == second->Text && first->Middle == second->Middle;
}

} // namespace qor::naming
