// Shows the symbols of the structure as the title of the window that it is given.

#include "StandIn.h"
#include "platform/gui/Window.h"

QOR_EXPORT bool CalculateBoilingPointForMolFile(const char* fileName, gui::HWND owner)
{
    gui::SetWindowText(owner, SymbolsOf(*ReadMolecule(fileName)));
    return true;
}

QOR_EXPORT_ORDINALS({1, CalculateBoilingPointForMolFile})
