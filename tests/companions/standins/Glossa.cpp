// Its state lists what was looked up, and becomes the title of the window that it is given.

#include "StandIn.h"
#include "platform/gui/Window.h"

namespace {

system::HGLOBAL StateBlock(std::string_view state)
{
    core::TGMStream block(4096, 4096);
    block.WriteLongInt(static_cast<int>(state.size()));
    block.WriteBytes(state);
    return block.Handle;
}

system::HGLOBAL Open(const char* fileName, gui::HWND)
{
    return StateBlock(fileName);
}

system::HGLOBAL Search(system::HGLOBAL handle, gui::HWND owner)
{
    core::TGMStream request(handle);
    request.BeginLoad();
    std::string state = request.ReadBoolean() ? request.ReadBytes(request.ReadLongInt()) : "";
    state += ' ' + (request.ReadBoolean() ? SymbolsOf(molecule::TMolecule::CreateFromStream(request)) : "-");
    gui::SetWindowText(owner, state);
    return StateBlock(state);
}

} // namespace

QOR_EXPORT_ORDINALS({1, Open}, {3, Search})
