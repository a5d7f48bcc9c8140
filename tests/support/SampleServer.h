#pragma once

#include "exchange/ole/OleCDServer.h"
#include "lib/core/RegistryValues.h"
#include "platform/gui/drawing/DeviceContext.h"

namespace qor::tests {

inline constexpr exchange::TEmbeddingClass NoteClass{"Test.Note", "{7E570000-0000-0000-C000-000000000046}", {}, {}};

/// The smallest embedded object: a text, which is shown as a red box of one inch by a half.
class TNoteHelper : public exchange::TCDSHelper
{
public:
    static constexpr gui::COLORREF Red = gui::RGB(255, 0, 0);

    TNoteHelper() { SetExtent({96, 48}); }

    std::string Text;
    std::vector<exchange::TServerEvent> Events;
    bool CanSave = true;

    /// As if the user had changed the text and chosen Update.
    bool Edit(std::string text)
    {
        Text = std::move(text);
        SetDirty();
        return UpdateAndSave();
    }

    com::HRESULT LoadFromStream(core::TBaseStream& stream) override
    {
        Text = stream.ReadLongString();
        return stream.IsOk() ? com::S_OK : com::S_FALSE;
    }

    com::HRESULT SaveToStream(core::TBaseStream& stream) override
    {
        stream.WriteLongString(Text);
        return CanSave ? com::S_OK : com::S_FALSE;
    }

    void Draw(gui::HDC dc) override { gui::FillRect(dc, TRect::At({}, GetExtent()), Red); }
    std::string NativeFormatName() const override { return "Test Note"; }
    std::string UserTypeName() const override { return "Note"; }
    void OnServerEvent(exchange::TServerEvent event, const exchange::THostNames&) override { Events.push_back(event); }
};

inline std::shared_ptr<exchange::TOleCDServer> MakeNoteServer()
{
    return std::make_shared<exchange::TOleCDServer>(NoteClass, std::make_unique<TNoteHelper>());
}

inline TNoteHelper& NoteOf(const std::shared_ptr<exchange::TOleCDServer>& server)
{
    return static_cast<TNoteHelper&>(server->Helper());
}

/// Serves notes from this process while it lives.
class TNoteClassObject
{
public:
    TNoteClassObject()
    {
        const std::string id(NoteClass.Id), progId(NoteClass.ProgId);
        const std::pair<std::string, std::string> keys[] = {
            {progId, "Note"}, {progId + "\\CLSID", id}, {"CLSID\\" + id + "\\ProgID", progId}};
        for (const auto& [key, value] : keys)
            core::RegWriteStringAt(system::HKEY_CLASSES_ROOT, key, {}, value);
        exchange::RegisterEmbeddingClass(id, [this] { return Newest = MakeNoteServer(); });
    }

    ~TNoteClassObject() { exchange::RevokeEmbeddingClass(NoteClass.Id); }

    std::shared_ptr<exchange::TOleCDServer> Newest;
};

} // namespace qor::tests
