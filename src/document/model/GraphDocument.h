#pragma once

#include "document/model/DocumentPage.h"
#include "lib/core/Watchable.h"

namespace qor::document {

inline constexpr const char* DocumentExtension = "vx2";

enum class TDocumentKind : std::uint8_t
{
    New = 0,  ///< Never saved.
    File = 1, ///< Read from its file or written to it.
    Undo = 3,
    Template = 4,
    Scratch = 5,
    Embedded = 6 ///< Edited for a container in another program.
};

/// Pages, one of which is current.
class TGraphDocument : public core::TBaseObject, public core::TWatchable
{
public:
    static constexpr int MaxPages = 100;

    /// Has no page yet.
    TGraphDocument(TDocumentKind kind, std::string fileName);
    TGraphDocument(const TGraphDocument&) = delete;
    TGraphDocument& operator=(const TGraphDocument&) = delete;

    /// An untitled document, "noname07.vx2". This and the next three have one empty page.
    static std::unique_ptr<TGraphDocument> Create(int sequenceNumber);
    /// A document not yet saved, named after a file with the extension of documents.
    static std::unique_ptr<TGraphDocument> CreateNamed(std::string_view fileName);
    /// An embedded document.
    static std::unique_ptr<TGraphDocument> CreateWithName(std::string name);
    /// Holds the snapshots of the undo list, and so has no limit on its pages.
    static std::unique_ptr<TGraphDocument> CreateUndoDocument();
    /// Without pages.
    static std::unique_ptr<TGraphDocument> CreateScratch();
    static std::unique_ptr<TGraphDocument> CreateCopy(const TGraphDocument& source);
    /// Throws `EFail`.
    static std::unique_ptr<TGraphDocument> CreateFromStream(std::string fileName, core::TBaseStream& stream);
    /// Reads a single page. Throws `EFail`, also when there is no such page.
    static std::unique_ptr<TGraphDocument> CreateFromStreamPage(std::string fileName, core::TBaseStream& stream,
                                                                int pageIndex);
    /// Reads no further than the count.
    static int ReadPageCount(core::TBaseStream& stream);

    std::string FileName;
    TDocumentKind Kind;
    bool Modified = false;
    /// The helper that serves an embedded document to its container; not owned.
    core::TBaseObject* OleServer = nullptr;

    /// What the container calls an embedded document.
    const std::string& Title() const { return m_title; }
    void SetTitle(std::string title) { m_title = std::move(title); }
    std::string FileNameOnly() const;

    int PageCount() const { return static_cast<int>(m_pages.size()); }
    int CurrentPageIndex() const { return m_current; }
    // Each is null when there is no such page.
    TDocumentPage* PageAt(int index) const;
    TPicture* PictureAt(int index) const;
    TDocumentPage* CurrentPage() const { return PageAt(m_current); }
    TPicture* CurrentPicture() const { return PictureAt(m_current); }
    graphics::TPageStruct* CurrentPageLayout() const;
    TDocumentPage* FindPageOfPicture(const TPicture* picture) const { return PageAt(IndexOfPicture(picture)); }
    /// -1 when the picture is on no page.
    int IndexOfPicture(const TPicture* picture) const;
    /// The page's name, else "Page 3".
    std::string PageCaption(int index) const;
    std::string PageCaption() const { return PageCaption(m_current); }

    /// The index is clamped.
    void GoToPage(int index);
    void GoToFirstPage() { GoToPage(0); }
    void GoToLastPage() { GoToPage(PageCount() - 1); }
    void GoToNextPage() { GoToPage(m_current + 1); }
    void GoToPreviousPage() { GoToPage(m_current - 1); }
    bool IsFirstPage() const { return m_current == 0; }
    bool IsLastPage() const { return m_current >= PageCount() - 1; }

    /// An empty page with the layout of the current one; the current index stays. Null when the document is full.
    TDocumentPage* AddPage() { return InsertPage(PageCount()); }
    TDocumentPage* InsertPage(int index);
    /// Inserts a page made for this document. Null when the document is full or the index is not in 0 to `PageCount()`.
    TDocumentPage* InsertPage(int index, std::unique_ptr<TDocumentPage> page);
    /// The only page is replaced by an empty one. The current index is clamped.
    void DeletePage(int index);
    void DeleteCurrentPage() { DeletePage(m_current); }

    /// Leaves the document unmodified when the stream is sound.
    void WriteTo(core::TBaseStream& stream);
    /// `WriteTo` under a new name, which an embedded document does not take.
    void SaveAs(std::string fileName, core::TBaseStream& stream);

    /// While a document that keeps its bitmaps in one list is read: an entry of that list. May be null.
    TSharedBitmap StoredBitmapAt(int index) const;

private:
    int ReadHeader(core::TBaseStream& stream);
    void ReadPage(core::TBaseStream& stream);

    std::string m_title;
    std::vector<std::unique_ptr<TDocumentPage>> m_pages;
    int m_current = 0;
    std::vector<TSharedBitmap> m_storedBitmaps;
};

} // namespace qor::document
