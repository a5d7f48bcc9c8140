#include "viewer3d/model/ViewerFiles.h"

#include "lib/core/MemStream.h"

namespace qor::viewer3d {

using namespace core;

namespace {

constexpr std::string_view DocumentSignature = "Qor.3D", SettingsSignature = "Qor3DSettings";

void WriteSignature(std::string_view signature, TBaseStream& stream)
{
    stream.WriteBytes(signature);
    stream.WriteChar(' ');
}

std::string_view Behind(std::string_view signature, std::string_view bytes)
{
    return bytes.substr(std::min(signature.size() + 1, bytes.size()));
}

} // namespace

bool IsDocument(std::string_view bytes)
{
    return bytes.starts_with(DocumentSignature);
}

std::unique_ptr<TMolHolder> ReadDocument(std::string_view bytes)
{
    TFixedMemStream stream(Behind(DocumentSignature, bytes));
    try {
        return IsDocument(bytes) ? stream.GetObjectAs<TMolHolder>() : nullptr;
    } catch (const EQorException&) {
        return nullptr;
    }
}

void WriteDocument(const TMolHolder& holder, TBaseStream& stream)
{
    WriteSignature(DocumentSignature, stream);
    stream.PutObject(&holder);
}

bool IsSettings(std::string_view bytes)
{
    return bytes.starts_with(SettingsSignature);
}

bool ApplySettings(TMolHolder& holder, std::string_view bytes)
{
    const int side = holder.Buffer.Side();
    TFixedMemStream stream(Behind(SettingsSignature, bytes));
    const bool read = IsSettings(bytes) && holder.ReadFromStream(stream, false);
    holder.Resize({side, side});
    return read;
}

void WriteSettings(const TMolHolder& holder, TSettingsGroups groups, TBaseStream& stream)
{
    WriteSignature(SettingsSignature, stream);
    holder.WriteToStream(stream, false, groups);
}

} // namespace qor::viewer3d
