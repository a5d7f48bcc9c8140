#pragma once

#include "automation/Interfaces.h"
#include "automation/Places.h"

namespace qor::automation {

TRef<IQorVardexDocument> WrapDocument(const TDocumentRef& document);
/// Null for null.
TRef<IQorVardexPage> WrapPage(const TDocumentRef& document, TDocumentPage* page);

/// What a client's argument stands for; null unless it is a document of this server.
const TDocumentRef* DocumentOf(const TRef<IUnknown>& object);

} // namespace qor::automation
