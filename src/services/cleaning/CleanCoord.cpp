#include "services/cleaning/CleanCoord.h"

#include "lib/core/AnswerBlock.h"
#include "services/cleaning/OptimizeMolecule.h"

namespace qor::cleaning {

void TCleanCoord::SetX(int atom, float value)
{
    if (atom >= 1 && atom <= std::ssize(m_points))
        m_points[atom - 1].X = value;
}

void TCleanCoord::SetY(int atom, float value)
{
    if (atom >= 1 && atom <= std::ssize(m_points))
        m_points[atom - 1].Y = value;
}

void TCleanCoord::WriteTo(core::TBaseStream& stream) const
{
    stream.WriteInteger(static_cast<int>(m_points.size()));
    if (!m_points.empty())
        stream.WriteBlock(m_points.data(), static_cast<int>(m_points.size() * sizeof(TPlanePoint)));
}

system::HGLOBAL CleanMoleculeBlock(system::HGLOBAL request)
{
    core::TGMStream stream(request);
    TOptimizeMolecule structure(molecule::T3DCoordMolecule::CreateFromStream(stream));
    structure.Clean();

    TCleanCoord result(structure.Count());
    for (int atom = 1; atom <= structure.Count(); ++atom) {
        result.SetX(atom, structure.At(atom).X);
        result.SetY(atom, structure.At(atom).Y);
    }
    return core::WriteToNewBlock([&](core::TBaseStream& answer) { result.WriteTo(answer); });
}

} // namespace qor::cleaning
