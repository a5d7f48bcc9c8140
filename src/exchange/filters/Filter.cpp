#include "exchange/filters/Filter.h"

namespace qor::exchange {

TGrExpImpFilter::TGrExpImpFilter(document::TGrBaseHandler& handler, const core::TTextOrId& mask,
                                 const core::TTextOrId& description, TFilterDirection direction)
    : Direction(direction), Mask(mask.Text()), Description(description.Text()), m_handler(handler)
{}

bool TGrExpImpFilter::Serves(TFilterDirection direction) const
{
    return Direction == direction || Direction == TFilterDirection::Both;
}

bool TGrExpImpFilter::Export(const std::string& /*fileName*/)
{
    Message.clear();
    return true;
}

} // namespace qor::exchange
