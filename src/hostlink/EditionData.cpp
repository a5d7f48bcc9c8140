#include "hostlink/EditionData.h"

#include "lib/core/Exceptions.h"
#include "lib/core/MemStream.h"
#include "platform/system/File.h"

namespace qor::hostlink {

TSpecialEditionData::TSpecialEditionData(core::TBaseStream& stream)
{
    Read(stream);
}

TSpecialEditionData::TSpecialEditionData(const std::string& fileName)
{
    core::TMemStream stream(system::ReadWholeFile(fileName).value_or(""));
    Read(stream);
    if (!stream.IsOk())
        throw core::EFail::CreateForObject(this);
}

void TSpecialEditionData::Read(core::TBaseStream& stream)
{
    stream.BeginLoadAnyVersion();
    Title = stream.ReadString();
    ProgramId = stream.ReadLongInt();
    HelpFile = stream.ReadString();
    if (stream.ReadBoolean()) {
        stream.BeginLoadAnyVersion();
        SplashBitmap = stream.ReadBytes(stream.ChunkBytesLeft());
        stream.EndLoad();
    }
    stream.EndLoad();
}

} // namespace qor::hostlink
