#include "editor/structure/modes/clicking/QueryHandler.h"

#include "editor/structure/modes/clicking/QueryInputDialog.h"
#include "lib/window/Application.h"

namespace qor::editor {

using namespace chemobjects;

namespace {

enum TAtomQuery : int
{
    AnyAtom = MolCommand::QueryAtoms.First,
    AnyHeteroatom,
    WithoutHydrogen,
    AtomFromList,
    AtomNotInList
};

/// In the order of the commands.
constexpr std::array BondQueries{BondQuery::Any, BondQuery::Aromatic, BondQuery::SingleOrDouble, BondQuery::Ring,
                                 BondQuery::Chain};

} // namespace

TQueryHandler::TQueryHandler(TMolLocalHandler& owner, int command) : TToolHandler(owner), m_command(command)
{
    HitKind = MolCommand::QueryAtoms.Contains(command) ? THitKind::Atoms : THitKind::Bonds;
}

void TQueryHandler::LeftButtonUp(TPoint point, int /*keys*/)
{
    const THit hit = Owner.HitTest(point);
    if (hit.Atom)
        MakeQueryAtom(*hit.Atom);
    else if (hit.Bond)
        MakeQueryBond(*hit.Bond);
}

void TQueryHandler::MakeQueryAtom(TEdAtom& atom)
{
    Owner.ClearHotObject();
    if (m_command == WithoutHydrogen) {
        RecordAtomChange(atom, MolAction::ChangeAtom);
        ChangeAtom(atom, [&] { atom.SetNumberText(atom.NumberText == NoHydrogensText ? "" : NoHydrogensText); });
    } else if (const std::string label = LabelFor(atom); !label.empty()) {
        RecordAtomChange(atom, MolAction::ChangeAtom);
        ChangeAtom(atom, [&] { atom.SetLabelText(label); });
    }
}

std::string TQueryHandler::LabelFor(const TEdAtom& atom) const
{
    if (m_command == AnyAtom)
        return "A";
    if (m_command == AnyHeteroatom)
        return "Q";
    std::string text = AtomListOfLabel(atom.LabelText);
    auto& dialog = gui::Make<TQueryInputDialog>(nullptr, text, m_command == AtomNotInList);
    return window::OWLApplication()->ExecDialog(dialog) == gui::IDOK ? text : std::string();
}

void TQueryHandler::MakeQueryBond(TEdBond& bond)
{
    RecordBondChange(bond, MolAction::ChangeBond);
    ChangeBond(bond,
               [&] { bond.ChangeKind(BondQueries.at(m_command - MolCommand::QueryBonds.First), bond.Kind, true); });
}

} // namespace qor::editor
