#include "appbase/TipsDLL.h"

#include "lib/core/Exceptions.h"
#include "platform/system/FileSystem.h"

namespace qor::appbase {
namespace {

constexpr const char* LibraryName = "HINTEL.DLL";

} // namespace

bool TTipsDLL::Exists()
{
    return system::FileExists(system::NativeModulePath(LibraryName));
}

TTipsDLL::TTipsDLL() : m_library(LibraryName)
{
    if (!m_library)
        throw core::EFail(std::string("Unable to load library ") + LibraryName);
}

bool TTipsDLL::ShowTipsFile(gui::HWND owner, const std::string& fileName, bool& showAtStartUp) const
{
    auto* show = system::GetProc<bool(std::uint32_t, const char*, bool*)>(m_library.Handle(), "ShowTipsFile");
    return show && show(owner.Value, fileName.c_str(), &showAtStartUp);
}

} // namespace qor::appbase
