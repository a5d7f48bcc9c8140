#include "drawmode/objectspanel/ObjectStyle.h"

#include "drawmode/objectspanel/DrawingStyles.h"
#include "drawmode/objectspanel/LineSpectrumStyle.h"
#include "drawmode/objectspanel/Spectrum1DStyle.h"
#include "drawmode/objectspanel/Spectrum2DStyle.h"
#include "drawmode/objectspanel/StructureStyle.h"
#include "drawmode/objectspanel/TableStyle.h"

namespace qor::drawmode {

namespace {

constexpr int IdObjectPages = 103;

std::vector<std::unique_ptr<TGraphObjectStyle>>& Providers()
{
    static std::vector<std::unique_ptr<TGraphObjectStyle>> providers;
    return providers;
}

} // namespace

void TGraphObjectStyle::Register(std::unique_ptr<TGraphObjectStyle> provider)
{
    if (provider)
        Providers().push_back(std::move(provider));
}

const std::vector<std::unique_ptr<TGraphObjectStyle>>& TGraphObjectStyle::Registry()
{
    return Providers();
}

void RegisterObjectStyles()
{
    if (static bool registered = false; std::exchange(registered, true))
        return;
    TGraphObjectStyle::Register(std::make_unique<TObjLineAndArrowStyle>());
    TGraphObjectStyle::Register(std::make_unique<TObjShapeStyle>());
    TGraphObjectStyle::Register(std::make_unique<TObjTextStyle>());
    TGraphObjectStyle::Register(std::make_unique<TObjMolStyle>());
    TGraphObjectStyle::Register(std::make_unique<TNMRSpectrumStyle>());
    TGraphObjectStyle::Register(std::make_unique<TObjSpectrumStyle>());
    TGraphObjectStyle::Register(std::make_unique<TObjGrTableStyle>());
    TGraphObjectStyle::Register(std::make_unique<T2DNMRSpectrumStyle>());
}

TObjPageControl::TObjPageControl(gui::TControl* panel, const TRect& bounds)
    : TGrSubDlgControl(panel, bounds.Left, bounds.Top, bounds.Width(), bounds.Height()), m_panel(panel)
{
    SetWindowId(IdObjectPages);
}

} // namespace qor::drawmode
