#include "document/model/DocumentPage.h"

#include "document/model/Hyperlinks.h"
#include "document/model/ObjectRegistry.h"
#include "graphics/streams/Sections.h"
#include "lib/core/Stream.h"

namespace qor::document {

using namespace core;
using namespace graphics;

namespace {

constexpr std::uint8_t HasColorFlag = 0x01;
constexpr std::uint8_t HasOptionsFlag = 0x02;

template <typename Part>
std::unique_ptr<Part> ReadInSection(TGraphDocument* document, TBaseStream& stream)
{
    const TSection section = ReadLongSection(stream);
    auto part = std::make_unique<Part>(document, stream);
    SkipLongSection(stream, section);
    return part;
}

void WriteInSection(TBaseStream& stream, const auto& part)
{
    const int start = BeginLongSection(stream);
    part.WriteTo(stream);
    EndLongSection(stream, start);
}

} // namespace

TPageStruct& DefaultPageLayout()
{
    constexpr TSize A4{2480, 3508};
    constexpr int Margin = LogicalResolution / 2;
    static TPageStruct layout(A4, {Margin, Margin, Margin, Margin}, PortraitOrientation);
    return layout;
}

TDocumentPage::TDocumentPage(TGraphDocument* document, const TPageStruct& layout)
    : Layout(layout), m_picture(std::make_unique<TPicture>(document))
{}

TDocumentPage::TDocumentPage(TGraphDocument* document, TBaseStream& stream)
{
    const std::uint8_t storedFlags = stream.ReadByte();
    const std::uint8_t flags = DocumentLacksExtensions ? 0 : storedFlags;
    Name = stream.ReadString();
    Layout = TPageStruct::Load(stream);
    m_picture = ReadInSection<TPicture>(document, stream);
    if (flags & HasColorFlag)
        BackgroundColor = stream.ReadCardinal();
    if (flags & HasOptionsFlag)
        Options = ReadInSection<THTPageOptions>(document, stream);
    if (!stream.IsOk())
        Fail();
}

TDocumentPage::~TDocumentPage() = default;

TRect TDocumentPage::PrintableRect() const
{
    const TRect& margins = Layout.Margins;
    return {margins.Left, margins.Top, Layout.PageWidth - margins.Right, Layout.PageHeight - margins.Bottom};
}

void TDocumentPage::Assign(const TDocumentPage& source)
{
    if (&source == this)
        return;
    Name = source.Name;
    Layout = source.Layout;
    BackgroundColor = source.BackgroundColor;
    Options = source.Options ? std::make_unique<THTPageOptions>(Document(), *source.Options) : nullptr;
    m_picture->Clear();
    m_picture->SetResolution(source.Picture().Resolution());
    m_picture->AppendCopiesOf(source.Picture());
}

void TDocumentPage::WriteTo(TBaseStream& stream) const
{
    const bool hasColor = BackgroundColor != WhiteColor;
    stream.WriteByte((hasColor ? HasColorFlag : 0) | (Options ? HasOptionsFlag : 0));
    stream.WriteString(Name);
    Layout.Store(stream);
    WriteInSection(stream, *m_picture);
    if (hasColor)
        stream.WriteCardinal(BackgroundColor);
    if (Options)
        WriteInSection(stream, *Options);
}

} // namespace qor::document
