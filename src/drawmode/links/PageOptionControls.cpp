#include "drawmode/links/PageOptionControls.h"

#include "document/shapes/DrawBitmap.h"
#include "drawmode/res/DrawMode.rh"
#include "drawmode/res/Links.rh"
#include "exchange/filters/FilterDialogs.h"
#include "graphics/geometry/Rects.h"
#include "graphics/ports/DCPort.h"
#include "lib/core/Exceptions.h"
#include "lib/core/Numbers.h"
#include "lib/core/ResourceStrings.h"

#include <algorithm>

namespace qor::drawmode {

using namespace document;
using core::LoadStringRes;

namespace {

struct TChoice
{
    int TextId;
    int Code;
};

// The texts are those of the editor's own zoom list.
constexpr TChoice NamedZooms[]{{12020, THTPageSettings::ZoomFullPage},
                               {12021, THTPageSettings::ZoomPageWidth},
                               {12023, THTPageSettings::ZoomFitAll}};
constexpr int FirstPercentText = 12024, LastPercentText = 12030;
constexpr int MaxZoomLength = 20;

constexpr TChoice Effects[]{{IDS_NO_EFFECT, 0},
                            {IDS_RANDOM, -1},
                            {IDS_DUST, 6},
                            {IDS_SPIRAL, 5},
                            {IDS_TOP_TO_BOTTOM, 2},
                            {IDS_LEFT_TO_RIGHT, 1},
                            {IDS_BLOCK_TOP_TO_BOTTOM, 4},
                            {IDS_BLOCK_LEFT_TO_RIGHT, 3}};

constexpr int BitmapInset = 2;

} // namespace

THTZoomControl::THTZoomControl(gui::TControl* dialog, int id)
    : TOWLComboBox(window::CreateForItem, dialog, id, MaxZoomLength)
{
    for (const TChoice& choice : NamedZooms)
        AddString(LoadStringRes(choice.TextId));
    for (int text = FirstPercentText; text <= LastPercentText; ++text)
        AddString(LoadStringRes(text));
}

void THTZoomControl::SetZoom(int zoom)
{
    const auto* named = std::ranges::find(NamedZooms, zoom, &TChoice::Code);
    SetText(named != std::end(NamedZooms) ? LoadStringRes(named->TextId)
                                          : std::to_string(zoom / 2) + (zoom % 2 != 0 ? ".5%" : "%"));
}

std::optional<int> THTZoomControl::GetZoom() const
{
    constexpr double MaxPercent = 500;
    std::string digits = Text();
    std::erase_if(digits, [](char c) { return c != '.' && (c < '0' || c > '9'); });
    if (double percent = 0; !digits.empty() && core::StrToRealChecked(digits, percent))
        return core::TrueRound(2 * std::min(percent, MaxPercent));
    for (const TChoice& choice : NamedZooms)
        if (Text() == LoadStringRes(choice.TextId))
            return choice.Code;
    return std::nullopt;
}

THTEffectList::THTEffectList(gui::TControl* dialog, int id) : TOWLComboBox(window::CreateForItem, dialog, id)
{
    for (const TChoice& effect : Effects)
        AddString(LoadStringRes(effect.TextId));
}

void THTEffectList::SetEffect(int code)
{
    const auto* effect = std::ranges::find(Effects, code, &TChoice::Code);
    SetItemIndex(effect == std::end(Effects) ? 0 : static_cast<int>(effect - Effects));
}

int THTEffectList::GetEffect() const
{
    return Effects[std::max(ItemIndex(), 0)].Code;
}

void TBMPChooseButton::Choose()
{
    std::string fileName;
    if (!exchange::ShowOpenFileDialog(Parent()->Handle(), fileName, IDS_SELECT_BITMAP, TOPIC_PAGE_OPTIONS,
                                      "Windows Bitmaps", "*.bmp;*.dib"))
        return;
    Clear();
    const TRRect frame = graphics::RectToRealRect(ClientRect().Inflated(-BitmapInset, -BitmapInset));
    try {
        m_slot = std::make_unique<TDrawBitmap>(&m_picture, TDrawBitmap::UnitSizeFactor, fileName, frame);
    } catch (const core::EFail&) {
        // The empty button says it.
    }
    Invalidate();
}

void TBMPChooseButton::Clear()
{
    m_slot.reset();
    Invalidate();
}

void TBMPChooseButton::DrawFace(graphics::TDCPort& port, const TRect& rect)
{
    if (m_slot && m_slot->Bitmap())
        port.StretchDib(rect.Inflated(-BitmapInset, -BitmapInset), *m_slot->Bitmap(), {});
}

} // namespace qor::drawmode
