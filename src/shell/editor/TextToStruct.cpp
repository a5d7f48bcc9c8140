#include "shell/editor/TextToStruct.h"

#include "chemobjects/chemistry/ExternEdMol.h"
#include "chemobjects/chemistry/MolFiles.h"
#include "chemobjects/editing/Imports.h"
#include "chemobjects/editing/Selection.h"
#include "chemobjects/styles/Preferences.h"
#include "editor/InterfaceRequests.h"
#include "graphics/text/DrawText.h"
#include "lib/core/FileStream.h"
#include "lib/window/Application.h"
#include "lib/window/WaitCursor.h"
#include "lib/window/messages/MessageBoxes.h"
#include "shell/editor/EditorCommands.h"
#include "shell/editor/EditorStrings.h"
#include "shell/editor/ExtEditHandler.h"
#include "shell/editor/StructToText.h"

namespace qor::shell {

using namespace bindings;
using namespace chemobjects;
using namespace document;
using namespace window;

namespace {

constexpr int SmilesHelpTopic = 28;
/// The gap between a text and its structure is this part of an inch.
constexpr int GapsPerInch = 25;

struct TTextInput
{
    std::string Text;
    /// Of the selected text, when it was taken from the page.
    std::optional<TRect> Bounds;
};

void ReportFailure(std::string_view reason)
{
    ErrorMessageBox({}, "Cannot Create Structure", reason);
}

/// True when there was an error.
bool ReportLibraryError(const std::string& error)
{
    if (!error.empty())
        ReportFailure(error);
    return !error.empty();
}

/// Without a question an empty text will do. Nothing when the user has cancelled.
std::optional<TTextInput> PrepareTextInput(TExtEditHandler& handler, std::optional<editor::TNameRequest> question)
{
    if (!handler.ActiveHandler())
        return std::nullopt;
    TPicture selection;
    CopyModeSelection(handler, selection);
    const graphics::TDrawText* chosen = nullptr;
    for (int index = 0; index < selection.Count(); ++index)
        if (const auto* text = dynamic_cast<graphics::TDrawText*>(selection.ObjectAt(index)))
            chosen = chosen ? nullptr : text;

    if (chosen)
        return TTextInput{chosen->Text().Markup(), chosen->GetBounds()};
    if (!question)
        return TTextInput{};
    if (!handler.SendInterfaceCommand(ifcAskNameSetting, &*question))
        return std::nullopt;
    return TTextInput{question->Text, std::nullopt};
}

/// Adds the structure of the molfile to the picture, or tells the user that it cannot be read.
TEdMol* ReadResult(const std::string& molFileName, TPicture& picture)
{
    core::TBufStream file(molFileName, core::TFileMode::Read);
    TEdMol* structure = picture.AddObject(ReadMolFileToEdMol(file, &picture));
    if (!structure) {
        ReportFailure("The generated structure cannot be read");
        return nullptr;
    }
    structure->NormalizeWedgeChains();
    ScaleEdMolToBondLength(*structure, DefaultBondLength());
    return structure;
}

void DropStereo(TEdMol& structure)
{
    bool dropped = false;
    for (const auto& bond : structure.Bonds()) {
        if (bond->IsWedge() || bond->Kind == TBondKind::Undefined) {
            bond->SetKind(TBondKind::Single);
            dropped = true;
        }
    }
    if (dropped)
        MessageDialogWithKey("Stereo configuration is ignored", core::LoadStringRes(IDS_STRUCTURE_FROM_SMILES),
                             {Box::OK, Box::Warning}, "Vardex_SMILESStereo");
}

void PlaceResult(TExtEditHandler& handler, const TTextInput& input, TPicture& result)
{
    if (input.Bounds) {
        const TRect bounds = result.GetBounds();
        result.MoveAll(input.Bounds->Centre().X - bounds.Centre().X,
                       input.Bounds->Bottom + result.Resolution() / GapsPerInch - bounds.Top);
    } else if (TLocalHandler* structureMode = handler.FindLocalHandler(StructureModeCommand)) {
        handler.SetActiveHandler(structureMode);
        if (structureMode->PasteFrom(result))
            return;
    }
    handler.PasteAsObjects(result);
}

} // namespace

void StructureFromSmiles(TExtEditHandler& handler)
{
    const std::optional<TTextInput> input = PrepareTextInput(
        handler, editor::TNameRequest{{}, IDS_KEY_LAST_SMILES, IDS_STRUCTURE_FROM_SMILES, SmilesHelpTopic});
    if (!input)
        return;
    const auto library = core::TryCreate<TSmilesDLL>();
    if (!library)
        return ReportFailure("SMILES Converter cannot be loaded");

    const TWaitCursor waitCursor;
    const TScratchFile exchange;
    // Only a failure asks for the error: after a success the library still holds that of an earlier call.
    if (!library->GetStructure(input->Text, exchange.Path)) {
        ReportLibraryError(library->GetLastErrorText());
        return;
    }
    TPicture result;
    if (TEdMol* structure = ReadResult(exchange.Path, result)) {
        DropStereo(*structure);
        SelectAllMolecules(result);
        PrepareImportedStructures(result);
        PlaceResult(handler, *input, result);
    }
}

void StructureFromName(TExtEditHandler& handler)
{
    if (!handler.SendInterfaceCommand(ifcIsAvailable, CM_STRUCTURE_FROM_NAME))
        return;
    std::optional<TWaitCursor> waitCursor(std::in_place);
    const auto library = core::TryCreate<TStrGenDLL>();
    waitCursor.reset();
    if (!library)
        return ReportFailure("Structure Generator cannot be loaded");
    if (ReportLibraryError(library->GetLastErrorText()))
        return;

    const bool asksItself = library->GetVersion() >= TStrGenDLL::StreamVersion;
    const std::optional<TTextInput> input = PrepareTextInput(
        handler, asksItself ? std::nullopt : std::optional(editor::TNameRequest{{}, IDS_KEY_LAST_NAME}));
    if (!input)
        return;

    waitCursor.emplace();
    TPicture result;
    if (!asksItself) {
        const TScratchFile exchange;
        if (library->NameToMolFile(input->Text, exchange.Path) > 0)
            ReadResult(exchange.Path, result);
    } else if (const auto molecule = library->NameToStructure(input->Text, MainWindowHandle())) {
        result.AddObject(TExternEdMol::CreateFromEdMolecule(*molecule, CurrentBondStyle, CurrentAtomStyle, &result));
    }
    if (!result.IsEmpty())
        PlaceResult(handler, *input, result);
    ReportLibraryError(library->GetLastErrorText());
}

} // namespace qor::shell
