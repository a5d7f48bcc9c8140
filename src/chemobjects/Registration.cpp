#include "chemobjects/Registration.h"

#include "chemobjects/model/Monomer.h"
#include "document/model/ObjectRegistry.h"

namespace qor::chemobjects {

using namespace graphics;

void RegisterChemObjects()
{
    RegisterStyleReader(TStyleKind::Atom, ReadStyle<TAtomStyle>);
    RegisterStyleReader(TStyleKind::Bond, ReadStyle<TBondStyle>);
    RegisterStyleReader(TStyleKind::BondCrossing, ReadStyle<TIntersectStyle>);
    document::RegisterObjectReader(TObjectType::Structure, document::ReadObject<TEdMol>);
    document::RegisterObjectReader(TObjectType::Monomer, document::ReadObject<TMonomer>);
}

} // namespace qor::chemobjects
