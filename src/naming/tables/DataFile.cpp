#include "naming/tables/DataFile.h"

#include "lib/core/Exceptions.h"
#include "lib/core/FileStream.h"
#include "lib/core/Paths.h"
#include "naming/state/ErrorInfo.h"
#include "platform/system/Module.h"

namespace qor::naming {

namespace {

int FolderChanges = 0;

std::string& Folder()
{
    static std::string folder = system::SuiteFolder();
    return folder;
}

} // namespace

const std::string& DataFolder()
{
    return Folder();
}

void SetDataFolder(std::string_view folder)
{
    Folder() = folder.empty() ? system::SuiteFolder() : core::AddBackslash(folder);
    ++FolderChanges;
}

int DataFolderChanges()
{
    return FolderChanges;
}

void WriteDataFileHeader(core::TBaseStream& stream, const TDataFile& file)
{
    stream.WriteBytes(DataFileSignature);
    if (file.ByteVersion)
        stream.WriteByte(static_cast<std::uint8_t>(file.Version));
    else
        stream.WriteInt16(file.Version);
}

bool ReadDataFileHeader(core::TBaseStream& stream, const TDataFile& file)
{
    return stream.ReadBytes(DataFileSignature.size()) == DataFileSignature &&
           (file.ByteVersion ? stream.ReadByte() : stream.ReadInt16()) == file.Version;
}

bool ReadDataFile(const TDataFile& file, const std::function<bool(core::TBaseStream&)>& read)
{
    core::TBufStream stream(DataFolder() + std::string(file.Name), core::TFileMode::Read);
    if (!stream.IsOk())
        return Refuse(file.MissingMessage);
    try {
        return (ReadDataFileHeader(stream, file) && read(stream) && stream.IsOk()) || Refuse(file.OldMessage);
    } catch (const core::EQorException&) {
        return Refuse(file.OldMessage);
    }
}

} // namespace qor::naming
