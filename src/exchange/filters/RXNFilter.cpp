#include "exchange/filters/RXNFilter.h"

#include "chemobjects/chemistry/MolFiles.h"
#include "chemobjects/editing/Imports.h"
#include "chemobjects/model/Structures.h"
#include "exchange/builders/ReactionObjects.h"
#include "exchange/filters/ReactionSplit.h"
#include "exchange/filters/StructureExport.h"
#include "exchange/res/Filters.rh"
#include "lib/core/Exceptions.h"
#include "lib/core/FileStream.h"
#include "lib/window/messages/MessageBoxes.h"
#include "molecule/molfile/RXNFile.h"

namespace qor::exchange {

using namespace chemobjects;
using document::TPicture;
using molecule::TMolFile;
using molecule::TRXNFile;

namespace {

bool AddStructures(TPicture& picture, const std::vector<TMolFile>& molFiles, bool carryNumbers)
{
    for (const TMolFile& molFile : molFiles)
        if (!picture.AddObject(MolFileToEdMol(molFile, &picture, carryNumbers)))
            return false;
    return true;
}

/// Puts the arrow behind the reactants, and a plus sign between any other two structures.
void InsertSigns(TPicture& picture, int reactantCount)
{
    const int structureCount = picture.Count();
    for (int gap = structureCount; gap >= 0; --gap) {
        if (gap == reactantCount)
            picture.InsertObjectAt(gap, CreateReactionArrow(picture, {}, {}, TReactionArrowKind::ForwardFilled));
        else if (gap > 0 && gap < structureCount)
            picture.InsertObjectAt(gap, CreatePlusSign(picture, {}));
    }
}

void ArrangeInRow(TPicture& picture, TPoint corner)
{
    constexpr float Gap = 20;
    float left = 0;
    for (graphics::TGraphObject* object : picture.Objects) {
        const TRRect extent = object->GetExtent();
        object->MoveBy(left - extent.Left, -(extent.Top + extent.Bottom) / 2);
        left += extent.Width() + Gap;
    }
    picture.RevalidateAll();
    const TRect bounds = picture.GetBounds();
    picture.MoveAll(static_cast<float>(corner.X - bounds.Left), static_cast<float>(corner.Y - bounds.Top));
}

bool AddMolFiles(std::vector<TMolFile>& molFiles, const std::vector<const TEdMol*>& structures, bool carryNumbers)
{
    for (const TEdMol* structure : structures) {
        auto molFile = EdMolToMolFile(*structure, carryNumbers);
        if (!molFile)
            return false;
        molFiles.push_back(std::move(*molFile));
    }
    return true;
}

std::optional<std::string> WriteReaction(const TReactionSides& sides, bool carryNumbers)
{
    TRXNFile file;
    if (!AddMolFiles(file.Reactants, sides.Reactants, carryNumbers) ||
        !AddMolFiles(file.Products, sides.Products, carryNumbers))
        return std::nullopt;
    try {
        std::string text;
        file.Write(text);
        return text;
    } catch (const core::EFail&) {
        return std::nullopt;
    }
}

} // namespace

TRXNFilter::TRXNFilter(document::TGrBaseHandler& handler, TStructureReceiver& structureHandler)
    : TBaseMolFilter(handler, structureHandler, IDS_RXNFILE_MASK, IDS_RXNFILE_TYPE, TFilterDirection::Both)
{}

std::unique_ptr<TPicture> TRXNFilter::ImportPicture(const std::string& fileName)
{
    const std::optional<std::string> text = system::ReadWholeFile(fileName);
    auto picture = text ? ReadReactionText(*text, false) : nullptr;
    if (!picture)
        window::LoadFileErrorBox(fileName);
    return picture;
}

std::unique_ptr<TPicture> TRXNFilter::ReadReactionText(std::string_view text, bool carryNumbers)
{
    const std::optional<TRXNFile> file = molecule::ReadRXNText(text);
    return file ? Announced(ReadReaction(*file, carryNumbers)) : nullptr;
}

std::unique_ptr<TPicture> TRXNFilter::ReadReaction(const TRXNFile& file, bool carryNumbers)
{
    auto picture = std::make_unique<TPicture>();
    if (!AddStructures(*picture, file.Reactants, carryNumbers) || !AddStructures(*picture, file.Products, carryNumbers))
        return nullptr;
    // Before the signs are there: they have their proper sizes whatever the file's scale.
    NormalizeImportedSizes(*picture, true);
    InsertSigns(*picture, static_cast<int>(file.Reactants.size()));

    const TRect& margins = m_handler.Document->CurrentPageLayout()->Margins;
    ArrangeInRow(*picture, {margins.Left, margins.Top});
    SplitPictureMolecules(*picture);
    m_handler.ApplyZoomState({});
    return picture;
}

bool TRXNFilter::Export(const std::string& fileName)
{
    TBaseMolFilter::Export(fileName);
    const std::optional<std::string> text = WriteReactionText(true, false);
    return text && core::SaveStreamToFile(fileName, [&](core::TBaseStream& file) { file.WriteBytes(*text); });
}

std::optional<std::string> TRXNFilter::WriteReactionText(bool showMessages, bool carryNumbers)
{
    TExportPicture picture = ChooseExportPicture(m_handler);
    if (!PrepareStructureExport(picture, "Rxn", showMessages, &Message))
        return std::nullopt;
    if (const auto sides = SplitReaction(*picture, *m_handler.Picture))
        return WriteReaction(*sides, carryNumbers);

    Message = "Vardex could not successfully interpret a reaction. Define it more accurately";
    if (showMessages)
        ShowCannotExport(Message);
    return std::nullopt;
}

} // namespace qor::exchange
