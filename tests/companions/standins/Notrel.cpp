// Makes a chain of the letters of the name, and C-N of an empty one.

#include "StandIn.h"

namespace {

int Version()
{
    return 2;
}

bool LastError(char* buffer, int)
{
    *buffer = '\0';
    return true;
}

bool Generate(system::HGLOBAL* handle, gui::HWND)
{
    core::TGMStream request(*handle);
    request.ReadByte();
    const std::string name = request.ReadString();
    request.FreeHandle();

    core::TGMStream answer(4096, 4096);
    answer.WriteByte(1);
    answer.BeginStore(0);
    molecule::TEdMolecule::CreateFromSDF(*molecule::MolTextToMolecule(ChainOf(name.empty() ? "CN" : name)))
        .WriteTo(answer);
    answer.EndStore();
    *handle = answer.Handle;
    return true;
}

} // namespace

QOR_EXPORT_ORDINALS({1, Version}, {2, LastError}, {4, Generate})
