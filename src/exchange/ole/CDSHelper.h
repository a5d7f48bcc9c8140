#pragma once

#include "lib/core/Stream.h"
#include "platform/com/Embedding.h"
#include "platform/gui/Clipboard.h"
#include "platform/gui/drawing/Handles.h"

namespace qor::exchange {

class TOleCDServer;

enum TServerEvent
{
    seSaved,
    seClosed,
    seSaveObject, ///< Has the container save the object, when it is dirty.
    seDataChanged,
    seShown,
    seHidden,
    seShowObject,
    seHostNames,
    seClosing
};

/// What the container calls itself and the object. Filled for `seHostNames` only.
struct THostNames
{
    std::string Application;
    std::string Object;
};

/// A program's side of an embedded object. The `TOleCDServer` that speaks to the container owns it.
class TCDSHelper : public core::TBaseObject
{
public:
    TCDSHelper() = default;
    TCDSHelper(const TCDSHelper&) = delete;
    TCDSHelper& operator=(const TCDSHelper&) = delete;

    /// The stream holds the native data, with their 32-bit length, and stands at its start.
    virtual com::HRESULT LoadFromStream(core::TBaseStream& stream) = 0;
    virtual com::HRESULT SaveToStream(core::TBaseStream& stream) = 0;
    // The base reads and writes a storage file.
    virtual com::HRESULT LoadFromFile(const std::string& fileName);
    virtual com::HRESULT SaveToFile(const std::string& fileName, bool remember);

    /// Draws the object at the size of its extent.
    virtual void Draw(gui::HDC) {}
    /// The bytes of a clipboard format. The base makes `CF_METAFILEPICT` and `CF_DIB` with `Draw`.
    virtual std::optional<std::string> RenderFormat(unsigned format);
    // Formats that the clipboard gets besides the usual ones.
    virtual int ExtraFormatCount() const { return 0; }
    virtual std::optional<gui::TClipboardEntry> GetExtraFormat(int /*index*/) { return std::nullopt; }

    virtual std::string NativeFormatName() const = 0;
    virtual std::string UserTypeName() const = 0;

    /// Comes after the server has told the container. An exception fails the container's call.
    virtual void OnServerEvent(TServerEvent event, const THostNames& names) = 0;
    /// The object has changed.
    virtual void Update() { FireEvent(seDataChanged); }

    unsigned NativeFormat() const { return gui::RegisterClipboardFormat(NativeFormatName()); }
    /// Null before there is one, and while it is destroyed. A container may let go of its server whenever it is told
    /// something, so hold the answer to keep this helper alive over an event.
    std::shared_ptr<TOleCDServer> Server() const;

    /// In screen pixels.
    TSize GetExtent() const { return m_extent; }
    void SetExtent(TSize extent) { m_extent = extent; }
    bool IsDirty() const { return m_dirty; }
    void SetDirty() { m_dirty = true; }
    void ClearDirty() { m_dirty = false; }

    /// False without a server, and when the container was to save the object and has not.
    bool FireEvent(TServerEvent event);
    bool SaveObject() { return FireEvent(seSaveObject); }
    /// True when the container has the object as it is now.
    bool UpdateAndSave();
    /// The user has closed the object's window.
    void ObjectClosing();
    /// Writes the native stream, unless saving fails.
    com::HRESULT SaveToStorage(com::IStorage& storage);

private:
    friend class TOleCDServer;

    std::optional<std::string> RenderBitmap();
    std::optional<std::string> RenderMetafilePicture();

    TSize m_extent;
    bool m_dirty = false;
    TOleCDServer* m_server = nullptr;
};

com::TExtent PixelsToExtent(TSize pixels);
TSize ExtentToPixels(com::TExtent extent);

} // namespace qor::exchange
