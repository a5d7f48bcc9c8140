#pragma once

#include "exchange/filters/BaseMolFilter.h"

namespace qor::molecule {
struct TRXNFile;
}

namespace qor::exchange {

/// MDL reaction files. With `carryNumbers`, the atoms' numbering texts are the file's atom-to-atom mapping.
class TRXNFilter : public TBaseMolFilter
{
public:
    TRXNFilter(document::TGrBaseHandler& handler, TStructureReceiver& structureHandler);

    TImportKind ImportKind() const override { return TImportKind::Picture; }
    std::unique_ptr<document::TPicture> ImportPicture(const std::string& fileName) override;
    /// Null, without a message, when the text is no reaction file.
    std::unique_ptr<document::TPicture> ReadReactionText(std::string_view text, bool carryNumbers);
    /// The reaction in one row at the top left of the page, to which the view goes. Null when a structure is empty.
    std::unique_ptr<document::TPicture> ReadReaction(const molecule::TRXNFile& file, bool carryNumbers);

    TExportKind ExportKind() override { return TExportKind::Page; }
    bool Export(const std::string& fileName) override;
    /// Of the selection or the page; nothing when that is no reaction that can be written.
    std::optional<std::string> WriteReactionText(bool showMessages, bool carryNumbers);
};

} // namespace qor::exchange
