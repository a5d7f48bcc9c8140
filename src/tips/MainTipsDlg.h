#pragma once

#include "platform/gui/Buttons.h"
#include "platform/gui/Form.h"
#include "tips/ExtRichEdit.h"
#include "tips/TipsDB.h"

namespace qor::tips {

/// What the viewer and the editor of tips share: the heading's frame with its picture, and the text below.
class TMainTipsDlg : public gui::TForm
{
protected:
    static constexpr TPoint CaptionPlace{52, 14};
    static constexpr TSize CaptionSize{278, 21};

    TMainTipsDlg(gui::HWND owner, int clientHeight, TTipsDB database);

    void Paint(gui::HDC dc) override;

    /// Lives as long as the dialog.
    gui::HBITMAP Picture(std::string_view name);
    /// Shows the current tip's text, and answers its caption.
    std::string LoadCurrentTip();

    TTipsDB m_database;
    TExtRichEdit& m_tipEdit;

private:
    std::vector<gui::TOwned<gui::HBITMAP>> m_pictures;
    gui::HBITMAP m_bulb;
};

/// Shows the tip of the day. The user may change `showAtStartup`, however the dialog is left.
void ShowTipsModal(gui::HWND owner, TTipsDB database, bool& showAtStartup);

} // namespace qor::tips
