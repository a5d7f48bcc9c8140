// Has one name for everything but single atoms.

#include "StandIn.h"

namespace {

bool LastError(char* buffer, int size)
{
    return CopyOut("Too small to name", buffer, size);
}

gui::HWND SetParent(gui::HWND window)
{
    return window;
}

bool Generate(const char* fileName, char* buffer, int size, bool markup)
{
    return ReadMolecule(fileName)->Count() > 1 && CopyOut(markup ? "(2%{R})-${a}-ol" : "plain", buffer, size);
}

} // namespace

QOR_EXPORT_ORDINALS({1, LastError}, {2, SetParent}, {3, Generate})
