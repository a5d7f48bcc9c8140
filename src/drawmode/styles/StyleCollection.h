#pragma once

#include "drawmode/styles/StyleGroup.h"

#include <list>

namespace qor::drawmode {

inline constexpr std::string_view SystemStyleFile = "grsystem.stl", UserStyleFile = "grstyles.stl";

/// The named styles of drawing mode. A group stays at its address until it is removed.
class TDrStyleCollection
{
public:
    std::list<TDrStyleGroup> Groups;

    /// Adds the groups whose names are new. False for damaged data, of which those before the damage are added.
    bool Read(core::TBaseStream& stream, bool system);
    void Write(core::TBaseStream& stream) const;

    void ReadSystemStyles();
    /// Without a file in the folder, it takes the one beside the program.
    void ReadUserStyles(const std::string& folder);
    /// Writes nothing while the groups are as they were read. A damaged file is first moved to `DamagedFileCopy`.
    [[nodiscard]] bool WriteUserStyles(const std::string& folder);
    /// Empty unless the user's file was damaged.
    const std::string& DamagedFile() const { return m_damagedFile; }
    std::string DamagedFileCopy() const { return m_damagedFile + ".damaged"; }

    TDrStyleGroup* FindByName(std::string_view name);
    void Remove(const TDrStyleGroup* group);
    /// Sorted.
    std::vector<std::string> NamesWithAny(int mask) const;
    bool HasAny(int mask) const;

private:
    bool ReadFile(const std::string& path, bool system);
    std::string Bytes() const;

    std::string m_savedBytes;
    std::string m_damagedFile;
};

} // namespace qor::drawmode
