#include "exchange/ole/OleContainer.h"

#include "exchange/clipboard/ClipboardFormats.h"
#include "exchange/ole/EmbeddingClasses.h"
#include "exchange/ole/SharedDataObject.h"
#include "lib/core/FileStream.h"
#include "lib/core/MemStream.h"
#include "platform/gui/drawing/PlaceableMetafile.h"

namespace qor::exchange {

using namespace com;
using namespace core;

namespace {

constexpr std::string_view ContainerSignature = "BDOC";

template <class Interface>
TRef<Interface> Require(const TRef<IUnknown>& object)
{
    TRef<Interface> found = AssumeInterface<Interface>(object);
    if (!found)
        throw EOleError(E_NOINTERFACE, "The class does not serve embedded objects");
    return found;
}

void RequireSuccess(HRESULT result, const char* failure)
{
    if (result != S_OK)
        throw EOleError(E_FAIL, failure);
}

TFormatRequest PictureRequest()
{
    return RequestFor(gui::CF_METAFILEPICT, TYMED_MFPICT);
}

/// A server has made the object, and never saved it.
bool IsBlank(const TStorageTree& storage)
{
    const std::string* native = storage.FindStream(NativeStreamName);
    return native ? native->empty() : storage.Streams.empty() && storage.Storages.empty();
}

std::string ClipboardBytes(unsigned format)
{
    return gui::GetClipboardData(format).value_or("");
}

std::optional<TStorageTree> StorageOnClipboard()
{
    if (std::optional<TStorageTree> tree = ReadCompoundFile(ClipboardBytes(ClipboardFormats().EmbeddedObject)))
        return tree;
    const std::string progId = ClipboardBytes(ClipboardFormats().OwnerLink).c_str();
    const std::string native = ClipboardBytes(ClipboardFormats().Native);
    if (progId.empty() || native.empty())
        return std::nullopt;
    return MakeObjectStorage(progId, native);
}

} // namespace

/// What the server calls. It may outlive its connection, and then knows no container.
class TOleContainer::TSite : public IOleClientSite, public IAdviseSink
{
public:
    explicit TSite(TOleContainer& container) : Container(&container) {}

    void SaveObject() override { Connected().SaveObject(); }
    void ShowObject() override {}
    void OnShowWindow(bool show) override { Connected().OnShowWindow(show); }
    void OnDataChange(const TFormatRequest&) override
    {
        Connected().UpdatePicture(TRef<IUnknown>(Connected().m_server));
    }
    void OnSave() override {}
    void OnClose() override { Connected().Disconnect(); }

