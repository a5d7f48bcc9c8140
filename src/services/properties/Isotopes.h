#pragma once

#include "lib/core/SortedColl.h"

#include <string>

namespace qor::properties {

struct TIsotopeItem
{
    double Abundance = 0; ///< Percent.
    double ExactMass = 0;

    int NominalMass() const;
};

/// The isotopes of one element, the lightest first.
class TIsotopeList : public core::TSortedColl<TIsotopeItem, double>
{
public:
    double KeyOfItem(const TIsotopeItem* isotope) const override { return isotope->ExactMass; }

    /// Of equally abundant isotopes, the lighter.
    double MostAbundantMass() const;
    double MeanMass() const;

protected:
    Slot LoadItem(core::TBaseStream& stream) override;
    void StoreItem(core::TBaseStream& stream, const TIsotopeItem* isotope) const override;
};

struct TIsotopeElement
{
    int AtomicNumber = 0;
    std::string Symbol;
    TIsotopeList Isotopes;
};

/// The elements by symbol, with "D" and "T" among them.
class TIsotopeTable : public core::TSortedColl<TIsotopeElement, std::string_view>
{
public:
    /// From the resource of the module that this code is linked into; throws `EFail` when that cannot be read.
    static std::unique_ptr<TIsotopeTable> CreateFromResource();

    std::string_view KeyOfItem(const TIsotopeElement* element) const override { return element->Symbol; }
    /// "CL" and "Cl " find chlorine; null when there is no such element.
    const TIsotopeElement* FindBySymbol(std::string_view symbol) const;

protected:
    Slot LoadItem(core::TBaseStream& stream) override;
    void StoreItem(core::TBaseStream& stream, const TIsotopeElement* element) const override;
};

} // namespace qor::properties
