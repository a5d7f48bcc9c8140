#include "document/model/GraphDocument.h"

#include "document/model/ObjectRegistry.h"
#include "graphics/streams/Sections.h"
#include "lib/core/Paths.h"
#include "lib/core/Stream.h"

namespace qor::document {

using namespace core;
using namespace graphics;

namespace {

constexpr std::uint8_t HasBitmapsFlag = 0x01;

std::unique_ptr<TGraphDocument> WithOnePage(TDocumentKind kind, std::string fileName)
{
    auto document = std::make_unique<TGraphDocument>(kind, std::move(fileName));
    document->AddPage();
    return document;
}

} // namespace

TGraphDocument::TGraphDocument(TDocumentKind kind, std::string fileName) : FileName(std::move(fileName)), Kind(kind) {}

std::unique_ptr<TGraphDocument> TGraphDocument::Create(int sequenceNumber)
{
    const std::string number = std::to_string(sequenceNumber);
    return CreateNamed((number.size() < 2 ? "noname0" : "noname") + number);
}

std::unique_ptr<TGraphDocument> TGraphDocument::CreateNamed(std::string_view fileName)
{
    return WithOnePage(TDocumentKind::New, ForceExtension(fileName, DocumentExtension));
}

std::unique_ptr<TGraphDocument> TGraphDocument::CreateWithName(std::string name)
{
    return WithOnePage(TDocumentKind::Embedded, std::move(name));
}

std::unique_ptr<TGraphDocument> TGraphDocument::CreateUndoDocument()
{
    return WithOnePage(TDocumentKind::Undo, "UndoDoc.tmp");
}

std::unique_ptr<TGraphDocument> TGraphDocument::CreateScratch()
{
    return std::make_unique<TGraphDocument>(TDocumentKind::Scratch, std::string());
}

std::unique_ptr<TGraphDocument> TGraphDocument::CreateCopy(const TGraphDocument& source)
{
    auto copy = std::make_unique<TGraphDocument>(source.Kind, source.FileName);
    copy->Modified = source.Modified;
    copy->m_title = source.m_title;
    for (const auto& page : source.m_pages)
        copy->AddPage()->Assign(*page);
    copy->m_current = source.m_current;
    return copy;
}

std::unique_ptr<TGraphDocument> TGraphDocument::CreateFromStream(std::string fileName, TBaseStream& stream)
{
    auto document = std::make_unique<TGraphDocument>(TDocumentKind::File, std::move(fileName));
    for (int left = document->ReadHeader(stream); left > 0; --left)
        document->ReadPage(stream);
    document->m_storedBitmaps.clear();
    if (document->m_pages.empty())
        document->AddPage();
    return document;
}

std::unique_ptr<TGraphDocument> TGraphDocument::CreateFromStreamPage(std::string fileName, TBaseStream& stream,
                                                                     int pageIndex)
{
    auto document = std::make_unique<TGraphDocument>(TDocumentKind::File, std::move(fileName));
    if (pageIndex < 0 || pageIndex >= document->ReadHeader(stream))
        document->Fail();
    for (int skipped = 0; skipped < pageIndex; ++skipped)
        SkipLongSection(stream, ReadLongSection(stream));
    document->ReadPage(stream);
    document->m_storedBitmaps.clear();
    return document;
}

int TGraphDocument::ReadPageCount(TBaseStream& stream)
{
    stream.ReadByte();
    return stream.ReadInt16();
}

/// Reads what stands before the first page and answers the number of pages.
int TGraphDocument::ReadHeader(TBaseStream& stream)
{
    const std::uint8_t flags = stream.ReadByte();
    const int pageCount = stream.ReadInt16();
    if ((flags & HasBitmapsFlag) && !DocumentLacksExtensions)
        m_storedBitmaps = ReadBitmapList(stream);
    if (!stream.IsOk() || pageCount < 0 || pageCount > MaxPages)
        Fail();
    return pageCount;
}

void TGraphDocument::ReadPage(TBaseStream& stream)
{
    const TSection section = ReadLongSection(stream);
    m_pages.push_back(std::make_unique<TDocumentPage>(this, stream));
    SkipLongSection(stream, section);
    if (!stream.IsOk())
        Fail();
}

std::string TGraphDocument::FileNameOnly() const
{
    return ExtractFileNameSafe(FileName);
}

TDocumentPage* TGraphDocument::PageAt(int index) const
{
    return index >= 0 && index < PageCount() ? m_pages[index].get() : nullptr;
}

TPicture* TGraphDocument::PictureAt(int index) const
{
    const TDocumentPage* page = PageAt(index);
    return page ? &page->Picture() : nullptr;
}

TPageStruct* TGraphDocument::CurrentPageLayout() const
{
    TDocumentPage* page = CurrentPage();
    return page ? &page->Layout : nullptr;
}

int TGraphDocument::IndexOfPicture(const TPicture* picture) const
{
    for (int index = 0; index < PageCount(); ++index)
        if (PictureAt(index) == picture)
            return index;
    return -1;
}

std::string TGraphDocument::PageCaption(int index) const
{
    const TDocumentPage* page = PageAt(index);
    return page && !page->Name.empty() ? page->Name : "Page " + std::to_string(index + 1);
}

void TGraphDocument::GoToPage(int index)
{
    m_current = std::max(0, std::min(index, PageCount() - 1));
}

TDocumentPage* TGraphDocument::InsertPage(int index)
{
    const TPageStruct* layout = CurrentPageLayout();
    return InsertPage(index, std::make_unique<TDocumentPage>(this, layout ? *layout : DefaultPageLayout()));
}

TDocumentPage* TGraphDocument::InsertPage(int index, std::unique_ptr<TDocumentPage> page)
{
    const bool full = PageCount() >= MaxPages && Kind != TDocumentKind::Undo;
    if (!page || full || index < 0 || index > PageCount())
        return nullptr;
    return m_pages.insert(m_pages.begin() + index, std::move(page))->get();
}

void TGraphDocument::DeletePage(int index)
{
    if (!PageAt(index))
        return;
    if (PageCount() == 1)
        AddPage();
    m_pages.erase(m_pages.begin() + index);
    GoToPage(m_current);
}

void TGraphDocument::WriteTo(TBaseStream& stream)
{
    // Each picture carries its own bitmaps, so the document's list is never written.
    stream.WriteByte(0);
    stream.WriteInt16(PageCount());
    for (const auto& page : m_pages) {
        const int start = BeginLongSection(stream);
        page->WriteTo(stream);
        EndLongSection(stream, start);
    }
    if (stream.IsOk())
        Modified = false;
}

void TGraphDocument::SaveAs(std::string fileName, TBaseStream& stream)
{
    if (Kind != TDocumentKind::Embedded) {
        FileName = std::move(fileName);
        Kind = TDocumentKind::File;
    }
    WriteTo(stream);
}

TSharedBitmap TGraphDocument::StoredBitmapAt(int index) const
{
    return index >= 0 && index < std::ssize(m_storedBitmaps) ? m_storedBitmaps[index] : nullptr;
}

} // namespace qor::document
