#pragma once

#include "appbase/associations/FileExtensions.h"
#include "controls/dialogs/QorDialog.h"
#include "platform/gui/Buttons.h"
#include "platform/gui/Panels.h"

namespace qor::appbase {

/// Asks which of the types that other programs open are to become this program's. Yes makes the checked ones
/// `asFree` and the others `asForeign`; any other answer changes no state.
class TFileExtensionRegDlg : public controls::TQorDialog
{
public:
    TFileExtensionRegDlg(TFileExtensionsProcessor& types, bool performCheck);

    int ShowModal() override;
    bool PerformCheck() const { return m_performCheckBox.GetChecked(); }

private:
    void PlaceControls();
    void FillList(TFileExtensionsProcessor& types);
    void ShrinkToMessage();
    void DrawEntry(const gui::DRAWITEMSTRUCT& entry) const;
    void ExtListBoxClick();
    void ExtListBoxClickCheck();
    void CheckAll(bool checked);

    /// One for each entry of the list.
    std::vector<TFileExtensionRegItem*> m_items;

    gui::TGroupBox m_infoPanel{this};
    gui::TStaticText m_infoStatic{this};
    gui::TGroupBox m_mainPanel{this};
    gui::TStaticText m_availFormatsStatic{this};
    controls::TQorCheckListBox m_extListBox{this};
    gui::TBitBtn m_selectAllButton{this};
    gui::TBitBtn m_unselectAllButton{this};
    gui::TStaticText m_assignedWithStatic{this};
    gui::TStaticText m_exeNameStatic{this};
    gui::TCheckBox m_performCheckBox{this};
    gui::TBitBtn m_yesButton{this};
    gui::TBitBtn m_noButton{this};
    gui::TBitBtn m_helpButton{this};
};

} // namespace qor::appbase
