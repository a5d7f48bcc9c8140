#pragma once

#include "platform/system/GlobalMemory.h"
#include "services/cleaning/Geometry.h"

#include <vector>

namespace qor::core {
class TBaseStream;
}

namespace qor::cleaning {

/// The library's answer: where each atom goes.
class TCleanCoord
{
public:
    explicit TCleanCoord(int count) : m_points(count) {}

    /// Atoms count from 1; a bad number is ignored.
    void SetX(int atom, float value);
    void SetY(int atom, float value);
    /// A 32-bit count, then two singles for each atom.
    void WriteTo(core::TBaseStream& stream) const;

private:
    std::vector<TPlanePoint> m_points;
};

/// Cleans the molecule in a stream block and answers a new block with its `TCleanCoord`. Throws on any failure.
system::HGLOBAL CleanMoleculeBlock(system::HGLOBAL request);

} // namespace qor::cleaning
