#include "panels/properties/BondStylePage.h"

#include "chemobjects/model/EdBond.h"
#include "panels/res/Properties.rh"

#include <algorithm>

namespace qor::panels {

using namespace chemobjects;
using gui::Make;

namespace {

constexpr float SmallestMeasure = 0.5F, LargestMeasure = 300;
constexpr int PositionLength = 20;

/// A value of the bond style. Kinds that call it alike can be edited together, unless it is `Own`.
struct TMeasure
{
    std::string_view Label;
    int Index = 0;
    bool Own = false;
};

struct TKindFields
{
    const char* Name;
    std::array<TMeasure, 2> Measures;
};

using namespace BondValue;
constexpr std::array<TKindFields, BondPenCount> Kinds{{
    {"Single", {}},
    {"Double", {{{"Between", DoubleDistance}, {"Shift", DoubleShift}}}},
    {"Triple", {{{"Between", TripleDistance}, {"Shift", TripleShift}}}},
    {"Up Stereo", {{{"Width", WedgeWidth}}}},
    {"Down Stereo", {{{"Width", HashedWidth}, {"Step", HashedStep, true}}}},
    {"Coordinating", {{{"H. Length", HeadLength}, {"H. Width", HeadWidth}}}},
    {"Undefined", {{{"Width", UndefinedWidth}, {"Step", UndefinedStep, true}}}},
}};

/// What one of the two edits stands for; empty unless every chosen kind has that measure.
std::vector<TMeasure> CommonMeasures(unsigned kinds, std::size_t edit)
{
    std::vector<TMeasure> measures;
    ForEachChosen(Kinds, kinds, [&](const TKindFields& kind) { measures.push_back(kind.Measures[edit]); });
    const std::string_view label = measures.front().Label;
    const auto sharing = measures.front().Own ? 1 : std::ranges::count(measures, label, &TMeasure::Label);
    if (label.empty() || sharing != std::ssize(measures))
        measures.clear();
    return measures;
}

} // namespace

TBondStylePage::TBondStylePage(TControl* panel, TControl* pages, TPanelActor& actor)
    : TMolStylePage(panel, pages, IDD_BOND_PAGE, actor), m_selector(Make<TPartSelector>(this, IDC_PARTS, "BondChars")),
      m_preview(Make<TBondPreviewWindow>(this, IDC_PREVIEW, actor)),
      m_pen(this, IDC_PEN_WIDTH, IDC_COLOUR), m_lengths{{{this, IDC_FIRST_LENGTH, SmallestMeasure, LargestMeasure},
                                                         {this, IDC_SECOND_LENGTH, SmallestMeasure, LargestMeasure}}},
      m_position(Make<controls::TMixedComboBox>(this, IDC_VALUE, PositionLength))
{}

bool TBondStylePage::IsDoubleAlone() const
{
    return m_selector.Parts() == KindBit(TBondKind::Double);
}

void TBondStylePage::Show()
{
    const std::optional<int> kind = m_selector.SinglePart();
    SetDlgItemText(IDC_INFO, kind ? Kinds[*kind].Name : "Combination");
    m_pen.Show(m_actor.BondStyle, m_selector.Parts());

    for (std::size_t edit = 0; edit < m_lengths.size(); ++edit) {
        const std::vector<TMeasure> measures = CommonMeasures(m_selector.Parts(), edit);
        const int id = m_lengths[edit].Edit.GetId();
        ShowItem(id, !measures.empty());
        if (measures.empty())
            continue;
        const auto valueOf = [this](const TMeasure& measure) { return m_actor.BondStyle.Values[measure.Index]; };
        const int first = valueOf(measures.front());
        m_lengths[edit].Show(std::ranges::count(measures, first, valueOf) == std::ssize(measures) ? first
                                                                                                  : DifferingNumber);
        SetDlgItemText(id + LABEL_OFFSET, measures.front().Label);
    }

    const TDoubleBondPosition position = m_actor.SampleBond().Position;
    ShowItem(IDC_VALUE, IsDoubleAlone());
    m_position.ShowDoublePosition(position, position == TDoubleBondPosition::Mixed);
    m_preview.SetParts(m_selector.Parts());
}

void TBondStylePage::Store()
{
    m_pen.Store(m_actor.BondStyle, m_selector.Parts());
    for (std::size_t edit = 0; edit < m_lengths.size(); ++edit)
        if (const std::optional<int> length = m_lengths[edit].TakeChange())
            for (const TMeasure& measure : CommonMeasures(m_selector.Parts(), edit))
                m_actor.BondStyle.Values[measure.Index] = *length;
    if (IsDoubleAlone())
        m_position.StoreDoublePosition(m_actor.SampleBond().Position);
    m_preview.SetParts(m_selector.Parts());
}

} // namespace qor::panels
