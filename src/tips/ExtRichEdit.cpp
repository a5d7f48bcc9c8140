#include "tips/ExtRichEdit.h"

#include "platform/gui/Buttons.h"
#include "platform/gui/Clipboard.h"
#include "platform/gui/Window.h"
#include "tips/FormParts.h"

namespace qor::tips {

using namespace gui;

void TExtRichEdit::Dispatch(TMessage& message)
{
    const bool isClick = message.Msg >= WM_LBUTTONDOWN && message.Msg <= WM_RBUTTONDBLCLK;
    if (!Locked || !(isClick || message.Msg == WM_SETCURSOR || message.Msg == WM_SETFOCUS))
        TRichEdit::Dispatch(message);
    else if (message.Msg == WM_SETFOCUS)
        ParentForm()->SelectNext(this, true);
    else
        message.Result = message.Msg == WM_SETCURSOR;
}

void TExtRichEdit::PasteSpecial()
{
    const auto text = GetClipboardData(CF_TEXT);
    if (!text)
        return;

    TForm dialog;
    SetUpDialog(dialog, "Paste Special", {232, 100}, ParentForm()->Handle());
    auto& formatted = AddControl<TRadioButton>(dialog, {12, 10}, {208, 20}, "&Formatted Text");
    AddControl<TRadioButton>(dialog, {12, 34}, {208, 20}, "&Unformatted Text");
    AddControl<TBitBtn>(dialog, {66, 67}, ButtonSize).SetKind(TButtonKind::OK);
    AddControl<TBitBtn>(dialog, {149, 67}, ButtonSize).SetKind(TButtonKind::Cancel);
    formatted.SetChecked(true);
    if (dialog.ShowModal() != IDOK)
        return;
    if (formatted.GetChecked())
        Perform(WM_PASTE);
    else
        SetSelText(*text);
}

} // namespace qor::tips
