#pragma once

#include "controls/panels/GrDialog.h"
#include "lib/window/controls/RadioGroup.h"
#include "panels/files/StringDB.h"

namespace qor::panels {

/// Asks for the label text of an atom, and keeps the lists of standard, user and recent labels.
/// It ends with the id of the Insert, Expand or Cancel button.
class TEditLabelDlg : public controls::TGrBaseDialog
{
public:
    /// `text` is the proposal, and after Insert or Expand the answer.
    TEditLabelDlg(gui::TComponent* owner, bool expandable, std::string& text);
    ~TEditLabelDlg() override;

    const window::THandlerTable& Handlers() const override;
    void InitWindow() override;
    bool CanClose() override;
    void idOK() override;

private:
    class TLabelCombo;

    /// In the order of the radio buttons.
    enum class TListChoice
    {
        Standard,
        User,
        All
    };

    std::string Label() const;
    bool Shows(TListChoice list) const { return m_choice == list || m_choice == TListChoice::All; }
    void ChooseList(TListChoice choice);
    void FillList();
    void Accept(int button);
    void RememberLabel();
    void SaveLabel();
    void DeleteLabel();
    void DeleteFrom(TStringDB* list, int questionId, int failureId);

    std::string& m_text;
    TLabelCombo& m_combo;
    window::TRadioGroup m_radioGroup;
    TListChoice m_choice = TListChoice::All;
    // Each is null when its file cannot be had.
    std::unique_ptr<TStringDB> m_recent;
    std::unique_ptr<TStringDB> m_user;
    std::unique_ptr<TStringDB> m_standard;
};

} // namespace qor::panels
