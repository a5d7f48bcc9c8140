#include "naming/sugars/SugarNames.h"

#include "molecule/Molecule.h"
#include "naming/assembly/ComponentNames.h"
#include "naming/chains/ChainName.h"
#include "naming/stereo/Descriptors.h"
#include "naming/sugars/SugarLinks.h"
#include "naming/tables/Replacements.h"
#include "naming/text/NameText.h"
#include "naming/text/Numerals.h"

namespace qor::naming {

using enum TChainAtomKind;

namespace {

/// One configurational prefix stands for at most so many centres.
constexpr std::size_t CentresPerPrefix = 4;

/// "pyran"; with locants "-1,5-pyran".
std::string RingFormStem(const TChainAtomPresentation& anomeric, bool withLocants)
{
    static constexpr const char* Stems[] = {"oxir", "oxet", "furan", "pyran", "septan"};
    const int size = anomeric.RingSize();
    const std::string stem =
        size - 2 < std::ssize(Stems) ? Stems[size - 2] : ElideFinalLetter(NumeralName(size + 1, false));
    return withLocants
               ? '-' + std::to_string(anomeric.Position) + ',' + std::to_string(anomeric.RingPartner) + '-' + stem
               : stem;
}

void Append(std::string& name, const std::string& part, bool keepVowel)
{
    if (!part.empty())
        name = (EndsWithVowel(name) && !keepVowel ? ElideFinalLetter(name) : name) + part;
}

/// Builds the name without its configurational prefixes.
class TSugarNamer
{
public:
    TSugarNamer(const TMolecule& structure, TSugarParentPresentation& unit) : m_structure(structure), m_unit(unit)
    {
        for (const TChainAtomPresentation& carbon : unit.ChainAtoms)
            if (carbon.IsAnomeric())
                (carbon.Terminal ? m_anomericEnd : m_innerAnomeric) = &carbon;
    }

    std::string Name()
    {
        const bool aldehyde = m_unit.First().IsCarbonylType();
        const bool severalKetones = m_ketones.size() > 1;
        std::string name = Stem();
        if (aldehyde && !m_unit.Last().Is(Carboxyl)) {
            Append(name, AldoseEnding(), m_anomericEnd || m_unit.Last().IsCarbonylType());
            Append(name, KetosePart(true), severalKetones);
        } else {
            const bool locantsInFront = IsCASMode() && !aldehyde && !m_ketones.empty() && !IsUnsaturated();
            if (locantsInFront)
                name.insert(0, KetoneLocants() + '-');
            Append(name, KetosePart(!locantsInFront), severalKetones);
            Append(name, aldehyde ? UronicEnding() : AcidOrAlditolEnding(), m_anomericEnd != nullptr);
        }
        if (m_anomericEnd || m_innerAnomeric) {
            m_unit.AddRule("Carb-6.2", 30830);
            m_unit.AddRule("Carb-5.1", 30780);
        }
        m_unit.AddRule("Carb-2.1", 30685);
        return name + GlycosylWord();
    }

private:
    bool IsUnsaturated() const
    {
        return std::ranges::any_of(m_unit.Chain.Bonds, [](const TChainBond& bond) { return bond.Order > 1; });
    }

    bool IsGlycoside(const TChainAtomPresentation& carbon) const
    {
        return IsGlycosidicCarbon(m_structure, carbon.Atom, m_unit);
    }

    /// "hexo", "hex-2-eno"
    std::string Stem()
    {
        const TChain& chain = m_unit.Chain;
        const std::string stem = ElideFinalLetter(NumeralName(chain.AtomCount(true), true));
        if (!IsUnsaturated())
            return stem + 'o';
        m_unit.AddRule("Carb-17.2", 31055);
        return ElideFinalLetter(
                   EndingsLocantsInside(stem, chain.MultipleBondLocants(true, 2), chain.MultipleBondLocants(true, 3))) +
               'o';
    }

    std::string RingForm(const TChainAtomPresentation& anomeric, bool withLocants)
    {
        if (IsGlycoside(anomeric))
            m_unit.AddRule("Carb-33.1", 31300);
        return RingFormStem(anomeric, withLocants) + (anomeric.IsGlycosyl()   ? "osyl"
                                                      : IsGlycoside(anomeric) ? "oside"
                                                                              : "ose");
    }

