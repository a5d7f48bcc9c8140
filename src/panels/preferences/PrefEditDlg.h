#pragma once

#include "controls/panels/GrDialog.h"
#include "controls/panels/Pages.h"
#include "document/editing/GraphInterface.h"
#include "graphics/units/Units.h"

#include <span>

namespace qor::panels {

class TGeneralPrefPage;

/// A page whose check boxes stand for the flags of a record.
template <typename Record>
class TFlagsPrefPage : public controls::TBasePrefPage
{
protected:
    struct TFlag
    {
        int Id = 0;
        bool Record::*Field = nullptr;
    };

    using TBasePrefPage::TBasePrefPage;

    void ShowFlags(const Record& record, std::span<const TFlag> flags)
    {
        for (const auto& [id, field] : flags)
            CheckDlgButton(id, record.*field);
    }

    void ReadFlags(Record& record, std::span<const TFlag> flags) const
    {
        for (const auto& [id, field] : flags)
            record.*field = IsDlgButtonChecked(id);
    }
};

/// Starts with the General page. The modes add theirs on `ifcBroadcast`, whose second argument this is.
class TPrefPageControl : public controls::TGrSubDlgControl
{
public:
    TPrefPageControl(gui::TControl* dialog, document::TGraphInterface& editor);

    /// What the General page shows now.
    graphics::TUnit ChosenUnit() const;
    bool SnapChosen() const;

    bool StoreAll();

private:
    TGeneralPrefPage& m_general;
};

/// The preferences change only on OK.
class TPrefEditDlg : public controls::TGrModalDialog
{
public:
    TPrefEditDlg(gui::TComponent* owner, document::TGraphInterface& editor);

    void idOK() override;

private:
    TPrefPageControl& m_pages;
};

} // namespace qor::panels
