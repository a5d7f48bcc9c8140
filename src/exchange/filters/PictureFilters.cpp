#include "exchange/filters/PictureFilters.h"

#include "exchange/metafile/MetafilePictures.h"
#include "exchange/pdf/PDFProcessor.h"
#include "exchange/ports/ExportPorts.h"
#include "exchange/res/Filters.rh"
#include "graphics/bitmaps/Dib.h"
#include "graphics/geometry/Numbers.h"
#include "lib/core/Exceptions.h"
#include "lib/core/FileStream.h"
#include "lib/window/TitledBoxes.h"
#include "lib/window/messages/MessageBoxes.h"
#include "platform/gui/drawing/PlaceableMetafile.h"

#include <algorithm>

namespace qor::exchange {

using namespace document;
using namespace graphics;
using namespace window;
using core::TBaseStream;

namespace {

/// Null when the file yields no object.
std::unique_ptr<TPicture> ReadMetafileFile(const TPageStruct& layout, const std::string& fileName)
{
    core::TBufStream file{fileName, core::TFileMode::Read};
    auto picture = ReadMetafile(file.ReadBytes(file.BytesLeft()), {layout.PageWidth, layout.PageHeight});
    if (!picture || picture->IsEmpty())
        return nullptr;
    const TPoint shift = layout.Margins.TopLeft() - picture->GetBounds().TopLeft();
    picture->MoveAll(IntToReal(shift.X), IntToReal(shift.Y));
    return picture;
}

bool HoldsObject(const TGraphDocument& document, const std::function<bool(const TGraphObject&)>& test)
{
    for (int page = 0; page < document.PageCount(); ++page) {
        const TPicture& picture = *document.PictureAt(page);
        for (int index = 0; index < picture.Count(); ++index) {
            if (test(*picture.ObjectAt(index)))
                return true;
        }
    }
    return false;
}

} // namespace

TDib RenderBitmap(const TPicture& picture, gui::COLORREF background, int margin)
{
    constexpr int ColorCount = 256;
    const TRect bounds = picture.GetBounds().Inflated(margin, margin);
    const auto pixels = [&](int length) {
        const float inches = DeviceToInches(picture.Resolution(), IntToReal(length));
        return RealToIntAtLeastOne(inches * IntToReal(gui::GetDeviceCaps({}, gui::LOGPIXELSX)));
    };
    std::vector<gui::COLORREF> colors = gui::GetPaletteEntries(gui::TOwned(MakeStandardPalette()).Get());
    std::ranges::reverse(colors);
    TDib bitmap = TDib::CreateSized(pixels(bounds.Width()), pixels(bounds.Height()), ColorCount, colors);

    TBitPort port(bitmap, bounds, picture.Resolution());
    port.Prepare();
    port.Brush.SetSolid(background);
    port.FillRect(bounds);
    picture.DrawAll(port);
    port.DetachDC();
    return bitmap;
}

// Bitmaps

bool TBaseBmpFilter::Export(const std::string& fileName)
{
    TGrExpImpFilter::Export(fileName);
    try {
        const TDib bitmap = RenderBitmap(*m_handler.Picture, m_handler.Document->CurrentPage()->BackgroundColor);
        return core::SaveStreamToFile(fileName, [&](TBaseStream& file) { WriteBitmapFile(file, bitmap); });
    } catch (const core::EFail&) {
        return false;
    }
}

TWindBitmapFilter::TWindBitmapFilter(TGrBaseHandler& handler) : TBaseBmpFilter(handler, IDS_BMP_MASK, IDS_BMP_TYPE) {}

void TWindBitmapFilter::WriteBitmapFile(TBaseStream& stream, const TDib& bitmap)
{
    bitmap.WriteBmp(stream);
}

TPaintbrushFilter::TPaintbrushFilter(TGrBaseHandler& handler) : TBaseBmpFilter(handler, IDS_PCX_MASK, IDS_PCX_TYPE) {}

void TPaintbrushFilter::WriteBitmapFile(TBaseStream& stream, const TDib& bitmap)
{
    bitmap.WritePcx(stream);
}

TTiffFilter::TTiffFilter(TGrBaseHandler& handler) : TBaseBmpFilter(handler, IDS_TIFF_MASK, IDS_TIFF_TYPE) {}

void TTiffFilter::WriteBitmapFile(TBaseStream& stream, const TDib& bitmap)
{
    bitmap.WriteTiff(stream);
}

TGIFFilter::TGIFFilter(TGrBaseHandler& handler) : TBaseBmpFilter(handler, IDS_GIF_MASK, IDS_GIF_TYPE) {}

void TGIFFilter::WriteBitmapFile(TBaseStream& stream, const TDib& bitmap)
{
    bitmap.WriteGif(stream);
}

// Metafiles

TWindMetafileFilter::TWindMetafileFilter(TGrBaseHandler& handler)
    : TGrExpImpFilter(handler, IDS_METAFILE_MASK, IDS_METAFILE_TYPE, TFilterDirection::Both)
{}

std::unique_ptr<TPicture> TWindMetafileFilter::ImportPicture(const std::string& fileName)
{
    auto picture = ReadMetafileFile(*m_handler.PageLayout, fileName);
    if (picture)
        m_handler.ActivateHandlerById(DrawModeCommand);
    else
        WarningMessageBox({}, "Nothing to Import", "There are no objects available for this operation");
    return picture;
}

std::unique_ptr<TGraphDocument> TWindMetafileFilter::ImportDocument(const std::string& fileName)
{
    auto document = TGraphDocument::CreateNamed(fileName);
    const auto picture = ReadMetafileFile(*document->CurrentPageLayout(), fileName);
    if (!picture)
        return nullptr;
    document->CurrentPicture()->AppendCopiesOf(*picture);
    return document;
}

bool TWindMetafileFilter::Export(const std::string& fileName)
{
    TGrExpImpFilter::Export(fileName);
    TPicture copy(nullptr, *m_handler.Picture);
    TMetafilePort port(LogicalResolution);
    const TSize size = RecordMetafile(copy, port);
    return port.Metafile && core::SaveStreamToFile(fileName, [&](TBaseStream& file) {
               file.WriteBytes(gui::MakePlaceableMetafile(port.Metafile.Get(), size, LogicalResolution));
           });
}

// PDF

TPDFFilter::TPDFFilter(TGrBaseHandler& handler)
    : TGrExpImpFilter(handler, IDS_PDF_MASK, IDS_PDF_TYPE, TFilterDirection::Export)
{}

bool TPDFFilter::Export(const std::string& fileName)
{
    TGrExpImpFilter::Export(fileName);
    if (!ConfirmContents()) {
        Message = "The coloured spectra would make the file too large.";
        return false;
    }
    // The caller reports a file that cannot be written.
    return core::SaveStreamToFile(
        fileName, [&](TBaseStream& file) { WritePDFDocument(file, *m_handler.Document, fileName, false); });
}

bool TPDFFilter::ConfirmContents() const
{
    const TGraphDocument& document = *m_handler.Document;
    if (IsColored2DSpectrum && HoldsObject(document, IsColored2DSpectrum) &&
        MessageDialogWithKey("Current document contains 2D NMR spectra with the colored background which will "
                             "significantly increase the size of the resultant PDF file. To reduce the size, cancel "
                             "export and change the background color of 2D NMR spectra to white, black or gray.\n"
                             "Continue export?",
                             MainWindowTitle(), {Box::Question, Box::YesNo}, "Vardex_Colored2D2PDF") == Box::No)
        return false;
    if (HoldsObject(document, [](const TGraphObject& object) { return object.TypeCode() == TObjectType::OleObject; }))
        MessageDialogWithKey("Current document contains OLE objects that cannot be exported to PDF document, so they "
                             "will be skipped",
                             MainWindowTitle(), {Box::Warning, Box::OK}, "Vardex_OLE2PDF");
    return true;
}

} // namespace qor::exchange
