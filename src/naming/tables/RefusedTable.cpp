#include "naming/tables/RefusedTable.h"

#include "molecule/Options.h"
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

    const TOptionScope anyConfiguration(StereoMatching, false);
    for (const auto& [structure, kind] : *table)
        if (TAtomSet matched; structure.Count() <= component.Count() && component.MapAllFragments(structure, matched)) {
            ErrorInfo.SetMessage(kind == TRefusedMolecule::AminoAcidKind ? Msg::AminoAcidDerivative
                                                                         : Msg::UnsupportedFragment);
            return true;
        }
    return false;
}

} // namespace qor::naming
