// Lifts the first atom out of the plane by half a bond and adds all hydrogens. It gives up on sulfur.

#include "StandIn.h"

namespace {

std::string lastError;

gui::LRESULT SendGeometry(gui::HWND window, int kind, const molecule::T3DCoordMolecule& structure)
{
    std::vector<std::pair<molecule::TPosition, int>> records;
    for (const molecule::TPosition& position : structure.Coordinates)
        records.emplace_back(position, 0);
    records.front().first.Z -= 0.665F;
    for (int atom = 1; atom <= structure.Count(); ++atom) {
        const molecule::TPosition at = structure.Position(atom);
        for (int i = 0; i < structure.HydrogenCount(atom); ++i)
            records.emplace_back(molecule::TPosition{at.X + 0.6F * (i - 1), at.Y + (atom % 2 ? 1 : -1), at.Z}, atom);
    }

    core::TGMStream block(4096, 4096);
    block.BeginStore(0);
    block.WriteLongInt(static_cast<int>(records.size()));
    for (const auto& [position, parent] : records) {
        block.WriteValue(position);
        block.WriteLongInt(parent);
    }
    block.EndStore();
    const gui::LRESULT reply = SendMessage(window, AnswerMessage, kind, reinterpret_cast<gui::LPARAM>(block.Handle));
    block.FreeHandle();
    return reply;
}

bool Optimize(system::HGLOBAL handle, gui::HWND window)
{
    core::TGMStream request(handle);
    const auto structure = molecule::T3DCoordMolecule::CreateFromStream(request);
    SendMessage(window, AnswerMessage, 1005);
    SendMessage(window, AnswerMessage, 1004, reinterpret_cast<gui::LPARAM>("Grad:       1.0000"));
    lastError = SymbolsOf(structure).find('S') != std::string::npos ? "No parameters" : "";
    if (!lastError.empty())
        return false;
    if (SendGeometry(window, 1003, structure) == 1)
        SendGeometry(window, 1006, structure);
    return true;
}

bool LastError(char* buffer, int size)
{
    return CopyOut(lastError, buffer, size);
}

} // namespace

QOR_EXPORT_ORDINALS({2, Optimize}, {3, LastError})
