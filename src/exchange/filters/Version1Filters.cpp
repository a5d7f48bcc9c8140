#include "exchange/filters/Version1Filters.h"

#include "exchange/res/Filters.rh"
#include "exchange/version1/MstFile.h"
#include "exchange/version1/RPTReader.h"
#include "lib/core/FileStream.h"
#include "lib/window/messages/MessageBoxes.h"
#include "platform/system/CodePages.h"

namespace qor::exchange {

using namespace document;
using chemobjects::TEdMol;

TMstFilter::TMstFilter(TGrBaseHandler& handler, TStructureReceiver& structureHandler)
    : TBaseMolFilter(handler, structureHandler, IDS_MST_MASK, IDS_MST_TYPE, TFilterDirection::Import)
{}

void TMstFilter::ImportIntoPage(const std::string& fileName)
{
    TPicture scratch;
    if (TEdMol* structure = scratch.AddObject(ReadStructure(fileName, scratch)))
        m_structureHandler.PlaceImportedStructure(*structure, true);
}

std::unique_ptr<TEdMol> TMstFilter::ReadStructure(const std::string& fileName, TPicture& picture)
{
    core::TBufStream file{fileName, core::TFileMode::Read};
    if (file.IsOk() && !ReadMstSignature(file)) {
        window::ErrorMessageBox({}, "File Error", "File %s is invalid", system::FromUtf8(fileName));
        return nullptr;
    }
    auto structure = ReadMstStructure(file, picture);
    if (!structure)
        window::LoadFileErrorBox(fileName);
    return structure;
}

TVardex10Filter::TVardex10Filter(TGrBaseHandler& handler)
    : TGrExpImpFilter(handler, IDS_RPT_MASK, IDS_RPT_TYPE, TFilterDirection::Import)
{}

std::unique_ptr<TGraphDocument> TVardex10Filter::ImportDocument(const std::string& fileName)
{
    if (TRPTReader reader; reader.Load(fileName))
        return reader.TakeDocument();
    window::LoadFileErrorBox(fileName);
    return nullptr;
}

} // namespace qor::exchange
