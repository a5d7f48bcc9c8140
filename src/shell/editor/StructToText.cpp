#include "shell/editor/StructToText.h"

#include "chemobjects/chemistry/MolFiles.h"
#include "chemobjects/editing/Editing.h"
#include "chemobjects/model/Structures.h"
#include "exchange/builders/TextObjects.h"
#include "lib/core/AppSettings.h"
#include "lib/core/FileStream.h"
#include "lib/window/Application.h"
#include "lib/window/WaitCursor.h"
#include "lib/window/messages/MessageBoxes.h"
#include "shell/editor/ExtEditHandler.h"

namespace qor::shell {

using namespace bindings;
using namespace chemobjects;
using namespace document;

namespace {

constexpr std::string_view InternalError = "Internal Error";
constexpr int GapAboveText = 15;

bool HasSmilesForm(const TEdMol* structure)
{
    const auto isRadical = [](const auto& atom) { return atom->Radical != TRadicalKind::None; };
    const auto isCoordinating = [](const auto& bond) { return bond->Kind == TBondKind::Coordinating; };
    return !structure->HasAbbreviations() && !HasQueryFeatures(*structure) &&
           std::ranges::none_of(structure->Atoms(), isRadical) &&
           std::ranges::none_of(structure->Bonds(), isCoordinating);
}

} // namespace

bool CopyModeSelection(TExtEditHandler& handler, TPicture& target)
{
    TLocalHandler& mode = *handler.ActiveHandler();
    if (mode.CommandId == DrawModeCommand)
        mode.EnterSelectMode();
    if (mode.IsSelectionEmpty())
        return false;
    mode.CopySelection(target);
    return true;
}

TStruct2TextConverter::TStruct2TextConverter(TExtEditHandler& handler, std::string failureCaption)
    : m_handler(handler), m_failureCaption(std::move(failureCaption))
{}

void TStruct2TextConverter::Run()
{
    if (!m_handler.ActiveHandler())
        return;
    try {
        CreateLibrary();
    } catch (const core::EFail&) {
        return;
    }

    if (!CopyModeSelection(m_handler, m_structures))
        CopyStructures(*m_handler.Picture, m_structures);
    if (!PictureHasMolecule(m_structures)) {
        window::ErrorMessageBox({}, "Nothing to Process", "First draw or select any structure");
        return;
    }
    const TRect drawn = StructureBounds(m_structures);
    for (TEdMol* structure : StructuresOf(m_structures))
        ResolveMolAbbreviations(*structure);

    if (const std::optional<std::string> text = CheckStructure() ? TextOfStructures() : std::nullopt)
        PlaceText(*text, drawn);
}

std::optional<std::string> TStruct2TextConverter::TextOfStructures() const
{
    std::string error;
    try {
        const window::TWaitCursor waitCursor;
        const TScratchFile exchange;
        bool written = false;
        const auto write = [&](core::TBaseStream& stream) { written = WriteMolFileFromPicture(m_structures, stream); };
        if (!core::SaveStreamToFile(exchange.Path, write) || !written)
            error = InternalError;
        else if (std::optional<std::string> text = Convert(exchange.Path))
            return text;
        else
            error = LibraryError();
    } catch (const core::EPCharError& tooLong) {
        error = tooLong.what();
    } catch (...) {
        error = InternalError;
    }
    // Without a text the user has cancelled, or has been told already.
    if (!error.empty())
        ReportFailure(error);
    return std::nullopt;
}

void TStruct2TextConverter::ReportFailure(std::string_view reason) const
{
    window::ErrorMessageBox({}, m_failureCaption, reason);
}

void TStruct2TextConverter::PlaceText(std::string_view text, const TRect& under) const
{
    const graphics::TPageStruct& page = *m_handler.PageLayout;
    const TRect printable{page.Margins.Left, page.Margins.Top, page.PageWidth - page.Margins.Right,
                          page.PageHeight - page.Margins.Bottom};
    TPicture picture(nullptr, m_handler.Picture->Resolution());
    auto* box = picture.AddObject(exchange::CreateTextObject(&picture, text, printable, FormattedResult()));
    if (!box)
        return;
    const TRRect extent = box->GetExtent();
    const float centredLeft = under.Left - (extent.Right - extent.Left - under.Width()) / 2;
    box->MoveBy(std::max<float>(printable.Left, centredLeft) - extent.Left, under.Bottom + GapAboveText - extent.Top);
    m_handler.PasteAsObjects(picture);
}

// SMILES

TStruct2SMILESConverter::TStruct2SMILESConverter(TExtEditHandler& handler)
    : TStruct2TextConverter(handler, "Cannot Generate SMILES")
{}

bool TStruct2SMILESConverter::CheckStructure() const
{
    const bool expressible = std::ranges::all_of(StructuresOf(m_structures), HasSmilesForm);
    if (!expressible)
        ReportFailure("The structure contains atoms and/or bonds that have no prototypes in SMILES.");
    return expressible;
}

std::optional<std::string> TStruct2SMILESConverter::Convert(const std::string& molFileName) const
{
    return m_library->GetSmiles(molFileName);
}

// Names

TStruct2NameConverter::TStruct2NameConverter(TExtEditHandler& handler)
    : TStruct2TextConverter(handler, "Cannot Generate Name")
{}

void TStruct2NameConverter::CreateLibrary()
{
    const bool prefersFree = core::ReadSettingFlag(core::AppSection, "FreeNameDLL", false);
    if (!NamingLibraryExists() || (prefersFree && FreeNamingLibraryExists()))
        m_library = std::make_unique<TNameFreeDLL>();
    else
        m_library = std::make_unique<TIUPACNameDLL>();
}

std::optional<std::string> TStruct2NameConverter::Convert(const std::string& molFileName) const
{
    return m_library->GenerateNames(molFileName, FormattedResult(), window::MainWindowHandle());
}

} // namespace qor::shell
