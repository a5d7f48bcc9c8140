#pragma once

#include "document/shapes/ExternGraphObject.h"
#include "spectra/TriState.h"
#include "spectra/oned/lines/LineShapes.h"

#include <optional>

namespace qor::spectra {

/// The look of a line spectrum. The defaults stand in for styles that a spectrum lacks.
struct TGrSpectrumStyle
{
    graphics::TGrPenInfo MainPen{.Width = 3};
    graphics::TGrPenInfo Kind2Pen{.Width = 3, .Color = 0xC0C0C0};
    graphics::TGrPenInfo Kind3Pen{.Width = 3, .Color = 0x808080};
    graphics::TGrPenInfo AxisPen{.Width = 1};
    graphics::TGrPenInfo LabelPen{.Color = 0x800000};
    graphics::TGrPenInfo GridPen{.Style = graphics::TLineStyle::Dot, .Color = 0x808080};
    graphics::TGrPenInfo IntegralPen{.Width = 3, .Color = 0x0000FF};
    graphics::TGrFontInfo LabelFont{.Size = 16, .Color = 0x800000};
    graphics::TGrFontInfo AxisFont{.Size = 16};
    /// Reported, but never applied.
    TTriState Curve = TTriState::Off;
    TTriState Multiplets = TTriState::Off;
    TTriState Integral = TTriState::Off;
    TTriState Labels = TTriState::Off;
    TTriState Grid = TTriState::Off;
    TTriState VerticalAxis = TTriState::On;
    TTriState HorizontalAxis = TTriState::On;
};

/// All that a line spectrum has besides its frame.
struct TLineSpectrumData
{
    // Indexes into the object's styles. The frame has those of the main pen and the label font.
    int IntegralPen = -1;
    int LabelPen = -1;
    int Kind2Pen = -1;
    int Kind3Pen = -1;
    int GridPen = -1;
    int AxisPen = -1;
    int AxisFont = -1;

    bool HasMultiplets = false;
    bool ShowMultiplets = false;
    bool HasKind2 = false;
    bool ShowCurve = false;
    bool ShowLabels = false;
    bool ShowIntegral = false;
    bool ShowGrid = false;
    bool ShowVertAxis = true;
    bool ShowHorzAxis = true;

    /// The lines that get sticks, labels and marks.
    int First = 0;
    int Last = -1;
    /// What the plot shows, with the high positions on the left.
    TValueRange X;
    TValueRange Y;
    /// What the axes say.
    TValueRange XAxis;
    TValueRange YAxis;

    // These follow the frame when it is drawn.
    mutable TImpulseCollection Lines;
    mutable std::optional<TRCPoints> CurvePoints;
    mutable std::optional<TRealIntegral> Integral;

    /// `First` to `Last`, as far as they exist.
    std::span<TSimVImpulse> ShownLines() const;
};

/// An NMR spectrum of single lines, drawn as sticks or as the curve that they add up to.
class TGrSpectrum : public document::TExternGraphObject, public TLineSpectrumData
{
public:
    /// Without lines, in the default style.
    explicit TGrSpectrum(graphics::TBasePicture* picture);
    TGrSpectrum(const TGrSpectrum& source, graphics::TBasePicture* picture);
    TGrSpectrum(core::TBaseStream& stream, graphics::TBasePicture* picture);

    std::unique_ptr<TGraphObject> Clone(graphics::TBasePicture* picture) const override;
    void Draw(graphics::TGraphPort& port) const override;
    /// A font goes to the labels, plain, and its colour to their leaders.
    void SetStyleAttribute(const graphics::TStyleRecord& record) override;
    void Revalidate() override;

    TGrSpectrumStyle GetStyle() const;
    /// Leaves alone what is mixed. The leaders take the colour of the label font.
    void ApplyStyle(TGrSpectrumStyle style);

protected:
    bool ReadData(core::TBaseStream& stream, int length) override;
    void WriteData(core::TBaseStream& stream) const override;

    void ReadRanges(core::TBaseStream& stream);
    void ReadLines(core::TBaseStream& stream, TSimVImpulse (*readLine)(core::TBaseStream&));
    void ReadShapes(core::TBaseStream& stream);

private:
    void UpdateShapes(const TRect& plot) const;
    void DrawLabels(graphics::TGraphPort& port, const TRect& plot) const;

    /// The plot for which the labels were placed.
    mutable TRect m_lastLabelRect;
};

/// Reads the proton spectra of older documents.
class THNMRSpectrum : public TGrSpectrum
{
public:
    using TGrSpectrum::TGrSpectrum;

protected:
    bool ReadData(core::TBaseStream& stream, int length) override;
};

/// Reads the carbon spectra of older documents.
class TCNMRSpectrum : public TGrSpectrum
{
public:
    using TGrSpectrum::TGrSpectrum;

protected:
    bool ReadData(core::TBaseStream& stream, int length) override;

private:
    void Rescale(double narrowing);
};

} // namespace qor::spectra
