#pragma once

#include "chemobjects/model/EdMol.h"
#include "exchange/filters/Filter.h"
#include "exchange/filters/StructureTransfer.h"

namespace qor::exchange {

/// Base of the filters that exchange chemical structures.
class TBaseMolFilter : public TGrExpImpFilter, public TStructureReader
{
public:
    std::unique_ptr<chemobjects::TEdMol> ReadStructure(const std::string& /*fileName*/,
                                                       document::TPicture& /*picture*/) override
    {
        return nullptr;
    }

protected:
    TBaseMolFilter(document::TGrBaseHandler& handler, TStructureReceiver& structureHandler, const core::TTextOrId& mask,
                   const core::TTextOrId& description, TFilterDirection direction)
        : TGrExpImpFilter(handler, mask, description, direction), m_structureHandler(structureHandler)
    {}

    /// Tells structure mode that a picture is coming, unless it is null, and answers it.
    std::unique_ptr<document::TPicture> Announced(std::unique_ptr<document::TPicture> picture)
    {
        if (picture)
            m_structureHandler.RequestRingRecompute();
        return picture;
    }

    TStructureReceiver& m_structureHandler;
};

} // namespace qor::exchange
