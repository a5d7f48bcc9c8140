#include "naming/tables/RefusedTable.h"

#include "molecule/Hydrogens.h"
#include "molecule/Options.h"
#include "naming/natural/SteroidsTable.h"
#include "naming/state/ErrorInfo.h"
#include "naming/tables/RecordStream.h"

namespace qor::naming {

using namespace molecule;

namespace {

const TRefTable* LoadRefusedTable()
{
    static TModeTables<TRefTable> tables(RefusedFile, RefusedFile, [](core::TBaseStream& stream, TRefTable& table) {
        table = ReadRecords<TRefusedMolecule>(stream);
        return true;
    });
    return tables.Current();
}

/// As an entry of the natural products, which the component matches whatever its substituents are.
TSteroidTableMolecule AsSubstructure(const TRefusedMolecule& refused)
{
    TSteroidTableMolecule pattern(refused.Structure);
    pattern.ParentCode = refused.Kind == TRefusedMolecule::AminoAcidKind ? ParentClass::FirstAminoAcid : 0;
    for (TAtom& atom : pattern.Atoms())
        ComputeImplicitHydrogens(atom);
    pattern.ClassifyRingBonds();
    return pattern;
}

} // namespace

TRefusedMolecule TRefusedMolecule::CreateFromStream(core::TBaseStream& stream)
{
    return {TStoreMoleculeWithXY::Load(stream), stream.ReadInt16()};
}

void TRefusedMolecule::WriteTo(core::TBaseStream& stream) const
{
    TStoreMoleculeWithXY::Store(Structure, stream);
    stream.WriteInt16(Kind);
}

bool IsRefusedStructure(const TMolecule& component)
{
    const TRefTable* table = LoadRefusedTable();
    if (!table)
        return true;

    const TOptionScope keepPairs(MappedPairShortcut, true);
    for (const TRefusedMolecule& refused : *table)
        if (TAtomSet matched; refused.Structure.Count() <= component.Count() &&
                              component.MapAllFragments(AsSubstructure(refused), matched)) {
            ErrorInfo.SetMessage(refused.Kind == TRefusedMolecule::AminoAcidKind ? Msg::AminoAcidDerivative
                                                                                 : Msg::UnsupportedFragment);
            return true;
        }
    return false;
}

} // namespace qor::naming