    std::string AldoseEnding()
    {
        const bool dialdose = m_unit.Last().IsCarbonylType();
        const std::string form = m_anomericEnd ? RingForm(*m_anomericEnd, dialdose) : "ose";
        if (dialdose) {
            m_unit.AddRule("Carb-9", 30900);
            return (m_anomericEnd ? "dialdo" : "diald") + form;
        }
        if (form.ends_with("ose"))
            m_unit.AddRule("Carb-8.2", 30880);
        return form;
    }

    bool IsEster() const
    {
        return !IsCASMode() && (IsEsterifiedCarboxyl(m_structure, m_unit.First().Atom, m_unit) ||
                                IsEsterifiedCarboxyl(m_structure, m_unit.Last().Atom, m_unit));
    }

    std::string AcidWord() const { return IsEster() ? "ate" : "ic acid"; }

    std::string UronicEnding()
    {
        m_unit.AddRule("Carb-22.1", 31150);
        if (!m_anomericEnd)
            return "uron" + AcidWord();
        const std::string ring = RingFormStem(*m_anomericEnd, false);
        if (m_anomericEnd->IsGlycosyl())
            return ring + (IsEster() ? "osyluronate" : "uronosyl");
        return ring + (IsGlycoside(*m_anomericEnd) ? "osiduron" : "uron") + AcidWord();
    }

    std::string AcidOrAlditolEnding()
    {
        if (m_unit.Last().Is(Carboxyl)) {
            m_unit.AddRule("Carb-23.1", 31165);
            return "ar" + AcidWord();
        }
        if (m_unit.First().Is(Carboxyl)) {
            m_unit.AddRule("Carb-20.1", 31120);
            return "on" + AcidWord();
        }
        if (!m_ketones.empty())
            return {};
        m_unit.AddRule("Carb-19.1", 31105);
        return "itol";
    }

    std::string KetoneLocants() const
    {
        std::string text;
        for (const int position : m_ketones)
            text += (text.empty() ? "" : ",") + std::to_string(position);
        return text;
    }

    /// "-2-ulopyranose"
    std::string KetosePart(bool withLocants)
    {
        if (m_ketones.empty())
            return {};
        m_unit.AddRule("Carb-10.3", 30920);
        const int count = static_cast<int>(m_ketones.size());
        return (withLocants ? '-' + KetoneLocants() + '-' : "") + MultiplyingPrefix(count) +
               (m_innerAnomeric ? "ulo" + RingForm(*m_innerAnomeric, count > 1) : "ulose");
    }

    std::string GlycosylWord()
    {
        if (m_unit.CountKind(GlycosylAmine) > 0) {
            m_unit.AddRule("Carb-33.6", 31325);
            return "amine";
        }
        for (const int atom : m_unit.Atoms())
            if (const std::string halide = HalideWord(m_structure.AtomSymbol(atom)); !halide.empty()) {
                m_unit.AddRule("Carb-33.5", 31320);
                return ' ' + halide;
            }
        return {};
    }

