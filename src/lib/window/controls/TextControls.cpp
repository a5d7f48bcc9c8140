#include "lib/window/controls/TextControls.h"

#include "lib/window/controls/TransferFields.h"

namespace qor::window {

using namespace gui;

TOWLStatic::TOWLStatic(TControl* parent, int id, std::string_view title, int x, int y, int width, int height,
                       int textLength)
    : TDialogControl(parent), TextLength(textLength)
{
    Place(parent, id, TRect::At({x, y}, {width, height}), WS_GROUP);
    SetText(title);
}

TOWLStatic::TOWLStatic(TCreateForItem, TControl* parent, int id, int textLength)
    : TDialogControl(parent), TextLength(textLength)
{
    TakeOver<TOWLStatic>(parent, id, [this](const TOWLStatic& placeholder) { SetText(placeholder.Text()); });
}

TOWLStatic::TOWLStatic(TCreateDetached, TComponent* owner, int id) : TDialogControl(CreateDetached, owner, id) {}

TOWLStatic::TOWLStatic(TControl* parent, const TDialogResourceReader& reader, const TDialogItem& item)
    : TDialogControl(parent)
{
    LoadFromItem(item, reader);
}

const THandlerTable& TOWLStatic::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TDialogControl::Handlers(), {
        {WM_CONTROLREPLACED, &TOWLStatic::OnControlReplaced},
    }};
    // clang-format on
    return table;
}

void TOWLStatic::OnControlReplaced(TMessage& message)
{
    if (FocusControl() && FocusControl() == PointerFromParam<TControl>(message.WParam))
        SetFocusControl(PointerFromParam<TControl>(message.LParam));
}

std::size_t TOWLStatic::TransferField(std::span<std::byte> field, TTransfer direction)
{
    return TransferText(*this, field, TextLength, direction);
}

TOWLEdit::TOWLEdit(TControl* parent, int id, std::string_view text, int x, int y, int width, int height, int maxLength)
    : TDialogControl(parent)
{
    Place(parent, id, TRect::At({x, y}, {width, height}), WS_BORDER | WS_GROUP | WS_TABSTOP | ES_AUTOHSCROLL);
    SetText(text);
    SetMaxLength(maxLength);
}

TOWLEdit::TOWLEdit(TCreateForItem, TControl* parent, int id, int maxLength) : TDialogControl(parent)
{
    TakeOver<TOWLEdit>(parent, id, [this](const TOWLEdit& placeholder) {
        SetText(placeholder.Text());
        SetReadOnly(placeholder.ReadOnly());
    });
    SetMaxLength(maxLength);
}

TOWLEdit::TOWLEdit(TCreateDetached, TComponent* owner, int id) : TDialogControl(CreateDetached, owner, id) {}

TOWLEdit::TOWLEdit(TControl* parent, const TDialogResourceReader& reader, const TDialogItem& item)
    : TDialogControl(parent)
{
    LoadFromItem(item, reader);
}

const THandlerTable& TOWLEdit::Handlers() const
{
    // clang-format off
    static const THandlerTable table{TDialogControl::Handlers(), {
        {WM_GETDLGCODE, &TOWLEdit::OnGetDlgCode},
    }};
    // clang-format on
    return table;
}

void TOWLEdit::OnGetDlgCode(TMessage& message)
{
    DefaultMessage(message);
    message.Result = WantArrows ? message.Result | DLGC_WANTARROWS : message.Result & ~DLGC_WANTARROWS;
}

bool TOWLEdit::IsValid(bool report)
{
    if (!Validator)
        return true;
    return report ? ValidateWithReport(*Validator, Text()) : Validator->IsValid(Text());
}

bool TOWLEdit::CanClose()
{
    if (!Enabled() || IsValid(true))
        return true;
    if (CanFocus())
        SetFocus();
    return false;
}

std::size_t TOWLEdit::TransferField(std::span<std::byte> field, TTransfer direction)
{
    return TransferText(*this, field, MaxLength(), direction);
}

TOWLMemo::TOWLMemo(TControl* parent, int id, std::string_view text, int x, int y, int width, int height, int maxLength)
    : TDialogControl(parent)
{
    Place(parent, id, TRect::At({x, y}, {width, height}),
          WS_BORDER | WS_VSCROLL | WS_HSCROLL | WS_GROUP | WS_TABSTOP | ES_MULTILINE | ES_AUTOVSCROLL | ES_AUTOHSCROLL);
    SetText(text);
    SetMaxLength(maxLength);
}

TOWLMemo::TOWLMemo(TControl* parent, const TDialogResourceReader& reader, const TDialogItem& item)
    : TDialogControl(parent)
{
    LoadFromItem(item, reader);
}

void TOWLMemo::GetSelection(int& start, int& end) const
{
    start = SelStart();
    end = start + SelLength();
}

std::size_t TOWLMemo::TransferField(std::span<std::byte> field, TTransfer direction)
{
    return TransferText(*this, field, MaxLength(), direction);
}

TOWLStatic* BindStaticText(TComponent* parent, int id, int textLength)
{
    auto* control = Bind<TOWLStatic>(parent, id);
    if (control)
        control->TextLength = textLength;
    return control;
}

TOWLEdit* BindEdit(TComponent* parent, int id, int maxLength)
{
    auto* control = Bind<TOWLEdit>(parent, id);
    if (control)
        control->SetMaxLength(maxLength);
    return control;
}

} // namespace qor::window
