// Structures that follow the mouse until the user places them.

#include "chemobjects/chemistry/ExternEdMol.h"
#include "chemobjects/model/Structures.h"
#include "chemobjects/styles/Preferences.h"
#include "lib/core/GlobalStream.h"
#include "molecule/Molecule.h"
#include "shell/editor/MolInterface.h"

namespace qor::shell {

using namespace chemobjects;
using namespace editor;

void TMolInterface::EndTemplatePlacing()
{
    if (m_handler.Mode) {
        m_handler.Mode->Deactivate();
        m_handler.Mode.reset();
    }
    ReleaseTools(TMolToolBar::Atoms);
    HandleCommand(document::ifcCheckCommand, m_handler.CurrentCommand, false);
}

void TMolInterface::StartTemplatePlacing(std::unique_ptr<TEdMol> structure, bool templateMode)
{
    if (!structure || structure->IsEmpty())
        return;
    m_handler.RestoreTemporaryMode();
    m_handler.SelectNone();
    m_handler.ClearHotObject();
    EndTemplatePlacing();

    // The mode takes what is selected off the page again.
    TEdMol& added = *m_handler.Picture().AddObject(std::move(structure));
    added.SetStateBits(StateBit::Selected);
    m_handler.AnchorAtom = added.MarkedAtom ? added.MarkedAtom : added.AtomAt(0);
    m_handler.AnchorObject = added.MarkedBond;
    // From one template to the next, the handler leaves the template's button down.
    m_handler.CurrentCommand = MolCommand::PasteTemplate;
    m_handler.TemplateOrDraw(templateMode);
}

void TMolInterface::PlaceMoleculeOfBlock(system::HGLOBAL block)
{
    try {
        core::TGMStream stream(block);
        stream.BeginLoadAnyVersion();
        StartTemplatePlacing(TExternEdMol::CreateFromMolecule(molecule::TMolecule::CreateFromStream(stream),
                                                              CurrentBondStyle, CurrentAtomStyle, &m_handler.Picture()),
                             false);
    } catch (const core::EQorException&) {
        // The sender has no one to tell; the tool stays as it was.
    }
}

} // namespace qor::shell
