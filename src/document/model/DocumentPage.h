#pragma once

#include "document/model/Picture.h"
#include "graphics/page/PageStruct.h"
#include "lib/core/Watchable.h"

namespace qor::document {

class THTPageOptions;

/// The layout of a new document's first page: A4 until the program sets it from its settings and the printer.
graphics::TPageStruct& DefaultPageLayout();

class TDocumentPage : public core::TBaseObject, public core::TWatchable
{
public:
    explicit TDocumentPage(TGraphDocument* document, const graphics::TPageStruct& layout = DefaultPageLayout());
    /// Throws `EFail`.
    TDocumentPage(TGraphDocument* document, core::TBaseStream& stream);
    ~TDocumentPage() override;

    /// Empty for a page that goes by its number.
    std::string Name;
    graphics::TPageStruct Layout;
    gui::COLORREF BackgroundColor = graphics::WhiteColor;
    /// Null until they are first edited.
    std::unique_ptr<THTPageOptions> Options;

    TGraphDocument* Document() const { return m_picture->Document(); }
    /// The same picture for as long as the page lives.
    TPicture& Picture() const { return *m_picture; }

    /// The page less its margins.
    TRect PrintableRect() const;
    /// Copies everything but the document.
    void Assign(const TDocumentPage& source);
    void WriteTo(core::TBaseStream& stream) const;

private:
    std::unique_ptr<TPicture> m_picture;
};

} // namespace qor::document
