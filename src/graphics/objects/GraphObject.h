#pragma once

#include "graphics/geometry/Transform.h"
#include "graphics/objects/ArrowStyle.h"
#include "graphics/objects/BasePicture.h"
#include "graphics/objects/ParStyle.h"
#include "lib/core/Watchable.h"

#include <variant>

namespace qor::graphics {

class TGraphPort;

/// The byte that names an object's kind in documents, on the clipboard and in automation.
enum class TObjectType : std::uint8_t
{
    None = 0,
    Line = 1,
    Polyline = 2,
    Rectangle = 3,
    RoundRect = 4,
    Ellipse = 5,
    Arc = 6,
    Polygon = 7,
    Text = 8,
    Brackets = 9,
    Callout = 10,
    Bitmap = 11,
    Group = 32,
    Table = 200,
    OldHNMRSpectrum = 201,
    OldCNMRSpectrum = 202,
    NMRSpectrum = 211,
    Spectrum = 212,
    SpectrumVariant = 213,
    Spectrum2D = 220,
    Plot = 221,
    Structure = 253,
    Monomer = 254,
    OleObject = 255
};

/// A style record of any kind; its fields may hold the mixed markers.
using TStyleRecord = std::variant<TGrPenInfo, TGrBrushInfo, TGrFontInfo, TGrArrowInfo, TGrParInfo>;

/// Adds one object's record to the record of a selection: the first is copied and later ones are merged in.
/// Does nothing when the two are of different kinds.
void CollectStyleRecord(bool& first, TStyleRecord& collected, const TStyleRecord& own);

/// What an object needs to know of its hyperlink.
class TObjectLink : public core::TBaseObject
{
public:
    virtual std::unique_ptr<TObjectLink> Clone() const = 0;
};

/// Base of everything that a picture holds. Coordinates are logical units.
/// After a series of moves and transformations the caller calls `Revalidate`.
class TGraphObject : public core::TBaseObject, public core::TWatchable
{
public:
    static constexpr std::uint8_t SelectedFlag = 0x01;
    /// A client that resizes the object leaves its line widths and fonts alone.
    static constexpr std::uint8_t KeepStylesFlag = 0x02;

    TGraphObject(const TGraphObject&) = delete;
    TGraphObject& operator=(const TGraphObject&) = delete;

    std::uint8_t Flags = 0;
    /// Left out of ordinary painting, as while it is dragged.
    bool Hidden = false;
    /// What `Zoom` has done to the pen widths.
    float LineWidthFactor = 1;

    /// The picture the object was made for, whether or not it is in that picture's list. May be null.
    TBasePicture* Picture() const { return m_picture; }
    /// The picture's, or that of a page when there is none.
    int Resolution() const;

    bool IsSelected() const { return Flags & SelectedFlag; }
    void SetSelected(bool selected);

    TObjectLink* Link() const { return m_link.get(); }
    /// Keeps a copy; null removes the link.
    void SetLink(const TObjectLink* link) { m_link = link ? link->Clone() : nullptr; }

    /// Writes the flags byte, without the selection; a subclass adds its own data.
    virtual void WriteTo(core::TBaseStream& stream) const;
    /// A copy that uses the styles of the given picture, to which it is not added; null when none can be made.
    virtual std::unique_ptr<TGraphObject> Clone(TBasePicture* picture) const = 0;
    /// The class of an embedded object; empty for all others.
    virtual std::string GetObjectTypeName() const { return {}; }

    virtual void Draw(TGraphPort& port) const = 0;
    /// Draws with the port's pen as it is, for feedback. The base draws the frame.
    virtual void DrawOutline(TGraphPort& port) const;

    /// All that drawing touches. The base rounds the extent.
    virtual TRect GetBounds() const;
    /// The geometry alone, without pen, arrowheads or shadow.
    virtual TRRect GetExtent() const = 0;
    /// What is sized and aligned. The base answers the extent.
    virtual TRRect GetFrame() const { return GetExtent(); }
    /// The base tests the extent.
    virtual bool HitTest(TPoint point, int tolerance) const;
    /// True when the object lies wholly inside. The base tests the bounds.
    virtual bool InsideRect(const TRect& rect) const;

    /// Called before the picture takes the new resolution.
    virtual void SetResolution(int /*resolution*/) {}

    // In the base, moving, scaling and rotating all end in `Transform`.
    virtual void MoveBy(float dx, float dy);
    virtual void ScaleBy(const TRMapping& mapping);
    /// A positive sine turns counter-clockwise on the screen.
    virtual void RotateAbout(TRPoint centre, double sine, double cosine);
    virtual void Transform(const TRTransform& transform) = 0;
    /// `ScaleBy` that also scales the line widths.
    virtual void Zoom(const TRMapping& mapping);

    /// Applies the fields that are not mixed to the object's style of the record's kind, if it has one.
    virtual void SetStyleAttribute(const TStyleRecord& /*record*/) {}
    /// Passes the object's styles to `CollectStyleRecord`; the kind asked for is the one that `record` holds.
    virtual void GetStyleAttribute(bool& /*first*/, TStyleRecord& /*record*/) const {}

    /// `GetStyleAttribute` for a record whose kind is known.
    template <typename Info>
    void CollectStyle(bool& first, Info& info) const
    {
        TStyleRecord record = info;
        GetStyleAttribute(first, record);
        info = std::get<Info>(std::move(record));
    }

    /// Rebuilds derived data after loading or transforming.
    virtual void Revalidate() {}
    /// Called before the object leaves its picture for good.
    virtual void Detach() {}

    virtual TObjectType TypeCode() const { return m_typeCode; }
    void SetTypeCode(TObjectType typeCode) { m_typeCode = typeCode; }
    /// True for an object that only carries the data of a kind this program does not know.
    virtual bool KeepsForeignType() const { return false; }

protected:
    TGraphObject(TObjectType typeCode, TBasePicture* picture) : m_typeCode(typeCode), m_picture(picture) {}
    /// Copies type code, flags, line-width factor and link.
    TGraphObject(const TGraphObject& source, TBasePicture* picture);
    /// Reads the flags byte; throws `EFail` without a picture.
    TGraphObject(TObjectType typeCode, core::TBaseStream& stream, TBasePicture* picture);

    /// A use of the picture's equal style. `style` is a style or a pointer to one, which may be null.
    template <std::derived_from<TGraphStyle> Style>
    TStyleRef<Style> Share(const Style& style) const
    {
        return {m_picture, style};
    }

    template <std::derived_from<TGraphStyle> Style>
    TStyleRef<Style> Share(const Style* style) const
    {
        return {m_picture, style};
    }

    /// Writes the style's index in the picture; -1 for null and for an object without a picture.
    void WriteStyleRef(core::TBaseStream& stream, const TGraphStyle* style) const;

private:
    TObjectType m_typeCode;
    TBasePicture* m_picture;
    std::unique_ptr<TObjectLink> m_link;
};

/// Reads a single; NaN and infinity are a read error of the stream.
float ReadFiniteSingle(core::TBaseStream& stream);
/// Two singles, read like `ReadFiniteSingle`.
TRPoint ReadFinitePoint(core::TBaseStream& stream);

} // namespace qor::graphics
