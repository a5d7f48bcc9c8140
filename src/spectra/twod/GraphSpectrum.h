#pragma once

#include "document/shapes/ExternGraphObject.h"
#include "spectra/ruler/SpRuller.h"
#include "spectra/twod/view/ObjectsHandler.h"
#include "spectra/twod/view/SpectrumBitmap.h"
#include "spectra/twod/view/Trace.h"

namespace qor::spectra {

/// All that a two-dimensional spectrum has besides its frame.
struct TD2SpectrumData
{
    static constexpr std::uint16_t CalculatedKind = 64;

    explicit TD2SpectrumData(int resolution) : Handler(resolution) {}

    std::uint16_t SpectrumKind = 0;
    // For the peak labels: see `TPeakLabelFormat`.
    bool SwapAxes = false;
    float F1Factor = 1;
    float F2Factor = 1;
    float HeightFactor = 1;
    /// The part of the spectrum that is shown.
    TRRect DataRect;
    bool HorzTimeDomain = false;
    bool VertTimeDomain = false;
    /// The ruler is captioned with the names of its units.
    bool UnitCaptions = false;
    bool ShowHorzTrace = false;
    bool ShowVertTrace = false;

    TD2EnvParams Preferences;
    TD2SharedShowParams SharedShow;
    TD2IndividualShowParams IndividualShow;

    // These follow the frame at each drawing.
    mutable TD2SpectrumBitmap Raster;
    mutable TSpRuller Ruler;
    mutable TD2GraphObjectsHandler Handler;
    mutable TD2D1GraphSpectrum HorzTrace;
    mutable TD2D1GraphSpectrum VertTrace;

    // Indexes into the object's styles. Only the first view has pens; the colours of the others are in `Preferences`.
    TSignPair<int> LevelPens;
    int BackgroundPen = 0;
    int LabelPen = 0;
    int RulerPen = 0;
    int TracePen = 0;
    int LabelFont = 0;
    int RulerFont = 0;
};

/// A two-dimensional NMR spectrum on a page: raster or contours, axes, traces, peak labels and marked areas.
class TD2GraphSpectrum : public document::TExternGraphObject, public TD2SpectrumData
{
public:
    /// Without data, in the standard styles.
    explicit TD2GraphSpectrum(graphics::TBasePicture* picture);
    TD2GraphSpectrum(const TD2GraphSpectrum& source, graphics::TBasePicture* picture);
    TD2GraphSpectrum(core::TBaseStream& stream, graphics::TBasePicture* picture);

    std::unique_ptr<TGraphObject> Clone(graphics::TBasePicture* picture) const override;
    void Draw(graphics::TGraphPort& port) const override;
    void SetResolution(int resolution) override;

    /// Each passes changed settings on: to the labels, and to the ruler.
    void ApplyShowSettings();
    void UpdateRulerFlags();
    /// Fits the parts into the frame.
    void Layout() const;

protected:
    bool ReadData(core::TBaseStream& stream, int length) override;
    void WriteData(core::TBaseStream& stream) const override;

private:
    /// Answers whether the stream held `DataRect`.
    bool ReadSettings(core::TBaseStream& stream);
    void WriteSettings(core::TBaseStream& stream) const;
    void TakeUserSettings();
    void NameRulerUnits();
    bool HorzTraceShown() const { return ShowHorzTrace && HorzTrace.HasNodes(); }
    bool VertTraceShown() const { return ShowVertTrace && VertTrace.HasNodes(); }
    void DrawRasterFrame(graphics::TGraphPort& port) const;
};

/// True for a two-dimensional spectrum whose background is no grey.
bool IsColored2DSpectrum(const graphics::TGraphObject& object);

} // namespace qor::spectra
