#pragma once

#include "lib/window/controls/DialogControl.h"
#include "lib/window/controls/GroupBox.h"
#include "platform/gui/Buttons.h"

namespace qor::window {

/// A push button. However it is pressed, the click reaches the parent's handler for its id, and it never ends a modal
/// run by itself. The ids IDOK to IDNO and IDHELP bring their own captions; a Help button's title is its help context.
class TOWLButton : public TDialogControl<gui::TBitBtn>
{
public:
    TOWLButton(gui::TControl* parent, int id, std::string_view title, int x, int y, int width, int height,
               bool isDefault = false);
    TOWLButton(TCreateDetached, gui::TComponent* owner, int id);
    TOWLButton(gui::TControl* parent, const TDialogResourceReader& reader, const TDialogItem& item);

    void Click() override;
    void WndProc(gui::TMessage& message) override;

    /// Shows the bitmap and keeps it.
    void AdoptGlyph(gui::TOwned<gui::HBITMAP> glyph);

    /// Set while a key is clicking the button, which the parent has not heard of yet.
    bool KeyClick = false;

    const THandlerTable& Handlers() const override;

protected:
    void SetItemStyle(std::uint32_t style, std::string_view className) override;
    void SetItemText(std::uint32_t style, std::string_view className, std::string_view title) override;
    std::string_view BorClassName() const override { return "BorBtn"; }

private:
    void OnDialogKey(gui::TMessage& message);
    void OnDialogChar(gui::TMessage& message);
    void PollAccelerator();
    void ShowPushed(bool pushed);
    void ReportClick();
    void TakeHelpContext(std::string_view title);
    void BecomeBitmapButton();

    gui::TOwned<gui::HBITMAP> m_ownGlyph;
    int m_heldKey = 0;
};

/// Its transfer field is the state as a `std::uint16_t`.
class TOWLCheckBox : public TDialogControl<gui::TCheckBox>
{
public:
    TOWLCheckBox(gui::TControl* parent, int id, std::string_view title, int x, int y, int width, int height,
                 TOWLGroupBox* group = nullptr);
    TOWLCheckBox(TCreateForItem, gui::TControl* parent, int id);
    TOWLCheckBox(TCreateDetached, gui::TComponent* owner, int id);
    TOWLCheckBox(gui::TControl* parent, const TDialogResourceReader& reader, const TDialogItem& item);

    /// The `BST_` values; any other is ignored.
    int GetCheck() const { return static_cast<int>(State()); }
    void SetCheck(int state);

    std::size_t TransferField(std::span<std::byte> field, TTransfer direction) override;

    TOWLGroupBox* Group = nullptr; ///< is told of each click

    const THandlerTable& Handlers() const override;

protected:
    void SetItemStyle(std::uint32_t style, std::string_view className) override;
    void SetItemText(std::uint32_t style, std::string_view className, std::string_view title) override;
    std::string_view BorClassName() const override { return "BorCheck"; }

private:
    void OnSetCheck(gui::TMessage& message);
    void OnGetCheck(gui::TMessage& message);
    void OnClicked(gui::TMessage& message);
    void OnDialogChar(gui::TMessage& message);
};

/// Radio buttons of one parent and one `Group` exclude each other. The transfer field is a `std::uint16_t`, 1 or 0.
class TOWLRadioButton : public TDialogControl<gui::TRadioButton>
{
public:
    TOWLRadioButton(TCreateDetached, gui::TComponent* owner, int id);
    TOWLRadioButton(gui::TControl* parent, const TDialogResourceReader& reader, const TDialogItem& item);

    bool GetChecked() const override { return m_checked; }
    void SetChecked(bool checked) override;
    int GetCheck() const { return m_checked ? gui::BST_CHECKED : gui::BST_UNCHECKED; }
    /// Values other than 0 and 1 are ignored.
    void SetCheck(int state);

    /// The buttons of the group with this one, in the parent's order.
    std::vector<TOWLRadioButton*> GroupMembers() const;

    std::size_t TransferField(std::span<std::byte> field, TTransfer direction) override;

    TOWLGroupBox* Group = nullptr; ///< without one, checking this button unchecks no other

    const THandlerTable& Handlers() const override;

protected:
    void SetItemStyle(std::uint32_t style, std::string_view className) override;
    void SetItemText(std::uint32_t style, std::string_view className, std::string_view title) override;
    std::string_view BorClassName() const override { return "BorRadio"; }

private:
    void OnSetCheck(gui::TMessage& message);
    void OnGetCheck(gui::TMessage& message);
    void OnClicked(gui::TMessage& message);
    void OnGetDlgCode(gui::TMessage& message);
    void OnArrowKey(gui::TMessage& message);
    void FocusNeighbour(bool forward);

    bool m_checked = false;
};

/// A bitmap of this module; none when it is missing.
gui::TOwned<gui::HBITMAP> LoadButtonGlyph(const system::TResourceId& name);

TOWLButton* BindButton(gui::TComponent* parent, int id);
TOWLCheckBox* BindCheckBox(gui::TComponent* parent, int id);
TOWLRadioButton* BindRadioButton(gui::TComponent* parent, int id);

} // namespace qor::window
