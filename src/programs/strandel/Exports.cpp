// Strandel converts between molfiles and SMILES.

#include "platform/system/Exports.h"

#include "lib/core/CStrings.h"
#include "lib/core/Startup.h"
#include "services/smiles/Converter.h"

#include <algorithm>

namespace {

using namespace qor;

constexpr int Version = 1;
constexpr int MaxErrorLength = 255;

smiles::TConverter Converter;

template <typename Body>
bool Convert(Body body) noexcept
{
    try {
        core::QorSysStartup();
        return body();
    } catch (...) {
        Converter.SetLastErrorOnce("Exception in STRANDEL.DLL");
        return false;
    }
}

} // namespace

QOR_EXPORT int GetVersion()
{
    return Version;
}

/// The buffer has room for `size` characters and a terminator.
QOR_EXPORT bool GetLastError(char* buffer, int size)
{
    core::StrLCopySafe(buffer, Converter.LastError().c_str(), std::clamp(size, 0, MaxErrorLength));
    return buffer && !Converter.LastError().empty();
}

QOR_EXPORT bool GetSmilesStr(const char* fileName, char* buffer, int size)
{
    const std::span<char> room(buffer, buffer ? std::max(size, 0) : 0);
    return Convert([&] { return Converter.MolToSmiles(core::PCharToStr(fileName), room); });
}

QOR_EXPORT bool GetStructFromSmiles(const char* text, const char* fileName)
{
    return Convert([&] { return Converter.SmilesToMol(core::PCharToStr(text), core::PCharToStr(fileName), false); });
}

QOR_EXPORT_ORDINALS({1, ::GetVersion}, {2, ::GetLastError}, {3, ::GetSmilesStr}, {4, ::GetStructFromSmiles})
