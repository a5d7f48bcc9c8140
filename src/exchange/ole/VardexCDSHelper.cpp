#include "exchange/ole/VardexCDSHelper.h"

#include "appbase/VardexHandle.h"
#include "document/editing/GrBaseHandler.h"
#include "exchange/DocumentFile.h"
#include "exchange/clipboard/ClipboardFormats.h"
#include "exchange/ole/OleCDServer.h"
#include "exchange/ole/OleEditor.h"
#include "hostlink/Manager.h"
#include "lib/core/FileStream.h"

namespace qor::exchange {

using namespace core;
using namespace document;
using com::HRESULT;

TVardexCDSHelper::TVardexCDSHelper(TPicture& picture, std::vector<TExtraFormat> extraFormats)
    : m_picture(&picture), m_extraFormats(std::move(extraFormats))
{}

TVardexCDSHelper::~TVardexCDSHelper()
{
    ReleaseDocument();
}

TVardexCDSHelper* TVardexCDSHelper::Of(const TGraphDocument& document)
{
    return dynamic_cast<TVardexCDSHelper*>(document.OleServer);
}

bool TVardexCDSHelper::EnsureDocument()
{
    if (!m_document && NewObjectDocumentProc && (m_document = NewObjectDocumentProc())) {
        m_document->OleServer = this;
        if (m_picture)
            ShowInDocument(*m_picture);
    }
    return m_document != nullptr;
}

TGraphDocument* TVardexCDSHelper::ReleaseDocument()
{
    if (m_document)
        m_document->OleServer = nullptr;
    return std::exchange(m_document, nullptr);
}

void TVardexCDSHelper::DocumentClosing()
{
    ReleaseDocument();
    ClearDirty();
    ObjectClosing();
}

void TVardexCDSHelper::ShowInDocument(const TPicture& loaded)
{
    TPicture& picture = *m_document->CurrentPicture();
    const bool isShown = OleEditor && OleEditor->Document == m_document;
    if (isShown)
        OleEditor->NotifyPictureChanging();
    picture.Clear();
    picture.AppendCopiesOf(loaded);
    if (isShown) {
        OleEditor->InvalidateAll();
        OleEditor->NotifyPictureChanged();
    }
}

HRESULT TVardexCDSHelper::LoadFromStream(TBaseStream& stream)
{
    stream.ReadLongInt(); // The length, which some containers get wrong.
    // Read first, so that damaged data open no window.
    const std::unique_ptr<TPicture> loaded = PictureFromNativeBlock(stream.ReadBytes(stream.BytesLeft()));
    if (!loaded || !EnsureDocument())
        return S_FALSE;
    ShowInDocument(*loaded);
    return S_OK;
}

HRESULT TVardexCDSHelper::LoadFromFile(const std::string& fileName)
{
    TBufStream file(fileName, TFileMode::Read);
    const std::unique_ptr<TGraphDocument> document = ReadDocumentFile(fileName, file);
    if (!document || !document->CurrentPicture())
        return S_FALSE;
    m_ownedPicture = std::make_unique<TPicture>(nullptr, *document->CurrentPicture());
    m_picture = m_ownedPicture.get();
    return S_OK;
}

HRESULT TVardexCDSHelper::SaveToStream(TBaseStream& stream)
{
    const TPicture* picture = m_document ? m_document->CurrentPicture() : m_picture;
    if (!picture)
        return S_FALSE;
    stream.WriteLongString(PictureToNativeBlock(*picture));
    return stream.IsOk() ? S_OK : S_FALSE;
}

std::optional<std::string> TVardexCDSHelper::RenderFormat(unsigned format)
{
    const TPicture* kept = m_document ? m_document->CurrentPicture() : m_ownedPicture.get();
    if (kept && format == gui::CF_METAFILEPICT) {
        TPicture copy(nullptr, *kept);
        return RenderMetafile(copy);
    }
    return m_picture ? RenderStandardFormat(format, *m_picture) : std::nullopt;
}

std::optional<gui::TClipboardEntry> TVardexCDSHelper::GetExtraFormat(int index)
{
    const auto& [format, render] = m_extraFormats.at(index);
    if (std::optional<std::string> bytes = render(*m_picture))
        return gui::TClipboardEntry{format, std::move(*bytes)};
    return std::nullopt;
}

void TVardexCDSHelper::OnServerEvent(TServerEvent event, const THostNames& names)
{
    if (event == seShown && hostlink::QorManager()) {
        hostlink::QorManager()->RestoreWindow(std::string(appbase::VardexWindowName));
    } else if (event == seShowObject && m_document) {
        ShowObjectDocumentProc(*m_document);
    } else if (event == seHostNames) {
        if (!EnsureDocument())
            throw com::EOleError(com::E_FAIL, "Too many documents are open.");
        ShowObjectDocumentProc(*m_document);
        SetObjectHostNamesProc(*m_document, names.Application);
    } else if (event == seClosing && m_document) {
        CloseObjectDocumentProc(*ReleaseDocument());
    }
}

void TVardexCDSHelper::Update()
{
    if (!m_document)
        return;
    SetDirty();
    const TRect bounds = m_document->CurrentPicture()->GetBounds();
    const TPoint size = OleEditor->ToDevice({bounds.Width() + 1, bounds.Height() + 1}) - OleEditor->ToDevice({});
    SetExtent({size.X, size.Y});
    TCDSHelper::Update();
}

std::shared_ptr<TOleCDServer> CreateEmbeddingServer()
{
    if (!OleEditor || !NewObjectDocumentProc || !ShowObjectDocumentProc || !CloseObjectDocumentProc)
        return nullptr;
    return std::make_shared<TOleCDServer>(VardexClass, std::make_unique<TVardexCDSHelper>());
}

} // namespace qor::exchange
