#pragma once

#include "exchange/filters/Filter.h"

namespace qor::exchange {

class TStructureReceiver;

/// In the order in which the dialogs list them.
std::vector<std::unique_ptr<TGrExpImpFilter>>& RegisteredFilters();
/// Null is ignored.
void Register(std::unique_ptr<TGrExpImpFilter> filter);
/// Registers a filter for every format. They may be used only while the handlers exist.
void RegisterFilters(document::TGrBaseHandler& handler, TStructureReceiver& structureHandler);

std::vector<TGrExpImpFilter*> FiltersFor(TFilterDirection direction);
/// The first importing filter whose mask is that of the extension, which has no dot; null when there is none.
TGrExpImpFilter* FindImportFilter(std::string_view extension);

} // namespace qor::exchange
