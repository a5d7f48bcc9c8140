#pragma once

#include "services/properties/Isotopes.h"

namespace qor::properties {

/// One entry of a formula: an element and its count.
class TTranslateItem
{
public:
    explicit TTranslateItem(std::string_view text) : Text(text) {}
    virtual ~TTranslateItem() = default;

    /// Sets `Element`; false for a symbol that the table lacks.
    virtual bool Resolve(const TIsotopeTable& table);

    std::string Text;
    int Count = 0;
    const TIsotopeElement* Element = nullptr;
};

/// An entry for one isotope, as "(13C)". One that the table lacks weighs its mass number.
class TUserDefTranslateItem : public TTranslateItem
{
public:
    TUserDefTranslateItem(std::string_view text, int massNumber, std::string_view symbol);

    bool Resolve(const TIsotopeTable& table) override;

private:
    int m_massNumber = 0;
    TIsotopeElement m_element;
};

/// The entries of a formula such as "C2H5OH" or "(13C)H4", in Hill order.
class TFormulaTranslator : public core::TSortedColl<TTranslateItem, std::string_view>
{
public:
    explicit TFormulaTranslator(std::string_view formula);

    std::string_view KeyOfItem(const TTranslateItem* item) const override { return item->Text; }
    int Compare(std::string_view a, std::string_view b) const override;

    bool IsValid() const { return m_valid; }
    /// The table must outlive the use of the entries.
    bool Resolve(const TIsotopeTable& table);

private:
    bool ParseEntry(std::string_view& rest);

    bool m_valid = true;
};

/// "C6H5CL1" becomes "C6H5Cl1".
std::string NormalizeFormulaCase(std::string_view text);

} // namespace qor::properties
