#pragma once

// A stored document: a header with a signature, a version and a length, and then the document's own stream.

#include "document/model/GraphDocument.h"

#include <optional>

namespace qor::exchange {

/// For `ReadDocumentFile`: all pages.
inline constexpr int WholeDocument = -1;

/// Both answer whether the stream is sound afterwards. A failure leaves the document's name and state as they were.
bool WriteDocumentFile(document::TGraphDocument& document, core::TBaseStream& stream);
bool SaveDocumentFileAs(document::TGraphDocument& document, const std::string& fileName, core::TBaseStream& stream);

/// Reads the whole document or one page of it; null when the header is refused or the body is damaged. After a good
/// header the stream stands behind the body, where other data may follow.
std::unique_ptr<document::TGraphDocument> ReadDocumentFile(const std::string& fileName, core::TBaseStream& stream,
                                                           int pageIndex = WholeDocument);
/// The same, but reads no more of the body than the number of its pages.
std::optional<int> ReadDocumentFilePageCount(core::TBaseStream& stream);

} // namespace qor::exchange
