#include "viewer3d/window/UsedDocList.h"

#include "lib/core/AppSettings.h"
#include "lib/core/CommandLine.h"
#include "lib/window/menus/Menus.h"
#include "platform/system/CodePages.h"
#include "platform/system/Registry.h"
#include "viewer3d/res/Viewer.rh"

#include <algorithm>

namespace qor::viewer3d {

using namespace window;

namespace {

constexpr int Capacity = CM_LAST_RECENT - CM_FIRST_RECENT + 1;
constexpr int CaptionLength = 30;
constexpr std::string_view CountKey = "DocCount";

std::string EntryKey(int index)
{
    return "Doc" + std::to_string(index);
}

std::string EntryCaption(int index, const std::string& fileName)
{
    std::string caption = '&' + std::to_string(index + 1) + ' ';
    for (const char letter : core::ShortenPath(system::FromUtf8(fileName), CaptionLength))
        caption.append(letter == '&' ? 2 : 1, letter);
    return caption;
}

} // namespace

void TUsedDocList::Load(std::string_view section)
{
    m_names.clear();
    for (int index = std::clamp(core::ReadSettingIntFrom(section, CountKey, 0), 0, Capacity); index-- > 0;)
        Add(core::ReadSettingString(section, EntryKey(index), {}));
}

void TUsedDocList::Save(std::string_view section) const
{
    const system::TRegistryBatch batch;
    core::WriteSettingIntTo(section, CountKey, static_cast<int>(m_names.size()));
    for (int index = 0; index < std::ssize(m_names); ++index)
        core::WriteSettingString(section, EntryKey(index), m_names[index]);
}

void TUsedDocList::Add(const std::string& fileName)
{
    if (fileName.empty())
        return;
    Remove(fileName);
    m_names.insert(m_names.begin(), fileName);
    if (m_names.size() > Capacity)
        m_names.pop_back();
}

void TUsedDocList::Remove(const std::string& fileName)
{
    std::erase(m_names, fileName);
}

std::string TUsedDocList::FileOfCommand(int command) const
{
    const int index = command - CM_FIRST_RECENT;
    return index >= 0 && index < std::ssize(m_names) ? m_names[index] : std::string();
}

void TUsedDocList::UpdateMenu(gui::TMenuItem& fileMenu) const
{
    for (int command = CM_FIRST_RECENT; command <= CM_LAST_RECENT; ++command)
        MenuDeleteItem(&fileMenu, command);
    RemoveTrailingSeparator(&fileMenu);
    if (m_names.empty() || MenuItemCommand(&fileMenu, fileMenu.Count() - 1) != CM_EXIT_VIEWER)
        return;
    MenuAppendItem(&fileMenu, gui::MF_SEPARATOR, 0);
    for (int index = 0; index < std::ssize(m_names); ++index)
        MenuAppendItem(&fileMenu, gui::MF_STRING, CM_FIRST_RECENT + index, EntryCaption(index, m_names[index]));
}

} // namespace qor::viewer3d
