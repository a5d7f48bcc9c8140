#include "graphics/ports/FormTextPort.h"

namespace qor::graphics {

using namespace qor::gui;

void TFormTextPort::BeginFormText()
{
    if (std::exchange(Collecting, true))
        return;
    SavedFontInfo = Font.Info;
    FormText.Clear();
}

void TFormTextPort::EndFormText()
{
    if (!std::exchange(Collecting, false))
        return;
    Font.SetInfo(SavedFontInfo);
    FormText.EndCollecting();
}

void TFormTextPort::ClearFormText()
{
    EndFormText();
    FormText.Clear();
}

TRect TFormTextPort::GetFormTextRect() const
{
    return FormText.GetTextRect();
}

void TFormTextPort::WriteText(std::string_view text)
{
    if (Collecting)
        FormText.AddText(text, Font);
}

void TFormTextPort::LayoutFormText(std::uint8_t alignment, int width, std::string_view breakCharacters)
{
    FormText.Layout(alignment, width, breakCharacters);
}

void TFormTextPort::NewLine()
{
    if (Collecting)
        FormText.NewParagraph(Font);
}

TOwned<HFONT> TFormTextPort::MeasureFont(HDC dc)
{
    TOwned<HFONT> font;
    const auto select = [&] {
        font.Reset(CreateFontIndirect(Font.GetLogFont()));
        SelectObject(dc, font.Get());
    };
    select();
    if (!Font.CheckScalable(dc)) {
        Font.SetFace(DefaultFontInfo.Face);
        select();
    }
    Font.LoadMetrics(dc);
    Font.Changed = false;
    return font;
}

} // namespace qor::graphics
