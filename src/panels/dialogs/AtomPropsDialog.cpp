#include "panels/dialogs/AtomPropsDialog.h"

#include "lib/core/Numbers.h"
#include "lib/core/Strings.h"
#include "lib/window/controls/TextControls.h"
#include "lib/window/messages/MessageBoxes.h"
#include "panels/res/Dialogs.rh"

#include <algorithm>

namespace qor::panels {

using namespace chemobjects;
using namespace core;
using namespace window;

namespace {

constexpr std::string_view AutoText = "Auto";
constexpr int MaxValueLength = 10;
constexpr int MaxNumberLength = 254;
constexpr int MaxValence = 8;
constexpr int MaxCharge = 8;
constexpr int MaxListedCharge = 4;
constexpr int MaxIsotope = 999;
/// How many mass numbers are listed on either side of the atom's.
constexpr int IsotopeSpread = 5;

struct TRadicalEntry
{
    std::string_view Text;
    TRadicalKind Kind;
    int Charge;
};

constexpr TRadicalEntry RadicalEntries[] = {{".", TRadicalKind::Doublet, 0},
                                            {":", TRadicalKind::Singlet, 0},
                                            {"..", TRadicalKind::Triplet, 0},
                                            {"+.", TRadicalKind::Doublet, 1},
                                            {"-.", TRadicalKind::Doublet, -1}};

std::string AutoOrNumber(bool isSet, int value)
{
    return isSet ? IntToString(value) : std::string(AutoText);
}

std::string ChargeEntryOf(const TAtomProperties& atom)
{
    const int sign = atom.Radical == TRadicalKind::Doublet ? std::clamp(atom.Charge, -1, 1) : 0;
    for (const TRadicalEntry& entry : RadicalEntries)
        if (entry.Kind == atom.Radical && entry.Charge == sign)
            return std::string(entry.Text);
    return AutoOrNumber(atom.ChargeExplicit, atom.Charge);
}

void AddAutoEntry(TOWLComboBox& combo)
{
    combo.AddString(AutoText);
}

void AddNumbers(TOWLComboBox& combo, int first, int last)
{
    for (int number = first; number <= last; ++number)
        combo.AddString(IntToString(number));
}

void ShowEntry(TOWLComboBox& combo, std::string_view text)
{
    if (const int index = combo.IndexOf(text); index >= 0)
        combo.SetItemIndex(index);
    else
        combo.SetText(text);
}

std::string EntryOf(const TOWLComboBox& combo)
{
    return TrimStr(combo.GetText(MaxValueLength));
}

/// `value` stays empty for "Auto".
bool ReadAutoOrInteger(const TOWLComboBox& combo, std::optional<int>& value, int lowest, int highest)
{
    const std::string text = EntryOf(combo);
    return EqualNoCase(text, AutoText) ||
           (StrToIntChecked(text, value.emplace()) && *value >= lowest && *value <= highest);
}

bool IsLabel(const TAtomProperties& atom)
{
    return atom.Element == &molecule::UnknownElement;
}

/// Shows what was set by hand, and nothing else.
void SetTypicalVisibilities(TAtomProperties& atom)
{
    atom.ShowValence = atom.ValenceExplicit;
    atom.ShowZeroCharge = atom.ChargeExplicit && atom.Charge == 0 && atom.Radical == TRadicalKind::None;
    atom.ShowMass = atom.Isotope != NoIsotope;
    atom.ShowNumber = !atom.NumberText.empty();
}

bool HasNonTypicalVisibilities(const TAtomProperties& atom)
{
    TAtomProperties typical = atom;
    SetTypicalVisibilities(typical);
    const bool showsIdleZero = atom.ShowZeroCharge && !atom.ChargeExplicit && atom.Radical == TRadicalKind::None;
    return atom.ShowNumber != typical.ShowNumber ||
           (!IsLabel(atom) &&
            (atom.ShowValence != typical.ShowValence || showsIdleZero || atom.ShowMass != typical.ShowMass));
}

} // namespace

TAtomPropsDialog::TAtomPropsDialog(gui::TComponent* owner, TEdAtom& atom)
    : TGrBaseDialog(owner, IDD_ATOM_PROPERTIES), m_atom(atom),
      m_valence(*BindComboBox(this, IDC_VALENCE, MaxValueLength)),
      m_charge(*BindComboBox(this, IDC_CHARGE, MaxValueLength)),
      m_isotope(*BindComboBox(this, IDC_ISOTOPE, MaxValueLength))
{
    HelpContext = TOPIC_ATOM_PROPERTIES;
    BindEdit(this, IDC_NUMBERING, MaxNumberLength);
    for (const int id : {IDC_VALENCE, IDC_CHARGE, IDC_ISOTOPE, IDC_MODE})
        EnableDlgItem(id, !IsLabel(atom));
    if (!HasNonTypicalVisibilities(atom)) {
        ShowDlgItem(IDC_KEEP_VISIBILITIES, false);
        ShowDlgItem(IDC_KEEP_FRAME, false);
        SetClientSize({ClientWidth(), DlgItem(IDC_KEEP_FRAME).Top()});
    }
}

const THandlerTable& TAtomPropsDialog::Handlers() const
{
    static const THandlerTable table{TGrBaseDialog::Handlers(), {{ForChild(IDC_MODE), &TAtomPropsDialog::ModeClicked}}};
    return table;
}

void TAtomPropsDialog::TransferData(TTransfer direction)
{
    if (direction == TTransfer::FromControls) {
        StoreIntoAtom();
    } else if (direction == TTransfer::ToControls) {
        FillValence();
        FillCharge();
        FillIsotope();
        SetDlgItemText(IDC_NUMBERING, m_atom.NumberText);
    }
}

void TAtomPropsDialog::FillValence()
{
    m_valence.ClearItems();
    AddAutoEntry(m_valence);
    AddNumbers(m_valence, 0, MaxValence);
    ShowEntry(m_valence, AutoOrNumber(m_atom.ValenceExplicit, m_atom.Valence));
}

void TAtomPropsDialog::FillCharge()
{
    m_charge.ClearItems();
    AddAutoEntry(m_charge);
    for (const TRadicalEntry& entry : RadicalEntries)
        m_charge.AddString(entry.Text);
    const int firstNumber = m_charge.Count();
    AddNumbers(m_charge, -MaxListedCharge, MaxListedCharge);

    const std::string own = ChargeEntryOf(m_atom);
    if (m_charge.IndexOf(own) < 0)
        m_charge.InsertString(own, m_atom.Charge < 0 ? firstNumber : m_charge.Count());
    ShowEntry(m_charge, own);
}

void TAtomPropsDialog::FillIsotope()
{
    const bool isSet = m_atom.Isotope != NoIsotope;
    const int middle = isSet ? m_atom.Isotope : m_atom.Element->StandardMassNumber();
    m_isotope.ClearItems();
    AddAutoEntry(m_isotope);
    AddNumbers(m_isotope, std::max(1, middle - IsotopeSpread), middle + IsotopeSpread);
    ShowEntry(m_isotope, AutoOrNumber(isSet, m_atom.Isotope));
}

bool TAtomPropsDialog::ReadValence(TAtomProperties& atom) const
{
    std::optional<int> valence;
    const bool valid = ReadAutoOrInteger(m_valence, valence, 0, MaxValence);
    atom.ValenceExplicit = valence.has_value();
    atom.Valence = valence.value_or(atom.Valence);
    return valid;
}

bool TAtomPropsDialog::ReadCharge(TAtomProperties& atom) const
{
    // The entries cannot tell all: a radical dication shows as "+.", and must stay what it is.
    const std::string text = EntryOf(m_charge);
    if (text == ChargeEntryOf(atom))
        return true;

    std::optional<int> charge;
    const auto* radical = std::ranges::find(RadicalEntries, text, &TRadicalEntry::Text);
    const bool isRadical = radical != std::end(RadicalEntries);
    if (isRadical)
        charge = radical->Charge;
    else if (!ReadAutoOrInteger(m_charge, charge, -MaxCharge, MaxCharge))
        return false;
    atom.Radical = isRadical ? radical->Kind : TRadicalKind::None;
    atom.ChargeExplicit = charge.has_value();
    atom.Charge = charge.value_or(0);
    return true;
}

bool TAtomPropsDialog::ReadIsotope(TAtomProperties& atom) const
{
    std::optional<int> massNumber;
    const bool valid = ReadAutoOrInteger(m_isotope, massNumber, 1, MaxIsotope);
    atom.Isotope = massNumber.value_or(NoIsotope);
    return valid;
}

bool TAtomPropsDialog::Refuse(TOWLComboBox& combo, int messageId)
{
    ErrorMessageBox(Handle(), IDS_DATA_ERROR, messageId);
    combo.SetFocus();
    combo.SelectAll();
    return false;
}

bool TAtomPropsDialog::CanClose()
{
    TAtomProperties trial = m_atom;
    return (ReadValence(trial) || Refuse(m_valence, IDS_BAD_VALENCE)) &&
           (ReadCharge(trial) || Refuse(m_charge, IDS_BAD_CHARGE)) &&
           (ReadIsotope(trial) || Refuse(m_isotope, IDS_BAD_ISOTOPE));
}

void TAtomPropsDialog::StoreIntoAtom()
{
    ReadValence(m_atom);
    ReadCharge(m_atom);
    ReadIsotope(m_atom);
    const std::string number = GetDlgItemText(IDC_NUMBERING).substr(0, MaxNumberLength);
    m_atom.NumberText = TrimView(number).empty() ? std::string() : number;
    if (!IsDlgButtonChecked(IDC_KEEP_VISIBILITIES))
        SetTypicalVisibilities(m_atom);
    m_atom.Refresh();
}

void TAtomPropsDialog::ModeClicked()
{
    if (!CanClose())
        return;
    StoreIntoAtom();
    EndModalRun(IDC_MODE);
}

} // namespace qor::panels
