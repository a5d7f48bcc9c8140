#pragma once

#include "exchange/ole/ObjectStorage.h"
#include "platform/gui/drawing/Metafiles.h"

namespace qor::core {
class TBaseStream;
}

namespace qor::exchange {

/// What the user has asked for in the Insert Object dialog: a new object of a class, or else a copy of a file.
struct TCreateInfo
{
    std::string ClassId;
    std::string FileName;
};

/// Holds one embedded object: its storage as the server last saved it, and the server while that runs.
/// Whatever needs the server throws `EOleError`; drawing, copying and writing do not need it.
class TOleContainer
{
public:
    TOleContainer();
    TOleContainer(const TOleContainer&) = delete;
    TOleContainer& operator=(const TOleContainer&) = delete;
    /// Closes the object.
    virtual ~TOleContainer();

    /// The server has saved the object since this was cleared.
    bool Modified = false;

    bool HoldsObject() const { return m_storage != nullptr; }
    bool IsLinked() const { return m_linked; }
    /// Both are empty without an object.
    std::string ClassId() const;
    std::string ProgId() const;

    void CreateObjectFromInfo(const TCreateInfo& info);
    /// Takes the object on the clipboard.
    void Paste();
    /// Closes the object, and puts it on the clipboard.
    void Copy();
    void AssignObject(const TOleContainer& source);

    /// Takes the container form or the document form. What cannot be read gives no object, but is written back.
    void Load(std::string data);
    /// A signature, the aspect, and the storage as a compound file behind its size.
    void SaveContainerForm(core::TBaseStream& stream) const;
    /// The size of that compound file, and the object as an OLE 1 stream. Until the server changes an object that was
    /// loaded, this is the very data that it was loaded from.
    void SaveDocumentForm(core::TBaseStream& stream) const;

    /// The size of the object's picture; nothing without one.
    std::optional<com::TExtent> Extent() const;
    /// False without a picture.
    bool Draw(gui::HDC dc, const TRect& bounds) const;

    /// Asks the server, which may have ended without a word.
    bool IsRunning();
    /// Starts the server and has it load the object, unless it runs.
    com::TRef<com::IOleObject> Run();
    void DoVerb(int verb);
    /// Lets the server save its changes and end the editing.
    void Close();

protected:
    virtual void Changed() { Modified = true; }
    virtual void OnShowWindow(bool /*show*/) {}
    /// The picture is a new one.
    virtual void OnViewChange() {}

private:
    class TSite;

    void SetStorage(com::TStorageTree tree);
    void CreateFromFile(const std::string& fileName);
    void Connect(const com::TRef<com::IUnknown>& object);
    void Disconnect();
    void SaveObject();
    void UpdatePicture(const com::TRef<com::IUnknown>& object);
    void ReadPicture();

    com::TRef<com::TStorage> m_storage;
    bool m_linked = false;
    std::string m_loadedData;
    gui::TOwned<gui::HMETAFILE> m_picture;
    com::TExtent m_extent;
    com::TRef<com::IOleObject> m_server;
    std::shared_ptr<TSite> m_site;
};

} // namespace qor::exchange
