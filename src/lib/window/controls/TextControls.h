#pragma once

// The transfer field of these controls is a character array of their length: at most one character less, and a zero.

#include "lib/window/controls/DialogControl.h"
#include "lib/window/dialogs/Validator.h"
#include "platform/gui/TextControls.h"

namespace qor::window {

class TOWLStatic : public TDialogControl<gui::TStaticText>
{
public:
    TOWLStatic(gui::TControl* parent, int id, std::string_view title, int x, int y, int width, int height,
               int textLength = 0);
    TOWLStatic(TCreateForItem, gui::TControl* parent, int id, int textLength = 0);
    TOWLStatic(TCreateDetached, gui::TComponent* owner, int id);
    TOWLStatic(gui::TControl* parent, const TDialogResourceReader& reader, const TDialogItem& item);

    std::size_t TransferField(std::span<std::byte> field, TTransfer direction) override;

    int TextLength = 0; ///< the size of the transfer field

    const THandlerTable& Handlers() const override;

protected:
    std::string_view BorClassName() const override { return "BorStatic"; }

private:
    void OnControlReplaced(gui::TMessage& message);
};

class TOWLEdit : public TDialogControl<gui::TEdit>
{
public:
    TOWLEdit(gui::TControl* parent, int id, std::string_view text, int x, int y, int width, int height,
             int maxLength = 0);
    TOWLEdit(TCreateForItem, gui::TControl* parent, int id, int maxLength = 0);
    TOWLEdit(TCreateDetached, gui::TComponent* owner, int id);
    TOWLEdit(gui::TControl* parent, const TDialogResourceReader& reader, const TDialogItem& item);

    void SetSelection(int start, int end) { Select(start, end - start); }

    bool IsValid(bool report);
    /// An enabled edit whose text is not valid reports that, takes the focus and refuses.
    bool CanClose() override;
    std::size_t TransferField(std::span<std::byte> field, TTransfer direction) override;

    std::unique_ptr<TValidator> Validator;
    bool WantArrows = true;

    const THandlerTable& Handlers() const override;

private:
    void OnGetDlgCode(gui::TMessage& message);
};

class TOWLMemo : public TDialogControl<gui::TMemo>
{
public:
    TOWLMemo(gui::TControl* parent, int id, std::string_view text, int x, int y, int width, int height,
             int maxLength = 0);
    TOWLMemo(gui::TControl* parent, const TDialogResourceReader& reader, const TDialogItem& item);

    void GetSelection(int& start, int& end) const;
    std::size_t TransferField(std::span<std::byte> field, TTransfer direction) override;
};

TOWLStatic* BindStaticText(gui::TComponent* parent, int id, int textLength = 0);
TOWLEdit* BindEdit(gui::TComponent* parent, int id, int maxLength = 0);

} // namespace qor::window
