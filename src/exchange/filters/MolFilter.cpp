#include "exchange/filters/MolFilter.h"

#include "chemobjects/chemistry/MolFiles.h"
#include "chemobjects/editing/Imports.h"
#include "exchange/filters/StructureExport.h"
#include "exchange/res/Filters.rh"
#include "lib/core/FileStream.h"
#include "lib/core/MemStream.h"
#include "lib/window/messages/MessageBoxes.h"

namespace qor::exchange {

using namespace chemobjects;
using document::TPicture;

TMolFilter::TMolFilter(document::TGrBaseHandler& handler, TStructureReceiver& structureHandler)
    : TBaseMolFilter(handler, structureHandler, IDS_MOLFILE_MASK, IDS_MOLFILE_TYPE, TFilterDirection::Both)
{}

void TMolFilter::ImportIntoPage(const std::string& fileName)
{
    TPicture scratch;
    TEdMol* structure = scratch.AddObject(ReadStructure(fileName, scratch));
    if (!structure)
        return;
    const bool rescaled = CheckImportedSizes(scratch, true);
    m_structureHandler.PlaceImportedStructure(*structure, rescaled);
}

std::unique_ptr<TEdMol> TMolFilter::ReadStructure(const std::string& fileName, TPicture& picture)
{
    core::TBufStream stream{fileName, core::TFileMode::Read};
    auto structure = stream.IsOk() ? ReadMolFileToEdMol(stream, &picture) : nullptr;
    if (!structure || !stream.IsOk()) {
        window::LoadFileErrorBox(fileName);
        return nullptr;
    }
    structure->NormalizeWedgeChains();
    return structure;
}

bool TMolFilter::Export(const std::string& fileName)
{
    TBaseMolFilter::Export(fileName);
    TExportPicture picture = ChooseExportPicture(m_handler);
    core::TMemStream text;
    return PrepareStructureExport(picture, "Mol", true, &Message) && WriteMolFileFromPicture(*picture, text) &&
           core::SaveStreamToFile(fileName, [&](core::TBaseStream& file) { file.WriteBytes(text.Bytes()); });
}

} // namespace qor::exchange
