#pragma once

#include "document/model/GraphDocument.h"
#include "exchange/ole/CDSHelper.h"

namespace qor::exchange {

/// Serves a drawing: a document of the editor to its container, or a picture to the clipboard.
class TVardexCDSHelper : public TCDSHelper
{
public:
    /// A format that the clipboard gets after the usual ones.
    struct TExtraFormat
    {
        unsigned Format;
        std::function<std::optional<std::string>(document::TPicture&)> Render;
    };

    /// For a container. It opens a document once it needs one.
    TVardexCDSHelper() = default;
    /// For the clipboard. The picture must outlive the helper, and is moved while it is rendered.
    TVardexCDSHelper(document::TPicture& picture, std::vector<TExtraFormat> extraFormats);
    /// A document that is still open stays so, without a container.
    ~TVardexCDSHelper() override;

    /// Null for a document that has no container.
    static TVardexCDSHelper* Of(const document::TGraphDocument& document);
    /// The editor is about to close the document.
    void DocumentClosing();

    com::HRESULT LoadFromStream(core::TBaseStream& stream) override;
    com::HRESULT SaveToStream(core::TBaseStream& stream) override;
    /// Takes the current page of a document file.
    com::HRESULT LoadFromFile(const std::string& fileName) override;
    std::optional<std::string> RenderFormat(unsigned format) override;
    int ExtraFormatCount() const override { return static_cast<int>(m_extraFormats.size()); }
    std::optional<gui::TClipboardEntry> GetExtraFormat(int index) override;
    std::string NativeFormatName() const override { return "Qor/Vardex"; }
    std::string UserTypeName() const override { return "Qor/Vardex"; }
    void OnServerEvent(TServerEvent event, const THostNames& names) override;
    void Update() override;

private:
    bool EnsureDocument();
    document::TGraphDocument* ReleaseDocument();
    void ShowInDocument(const document::TPicture& loaded);

    document::TGraphDocument* m_document = nullptr;
    /// What is served while there is no document.
    document::TPicture* m_picture = nullptr;
    std::unique_ptr<document::TPicture> m_ownedPicture;
    std::vector<TExtraFormat> m_extraFormats;
};

/// A new object for a container; null while there is no editor.
std::shared_ptr<TOleCDServer> CreateEmbeddingServer();

} // namespace qor::exchange
