// The library that the scripts of the installation engine call. Its Booleans have 32 bits: -1 or 0.

#include "platform/system/Exports.h"
#include "installer/EmptyFolders.h"
#include "installer/LocalSetupItem.h"
#include "lib/core/Settings.h"
#include "lib/core/Startup.h"

using namespace qor;

namespace {

constexpr int ValueBufferSize = 512;

int Answer(auto&& body)
{
    return system::GuardExport(0, [&] {
        core::QorSysStartup();
        return body() ? -1 : 0;
    });
}

std::string Text(const char* text)
{
    return text ? text : "";
}

} // namespace

QOR_EXPORT int GetVersion()
{
    return 1;
}

QOR_EXPORT int UpdateQorVazeIni(const char* folder, const char* fileName, const char* /*unused*/,
                                const char* displayName, int programId)
{
    return Answer([&] {
        return installer::TLocalSetupItem{Text(fileName), Text(displayName), programId}.WriteEntry(Text(folder));
    });
}

/// An empty value removes the key, and a null key the section.
QOR_EXPORT int QorWriteProfString(const char* file, const char* section, const char* key, const char* value)
{
    return Answer([&] {
        const auto name = key ? std::optional<std::string_view>(key) : std::nullopt;
        return core::ProfileWriteString(Text(section), name, Text(value), false, Text(file));
    });
}

QOR_EXPORT int QorGetProfString(const char* file, const char* section, const char* key, char* value)
{
    return Answer([&] {
        return value &&
               core::ProfileGetString(Text(section), Text(key), "", true, Text(file), ValueBufferSize, value) > 0;
    });
}

QOR_EXPORT int DelEmptyDirs(const char* folder)
{
    return Answer([&] { return installer::DeleteEmptyDirs(Text(folder)); });
}

QOR_EXPORT_ORDINALS({1, ::GetVersion}, {20, ::UpdateQorVazeIni}, {28, ::QorWriteProfString}, {29, ::QorGetProfString},
                    {30, ::DelEmptyDirs})
