#include "exchange/filters/FilterRegistry.h"

#include "exchange/filters/DrawingFilters.h"
#include "exchange/filters/MolFilter.h"
#include "exchange/filters/PictureFilters.h"
#include "exchange/filters/RXNFilter.h"
#include "exchange/filters/Version1Filters.h"
#include "lib/core/Strings.h"

namespace qor::exchange {

std::vector<std::unique_ptr<TGrExpImpFilter>>& RegisteredFilters()
{
    static std::vector<std::unique_ptr<TGrExpImpFilter>> filters;
    return filters;
}

void Register(std::unique_ptr<TGrExpImpFilter> filter)
{
    if (filter)
        RegisteredFilters().push_back(std::move(filter));
}

void RegisterFilters(document::TGrBaseHandler& handler, TStructureReceiver& structureHandler)
{
    Register(std::make_unique<TMolFilter>(handler, structureHandler));
    Register(std::make_unique<TSKCFilter>(handler, structureHandler));
    Register(std::make_unique<TRXNFilter>(handler, structureHandler));
    Register(std::make_unique<TChmFilter>(handler, structureHandler));
    Register(std::make_unique<TCDXFilter>(handler, structureHandler));
    Register(std::make_unique<TMstFilter>(handler, structureHandler));
    Register(std::make_unique<TCMLFilter>(handler, structureHandler));
    Register(std::make_unique<TVardex10Filter>(handler));
    Register(std::make_unique<TPDFFilter>(handler));
    Register(std::make_unique<TWindMetafileFilter>(handler));
    Register(std::make_unique<TWindBitmapFilter>(handler));
    Register(std::make_unique<TPaintbrushFilter>(handler));
    Register(std::make_unique<TTiffFilter>(handler));
    Register(std::make_unique<TGIFFilter>(handler));
}

std::vector<TGrExpImpFilter*> FiltersFor(TFilterDirection direction)
{
    std::vector<TGrExpImpFilter*> filters;
    for (const auto& filter : RegisteredFilters())
        if (filter->Serves(direction))
            filters.push_back(filter.get());
    return filters;
}

TGrExpImpFilter* FindImportFilter(std::string_view extension)
{
    const std::string mask = "*." + std::string(extension);
    for (TGrExpImpFilter* filter : FiltersFor(TFilterDirection::Import))
        if (core::EqualNoCase(filter->Mask, mask))
            return filter;
    return nullptr;
}

} // namespace qor::exchange
