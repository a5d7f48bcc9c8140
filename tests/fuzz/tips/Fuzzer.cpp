#include "fuzz/frame/Fuzzer.h"

#include "TestPaths.h"
#include "platform/gui/controls/Rtf.h"
#include "platform/system/File.h"
#include "tips/TipsDB.h"

namespace qor::fuzz {

std::vector<std::string> Seeds()
{
    return {system::ReadWholeFile(QOR_SUITE_DIR "/Vardex.tdb").value()};
}

void Read(std::string_view bytes)
{
    if (auto database = tips::TTipsDB::CreateFromBytes(bytes))
        for (int& index = database->CurrentIndex; index < database->Count(); ++index)
            gui::ReadRtf(database->CurrentTip().Rtf);
}

} // namespace qor::fuzz
