#pragma once

// How embedding reaches the editor, which lies above it. The editor sets all of these for as long as it lives.

#include <string>

namespace qor::document {
class TGraphDocument;
class TGrBaseHandler;
} // namespace qor::document

namespace qor::exchange {

inline document::TGrBaseHandler* OleEditor = nullptr;

/// Opens an empty document for a container's object; null when too many are open.
inline document::TGraphDocument* (*NewObjectDocumentProc)() = nullptr;
inline void (*ShowObjectDocumentProc)(document::TGraphDocument&) = nullptr;
inline void (*SetObjectHostNamesProc)(document::TGraphDocument&, const std::string& container) = nullptr;
inline void (*CloseObjectDocumentProc)(document::TGraphDocument&) = nullptr;

} // namespace qor::exchange
