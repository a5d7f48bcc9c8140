#include "platform/system/Exports.h"
#include "platform/system/GlobalMemory.h"
#include "platform/system/Resources.h"

#include <stdexcept>

using namespace qor::system;

QOR_EXPORT HGLOBAL Greeting()
{
    return GlobalFromBytes(LoadString(ThisModule(), 1));
}

QOR_EXPORT int Halve(int number)
{
    return GuardExport(-1, [&] { return number % 2 == 0 ? number / 2 : throw std::domain_error("odd"); });
}

QOR_EXPORT_ORDINALS({1, ::Greeting}, {7, ::Halve})
