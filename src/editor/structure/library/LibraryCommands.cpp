#include "editor/structure/library/LibraryCommands.h"

#include "bindings/Companions.h"
#include "bindings/Dictionary.h"
#include "editor/structure/StructureHooks.h"
#include "editor/structure/ToolTable.h"
#include "editor/structure/handler/MolLocalHandler.h"
#include "lib/window/messages/MessageBoxes.h"
#include "molecule/EdMolecule.h"
#include "molecule/molfile/MolText.h"

namespace qor::editor {

using namespace bindings;

void AddLibraryCommands(TToolTable& table)
{
    table.AddCommand<TTautomerHandler>(MolCommand::CheckTautomers);
    table.AddCommand<TTautomerHandler>(MolCommand::CollectTautomers);
    table.AddCommand<TMolOpt3DHandler>(MolCommand::Optimize3D);
    table.AddCommand<TBPHandler>(MolCommand::BoilingPoint);
    table.AddCommand<TDictionaryHandler>(MolCommand::Dictionary);
    table.AddCommand<TPelvoHandler>(MolCommand::SubstituentConstants);
    table.AddCommand<TMolPropHandler>(MolCommand::Properties);
}

TCommandResult TLibraryHandler::Refuse(std::string_view caption, std::string_view reason)
{
    window::ErrorMessageBox({}, caption, reason);
    return TCommandResult::Failed;
}

TCommandResult TLibraryHandler::AskForOneStructure(std::string_view caption) const
{
    Refuse(caption, "Draw or select one structure only before using this command");
    return Owner.StructureCount() > 0 ? TCommandResult::SwitchToSelect : TCommandResult::SwitchToDrawing;
}

TCommandResult TLibraryHandler::OfferResults(std::vector<std::string> lines, const TRect& beside) const
{
    if (!StructureHooks().ShowResults || !StructureHooks().ShowResults(lines))
        return TCommandResult::DoneWithoutChange;
    Owner.AddResultText(lines, beside);
    return TCommandResult::Done;
}

core::TBaseObject* TLibraryHandler::Calculator() const
{
    TLibraryBinding* binding = nullptr;
    Owner.SendInterfaceCommand(micCalculatorLibrary, CommandId, &binding);
    return binding;
}

// The dictionary

TCommandResult TDictionaryHandler::Execute()
{
    const auto molecule = Owner.CurrentMolecule({.SelectedPart = true, .Combine = true, .ShowMessages = false});
    const TWaitCursorScope waitCursor(Owner);
    if (!Owner.DictionaryBinding)
        Owner.DictionaryBinding = core::TryCreate<TDictionaryDll>();
    if (auto* dictionary = dynamic_cast<TDictionaryDll*>(Owner.DictionaryBinding.get()))
        dictionary->Search(molecule.get(), EditHandler.WindowHandle());
    return TCommandResult::Done;
}

// Tautomers

bool TTautomerHandler::KeepsResult() const
{
    return CommandId == MolCommand::CollectTautomers;
}

TCommandResult TTautomerHandler::Execute()
{
    Owner.ChosenTautomer.reset();
    m_hadSelection = Owner.HasSelection();
    int index = 0;
    m_structure = Owner.NextStructure(index, m_hadSelection);
    if (m_structure && m_structure->HasMonomers())
        return Refuse("Cannot Check Tautomeric Forms", HasMonomersText);
    const std::shared_ptr<const molecule::TMolecule> molecule = Owner.CurrentMolecule();
    if (!molecule || !m_structure)
        return TCommandResult::Failed;

    const TWaitCursorScope waitCursor(Owner);
    const auto library = core::TryCreate<TTautFormsDll>();
    int form = 0;
    if (!library || !library->CheckTautomers(*molecule, EditHandler.WindowHandle(), KeepsResult(), form))
        Owner.ChosenTautomer.reset();
    else if (Owner.ChosenTautomer)
        Owner.ChosenTautomer->Index = form;
    else if (KeepsResult())
        Owner.ChosenTautomer = TChosenTautomer{molecule, form};
    return TCommandResult::Done;
}

bool TTautomerHandler::HandleLibraryMessage(int code, std::intptr_t data)
{
    if (code != LibraryAnswer::ReplaceWithForm && code != LibraryAnswer::ContinueWithForm)
        return false;
    const auto* molText = reinterpret_cast<const char*>(data);
    if (molText && code == LibraryAnswer::ReplaceWithForm)
        ReplaceWithForm(molText);
    else if (molText && KeepsResult())
        Owner.ChosenTautomer = TChosenTautomer{molecule::MolTextToMolecule(molText)};
    return true;
}

void TTautomerHandler::ReplaceWithForm(const char* molText)
{
    const auto form = molecule::MolTextToMolecule(molText);
    if (!form || !m_structure)
        return;
    Owner.UndoHandler.RecordSnapshot(MolAction::CheckTautomers);
    TEdMol* replacement = Owner.ReplaceStructure(*std::exchange(m_structure, nullptr), *form);
    if (replacement && m_hadSelection) {
        Owner.HideMarks();
        replacement->SetStateBits(chemobjects::StateBit::Selected);
        Owner.ShowMarks();
    }
}

} // namespace qor::editor
