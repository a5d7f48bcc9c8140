#include "graphics/ports/InterfaceFonts.h"

#include "graphics/ports/DCPort.h"
#include "platform/system/Resources.h"

namespace qor::graphics {

using namespace qor::gui;

namespace {

constexpr int SmallFontHalfPoints = 16;
constexpr std::size_t MaxResourceText = 254;

struct TSharedFont
{
    explicit TSharedFont(void (*select)(TDCPort&))
    {
        TDCPort port;
        select(port);
        Handle.Reset(CreateFontIndirect(port.Font.GetLogFont()));
        Height = port.Font.Height();
    }

    TOwned<HFONT> Handle;
    int Height = 0;
};

const TSharedFont& SharedInterfaceFont()
{
    static const TSharedFont font(SelectInterfaceFont);
    return font;
}

} // namespace

HFONT InterfaceFont()
{
    return SharedInterfaceFont().Handle.Get();
}

int InterfaceFontHeight()
{
    return SharedInterfaceFont().Height;
}

HFONT ListFont()
{
    static const TSharedFont font(SelectListFont);
    return font.Handle.Get();
}

void SelectInterfaceFont(TDCPort& port)
{
    port.Font.AllowAnyFont();
    port.Font.Define("MS Sans Serif", SmallFontHalfPoints, 0, BlackColor);
}

void SelectListFont(TDCPort& port)
{
    port.Font.RequireScalable();
    port.Font.Define("Arial", SmallFontHalfPoints, 0, BlackColor);
}

std::optional<std::string> LoadResPChar(std::uint16_t id)
{
    std::string text = LoadResString(id);
    if (text.empty())
        return {};
    return text;
}

std::string LoadResString(std::uint16_t id)
{
    return system::LoadString({}, id).substr(0, MaxResourceText);
}

} // namespace qor::graphics
