#include "exchange/DocumentFile.h"

#include "document/model/ObjectRegistry.h"
#include "lib/core/Exceptions.h"
#include "lib/core/MemStream.h"
#include "lib/window/ScopeExit.h"

namespace qor::exchange {

using core::TBaseStream;
using document::TGraphDocument;

namespace {

/// Each closing "$" announces a generation of optional parts in the body.
constexpr std::string_view Signature = "(C) Qor $$";
constexpr std::string_view Version = ".RPT.( V 2.0 )";

/// `render` writes the body, and so changes the document's state before the real stream has taken a byte.
template <typename Render>
bool WriteHeaderAndBody(TGraphDocument& document, TBaseStream& stream, Render render)
{
    bool written = false;
    const window::TScopeExit restore{[&, name = document.FileName, kind = document.Kind, modified = document.Modified] {
        if (written)
            return;
        document.FileName = name;
        document.Kind = kind;
        document.Modified = modified;
    }};

    core::TMemStream body;
    render(body);
    if (!body.IsOk()) {
        stream.SetErrorCode(body.Status);
        return false;
    }
    stream.WriteString(Signature);
    stream.WriteString(Version);
    stream.WriteCardinal(body.GetSize());
    stream.WriteBytes(body.Bytes());
    written = stream.IsOk();
    return written;
}

/// `read` gets a stream that holds the body alone. Any failure answers an empty result.
template <typename Read>
auto ReadHeaderAndBody(TBaseStream& stream, Read read) -> decltype(read(stream))
{
    const std::string signature = stream.ReadString();
    if (signature.empty() || stream.ReadString() != Version)
        return {};
    const std::uint32_t length = stream.ReadCardinal();
    if (!stream.IsOk() || !stream.CanRead(length))
        return {};
    core::TMemStream body{stream.ReadBytes(static_cast<int>(length))};

    document::DocumentLacksExtensions = signature.back() != '$';
    document::DocumentLacksPictureBitmaps = signature.size() < 2 || signature[signature.size() - 2] != '$';
    const window::TScopeExit clearSwitches{
        [] { document::DocumentLacksExtensions = document::DocumentLacksPictureBitmaps = false; }};
    try {
        return read(body);
    } catch (const core::EFail&) {
        return {};
    }
}

} // namespace

bool WriteDocumentFile(TGraphDocument& document, TBaseStream& stream)
{
    return WriteHeaderAndBody(document, stream, [&](TBaseStream& body) { document.WriteTo(body); });
}

bool SaveDocumentFileAs(TGraphDocument& document, const std::string& fileName, TBaseStream& stream)
{
    return WriteHeaderAndBody(document, stream, [&](TBaseStream& body) { document.SaveAs(fileName, body); });
}

std::unique_ptr<TGraphDocument> ReadDocumentFile(const std::string& fileName, TBaseStream& stream, int pageIndex)
{
    return ReadHeaderAndBody(stream, [&](TBaseStream& body) {
        return pageIndex < 0 ? TGraphDocument::CreateFromStream(fileName, body)
                             : TGraphDocument::CreateFromStreamPage(fileName, body, pageIndex);
    });
}

std::optional<int> ReadDocumentFilePageCount(TBaseStream& stream)
{
    return ReadHeaderAndBody(stream, [](TBaseStream& body) {
        const int count = TGraphDocument::ReadPageCount(body);
        return body.IsOk() ? std::optional(count) : std::nullopt;
    });
}

} // namespace qor::exchange
