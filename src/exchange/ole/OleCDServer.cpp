#include "exchange/ole/OleCDServer.h"

#include "exchange/clipboard/ClipboardFormats.h"
#include "exchange/ole/ObjectStorage.h"
#include "lib/core/FileStream.h"
#include "lib/core/MemStream.h"
#include "lib/window/messages/MessageBoxes.h"

#include <algorithm>

namespace qor::exchange {

using namespace com;
using namespace core;

namespace {

struct TOfferedFormat
{
    unsigned Format;
    unsigned Medium;
};

std::vector<TOfferedFormat> DeclaredFormats(const TCDSHelper& helper)
{
    return {{helper.NativeFormat(), TYMED_HGLOBAL},
            {ClipboardFormats().EmbeddedObject, TYMED_ISTORAGE},
            {ClipboardFormats().ObjectDescriptor, TYMED_HGLOBAL},
            {gui::CF_METAFILEPICT, TYMED_MFPICT},
            {gui::CF_DIB, TYMED_GDI}};
}

void RequireObject(const TRef<IUnknown>& object)
{
    OleCheck(object ? S_OK : E_POINTER);
}

template <typename Operation>
HRESULT FileOperation(Operation operation)
{
    try {
        return operation();
    } catch (const std::exception&) {
        return E_FAIL;
    }
}

} // namespace

TOleCDServer::TOleCDServer(const TEmbeddingClass& objectClass, std::unique_ptr<TCDSHelper> helper)
    : m_class(objectClass), m_helper(std::move(helper))
{
    m_helper->m_server = this;
    for (const auto& [format, medium] : DeclaredFormats(*m_helper))
        m_data.AddFormat(format, medium);
}

TOleCDServer::~TOleCDServer()
{
    m_helper->m_server = nullptr;
    m_helper.reset();
}

// Events

bool TOleCDServer::FireEvent(TServerEvent event, const THostNames& names)
{
    const TRef<IUnknown> alive = shared_from_this();
    const bool done = TellContainer(event);
    m_helper->OnServerEvent(event, names);
    return done;
}

/// Works on copies of the references, because the container may end its connections in any of these calls.
bool TOleCDServer::TellContainer(TServerEvent event)
{
    const TRef<IOleClientSite> site = m_clientSite;
    switch (event) {
    case seSaved:
    case seClosed:
        for (const auto& [connection, sink] : std::map(m_advisers))
            TryOleCall([&] { event == seSaved ? sink->OnSave() : sink->OnClose(); });
        break;
    case seSaveObject:
        return !m_helper->IsDirty() || AskContainerToSave();
    case seDataChanged:
        if (m_data.EnumDAdvise().empty())
            return AskContainerToSave();
        m_data.SendOnDataChange();
        break;
    case seShown:
    case seHidden:
    case seShowObject:
        if (site)
            TryOleCall([&] { event == seShowObject ? site->ShowObject() : site->OnShowWindow(event == seShown); });
        break;
    default:
        break;
    }
    return true;
}

bool TOleCDServer::AskContainerToSave()
{
    const TRef<IOleClientSite> site = m_clientSite;
    return site && TryOleCall([&] { site->SaveObject(); });
}

// Data

HRESULT TOleCDServer::LoadNativeData(std::string data)
{
    TMemStream stream(std::move(data));
    return m_helper->LoadFromStream(stream);
}

std::optional<std::string> TOleCDServer::NativeData()
{
    TMemStream stream;
    return m_helper->SaveToStream(stream) == S_OK ? std::optional(stream.Bytes()) : std::nullopt;
}

void TOleCDServer::WriteIdentity(IStorage& storage) const
{
    storage.SetClass(std::string(m_class.Id));
    WriteObjectNames(storage, {m_helper->UserTypeName(), m_helper->NativeFormatName(), std::string(m_class.ProgId)});
}

std::optional<std::string> TOleCDServer::RenderFormat(unsigned format)
{
    return format == m_helper->NativeFormat() ? NativeData() : m_helper->RenderFormat(format);
}

std::optional<std::string> TOleCDServer::RenderStorageFormat(unsigned format)
{
    if (format != ClipboardFormats().EmbeddedObject && format != ClipboardFormats().ObjectDescriptor)
        return std::nullopt;
    TStorage storage;
    WriteIdentity(storage);
    if (format == ClipboardFormats().ObjectDescriptor)
        return MakeObjectDescriptor(storage.Tree.ClassId, m_helper->UserTypeName());
    return m_helper->SaveToStorage(storage) == S_OK ? std::optional(WriteCompoundFile(storage.Tree)) : std::nullopt;
}

TDataObject TOleCDServer::CreateSnapshot()
{
    TDataObject snapshot;
    const auto store = [&](unsigned format, unsigned medium, std::string& bytes) {
        snapshot.SetData({.Format = format, .Media = medium}, {medium, std::move(bytes)}, true);
    };

    std::vector<TOfferedFormat> formats = DeclaredFormats(*m_helper);
    formats.push_back({gui::CF_TEXT, TYMED_HGLOBAL});
    for (const auto& [format, medium] : formats) {
        if (std::optional<std::string> bytes = RenderFormat(format); bytes || (bytes = RenderStorageFormat(format)))
            store(format, medium, *bytes);
    }
    for (int index = 0; index < m_helper->ExtraFormatCount(); ++index) {
        if (std::optional<gui::TClipboardEntry> extra = m_helper->GetExtraFormat(index))
            store(extra->Format, TYMED_HGLOBAL, extra->Bytes);
    }
    return snapshot;
}

void TOleCDServer::SetClipboard()
{
    OleSetClipboard(CreateSnapshot(), {std::string(m_class.ProgId), m_helper->NativeFormat()});
}

bool TOleCDServer::InitFromDataObject(IDataObject& data)
{
    TBytes native;
    if (!TryOleCall([&] { native = data.GetData(RequestFor(m_helper->NativeFormat(), TYMED_HGLOBAL)); }) ||
        LoadNativeData(std::move(native.Data)) != S_OK)
        return false;
    FireEvent(seDataChanged);
    return true;
}

TBytes TOleCDServer::GetData(const TFormatRequest& format)
{
    const unsigned number = gui::RegisterClipboardFormat(format.Format);
    const bool rendered = number == gui::CF_METAFILEPICT || number == gui::CF_DIB || number == m_helper->NativeFormat();
    std::optional<std::string> bytes = rendered && QueryGetData(format) == S_OK ? RenderFormat(number) : std::nullopt;
    OleCheck(bytes ? S_OK : DV_E_FORMATETC);
    return {std::move(*bytes)};
}

HRESULT TOleCDServer::GetDataHere(const TFormatRequest& format, const TRef<IStorage>& storage)
{
    const bool isObject = gui::RegisterClipboardFormat(format.Format) == ClipboardFormats().EmbeddedObject;
    OleCheck(isObject && format.Media == TYMED_ISTORAGE ? S_OK : DV_E_FORMATETC);
    const HRESULT result = Save(storage, false);
    m_state = TState::Normal;
    return result;
}

// Storages

void TOleCDServer::RequireState(std::initializer_list<TState> states) const
{
    OleCheck(std::ranges::count(states, m_state) > 0 ? S_OK : E_UNEXPECTED);
}

bool TOleCDServer::IsDirty()
{
    RequireState({TState::Normal, TState::NoScribble, TState::HandsOff});
    return m_helper->IsDirty();
}

void TOleCDServer::InitNew(const TRef<IStorage>& storage)
{
    RequireState({TState::Uninitialised});
    RequireObject(storage);
    storage->WriteStream(NativeStreamName, {});
    WriteIdentity(*storage);
    m_storage = storage;
    m_state = TState::Normal;
}

HRESULT TOleCDServer::Load(const TRef<IStorage>& storage)
{
    RequireState({TState::Uninitialised});
    RequireObject(storage);
    const HRESULT result = OleCheck(LoadNativeData(storage->ReadStream(NativeStreamName).Data));
    if (result == S_OK) {
        m_storage = storage;
        m_state = TState::Normal;
    }
    return result;
}

HRESULT TOleCDServer::Save(const TRef<IStorage>& storage, bool sameAsLoad)
{
    RequireState({TState::Normal});
    const TRef<IStorage> target = sameAsLoad && m_storage ? m_storage : storage;
    RequireObject(target);
    if (!sameAsLoad)
        WriteIdentity(*target);
    const HRESULT result = OleCheck(m_helper->SaveToStorage(*target));
    if (result == S_OK)
        m_state = TState::NoScribble;
    return result;
}

void TOleCDServer::SaveCompleted(const TRef<IStorage>& newStorage)
{
    if (!newStorage) {
        RequireState({TState::NoScribble});
        m_state = TState::Normal;
        return;
    }
    RequireState({TState::NoScribble, TState::HandsOff});
    newStorage->ReadStream(NativeStreamName); // Refuses a storage that does not hold the object.
    m_storage = newStorage;
    m_state = TState::Normal;
    FireEvent(seSaved);
}

void TOleCDServer::HandsOffStorage()
{
    RequireState({TState::Normal, TState::NoScribble});
    m_storage.reset();
    m_state = TState::HandsOff;
}

// Files

bool TOleCDServer::LoadStorageFile(const std::string& fileName)
{
    TBufStream file(fileName, TFileMode::Read);
    std::optional<TStorageTree> tree = ReadCompoundFile(file.ReadBytes(file.BytesLeft()));
    return tree && LoadNativeData(TStorage(std::move(*tree)).ReadStream(NativeStreamName).Data) == S_OK;
}

void TOleCDServer::SaveStorageFile(const std::string& fileName)
{
    TStorage storage;
    const auto write = [&](TBaseStream& file) { file.WriteBytes(WriteCompoundFile(storage.Tree)); };
    if (m_helper->SaveToStorage(storage) != S_OK || !SaveStreamToFile(fileName, write))
        throw EOleError(STG_E_WRITEFAULT, "The file cannot be written");
}

HRESULT TOleCDServer::Load(const TNativeText& fileName)
{
    const HRESULT result = OleCheck(FileOperation([&] { return m_helper->LoadFromFile(fileName); }));
    if (result == S_OK)
        m_state = TState::Normal;
    return result;
}

HRESULT TOleCDServer::Save(const TNativeText& fileName, bool remember)
{
    RequireState({TState::Normal});
    const HRESULT result = OleCheck(FileOperation([&] { return m_helper->SaveToFile(fileName, remember); }));
    if (result == S_OK)
        m_state = TState::NoScribble;
    return result;
}

void TOleCDServer::SaveCompleted(const TNativeText&)
{
    m_state = TState::Normal;
    FireEvent(seSaved);
}

TNativeText TOleCDServer::GetCurFile()
{
    throw EOleError(E_FAIL, "The object keeps no file");
}

// The object

void TOleCDServer::SetHostNames(const TNativeText& application, const TNativeText& object)
{
    FireEvent(seHostNames, {application, object});
}

bool TOleCDServer::ShouldSaveOnClose(int saveOption) const
{
    namespace Box = window::Box;
    if (!m_helper->IsDirty() || saveOption != OLECLOSE_PROMPTSAVE)
        return m_helper->IsDirty() && saveOption == OLECLOSE_SAVEIFDIRTY;
    const int answer =
        window::MessageDialog({}, "Save object before close?", "Confirm",
                              {Box::Question, Box::Yes + Box::Default, Box::No, Box::Cancel + Box::Escape});
    if (answer != Box::Yes && answer != Box::No)
        throw EOleError(OLE_E_PROMPTSAVECANCELLED, "The user has cancelled the closing");
    return answer == Box::Yes;
}

void TOleCDServer::Close(int saveOption)
{
    const TRef<IUnknown> alive = shared_from_this();
    if (ShouldSaveOnClose(saveOption)) {
        if (!FireEvent(seSaveObject))
            throw EOleError(E_FAIL, "The object could not be saved");
        FireEvent(seSaved);
    }
    m_helper->ClearDirty();
    CoDisconnectObject(*this);
    FireEvent(seClosing);
}

HRESULT TOleCDServer::InitFromData(const TRef<IDataObject>& data)
{
    return data && InitFromDataObject(*data) ? S_OK : S_FALSE;
}

TRef<IDataObject> TOleCDServer::GetClipboardData()
{
    return std::make_shared<TSharedDataObject>(CreateSnapshot());
}

HRESULT TOleCDServer::DoVerb(int verb)
{
    switch (verb) {
    case OLEIVERB_HIDE:
        FireEvent(seHidden);
        return S_OK;
    case OLEIVERB_PRIMARY:
    case OLEIVERB_SHOW:
    case OLEIVERB_OPEN:
        FireEvent(seShowObject);
        FireEvent(seShown);
        return S_OK;
    default:
        return OLEOBJ_S_INVALIDVERB;
    }
}

void TOleCDServer::SetExtent(std::uint32_t aspect, const TExtent& size)
{
    OleCheck(aspect == DVASPECT_CONTENT ? S_OK : E_FAIL);
    m_helper->SetExtent(ExtentToPixels(size));
}

TExtent TOleCDServer::GetExtent(std::uint32_t)
{
    return PixelsToExtent(m_helper->GetExtent());
}

int TOleCDServer::Advise(const TRef<IAdviseSink>& sink)
{
    RequireObject(sink);
    m_advisers[++m_lastConnection] = sink;
    return m_lastConnection;
}

void TOleCDServer::Unadvise(int connection)
{
    OleCheck(m_lastConnection == 0 ? E_FAIL : S_OK);
    OleCheck(m_advisers.erase(connection) > 0 ? S_OK : OLE_E_NOCONNECTION);
}

TVariantArray TOleCDServer::EnumAdvise()
{
    OleCheck(m_lastConnection == 0 ? E_FAIL : S_OK);
    TVariantArray connections;
    for (const auto& [connection, sink] : m_advisers)
        connections.emplace_back(connection);
    return connections;
}

void TOleCDServer::SetMoniker(const TNativeText&)
{
    OleCheck(E_NOTIMPL);
}

TNativeText TOleCDServer::GetMoniker()
{
    throw EOleError(E_NOTIMPL, "The object has no moniker");
}

void TOleCDServer::SetColorScheme(const TBytes&)
{
    OleCheck(E_NOTIMPL);
}

} // namespace qor::exchange
