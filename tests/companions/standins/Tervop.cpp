// Has three names for everything.

#include "StandIn.h"

namespace {

int Unused()
{
    return 0;
}

bool GetName(int index, char* buffer, int size)
{
    return CopyOut("name" + std::to_string(index), buffer, size);
}

bool Generate(const char*, int* count, bool)
{
    *count = 3;
    return true;
}

gui::HWND SetParent(gui::HWND window)
{
    return window;
}

} // namespace

QOR_EXPORT_ORDINALS({1, Unused}, {2, SetParent}, {3, Unused}, {4, GetName}, {5, Generate}, {6, Unused}, {7, Unused})
