#include "exchange/ole/SharedDataObject.h"

namespace qor::exchange {

using namespace com;

namespace {

FORMATETC LocalFormat(const TFormatRequest& request)
{
    return {.Format = gui::RegisterClipboardFormat(request.Format), .Aspect = request.Aspect, .Media = request.Media};
}

const char* DescribeFailure(HRESULT result)
{
    switch (result) {
    case E_NOTIMPL:
        return "Not implemented";
    case E_POINTER:
        return "An object is missing";
    case E_UNEXPECTED:
        return "The object is not ready for this call";
    case DV_E_FORMATETC:
        return "The format is not available";
    case OLE_E_NOCONNECTION:
        return "There is no such connection";
    default:
        return "The operation has failed";
    }
}

} // namespace

TFormatRequest RequestFor(unsigned format, unsigned media)
{
    return {gui::ClipboardFormatType(format), media};
}

HRESULT OleCheck(HRESULT result)
{
    if (Failed(result))
        throw EOleError(result, DescribeFailure(result));
    return result;
}

TBytes TSharedDataObject::GetData(const TFormatRequest& format)
{
    STGMEDIUM medium;
    OleCheck(m_data.GetData(LocalFormat(format), medium));
    return {std::move(medium.Bytes)};
}

HRESULT TSharedDataObject::GetDataHere(const TFormatRequest& format, const TRef<IStorage>& storage)
{
    STGMEDIUM medium;
    OleCheck(storage ? m_data.GetDataHere(LocalFormat(format), medium) : E_POINTER);
    const std::optional<TStorageTree> tree = ReadCompoundFile(medium.Bytes);
    OleCheck(tree ? S_OK : DV_E_FORMATETC);
    storage->SetClass(GuidToString(tree->ClassId));
    for (const auto& [name, content] : tree->Streams)
        storage->WriteStream(name, {content});
    return S_OK;
}

HRESULT TSharedDataObject::QueryGetData(const TFormatRequest& format)
{
    return m_data.QueryGetData(LocalFormat(format));
}

HRESULT TSharedDataObject::GetCanonicalFormatEtc(const TFormatRequest& format)
{
    return m_data.GetCanonicalFormatEtc(LocalFormat(format));
}

void TSharedDataObject::SetData(const TFormatRequest& format, const TBytes& data, bool release)
{
    OleCheck(m_data.SetData(LocalFormat(format), {format.Media, data.Data}, release));
}

TVariantArray TSharedDataObject::EnumFormatEtc(int direction)
{
    std::optional<TEnumFormatEtc> formats = m_data.EnumFormatEtc(direction);
    OleCheck(formats ? S_OK : E_FAIL);
    TVariantArray requests;
    FORMATETC format;
    for (std::size_t fetched = 0; formats->Next({&format, 1}, fetched) == S_OK;)
        requests.push_back(TMarshal<TFormatRequest>::Pack(RequestFor(format.Format, format.Media)));
    return requests;
}

int TSharedDataObject::DAdvise(const TFormatRequest& format, const TRef<IAdviseSink>& sink)
{
    OleCheck(sink ? S_OK : E_POINTER);
    return m_data.DAdvise(LocalFormat(format),
                          [format, sink](const FORMATETC&) { TryOleCall([&] { sink->OnDataChange(format); }); });
}

void TSharedDataObject::DUnadvise(int connection)
{
    OleCheck(m_data.DUnadvise(connection));
}

TVariantArray TSharedDataObject::EnumDAdvise()
{
    const std::vector<int> connections = m_data.EnumDAdvise();
    return {connections.begin(), connections.end()};
}

} // namespace qor::exchange
