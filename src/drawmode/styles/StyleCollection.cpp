#include "drawmode/styles/StyleCollection.h"

#include "lib/core/FileStream.h"
#include "lib/core/MemStream.h"
#include "platform/system/FileSystem.h"
#include "platform/system/Module.h"

#include <algorithm>
#include <set>

namespace qor::drawmode {

using namespace core;

namespace {

std::string BesideProgram(std::string_view name)
{
    const std::string program = system::GetModuleFileName({});
    return system::JoinPath(program.substr(0, program.rfind('/')), name);
}

} // namespace

bool TDrStyleCollection::Read(TBaseStream& stream, bool system)
{
    for (int left = stream.ReadInt16(); left > 0 && stream.IsOk(); --left) {
        TDrStyleGroup group(stream);
        group.System = system;
        if (stream.IsOk() && !FindByName(group.Name))
            Groups.push_back(std::move(group));
    }
    return stream.IsOk();
}

void TDrStyleCollection::Write(TBaseStream& stream) const
{
    stream.WriteInt16(static_cast<int>(Groups.size()));
    for (const TDrStyleGroup& group : Groups)
        group.WriteTo(stream);
}

std::string TDrStyleCollection::Bytes() const
{
    TMemStream stream;
    Write(stream);
    return stream.Bytes();
}

bool TDrStyleCollection::ReadFile(const std::string& path, bool system)
{
    TBufStream stream(path, TFileMode::Read);
    const bool sound = Read(stream, system);
    m_savedBytes = Bytes();
    return sound;
}

void TDrStyleCollection::ReadSystemStyles()
{
    ReadFile(BesideProgram(SystemStyleFile), true);
}

void TDrStyleCollection::ReadUserStyles(const std::string& folder)
{
    const std::string path = system::JoinPath(folder, UserStyleFile);
    if (folder.empty() || !system::FileExists(path))
        ReadFile(BesideProgram(UserStyleFile), false);
    else if (!ReadFile(path, false))
        m_damagedFile = path;
}

bool TDrStyleCollection::WriteUserStyles(const std::string& folder)
{
    const std::string bytes = Bytes();
    if (bytes == m_savedBytes)
        return true;
    if (system::FileExists(m_damagedFile) && !system::MoveFile(m_damagedFile, DamagedFileCopy()))
        return false;
    m_damagedFile.clear();

    const auto write = [&bytes](TBaseStream& stream) { stream.WriteBytes(bytes); };
    if (!system::ForceDirectories(folder) || !SaveStreamToFile(system::JoinPath(folder, UserStyleFile), write))
        return false;
    m_savedBytes = bytes;
    return true;
}

TDrStyleGroup* TDrStyleCollection::FindByName(std::string_view name)
{
    const auto group = std::ranges::find(Groups, name, &TDrStyleGroup::Name);
    return name.empty() || group == Groups.end() ? nullptr : &*group;
}

void TDrStyleCollection::Remove(const TDrStyleGroup* group)
{
    Groups.remove_if([group](const TDrStyleGroup& held) { return &held == group; });
}

std::vector<std::string> TDrStyleCollection::NamesWithAny(int mask) const
{
    std::set<std::string> names;
    for (const TDrStyleGroup& group : Groups)
        if (!group.Name.empty() && (group.ContentFlags() & mask))
            names.insert(group.Name);
    return {names.begin(), names.end()};
}

bool TDrStyleCollection::HasAny(int mask) const
{
    return std::ranges::any_of(Groups, [mask](const TDrStyleGroup& group) { return group.ContentFlags() & mask; });
}

} // namespace qor::drawmode
