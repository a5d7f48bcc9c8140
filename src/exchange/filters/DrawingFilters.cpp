#include "exchange/filters/DrawingFilters.h"

#include "exchange/cdx/CDXReader.h"
#include "exchange/chm/ChmFile.h"
#include "exchange/chm/ChmPictures.h"
#include "exchange/cml/CMLWriter.h"
#include "exchange/filters/StructureExport.h"
#include "exchange/res/Filters.rh"
#include "exchange/skc/SkcPictures.h"
#include "lib/core/FileStream.h"
#include "lib/window/messages/MessageBoxes.h"
#include "platform/system/CodePages.h"

namespace qor::exchange {

using namespace window;
using core::TMemStream;
using document::TGrBaseHandler;
using document::TPicture;

namespace {

bool Save(const std::string& fileName, const TMemStream& contents)
{
    return core::SaveStreamToFile(fileName, [&](core::TBaseStream& file) { file.WriteBytes(contents.Bytes()); });
}

/// Tells the user why a CHM file that begins with these bytes was not read.
void ReportChmFailure(const std::string& fileName, std::string_view bytes)
{
    const std::string name = system::FromUtf8(fileName);
    const int version = bytes.size() > 1 ? static_cast<unsigned char>(bytes[1]) : NewestChmVersion;
    if (!bytes.empty() && bytes[0] != ChmSignature)
        ErrorMessageBox({}, "File Error", "File %s is invalid", name);
    else if (version < OldestChmVersion)
        ErrorMessageBox({}, "Import Error", "File %s has been created with too old version of ChemDraw", name);
    else if (version > NewestChmVersion)
        ErrorMessageBox({}, "Import Error", "File %s has unknown version", name);
    else
        LoadFileErrorBox(fileName);
}

} // namespace

// SKC

TSKCFilter::TSKCFilter(TGrBaseHandler& handler, TStructureReceiver& structureHandler)
    : TBaseMolFilter(handler, structureHandler, IDS_SKC_MASK, IDS_SKC_TYPE, TFilterDirection::Both)
{}

std::unique_ptr<TPicture> TSKCFilter::ImportPicture(const std::string& fileName)
{
    core::TBufStream file{fileName, core::TFileMode::Read};
    return Announced(ReadSkcPicture(file, fileName, true));
}

TExportKind TSKCFilter::ExportKind()
{
    return CheckSkcExport(m_handler.Picture, true) ? TExportKind::Page : TExportKind::None;
}

bool TSKCFilter::Export(const std::string& fileName)
{
    TBaseMolFilter::Export(fileName);
    TMemStream records;
    if (WriteSkcPicture(records, *m_handler.Picture, fileName, true, true))
        return Save(fileName, records);
    Message = "The drawing does not fit the format.";
    return false;
}

// CHM

TChmFilter::TChmFilter(TGrBaseHandler& handler, TStructureReceiver& structureHandler)
    : TBaseMolFilter(handler, structureHandler, IDS_CHM_MASK, IDS_CHM_TYPE, TFilterDirection::Both)
{}

std::unique_ptr<TPicture> TChmFilter::ImportPicture(const std::string& fileName)
{
    const std::string bytes = system::ReadWholeFile(fileName).value_or("");
    auto picture = ReadChmPicture(bytes);
    if (!picture)
        ReportChmFailure(fileName, bytes);
    return Announced(std::move(picture));
}

bool TChmFilter::Export(const std::string& fileName)
{
    TBaseMolFilter::Export(fileName);
    TMemStream contents;
    return WriteChmPicture(*m_handler.Picture, contents) && Save(fileName, contents);
}

// CDX

TCDXFilter::TCDXFilter(TGrBaseHandler& handler, TStructureReceiver& structureHandler)
    : TBaseMolFilter(handler, structureHandler, IDS_CDX_MASK, IDS_CDX_TYPE, TFilterDirection::Import)
{}

std::unique_ptr<TPicture> TCDXFilter::ImportPicture(const std::string& fileName)
{
    core::TBufStream file{fileName, core::TFileMode::Read};
    return Announced(ReadCdxPicture(file, fileName, true));
}

// CML

TCMLFilter::TCMLFilter(TGrBaseHandler& handler, TStructureReceiver& structureHandler)
    : TBaseMolFilter(handler, structureHandler, "*.cml", "CML files", TFilterDirection::Export)
{}

bool TCMLFilter::Export(const std::string& fileName)
{
    TBaseMolFilter::Export(fileName);
    const TExportPicture picture = ChooseExportPicture(m_handler);
    Message = FindInvalidBentBond(*picture);
    if (!Message.empty()) {
        ShowCannotExport(Message);
        return false;
    }
    TMemStream text;
    return WriteCmlMolecule(*picture, text) && Save(fileName, text);
}

} // namespace qor::exchange
