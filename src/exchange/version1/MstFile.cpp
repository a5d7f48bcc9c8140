#include "exchange/version1/MstFile.h"

#include "chemobjects/chemistry/Version1.h"
#include "exchange/res/Filters.rh"
#include "lib/core/ResourceStrings.h"
#include "lib/core/Stream.h"

namespace qor::exchange {

bool ReadMstSignature(core::TBaseStream& stream)
{
    constexpr std::string_view ShortSignature{"USSR\x1A\0", 6};
    constexpr int LongSignatureSize = 29;
    std::string signature = stream.ReadBytes(ShortSignature.size());
    if (signature == ShortSignature)
        return true;
    signature += stream.ReadBytes(LongSignatureSize - ShortSignature.size());
    return signature.c_str() == core::LoadStringRes(IDS_MST_SIGNATURE);
}

std::unique_ptr<chemobjects::TEdMol> ReadMstStructure(core::TBaseStream& stream, graphics::TBasePicture& picture)
{
    constexpr int UnusedSize = 3;
    stream.ReadBytes(UnusedSize);
    auto structure = chemobjects::ReadVersion1Structure(stream, &picture);
    if (structure)
        structure->NormalizeWedgeChains();
    return structure;
}

} // namespace qor::exchange
