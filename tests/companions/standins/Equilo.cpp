// Its other form of any structure is C-C-N. The user replaces, or when the check is quiet continues.

#include "StandIn.h"

QOR_EXPORT bool CheckTautomersExt(const char*, int, gui::HWND window, int* selected, int quiet)
{
    *selected = 2;
    SendMessage(window, AnswerMessage, quiet == -1 ? 1007 : 1002,
                reinterpret_cast<gui::LPARAM>(ChainOf("CCN").c_str()));
    return true;
}

QOR_EXPORT_ORDINALS({5, CheckTautomersExt})
