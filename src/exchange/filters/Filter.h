#pragma once

#include "document/editing/GrBaseHandler.h"
#include "lib/core/ResourceStrings.h"

namespace qor::exchange {

enum class TFilterDirection : std::uint8_t
{
    Export = 1,
    Import = 2,
    Both = Export | Import
};

/// Which of its three import operations a filter has.
enum class TImportKind : std::uint8_t
{
    None,
    IntoPage,
    Picture,
    Document
};

enum class TExportKind : std::uint8_t
{
    None,
    /// The current page, or the selection on it.
    Page,
    Document
};

/// A file format that the editor imports or exports. File names are native paths. A filter tells the user itself why
/// an import has failed.
class TGrExpImpFilter : public core::TBaseObject
{
public:
    const TFilterDirection Direction;
    /// Patterns such as "*.bmp;*.dib".
    const std::string Mask;
    const std::string Description;
    /// Why the last export was refused, which the user has been told; empty when it was not.
    std::string Message;

    bool Serves(TFilterDirection direction) const;

    virtual TImportKind ImportKind() const { return TImportKind::None; }
    virtual void ImportIntoPage(const std::string& /*fileName*/) {}
    /// Both answer null when nothing could be read.
    virtual std::unique_ptr<document::TPicture> ImportPicture(const std::string& /*fileName*/) { return nullptr; }
    virtual std::unique_ptr<document::TGraphDocument> ImportDocument(const std::string& /*fileName*/)
    {
        return nullptr;
    }

    /// A filter may ask the user here, and answer `None` to end the command.
    virtual TExportKind ExportKind() { return TExportKind::None; }
    /// True when the file was written. An override calls the base first, which clears `Message`.
    virtual bool Export(const std::string& fileName);

protected:
    TGrExpImpFilter(document::TGrBaseHandler& handler, const core::TTextOrId& mask, const core::TTextOrId& description,
                    TFilterDirection direction);

    /// Knows the current document, page and selection.
    document::TGrBaseHandler& m_handler;
};

} // namespace qor::exchange
