#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace qor::gui {
class TMenuItem;
}

namespace qor::viewer3d {

/// The documents that were closed last, the latest first.
class TUsedDocList
{
public:
    void Load(std::string_view section);
    void Save(std::string_view section) const;

    void Add(const std::string& fileName);
    void Remove(const std::string& fileName);

    /// Empty when the command has no entry.
    std::string FileOfCommand(int command) const;
    /// Lists the entries behind the menu's Exit.
    void UpdateMenu(gui::TMenuItem& fileMenu) const;

private:
    std::vector<std::string> m_names;
};

} // namespace qor::viewer3d
