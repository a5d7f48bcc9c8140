#pragma once

#include "document/model/GraphDocument.h"

namespace qor::exchange {

/// Reads the documents of version 1, which are never written. One object that cannot be read fails the whole file.
class TRPTReader : public core::TBaseObject
{
public:
    /// Builds a new document that is named after the file.
    bool Load(const std::string& fileName);
    /// The same for the bytes of such a file.
    bool Load(const std::string& fileName, std::string_view bytes);

    std::unique_ptr<document::TGraphDocument> TakeDocument() { return std::move(m_document); }

private:
    std::unique_ptr<document::TGraphDocument> m_document;
};

} // namespace qor::exchange