    TOleContainer* Container;

private:
    TOleContainer& Connected() const
    {
        if (!Container)
            throw EOleError(RPC_E_DISCONNECTED, "The container has let go of the object");
        return *Container;
    }
};

TOleContainer::TOleContainer() = default;

TOleContainer::~TOleContainer()
{
    TryOleCall([this] { Close(); });
    Disconnect();
}

std::string TOleContainer::ClassId() const
{
    return m_storage ? GuidToString(m_storage->Tree.ClassId) : std::string();
}

std::string TOleContainer::ProgId() const
{
    return m_storage ? ProgIdOf(m_storage->Tree) : std::string();
}

// Getting an object

void TOleContainer::SetStorage(TStorageTree tree)
{
    m_storage = std::make_shared<TStorage>(std::move(tree));
    ReadPicture();
}

void TOleContainer::CreateObjectFromInfo(const TCreateInfo& info)
{
    if (info.ClassId.empty())
        return CreateFromFile(info.FileName);
    SetStorage({});
    m_storage->SetClass(info.ClassId);
    Run();
}

void TOleContainer::CreateFromFile(const std::string& fileName)
{
    TBufStream file(fileName, TFileMode::Read);
    if (!file.IsOk())
        throw EOleError(STG_E_FILENOTFOUND, "The file cannot be opened.");
    const std::string classId = ClassIdOfFile(fileName);
    if (classId.empty()) {
        std::optional<TStorageTree> tree = ReadCompoundFile(file.ReadBytes(file.BytesLeft()));
        if (!tree || tree->ClassId == GUID())
            throw EOleError(REGDB_E_CLASSNOTREG, "No program is registered to embed this type of file.");
        return SetStorage(std::move(*tree));
    }

    // This object of the server only converts the file; editing starts from the storage, like that of any other.
    const TRef<IUnknown> object = CreateEmbeddedObject(classId);
    RequireSuccess(Require<IPersistFile>(object)->Load(fileName), "The file cannot be read.");
    SetStorage({});
    RequireSuccess(Require<IPersistStorage>(object)->Save(m_storage, false), "The file cannot be embedded.");
    UpdatePicture(object);
}

void TOleContainer::Paste()
{
    std::optional<TStorageTree> tree = StorageOnClipboard();
    if (!tree)
        throw EOleError(DV_E_FORMATETC, "The clipboard holds no object");
    if (const auto picture = PresentationFromPlaceable(ClipboardBytes(gui::CF_METAFILEPICT)))
        WritePresentation(*tree, *picture);
    SetStorage(std::move(*tree));
}

void TOleContainer::Copy()
{
    Close();
    const TStorageTree& tree = m_storage->Tree;
    std::vector<gui::TClipboardEntry> entries{
        {ClipboardFormats().EmbeddedObject, WriteCompoundFile(tree)},
        {ClipboardFormats().ObjectDescriptor, MakeObjectDescriptor(tree.ClassId, ReadObjectNames(tree).UserType)},
        {ClipboardFormats().OwnerLink, ProgId() + std::string(4, '\0')},
        {ClipboardFormats().Native, Ole1NativeData(tree)}};
    if (const auto picture = ReadPresentation(tree))
        if (std::optional<std::string> placeable = PresentationToPlaceable(*picture))
            entries.push_back({gui::CF_METAFILEPICT, std::move(*placeable)});
    gui::SetClipboardData(entries);
}

void TOleContainer::AssignObject(const TOleContainer& source)
{
    if (source.m_storage)
        SetStorage(source.m_storage->Tree);
    m_linked = source.m_linked;
    m_loadedData = source.m_loadedData;
}

// Streams

void TOleContainer::Load(std::string data)
{
    m_loadedData = std::move(data);
    TFixedMemStream stream(m_loadedData);
    if (stream.ReadBytes(ContainerSignature.size()) == ContainerSignature) {
        stream.ReadCardinal(); // The aspect.
        if (std::optional<TStorageTree> tree = ReadCompoundFile(stream.ReadLongString()))
            SetStorage(std::move(*tree));
    } else if (std::optional<TOle1Object> object = ReadOle1Stream(stream.ReadBytes(stream.BytesLeft()))) {
        SetStorage(std::move(object->Storage));
        m_linked = object->IsLink;
    }
}

void TOleContainer::SaveContainerForm(TBaseStream& stream) const
{
    if (!m_storage)
        return;
    stream.WriteBytes(ContainerSignature);
    stream.WriteCardinal(DVASPECT_CONTENT);
    stream.WriteLongString(WriteCompoundFile(m_storage->Tree));
}

void TOleContainer::SaveDocumentForm(TBaseStream& stream) const
{
    if (!m_storage || !m_loadedData.empty())
        return stream.WriteBytes(m_loadedData);
    stream.WriteLongInt(static_cast<int>(WriteCompoundFile(m_storage->Tree).size()));
    stream.WriteBytes(WriteOle1Stream(m_storage->Tree));
}

// The picture

void TOleContainer::ReadPicture()
{
    const TPresentation picture = ReadPresentation(m_storage->Tree).value_or(TPresentation());
    m_picture = gui::ReadPlainMetafile(picture.Metafile);
    m_extent = picture.Extent;
}

/// A server that gives none leaves the old one.
void TOleContainer::UpdatePicture(const TRef<IUnknown>& object)
{
    TBytes bytes;
    TryOleCall([&] { bytes = Require<IDataObject>(object)->GetData(PictureRequest()); });
    if (const std::optional<TPresentation> picture = PresentationFromPlaceable(bytes.Data)) {
        WritePresentation(m_storage->Tree, *picture);
        ReadPicture();
        OnViewChange();
    }
}

std::optional<TExtent> TOleContainer::Extent() const
{
    return m_picture && m_extent.Width > 0 && m_extent.Height > 0 ? std::optional(m_extent) : std::nullopt;
}

bool TOleContainer::Draw(gui::HDC dc, const TRect& bounds) const
{
    if (!m_picture)
        return false;
    const gui::TSavedDC saved(dc);
    gui::IntersectClipRect(dc, bounds);
    gui::PlayMetaFile(dc, m_picture.Get(), bounds);
    return true;
}

// The server

bool TOleContainer::IsRunning()
{
    if (const TRef<IOleObject> server = m_server; server && !TryOleCall([&] { server->IsUpToDate(); }))
        Disconnect();
    return m_server != nullptr;
}

TRef<IOleObject> TOleContainer::Run()
{
    if (!m_storage || m_linked)
        throw EOleError(OLE_E_CANT_BINDTOSOURCE, "The source of the object cannot be reached");
    if (IsRunning())
        return m_server;
    const TRef<IOleObject> server = Require<IOleObject>(CreateEmbeddedObject(ClassId()));
    try {
        Connect(server);
    } catch (const EOleError&) {
        Disconnect();
        throw;
    }
    return server;
}

void TOleContainer::Connect(const TRef<IUnknown>& object)
{
    const TRef<IOleObject> server = m_server = Require<IOleObject>(object);
    const std::shared_ptr<TSite> site = m_site = std::make_shared<TSite>(*this);
    server->SetClientSite(site);
    if (const auto persist = Require<IPersistStorage>(object); IsBlank(m_storage->Tree))
        persist->InitNew(m_storage);
    else
        RequireSuccess(persist->Load(m_storage), "The server cannot load the object.");
    server->Advise(site);
    Require<IDataObject>(object)->DAdvise(PictureRequest(), site);
}

void TOleContainer::Disconnect()
{
    if (m_site)
        m_site->Container = nullptr;
    m_site.reset();
    m_server.reset();
}

void TOleContainer::DoVerb(int verb)
{
    RequireSuccess(Run()->DoVerb(verb), "The object does not know this verb.");
}

void TOleContainer::SaveObject()
{
    const TRef<IPersistStorage> persist = Require<IPersistStorage>(m_server);
    RequireSuccess(persist->Save(m_storage, true), "The server cannot save the object.");
    m_loadedData.clear();
    Changed();
    persist->SaveCompleted(nullptr);
    UpdatePicture(persist);
}

void TOleContainer::Close()
{
    if (!IsRunning())
        return;
    TRef<IOleObject>(m_server)->Close(OLECLOSE_SAVEIFDIRTY);
    Disconnect();
    OnShowWindow(false);
}

} // namespace qor::exchange
