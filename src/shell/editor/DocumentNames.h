#pragma once

#include "document/model/GraphDocument.h"
#include "lib/core/CommandLine.h"

namespace qor::shell {

/// The name of the editor's tool window at the host.
inline constexpr const char* EditorWindowName = "Vardex";

inline bool IsEmbedded(const document::TGraphDocument& document)
{
    return document.Kind == document::TDocumentKind::Embedded;
}

/// What the user knows a document by: its file name, or the title that its container gave it.
inline const std::string& DisplayName(const document::TGraphDocument& document)
{
    return IsEmbedded(document) && !document.Title().empty() ? document.Title() : document.FileName;
}

inline std::string ShortenForMessage(std::string_view path)
{
    constexpr int MaxLength = 80;
    return core::ShortenPath(path, MaxLength);
}

} // namespace qor::shell
