#pragma once

#include "exchange/ole/CDSHelper.h"
#include "exchange/ole/EmbeddingClasses.h"
#include "exchange/ole/SharedDataObject.h"

namespace qor::exchange {

/// One embedded object as containers see it, for any program of the suite. Make it with `std::make_shared`.
class TOleCDServer : public com::IOleObject,
                     public com::IPersistStorage,
                     public com::IPersistFile,
                     public TSharedDataObject
{
public:
    TOleCDServer(const TEmbeddingClass& objectClass, std::unique_ptr<TCDSHelper> helper);
    ~TOleCDServer() override;

    TCDSHelper& Helper() const { return *m_helper; }
    bool HasClientSite() const { return m_clientSite != nullptr; }
    /// Tells the container, which may have gone, and then the helper. See `TCDSHelper::FireEvent`.
    bool FireEvent(TServerEvent event, const THostNames& names = {});

    std::optional<std::string> RenderFormat(unsigned format);
    /// Every format that can be rendered.
    TDataObject CreateSnapshot();
    /// The clipboard keeps data of its own, so the server may go at once.
    void SetClipboard();
    bool InitFromDataObject(com::IDataObject& data);
    /// False for a file that is no storage, and when the helper refuses its content. Throws `EOleError`.
    bool LoadStorageFile(const std::string& fileName);
    /// Throws `EOleError`, and leaves an older file as it was.
    void SaveStorageFile(const std::string& fileName);

    // IPersistStorage and IPersistFile
    std::string GetClassID() override { return std::string(m_class.Id); }
    bool IsDirty() override;
    void InitNew(const com::TRef<com::IStorage>& storage) override;
    com::HRESULT Load(const com::TRef<com::IStorage>& storage) override;
    com::HRESULT Save(const com::TRef<com::IStorage>& storage, bool sameAsLoad) override;
    void SaveCompleted(const com::TRef<com::IStorage>& newStorage) override;
    void HandsOffStorage() override;
    com::HRESULT Load(const com::TNativeText& fileName) override;
    com::HRESULT Save(const com::TNativeText& fileName, bool remember) override;
    void SaveCompleted(const com::TNativeText& fileName) override;
    com::TNativeText GetCurFile() override;

    // IOleObject
    void SetClientSite(const com::TRef<com::IOleClientSite>& site) override { m_clientSite = site; }
    com::TRef<com::IOleClientSite> GetClientSite() override { return m_clientSite; }
    void SetHostNames(const com::TNativeText& application, const com::TNativeText& object) override;
    /// Fails, and stays open, when the object was to be saved and could not be.
    void Close(int saveOption) override;
    void SetMoniker(const com::TNativeText& name) override;
    com::TNativeText GetMoniker() override;
    com::HRESULT InitFromData(const com::TRef<com::IDataObject>& data) override;
    com::TRef<com::IDataObject> GetClipboardData() override;
    com::HRESULT DoVerb(int verb) override;
    com::HRESULT EnumVerbs() override { return com::OLE_S_USEREG; }
    void Update() override { m_helper->Update(); }
    com::HRESULT IsUpToDate() override { return com::S_OK; }
    std::string GetUserClassID() override { return GetClassID(); }
    com::HRESULT GetUserType() override { return com::OLE_S_USEREG; }
    void SetExtent(std::uint32_t aspect, const com::TExtent& size) override;
    com::TExtent GetExtent(std::uint32_t aspect) override;
    int Advise(const com::TRef<com::IAdviseSink>& sink) override;
    void Unadvise(int connection) override;
    com::TVariantArray EnumAdvise() override;
    com::HRESULT GetMiscStatus() override { return com::OLE_S_USEREG; }
    void SetColorScheme(const com::TBytes& palette) override;

    // IDataObject; the rest of it answers from the declared formats.
    com::TBytes GetData(const com::TFormatRequest& format) override;
    com::HRESULT GetDataHere(const com::TFormatRequest& format, const com::TRef<com::IStorage>& storage) override;

private:
    enum class TState : std::uint8_t
    {
        Uninitialised,
        Normal,
        NoScribble,
        HandsOff
    };

    void RequireState(std::initializer_list<TState> states) const;
    com::HRESULT LoadNativeData(std::string data);
    std::optional<std::string> NativeData();
    std::optional<std::string> RenderStorageFormat(unsigned format);
    void WriteIdentity(com::IStorage& storage) const;
    bool TellContainer(TServerEvent event);
    bool AskContainerToSave();
    bool ShouldSaveOnClose(int saveOption) const;

    TEmbeddingClass m_class;
    std::unique_ptr<TCDSHelper> m_helper;
    TState m_state = TState::Uninitialised;
    com::TRef<com::IStorage> m_storage;
    com::TRef<com::IOleClientSite> m_clientSite;
    std::map<int, com::TRef<com::IAdviseSink>> m_advisers;
    int m_lastConnection = 0;
};

} // namespace qor::exchange