    const TMolecule& m_structure;
    TSugarParentPresentation& m_unit;
    std::vector<int> m_ketones = m_unit.CarbonylPositions();
    const TChainAtomPresentation* m_anomericEnd = nullptr;
    const TChainAtomPresentation* m_innerAnomeric = nullptr;
};

/// "%{gluco}-hexose" becomes "glucose".
void ApplyTrivialStem(std::string& name)
{
    if (name.find("dialdo") != std::string::npos)
        return;
    for (const TReplItem& row : ReplacementEntries(ReplKind::Sugar))
        if (name.starts_with(row.From))
            name.replace(0, row.From.size(), row.To);
}

/// Puts one prefix with its D or L, and alpha or beta, in front of the name. `anomeric` may be null.
void EmitPrefix(TSugarParentPresentation& unit, std::span<TChainAtomPresentation* const> centres,
                TChainAtomPresentation* anomeric)
{
    const int reference = centres.back()->Configuration;
    std::string letters;
    for (TChainAtomPresentation* centre : centres)
        letters += std::exchange(centre->Configuration, 0) == Descriptor::R ? 'r' : 's';
    const auto prepend = [&](const std::string& text, const std::string& key) {
        unit.Name.insert(0, text + '-');
        unit.ConfigurationText.insert(0, key + '\0');
    };

    const std::string prefix = ConfigurationalPrefix(letters);
    prepend("%{" + prefix + '}', prefix);
    ApplyTrivialStem(unit.Name);
    reference == Descriptor::R ? prepend("D", "d") : prepend("L", "l");
    if (anomeric) {
        const bool beta = (std::exchange(anomeric->Configuration, 0) == reference) == anomeric->Terminal;
        beta ? prepend("${b}", "b") : prepend("${a}", "a");
    }
}

/// The prefixes have no locants, so they can only be read when they leave no centre out.
bool HasOpenCentre(const TMolecule& structure, const TSugarParentPresentation& unit)
{
    return std::ranges::any_of(unit.ChainAtoms, [&](const TChainAtomPresentation& carbon) {
        return !carbon.Terminal && !carbon.IsCarbonylType() && carbon.Configuration == 0 &&
               structure.IsSaturatedCarbon(carbon.Atom) && structure.HydrogenCount(carbon.Atom) == 1;
    });
}

void AddConfigurationalPrefixes(TSugarParentPresentation& unit)
{
    TChainAtomPresentation* anomeric = nullptr;
    std::vector<TChainAtomPresentation*> centres;
    for (TChainAtomPresentation& carbon : std::span(unit.ChainAtoms).first(unit.ChainAtoms.size() - 1)) {
        if (carbon.Configuration == 0)
            continue;
        if (carbon.IsAnomeric())
            anomeric = anomeric ? anomeric : &carbon;
        else if (!carbon.Terminal)
            centres.push_back(&carbon);
        if (centres.size() == CentresPerPrefix)
            EmitPrefix(unit, std::exchange(centres, {}), std::exchange(anomeric, nullptr));
    }
    if (!centres.empty())
        EmitPrefix(unit, centres, anomeric);
}

} // namespace

void BuildSugarName(const TMolecule& structure, TSugarParentPresentation& unit)
{
    unit.Name = TSugarNamer(structure, unit).Name();
    if (!HasOpenCentre(structure, unit))
        AddConfigurationalPrefixes(unit);
}

std::string GlycosylName(const std::string& glycoside)
{
    const std::string_view ending = glycoside.find("oside") == std::string::npos ? "osid" : "oside";
    for (const std::string_view acid : {"ic acid", "ate"})
        if (glycoside.ends_with(acid))
            return ReplaceAll(ReplaceAll(glycoside, ending, ""), acid, "osyl");
    return ReplaceAll(glycoside, ending, "osyl");
}

void AddSugarStereoNames(const TMolecule& structure, const TSugarParentPresentation& unit, TComponentNames& names)
{
    for (const TChainAtomPresentation& carbon : unit.ChainAtoms) {
        const int code = structure.AtomMark(carbon.Atom, DescriptorMark);
        const bool startsDoubleBond =
            carbon.Position <= unit.Chain.Count() && unit.Chain.Bonds[carbon.Position - 1].Order == 2;
        if (IsChiralityDescriptor(code) ? carbon.Configuration != 0 : IsDoubleBondDescriptor(code) && startsDoubleBond)
            names.Add(DescriptorWord(code), carbon.PlainLocant());
    }
}

std::string ConfigurationalPrefix(std::string letters)
{
    static constexpr std::pair<std::string_view, const char*> Prefixes[] = {
        {"r", "glycero"},  {"rr", "erythro"}, {"rs", "threo"},  {"rrr", "ribo"},     {"rss", "arabino"},
        {"rsr", "xylo"},   {"rrs", "lyxo"},   {"rrrr", "allo"}, {"rsss", "altro"},   {"rsrr", "gluco"},
        {"rrss", "manno"}, {"rrsr", "gulo"},  {"rsrs", "ido"},  {"rssr", "galacto"}, {"rrrs", "talo"}};
    if (letters.starts_with('s'))
        for (char& letter : letters)
            letter = letter == 's' ? 'r' : 's';
    for (const auto& [centres, prefix] : Prefixes)
        if (centres == letters)
            return prefix;
    return {};
}

std::string HalideWord(TElementCode element)
{
    static constexpr std::pair<TElementCode, const char*> Words[] = {
        {"F", "fluoride"}, {"Cl", "chloride"}, {"Br", "bromide"}, {"I", "iodide"}};
    for (const auto& [halogen, word] : Words)
        if (halogen == element)
            return word;
    return {};
}

} // namespace qor::naming
