#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace qor::installer {

/// The engine's setup program, in every package.
inline constexpr std::string_view EngineSetupFile = "_setup.ex_";

/// A folder with the files of a setup package, or with those that an installation keeps of it.
class TSetupPackage
{
public:
    explicit TSetupPackage(std::string_view folder);

    /// With its closing separator.
    const std::string& Folder() const { return m_folder; }
    /// Spelt as on disk, for packages come with their names in any case.
    std::string PathOf(std::string_view fileName) const;

    /// An installed product's folder lacks the archive of the engine's kernel.
    bool IsEngineLess() const;
    bool IsComplete() const;

    /// Empty when the setup file names none.
    std::string ProductCode() const;
    /// The folders of the packages to be removed along with this one, in the order of removal.
    std::vector<std::string> SequenceFolders() const;

    /// Where the engine unpacks; empty unless the product code can be the name of one folder.
    std::string TempSetupFolder() const;
    void DeleteTempSetupFolder() const;

private:
    std::string m_folder;
};

} // namespace qor::installer
