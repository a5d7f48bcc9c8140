#pragma once

#include "molecule/CoordMolecule.h"

#include <map>
#include <memory>

namespace qor::panels {

/// Named values in the order of their names.
class AllDes : public core::TBaseObject
{
public:
    using OneDes = std::pair<const std::string, std::string>;

    AllDes() = default;
    /// Throws `EFail` when the stream is damaged.
    explicit AllDes(core::TBaseStream& stream);

    std::uint16_t GetStreamTypeId() const override;
    void WriteTo(core::TBaseStream& stream) const;

    std::map<std::string, std::string> Items;
};

/// A molecule that travels through streams with its descriptors.
class TDMVodaMolecule : public molecule::T2DCoordMolecule
{
public:
    using T2DCoordMolecule::T2DCoordMolecule;
    /// Throws `EFail` when the stream is damaged.
    explicit TDMVodaMolecule(core::TBaseStream& stream);

    std::uint16_t GetStreamTypeId() const override;
    void WriteTo(core::TBaseStream& stream) const;

    std::unique_ptr<AllDes> Descriptors; ///< may be null
};

/// Makes both known to `GetObject` and `PutObject`.
void RegisterDescriptorMolecules();

} // namespace qor::panels
