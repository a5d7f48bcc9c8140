#pragma once

#include "exchange/filters/Filter.h"

// The formats that hold a page as it looks, without its chemistry.
namespace qor::exchange {

/// In 256 colours, at its size on the screen. Throws `EFail` when the picture is too large for a bitmap.
graphics::TDib RenderBitmap(const document::TPicture& picture, gui::COLORREF background, int margin = 0);

/// Exports the objects of the current page in 256 colours, at the size that they have on the screen.
class TBaseBmpFilter : public TGrExpImpFilter
{
public:
    TExportKind ExportKind() override { return TExportKind::Page; }
    bool Export(const std::string& fileName) override;

protected:
    TBaseBmpFilter(document::TGrBaseHandler& handler, const core::TTextOrId& mask, const core::TTextOrId& description)
        : TGrExpImpFilter(handler, mask, description, TFilterDirection::Export)
    {}

    virtual void WriteBitmapFile(core::TBaseStream& stream, const graphics::TDib& bitmap) = 0;
};

class TWindBitmapFilter : public TBaseBmpFilter
{
public:
    explicit TWindBitmapFilter(document::TGrBaseHandler& handler);

protected:
    void WriteBitmapFile(core::TBaseStream& stream, const graphics::TDib& bitmap) override;
};

class TPaintbrushFilter : public TBaseBmpFilter
{
public:
    explicit TPaintbrushFilter(document::TGrBaseHandler& handler);

protected:
    void WriteBitmapFile(core::TBaseStream& stream, const graphics::TDib& bitmap) override;
};

class TTiffFilter : public TBaseBmpFilter
{
public:
    explicit TTiffFilter(document::TGrBaseHandler& handler);

protected:
    void WriteBitmapFile(core::TBaseStream& stream, const graphics::TDib& bitmap) override;
};

class TGIFFilter : public TBaseBmpFilter
{
public:
    explicit TGIFFilter(document::TGrBaseHandler& handler);

protected:
    void WriteBitmapFile(core::TBaseStream& stream, const graphics::TDib& bitmap) override;
};

/// A metafile is imported as one drawing object, at the margins of the page.
class TWindMetafileFilter : public TGrExpImpFilter
{
public:
    explicit TWindMetafileFilter(document::TGrBaseHandler& handler);

    TImportKind ImportKind() const override { return TImportKind::Picture; }
    /// Makes drawing mode the active one.
    std::unique_ptr<document::TPicture> ImportPicture(const std::string& fileName) override;
    std::unique_ptr<document::TGraphDocument> ImportDocument(const std::string& fileName) override;

    TExportKind ExportKind() override { return TExportKind::Page; }
    bool Export(const std::string& fileName) override;
};

class TPDFFilter : public TGrExpImpFilter
{
public:
    explicit TPDFFilter(document::TGrBaseHandler& handler);

    TExportKind ExportKind() override { return TExportKind::Document; }
    bool Export(const std::string& fileName) override;

    /// Set by the module of the spectra: whether the object is a 2D spectrum whose background is no grey.
    static inline std::function<bool(const graphics::TGraphObject&)> IsColored2DSpectrum;

private:
    bool ConfirmContents() const;
};

} // namespace qor::exchange
