#include "panels/atombar/AtomPropsToolbar.h"

#include "chemobjects/model/EdMol.h"
#include "chemobjects/styles/Preferences.h"
#include "document/model/Picture.h"
#include "editor/structure/MolCommands.h"
#include "lib/core/FileStream.h"
#include "lib/core/MemStream.h"
#include "lib/window/messages/MessageBoxes.h"
#include "panels/atombar/ElementImage.h"
#include "panels/files/PrivateFiles.h"
#include "panels/res/Panels.rh"

namespace qor::panels {

using namespace chemobjects;
using namespace controls;
using namespace core;
using editor::MolCommand::AtomPropertyButtons;
using molecule::TElementCollection;

namespace {

constexpr int EntryGroup = 2;
constexpr std::uint8_t HasRadicalByte = 1;

int RadicalTextId(const TEdAtom& atom)
{
    if (atom.Radical == TRadicalKind::Singlet)
        return IDS_SINGLET_BIRADICAL;
    if (atom.Radical == TRadicalKind::Triplet)
        return IDS_TRIPLET_BIRADICAL;
    return atom.Charge > 0 ? IDS_RADICAL_CATION : atom.Charge < 0 ? IDS_RADICAL_ANION : IDS_MONORADICAL;
}

std::string HelpTextOf(const TEdAtom& atom)
{
    std::string text(atom.Element->Name);
    if (atom.ValenceExplicit)
        text += ", Valence: " + std::to_string(atom.Valence);
    if (atom.Radical != TRadicalKind::None)
        text += ", " + LoadStringRes(RadicalTextId(atom));
    else if (atom.ChargeExplicit)
        text += ", Charge: " + std::to_string(atom.Charge);
    if (atom.Isotope != NoIsotope)
        text += ", Isotope: " + std::to_string(atom.Isotope);
    return text;
}

TToolImage ImageOf(const TEdAtom& atom)
{
    const bool radical = atom.Radical != TRadicalKind::None;
    return ElementImage(*atom.Element, {.Isotope = atom.Isotope != NoIsotope,
                                        .Radical = radical,
                                        .ChargeOrValence = atom.ValenceExplicit || (atom.ChargeExplicit && !radical)});
}

void WriteEntry(TBaseStream& stream, const TEdAtom& atom)
{
    TMemStream fields;
    fields.WriteByte(HasRadicalByte);
    fields.WriteInt16(TElementCollection::IndexOf(atom.Element));
    fields.WriteBoolean(atom.ValenceExplicit);
    fields.WriteBoolean(atom.ChargeExplicit);
    fields.WriteShortInt(static_cast<std::int8_t>(atom.Valence));
    fields.WriteShortInt(static_cast<std::int8_t>(atom.Charge));
    fields.WriteInt16(atom.Isotope);
    fields.WriteShortString(atom.NumberText);
    fields.WriteByte(static_cast<std::uint8_t>(atom.Radical));
    stream.WriteString(fields.Bytes());
}

/// Later versions may add fields, which the length in front of them lets this one skip.
bool ReadEntry(TBaseStream& stream, TEdAtom& atom)
{
    TMemStream fields(stream.ReadString());
    const std::uint8_t flags = fields.ReadByte();
    if (const TElement* element = TElementCollection::At(fields.ReadInt16()))
        atom.Element = element;
    atom.ValenceExplicit = atom.ShowValence = fields.ReadBoolean();
    atom.ChargeExplicit = fields.ReadBoolean();
    atom.Valence = fields.ReadShortInt();
    atom.Charge = fields.ReadShortInt();
    atom.Isotope = fields.ReadInt16();
    atom.ShowMass = atom.Isotope != NoIsotope;
    atom.NumberText = fields.ReadShortString();
    atom.ShowNumber = !atom.NumberText.empty();
    const int radical = flags & HasRadicalByte ? fields.ReadByte() : 0;
    atom.Radical = static_cast<TRadicalKind>(radical);
    atom.ShowZeroCharge = atom.ChargeExplicit && atom.Charge == 0 && atom.Radical == TRadicalKind::None;
    return fields.IsOk() && atom.Radical <= TRadicalKind::Triplet;
}

} // namespace

TAtomPropsButton::TAtomPropsButton(TToolbar& owner, int commandId, const TEdAtom& atom, TEdMol& holder)
    : TGroupButton(owner, commandId, ImageOf(atom), HelpTextOf(atom), EntryGroup),
      Atom(TEdAtom::CreateCopy(atom, holder)), m_holder(holder)
{}

TAtomPropsButton::~TAtomPropsButton()
{
    m_holder.RemoveAtom(Atom);
}

bool TAtomPropsButton::Describes(const TEdAtom& atom) const
{
    const auto key = [](const TEdAtom& a) {
        return std::tie(a.Element, a.ValenceExplicit, a.Valence, a.Radical, a.ChargeExplicit, a.Charge, a.Isotope);
    };
    return key(atom) == key(Atom);
}

TAtomPropsToolbar::TAtomPropsToolbar(TToolbar& owner, const system::TResourceId& alternatives)
    : TMultipleCheckButton(owner, alternatives), m_picture(std::make_unique<document::TPicture>()),
      m_holder(std::make_unique<TEdMol>(m_picture.get()))
{
    LoadAtomProps();
}

TAtomPropsToolbar::~TAtomPropsToolbar()
{
    // The entries must go before the structure that holds their atoms.
    TAtomPropsToolbar::Detach();
}

void TAtomPropsToolbar::Detach()
{
    m_entries.Clear();
    TMultipleCheckButton::Detach();
}

int TAtomPropsToolbar::AddAtomProps(const TEdAtom& atom, bool press)
{
    if (!PopUp())
        return 0;
    TAtomPropsButton* entry = m_entries.FirstThat([&](const TAtomPropsButton& old) { return old.Describes(atom); });
    if (!entry) {
        const int slot = m_entries.NextSlot();
        if (TAtomPropsButton* oldest = m_entries.At(slot))
            RemoveEntry(*oldest);
        auto button = std::make_unique<TAtomPropsButton>(*PopUp(), AtomPropertyButtons.First + slot, atom, *m_holder);
        entry = button.get();
        m_entries.Put(slot, *entry);
        PopUp()->AddTool(std::move(button));
    }
    if (press)
        Owner.CheckTool(entry->CommandId(), true);
    return entry->CommandId();
}

void TAtomPropsToolbar::RemoveEntry(TAtomPropsButton& entry)
{
    TTool* related = PopUp()->FindTool(editor::MolCommand::AtomProperties);
    if (related && CommandId() == entry.CommandId())
        SelectAlternative(*related, Down());
    PopUp()->RemoveToolObject(&entry);
}

TEdAtom* TAtomPropsToolbar::CommandToAtom(int commandId) const
{
    const TAtomPropsButton* entry = m_entries.At(commandId - AtomPropertyButtons.First);
    return entry ? &entry->Atom : nullptr;
}

void TAtomPropsToolbar::ClearAtomProps()
{
    for (TAtomPropsButton* entry : std::exchange(m_entries, {}).Items())
        RemoveEntry(*entry);
}

void TAtomPropsToolbar::SelectAlternative(TTool& tool, bool notify)
{
    m_entries.MarkUsed(dynamic_cast<TAtomPropsButton*>(&tool));
    TMultipleCheckButton::SelectAlternative(tool, notify);
}

std::string TAtomPropsToolbar::AtomPropsFileName()
{
    return PrivateFilePath("AtmProps.vx");
}

void TAtomPropsToolbar::SaveAtomProps() const
{
    TDosStream file(AtomPropsFileName(), TFileMode::Create);
    file.WriteInt16(AtomPropsCount());
    for (const TAtomPropsButton* entry : m_entries.Items())
        WriteEntry(file, entry->Atom);
    file.Flush();
    if (!file.IsOk())
        window::SaveFileErrorBox(AtomPropsFileName());
}

void TAtomPropsToolbar::LoadAtomProps()
{
    TDosStream file(AtomPropsFileName(), TFileMode::Read);
    TEdAtom scratch(TElementCollection::Carbon(), 1, CurrentAtomStyle, *m_holder);
    for (int left = file.ReadInt16(); left > 0 && ReadEntry(file, scratch); --left)
        AddAtomProps(scratch, false);
}

} // namespace qor::panels
