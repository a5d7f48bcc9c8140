#pragma once

#include "platform/system/Points.h"
#include "spectra/twod/view/Palette.h"

namespace qor::graphics {
class TDib;
class TGraphPort;
} // namespace qor::graphics

namespace qor::spectra {

/// The body of a two-dimensional spectrum. Its picture is kept at the size it has on the device; copies share the
/// matrices and that picture.
class TD2SpectrumBitmap
{
public:
    /// There must be from one to `TD2BmpPalette::MostGrades` views.
    void SetViews(std::vector<TD2OneBmpView> views);
    const TD2EnvParams& Preferences() const { return m_preferences; }
    void SetPreferences(const TD2EnvParams& preferences);

    void ReadFrom(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    /// In logical units.
    const TRect& RasterRect() const { return m_target; }
    void SetTarget(const TRect& target) { m_target = target; }
    void Draw(graphics::TGraphPort& port);
    /// What was last drawn; null when it has to be computed again.
    const std::shared_ptr<const graphics::TDib>& Picture() const { return m_picture; }

private:
    std::vector<TD2OneBmpView> m_views{{std::make_shared<TD2ShortIntMatrix>(0, 0), {}}};
    TD2EnvParams m_preferences;
    TRect m_target;
    std::shared_ptr<const graphics::TDib> m_picture;
};

} // namespace qor::spectra
