#include "controls/mixed/MixedComboBox.h"

#include "chemobjects/model/EdBond.h"
#include "chemobjects/panel/PanelAtom.h"
#include "lib/core/Numbers.h"
#include "lib/core/ResourceStrings.h"
#include "lib/core/Strings.h"

#include <algorithm>

namespace qor::controls {

using namespace gui;

using chemobjects::MixedAtomValue;
using chemobjects::MixedNumberText;
using chemobjects::NoIsotope;
using chemobjects::TDoubleBondPosition;
using chemobjects::THydrogenPosition;
using graphics::MixedMarker;
using molecule::TElement;
using molecule::TRadicalKind;

namespace {

constexpr int EmptyTextId = 8310, AutoTextId = 8306;
constexpr int FirstHPositionTextId = 8222, FirstDoublePositionTextId = 8227;
constexpr int HPositionCount = static_cast<int>(THydrogenPosition::Mixed);

constexpr std::string_view CommonElements[] = {"C", "H", "N", "O", "P", "S", "Cl", "Br", "F", "I", "Si"};
constexpr int HighestValence = 8;
constexpr int HighestListedCharge = 4, HighestCharge = 8;
constexpr int ListedMasses = 11, HighestMass = 999;
constexpr int ListedNumbers = 21;

struct TRadicalEntry
{
    std::string_view Text;
    TRadicalKind Radical = TRadicalKind::None;
    int Charge = 0;
};

constexpr TRadicalEntry RadicalEntries[] = {
    {".", TRadicalKind::Doublet, 0},  {":", TRadicalKind::Singlet, 0},   {"..", TRadicalKind::Triplet, 0},
    {"+.", TRadicalKind::Doublet, 1}, {"-.", TRadicalKind::Doublet, -1},
};

/// In the order of the entries, and then the mixed one.
constexpr TDoubleBondPosition DoublePositions[] = {TDoubleBondPosition::Auto, TDoubleBondPosition::Right,
                                                   TDoubleBondPosition::Centred, TDoubleBondPosition::Left,
                                                   TDoubleBondPosition::Mixed};
constexpr int DoublePositionCount = std::ssize(DoublePositions) - 1;

std::string SymbolText(std::string_view symbol)
{
    return core::PadRightBlanks(symbol, 2);
}

bool Says(std::string_view text, std::string_view word)
{
    return core::EqualNoCase(core::TrimView(text), word);
}

std::string ChargeText(int charge, TRadicalKind radical)
{
    const int sign = radical == TRadicalKind::Doublet ? (charge > 0) - (charge < 0) : 0;
    for (const TRadicalEntry& entry : RadicalEntries)
        if (entry.Radical == radical && entry.Charge == sign)
            return std::string(entry.Text);
    return std::to_string(charge);
}

} // namespace

TMixedComboBox::TMixedComboBox(TControl* page, int id, int textLimit) : TBigComboBox(page, id, textLimit)
{
    SetSorted(false);
}

void TMixedComboBox::SetMixedItem(bool on)
{
    if (std::exchange(m_hasMixedEntry, on) == on)
        return;
    if (on)
        InsertItem(0, MixedText());
    else
        DeleteItem(0);
}

void TMixedComboBox::ClearAll()
{
    ClearItems();
    TControl::SetText({});
    m_labelItems.clear();
    m_hasMixedEntry = false;
}

bool TMixedComboBox::IsMixedText(std::string& text) const
{
    const bool isMixed = Says(Text(), MixedText());
    text = isMixed ? MixedText() : Text();
    return isMixed;
}

void TMixedComboBox::StartMode(bool mixed)
{
    ClearAll();
    SetMixedItem(mixed);
}

void TMixedComboBox::AddNumbers(int first, int count)
{
    for (int offset = 0; offset < count; ++offset)
        AddString(std::to_string(std::int64_t{first} + offset));
}

void TMixedComboBox::SelectText(std::string_view text)
{
    SetItemIndex(IndexOf(text));
    if (ItemIndex() < 0)
        TControl::SetText(text);
}

void TMixedComboBox::SelectMixed()
{
    SetItemIndex(m_hasMixedEntry ? 0 : -1);
}

bool TMixedComboBox::MixedChosen() const
{
    return m_hasMixedEntry && Says(Text(), MixedText());
}

std::optional<int> TMixedComboBox::TypedNumber(int lowest, int highest) const
{
    int number = 0;
    if (!core::StrToIntChecked(Text(), number) || number < lowest || number > highest)
        return std::nullopt;
    return number;
}

void TMixedComboBox::ShowElement(const TElement* element, bool mixed)
{
    StartMode(mixed);
    const int emptyEntry = AddString(core::LoadStringRes(EmptyTextId));
    for (const std::string_view symbol : CommonElements)
        AddString(SymbolText(symbol));

    if (!element)
        SelectMixed();
    else if (element == &molecule::EmptyElement)
        SetItemIndex(emptyEntry);
    else if (const std::string symbol = SymbolText(element->Symbol); IndexOf(symbol) >= 0)
        SelectText(symbol);
    else
        SetItemIndex(AddString(symbol));
}

void TMixedComboBox::StoreElement(const TElement*& element)
{
    if (MixedChosen())
        element = nullptr;
    else if (Says(Text(), core::LoadStringRes(EmptyTextId)))
        element = &molecule::EmptyElement;
    else if (const TElement* typed = molecule::TElementCollection::FindBySymbol(core::TrimView(Text())))
        element = typed;
    ShowElement(element, m_hasMixedEntry);
}

void TMixedComboBox::ShowValence(int valence, const TElement* element, bool mixed)
{
    StartMode(mixed);
    SetOwnerDraw(TOwnerDraw::Fixed);
    m_valenceElement = element;
    const std::vector<int> usual = element ? element->ValenceList() : std::vector<int>{};
    for (int listed = 0; listed <= HighestValence; ++listed) {
        const std::uint16_t look =
            std::ranges::count(usual, listed) ? LabelLook::Blue : LabelLook::Black | LabelLook::Regular;
        AddLabelItem(m_labelItems.emplace_back(std::make_unique<TEditLabelDI>(std::to_string(listed), look)).get());
    }
    if (valence == MixedAtomValue)
        SelectMixed();
    else
        SelectText(std::to_string(valence));
}

void TMixedComboBox::StoreValence(int& valence)
{
    valence = MixedChosen() ? MixedAtomValue : TypedNumber(0, HighestValence).value_or(valence);
    ShowValence(valence, m_valenceElement, m_hasMixedEntry);
}

void TMixedComboBox::ShowCharge(int charge, TRadicalKind radical, bool mixed)
{
    StartMode(mixed);
    for (const TRadicalEntry& entry : RadicalEntries)
        AddString(entry.Text);
    const int firstNumber = Count();
    AddNumbers(-HighestListedCharge, 2 * HighestListedCharge + 1);
    if (charge == MixedAtomValue)
        return SelectMixed();

    const std::string text = ChargeText(charge, radical);
    if (IndexOf(text) < 0)
        InsertString(text, charge < 0 ? firstNumber : Count());
    SelectText(text);
}

void TMixedComboBox::StoreCharge(int& charge, TRadicalKind& radical)
{
    const auto entry = std::ranges::find(RadicalEntries, core::TrimView(Text()), &TRadicalEntry::Text);
    if (MixedChosen()) {
        charge = MixedAtomValue;
    } else if (entry != std::end(RadicalEntries)) {
        charge = entry->Charge;
        radical = entry->Radical;
    } else if (const auto typed = TypedNumber(-HighestCharge, HighestCharge)) {
        charge = *typed;
        radical = TRadicalKind::None;
    }
    ShowCharge(charge, radical, m_hasMixedEntry);
}

void TMixedComboBox::ShowIsotope(int mass, int naturalMass, bool mixed)
{
    StartMode(mixed);
    m_naturalMass = naturalMass;
    const int autoEntry = AddString(core::LoadStringRes(AutoTextId));
    const int middle = mass == NoIsotope ? naturalMass + 1 : mass;
    AddNumbers(std::max(middle - ListedMasses / 2, 1), ListedMasses);

    if (mass == MixedMarker)
        SelectMixed();
    else if (mass == NoIsotope)
        SetItemIndex(autoEntry);
    else
        SelectText(std::to_string(mass));
}

void TMixedComboBox::StoreIsotope(int& mass)
{
    if (MixedChosen())
        mass = MixedMarker;
    else if (Says(Text(), core::LoadStringRes(AutoTextId)))
        mass = NoIsotope;
    else
        mass = TypedNumber(1, HighestMass).value_or(mass);
    ShowIsotope(mass, m_naturalMass, m_hasMixedEntry);
}

void TMixedComboBox::ShowNumber(std::string_view number, bool mixed)
{
    StartMode(mixed);
    int middle = 0;
    core::StrToIntChecked(number, middle);
    AddNumbers(std::max(middle, ListedNumbers / 2 + 1) - ListedNumbers / 2, ListedNumbers);
    if (number == MixedNumberText)
        SelectMixed();
    else
        SelectText(number);
}

void TMixedComboBox::StoreNumber(std::string& number)
{
    if (std::string text; !IsMixedText(text))
        number = core::TrimView(text).empty() ? "" : text;
    else if (m_hasMixedEntry)
        number = MixedNumberText;
    ShowNumber(number, m_hasMixedEntry);
}

void TMixedComboBox::ShowPosition(int firstTextId, int count, int position, bool mixed)
{
    StartMode(mixed);
    for (int offset = 0; offset < count; ++offset)
        AddString(core::LoadStringRes(firstTextId + offset));
    SetItemIndex(position < count ? position + m_hasMixedEntry : 0);
}

std::optional<int> TMixedComboBox::ChosenPosition(int count) const
{
    if (m_hasMixedEntry && ItemIndex() < 0)
        return std::nullopt;
    const int position = ItemIndex() - m_hasMixedEntry;
    return position >= 0 && position < count ? position : count;
}

void TMixedComboBox::ShowDoublePosition(TDoubleBondPosition position, bool mixed)
{
    const auto entry = std::ranges::find(DoublePositions, position) - std::begin(DoublePositions);
    ShowPosition(FirstDoublePositionTextId, DoublePositionCount, static_cast<int>(entry), mixed);
}

void TMixedComboBox::StoreDoublePosition(TDoubleBondPosition& position)
{
    if (const auto chosen = ChosenPosition(DoublePositionCount))
        position = DoublePositions[*chosen];
    ShowDoublePosition(position, m_hasMixedEntry);
}

void TMixedComboBox::ShowHPosition(THydrogenPosition position, bool mixed)
{
    ShowPosition(FirstHPositionTextId, HPositionCount, static_cast<int>(position), mixed);
}

void TMixedComboBox::StoreHPosition(THydrogenPosition& position)
{
    if (const auto chosen = ChosenPosition(HPositionCount))
        position = static_cast<THydrogenPosition>(*chosen);
    ShowHPosition(position, m_hasMixedEntry);
}

} // namespace qor::controls
