// The bars of structure mode from which the user picks elements, kinds of atom and radicals.

#include "chemobjects/chemistry/ExternEdMol.h"
#include "chemobjects/styles/Preferences.h"
#include "panels/atombar/AtomPropsToolbar.h"
#include "panels/atombar/AtomToolBar.h"
#include "panels/radicals/TemplateToolBar.h"
#include "platform/system/FileSystem.h"
#include "shell/editor/MolInterface.h"

namespace qor::shell {

using namespace chemobjects;
using namespace editor;

bool TMolInterface::HandlePickerCode(int code, TArg first, TArg second)
{
    switch (code) {
    case micElementChosen:
        m_handler.CommandArgument = m_atomBar->AddElement(second.Int());
        m_atomBar->SaveAtoms();
        return true;
    case micElementButton:
        m_handler.CommandArgument = m_atomBar->CommandToElement(second.Int());
        return true;
    case micShowQueryButtons:
        if (first.Bool())
            m_atomBar->ShowQueryButtons();
        else
            m_atomBar->HideQueryButtons();
        return true;

    case micTemplateChosen:
        m_templateBar->AddRadical(second.Int(), true);
        m_templateBar->SaveRadicals();
        [[fallthrough]];
    case micTemplateFromToolBar:
        PlacePressedRadical();
        return true;
    case micRestoreTemplate:
        m_templateBar->PressRadical(m_placedRadical);
        return true;

    case micAtomPropertiesFromAtom: {
        const int command = m_atomProps->AddAtomProps(*first.As<TEdAtom>(), false);
        m_atomProps->SaveAtomProps();
        m_handler.CommandArgument = command;
        return command != 0;
    }
    case micAtomPropertiesAtom:
        *second.As<TEdAtom*>() = m_atomProps->CommandToAtom(first.Int());
        return true;
    case micHasAtomProperties:
        return m_atomProps->AtomPropsCount() > 0;
    case micClearAtomProperties:
        m_atomProps->ClearAtomProps();
        m_atomProps->SaveAtomProps();
        return true;
    default:
        return false;
    }
}

void TMolInterface::PlacePressedRadical()
{
    const panels::TRadicalButton* button = m_templateBar->PressedRadicalButton();
    if (!button)
        return;
    StartTemplatePlacing(m_templateBar->TakeTemplate(&m_handler.Picture(), CurrentAtomStyle, CurrentBondStyle), true);
    // The tool that has just ended may have released it.
    m_placedRadical = button->RadicalId();
    m_templateBar->PressRadical(m_placedRadical);
}

void TMolInterface::FollowPrivateFolder()
{
    if (!system::FileExists(m_atomProps->AtomPropsFileName()))
        return m_atomProps->SaveAtomProps();

    const bool wasQuiet = std::exchange(m_handler.QuietSwitch, true);
    m_atomProps->ClearAtomProps();
    m_atomProps->LoadAtomProps();
    m_handler.QuietSwitch = wasQuiet;
}

} // namespace qor::shell
