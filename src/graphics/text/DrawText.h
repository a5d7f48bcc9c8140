#pragma once

#include "graphics/objects/FontStyle.h"
#include "graphics/objects/GeomShape.h"
#include "graphics/objects/GraphObject.h"
#include "graphics/text/FormatText.h"
#include "graphics/text/TextPainter.h"

namespace qor::graphics {

enum class TTextStretch : std::uint8_t
{
    Off,
    On,
    Mixed = MixedCode
};

/// The attributes of a text box as the style pages show them.
struct TGrTextInfo
{
    TTextStretch Stretch = TTextStretch::Mixed;
    /// Tenths of a degree, counter-clockwise.
    int Angle = MixedMarker;

    friend constexpr bool operator==(const TGrTextInfo&, const TGrTextInfo&) = default;
};

/// A text box: a rectangle at any angle. It either wraps its text at its width and follows it in height, or, in
/// stretch mode, keeps the line breaks and scales the letters to its size.
class TDrawText : public TGraphObject
{
public:
    /// An empty text.
    TDrawText(TBasePicture* picture, const TRRect& frame, const TParStyle& style, const TFontStyle& font, bool stretch);
    /// A copy of the text, which gives the box its height and, in stretch mode, its width.
    TDrawText(TBasePicture* picture, const TRRect& frame, const TFormatText& text, bool stretch);
    TDrawText(const TDrawText& source, TBasePicture* picture);
    /// Throws `EFail` when the stream is damaged.
    TDrawText(core::TBaseStream& stream, TBasePicture* picture);

    /// Whoever edits it takes the styles from `ShareFont` and `ShareParStyle`, or calls `RebuildStyleLists` afterwards.
    TFormatText& Text() { return *m_text; }
    const TFormatText& Text() const { return *m_text; }
    const std::vector<TStyleRef<TFontStyle>>& FontStyles() const { return m_fontStyles; }
    const std::vector<TStyleRef<TParStyle>>& ParStyles() const { return m_parStyles; }

    /// The picture's equal style, which the box holds until it next rebuilds its lists.
    const TFontStyle& ShareFont(const TFontStyle& font);
    const TParStyle& ShareParStyle(const TParStyle& style);
    /// Makes the text use the picture's styles and holds exactly those.
    void RebuildStyleLists();

    bool Stretch() const { return m_stretch; }
    /// How much the letters are stretched; 1 in wrap mode.
    float ScaleX() const { return m_scale.X; }
    float ScaleY() const { return m_scale.Y; }

    /// A mirrored box still reads forward.
    TTextAxes GetAxes() const;
    /// Width and height along the axes.
    TRPoint GetFrameSize() const;
    TGeomShape MakeOutline() const;

    /// Puts the box on the axes at a size that is in the text's unstretched units, and lays the text out for it.
    void Place(const TTextAxes& axes, float width, float height);
    /// Puts the box on the axes at its present size.
    void Orient(const TTextAxes& axes);
    /// In stretch mode the letters are stretched along.
    void Resize(float width, float height);
    /// In the text's unstretched units.
    void SetHeight(float height);
    /// Removes any rotation.
    void SetBounds(TRRect frame);

    /// At least 1, like `MaxLineWidth`.
    int TextHeight() const;
    int MaxLineWidth() const;
    int ScaledTextHeight() const;
    int MaxFontHeight() const;
    /// In half points, weighted by characters.
    int AverageFontSize() const;
    /// The size, or a smaller one with which the box does not outgrow the page; mixed when it may not grow at all.
    int LimitFontSize(int size) const;
    /// Lays the text out again after its styles changed and fits the box to it.
    void FitToText();

    TGrTextInfo GetTextInfo() const;
    /// Applies what is not mixed; the box turns about its centre.
    void SetTextInfo(const TGrTextInfo& info);

    void WriteTo(core::TBaseStream& stream) const override;
    std::unique_ptr<TGraphObject> Clone(TBasePicture* picture) const override;
    void Draw(TGraphPort& port) const override;
    void DrawOutline(TGraphPort& port) const override;
    TRect GetBounds() const override;
    TRRect GetExtent() const override { return m_box.Bounds; }
    /// Ignores the tolerance.
    bool HitTest(TPoint point, int tolerance) const override;
    void Transform(const TRTransform& transform) override;
    /// Switches to stretch mode first.
    void Zoom(const TRMapping& mapping) override;
    void SetStyleAttribute(const TStyleRecord& record) override;
    void GetStyleAttribute(bool& first, TStyleRecord& record) const override;
    /// Wraps the text to the box; in stretch mode turns a change of height into font sizes.
    void Revalidate() override;

private:
    /// Centre, TopStart and TopEnd define the box and follow transformations; `UpdateCorners` derives the rest.
    struct TBox
    {
        TRRect Bounds;
        TRPoint Centre;
        TRPoint TopStart;
        TRPoint TopEnd;
        TRPoint TopLeft;
        TRPoint TopRight;
    };

    void UpdateCorners();
    std::array<TRPoint, 4> Corners() const;
    void SetBox(const TTextAxes& axes, TRPoint size);
    void SetStretch(bool stretch);
    void RefitWrapped();
    void RefitStretched();
    void ScaleStyles(float factor);
    void RestyleFonts(const std::function<void(TGrFontInfo&)>& change);
    void RestyleParagraphs(const std::function<TParStyle(const TParStyle&)>& change);
    void ApplyFont(TGrFontInfo font);

    std::vector<TStyleRef<TFontStyle>> m_fontStyles;
    std::vector<TStyleRef<TParStyle>> m_parStyles;
    std::unique_ptr<TFormatText> m_text;
    TBox m_box;
    bool m_stretch = false;
    TRPoint m_scale{1, 1};
    /// The size against which the next stretch is measured.
    TRPoint m_refSize;
};

} // namespace qor::graphics
