#pragma once

#include <cstdlib>
#include <filesystem>
#include <optional>
#include <stdexcept>
#include <string>

namespace qor::tests {

/// An empty folder that is also the place of the user's settings for as long as it lives.
class TScratchFolder
{
public:
    TScratchFolder()
    {
        if (!mkdtemp(m_path.data()))
            throw std::runtime_error("cannot create " + m_path);
        if (const char* settings = std::getenv(SettingsVariable))
            m_formerSettings = settings;
        setenv(SettingsVariable, m_path.c_str(), true);
    }

    ~TScratchFolder()
    {
        if (m_formerSettings)
            setenv(SettingsVariable, m_formerSettings->c_str(), true);
        else
            unsetenv(SettingsVariable);
        std::error_code ignored;
        std::filesystem::remove_all(m_path, ignored);
    }

    TScratchFolder(const TScratchFolder&) = delete;
    TScratchFolder& operator=(const TScratchFolder&) = delete;

    /// The path of an entry of the folder; of the folder itself for an empty name.
    std::string operator/(const std::string& name) const { return m_path + "/" + name; }

private:
    static constexpr const char* SettingsVariable = "XDG_CONFIG_HOME";

    std::string m_path = std::filesystem::temp_directory_path() / "scratch-XXXXXX";
    std::optional<std::string> m_formerSettings;
};

} // namespace qor::tests
