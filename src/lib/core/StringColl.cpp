#include "lib/core/StringColl.h"

namespace qor::core {

template class TColl<std::string>;
template class TSortedColl<std::string>;

std::string TStringColl::LoadItem(TBaseStream& stream)
{
    return OldFormat ? stream.ReadShortString() : stream.ReadString();
}

void TStringColl::StoreItem(TBaseStream& stream, std::string_view text) const
{
    if (OldFormat)
        stream.WriteShortString(text);
    else
        stream.WriteString(text);
}

std::string TPCharColl::LoadItem(TBaseStream& stream)
{
    return stream.ReadPChar();
}

void TPCharColl::StoreItem(TBaseStream& stream, std::string_view text) const
{
    stream.WritePChar(text);
}

std::string TPCharColl::GetItemXML(TBaseStream& stream)
{
    return stream.XMLLoadVar("PChar");
}

void TPCharColl::PutItemXML(TBaseStream& stream, std::string_view text) const
{
    stream.XMLStoreVar("PChar", text);
}

} // namespace qor::core
