#pragma once

#include "chemobjects/styles/Preferences.h"
#include "panels/files/NamedRecordsDB.h"

namespace qor::window {
class TOWLComboBox;
}

namespace qor::panels {

/// A molecule style.
struct TPnlStyleRec : core::TBaseObject
{
    chemobjects::TAtomStyle AtomStyle;
    chemobjects::TBondStyle BondStyle;
    int BondLength = chemobjects::StandardBondLength; ///< Logical units.

    bool SameAs(const TPnlStyleRec& other) const
    {
        return AtomStyle.SameAs(other.AtomStyle) && BondStyle.SameAs(other.BondStyle) && BondLength == other.BondLength;
    }
};

/// A library of `TPnlStyleRec`s.
class TPnlStyleList : public TNamedRecordsDB
{
public:
    using TNamedRecordsDB::TNamedRecordsDB;

protected:
    bool LoadBody(core::TBaseStream& stream, core::TBaseObject& object) override;
    void StoreBody(core::TBaseStream& stream, const core::TBaseObject& object) override;
};

/// Lists the standard names and then the user's. Either library may be null.
void FillStyleNameCombo(const TPnlStyleList* standard, const TPnlStyleList* user, window::TOWLComboBox& combo,
                        bool keepText);

} // namespace qor::panels
