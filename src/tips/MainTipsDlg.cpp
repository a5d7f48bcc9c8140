#include "tips/MainTipsDlg.h"

#include "platform/gui/drawing/Bitmaps.h"
#include "platform/gui/drawing/DeviceContext.h"
#include "platform/system/Resources.h"
#include "tips/FormParts.h"

namespace qor::tips {

using namespace gui;

namespace {

constexpr int ClientWidth = 346;
constexpr TRect CaptionFrame{8, 8, 337, 41};
constexpr TPoint BulbPlace{18, 12};
constexpr COLORREF White = 0xFFFFFF;

class TTipsViewer : public TMainTipsDlg
{
public:
    TTipsViewer(HWND owner, TTipsDB database)
        : TMainTipsDlg(owner, 257, std::move(database)),
          ShowAtStartupCheck(AddControl<TCheckBox>(*this, {8, 226}, {165, 21}, "Show Tips at Startup")),
          m_caption(AddControl<TStaticText>(*this, {CaptionPlace.X, CaptionPlace.Y + 3}, CaptionSize))
    {
        m_caption.SetColor(White);
        m_caption.SetFont({.Size = 9, .Bold = true});
        m_caption.SetShowAccelChar(false);
        m_tipEdit.SetReadOnly(true);
        m_tipEdit.Locked = true;
        m_tipEdit.TabStop = false;

        auto& next = AddControl<TBitBtn>(*this, {180, 224}, ButtonSize, "&Next Tip");
        next.SetDefault(true);
        next.OnClick = [this] { ShowTipOfTheDay(); };
        auto& ok = AddControl<TBitBtn>(*this, {263, 224}, ButtonSize, "OK");
        ok.ModalResult = IDOK;
        ok.Cancel = true;
        next.SetFocus();
        ShowTipOfTheDay();
    }

    TCheckBox& ShowAtStartupCheck;

private:
    void ShowTipOfTheDay()
    {
        m_database.CurrentIndex = m_database.PickTipOfTheDay();
        m_caption.SetText(LoadCurrentTip());
    }

    TStaticText& m_caption;
};

} // namespace

TMainTipsDlg::TMainTipsDlg(HWND owner, int clientHeight, TTipsDB database)
    : m_database(std::move(database)), m_tipEdit(AddControl<TExtRichEdit>(*this, {8, 44}, {329, 169})),
      m_bulb(Picture("bulb"))
{
    SetUpDialog(*this, "Tip of the Day", {tips::ClientWidth, clientHeight}, owner);
    m_tipEdit.SetColor(White);
    m_tipEdit.SetFont({.Name = "Arial"});
}

void TMainTipsDlg::Paint(HDC dc)
{
    TForm::Paint(dc);
    FillRect(dc, CaptionFrame, White);
    FrameRect(dc, CaptionFrame, GetSysColor(COLOR_BTNSHADOW));
    DrawBitmap(dc, BulbPlace, m_bulb);
}

HBITMAP TMainTipsDlg::Picture(std::string_view name)
{
    return m_pictures.emplace_back(LoadBitmap(system::ThisModule(), std::string(name))).Get();
}

std::string TMainTipsDlg::LoadCurrentTip()
{
    m_tipEdit.LoadRtf(m_database.CurrentTip().Rtf);
    return m_database.Captions.CaptionOf(m_database.CurrentTip().CaptionId);
}

void ShowTipsModal(HWND owner, TTipsDB database, bool& showAtStartup)
{
    TTipsViewer viewer(owner, std::move(database));
    viewer.ShowAtStartupCheck.SetChecked(showAtStartup);
    viewer.ShowModal();
    showAtStartup = viewer.ShowAtStartupCheck.GetChecked();
}

} // namespace qor::tips
