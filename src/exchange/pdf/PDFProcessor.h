#pragma once

#include "lib/core/Stream.h"

#include <span>

namespace qor::document {
class TDocumentPage;
class TGraphDocument;
} // namespace qor::document

namespace qor::exchange {

class TPDFFontsColl;

/// Logical units in the points of a PDF file.
inline constexpr double PointsPerUnit = 0.24;

/// Writes a document as PDF 1.3, and keeps count of the file's objects. Names are passed with their slash.
class TPDFProcessor : public core::TBaseObject
{
public:
    explicit TPDFProcessor(core::TBaseStream& stream) : m_stream(stream) {}

    void WriteDocument(const document::TGraphDocument& document);

    /// Both answer the object's number; 0 asks for the next free one.
    int BeginObject(int number = 0);
    int BeginDictionary(std::string_view type, int number = 0);
    void EndDictionary();
    int ReserveNumber() { return m_nextNumber++; }

    void WriteEntry(std::string_view name, std::string_view value);
    void WriteEntry(std::string_view name, int value) { WriteEntry(name, std::to_string(value)); }
    void WriteReference(std::string_view name, int object);
    void WriteReferences(std::string_view name, std::span<const int> objects);
    void WriteIntegers(std::string_view name, std::span<const int> values);
    /// Four logical lengths.
    void WriteRectangle(std::string_view name, const std::array<int, 4>& values, int decimals);

private:
    static constexpr int PageTreeNumber = 1;

    int WritePage(const document::TDocumentPage& page);
    void WriteContents(const document::TDocumentPage& page, const TPDFFontsColl& fonts);
    void WriteResources(int number, const TPDFFontsColl& fonts);
    int WriteInformation();
    void WriteTrailer(int catalog, int information);
    void WriteArray(std::string_view name, std::span<const int> values, std::string_view suffix, std::size_t perLine);

    core::TBaseStream& m_stream;
    int m_nextNumber = PageTreeNumber + 1;
    /// By object number.
    std::vector<int> m_offsets{0};
};

/// With `report`, a stream that ends in error is reported under the file's name.
void WritePDFDocument(core::TBaseStream& stream, const document::TGraphDocument& document, std::string_view fileName,
                      bool report);

} // namespace qor::exchange
