#pragma once

#include "document/shapes/ExternGraphObject.h"
#include "spectra/oned/Integrals.h"
#include "spectra/oned/LabelList.h"
#include "spectra/oned/Marks.h"
#include "spectra/ruler/SpRuller.h"

namespace qor::spectra {

/// All that a one-dimensional spectrum has besides its frame.
struct TSpectrumData
{
    // These follow the frame when it is drawn.
    mutable std::vector<TBaseSpectrum> Curves;
    mutable std::optional<TSpRuller> Ruler;
    mutable std::optional<TGraphLabelList> Labels;
    mutable std::optional<TGrSpIntegral> Integrals;

    std::optional<TGraphFWHHList> HalfHeightMarks;
    std::optional<TFilledRegionList> ShadedRanges;
    std::optional<TGrTriangles> Triangles;
    /// Left free on each side of the plot.
    TRect Margins;

    // Indexes into the object's styles.
    int SpectrumPen = 0;
    int LabelPen = 0;
    int IntegralPen = 0;
    int HalfHeightPen = 0;
    int RulerPen = 0;
    /// Nothing is drawn with these two.
    int PenA = 0;
    int PenB = 0;
    int GridPen = 0;
    int LabelFont = 0;
    int IntegralFont = 0;
    int RulerFont = 0;
    /// One for each curve.
    std::vector<int> CurvePens;
};

/// A one-dimensional spectrum on a page: curves, axes, integrals, peak labels and marks.
class TGraphSpectrum : public document::TExternGraphObject, public TSpectrumData
{
public:
    /// Without data or styles.
    explicit TGraphSpectrum(graphics::TBasePicture* picture);
    TGraphSpectrum(const TGraphSpectrum& source, graphics::TBasePicture* picture);
    TGraphSpectrum(core::TBaseStream& stream, graphics::TBasePicture* picture);

    std::unique_ptr<TGraphObject> Clone(graphics::TBasePicture* picture) const override;
    void Draw(graphics::TGraphPort& port) const override;
    /// Makes every pen 0.75 points wide.
    void SetResolution(int resolution) override;
    void SetStyleAttribute(const graphics::TStyleRecord& record) override;
    void Revalidate() override { FollowFrame(); }
    /// A spectrum with a very long curve has a code of its own.
    graphics::TObjectType TypeCode() const override;

    /// Fits the parts into the frame.
    void Layout() const;
    const TRRect& PlotRect() const { return m_plotRect; }

    // 0 for a part that the spectrum lacks. Each setter lays the spectrum out again.
    std::uint16_t RulerFlags() const { return Ruler ? Ruler->Flags() : 0; }
    std::uint16_t LabelFlags() const { return Labels ? Labels->Flags : 0; }
    std::uint16_t IntegralFlags() const { return Integrals ? Integrals->Flags : 0; }
    std::uint16_t FWHHFlags() const { return HalfHeightMarks ? HalfHeightMarks->Flags : 0; }
    void SetRulerFlags(std::uint16_t mask, std::uint16_t value);
    void SetLabelFlags(std::uint16_t flags);
    void SetIntegralFlags(std::uint16_t flags);
    void SetFWHHFlags(std::uint16_t flags);

    bool HasLabelsOrRegions() const { return Labels && !(Labels->Items.empty() && Labels->Regions.Items.empty()); }
    bool HasIntegrals() const { return Integrals && !Integrals->Curves.empty(); }
    bool HasFWHH() const { return HalfHeightMarks && !HalfHeightMarks->Marks.empty(); }

protected:
    bool ReadData(core::TBaseStream& stream, int length) override;
    void WriteData(core::TBaseStream& stream) const override;

private:
    void FollowFrame() const;
    void DrawRuler(graphics::TGraphPort& port) const;
    void DrawCurves(graphics::TGraphPort& port) const;
    std::uint8_t StoredParts() const;
    void ReadOptionalParts(core::TBaseStream& stream, std::uint8_t parts);
    void WriteOptionalParts(core::TBaseStream& stream, std::uint8_t parts) const;

    /// The frame of the last layout.
    mutable std::optional<TRect> m_objectRect;
    mutable TRRect m_plotRect = InitialFrame;
};

} // namespace qor::spectra
