// The library that shows the tip of the day, and edits the tips.

#include "platform/system/Exports.h"
#include "lib/core/Paths.h"
#include "lib/core/Startup.h"
#include "platform/system/FileSystem.h"
#include "tips/TipsMaker.h"

using namespace qor;
using tips::TTipsDB;

namespace {

bool Show(std::uint32_t owner, bool* showAtStartup, auto readDatabase)
{
    return system::GuardExport(false, [&] {
        core::QorSysStartup();
        std::optional<TTipsDB> database = readDatabase();
        if (!database || !showAtStartup)
            return false;
        tips::ShowTipsModal(gui::HWND{owner}, std::move(*database), *showAtStartup);
        return true;
    });
}

} // namespace

QOR_EXPORT int GetVersion()
{
    return 2;
}

/// Takes the bytes of a database, such as those of a resource.
QOR_EXPORT bool ShowTips(std::uint32_t owner, const char* data, int size, int /*unused*/, int /*unused*/,
                         bool* showAtStartup)
{
    return data && size > 0 && Show(owner, showAtStartup, [&] {
               return TTipsDB::CreateFromBytes({data, static_cast<std::size_t>(size)});
           });
}

QOR_EXPORT bool ExecTipsMaker(std::uint32_t owner)
{
    return system::GuardExport(false, [&] {
        core::QorSysStartup();
        tips::TTipsMaker(gui::HWND{owner}).ShowModal();
        return true;
    });
}

/// A relative name is one in the folder of the calling program.
QOR_EXPORT bool ShowTipsFile(std::uint32_t owner, const char* fileName, bool* showAtStartup)
{
    return fileName && Show(owner, showAtStartup, [&] {
               return TTipsDB::CreateFromFile(
                   system::JoinPath(core::ExtractDir(system::GetModuleFileName({})), fileName));
           });
}

QOR_EXPORT_ORDINALS({1, ::GetVersion}, {2, ::ShowTips}, {3, ::ExecTipsMaker}, {4, ::ShowTipsFile})
