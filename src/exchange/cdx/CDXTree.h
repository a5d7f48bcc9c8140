#pragma once

#include "lib/core/RealPoint.h"
#include "lib/core/Stream.h"
#include "platform/gui/Types.h"

#include <map>

// A CDX file as a tree of objects and properties, and the values that those hold.

namespace qor::exchange {

enum class TCDXTag : std::uint16_t
{
    End = 0,

    FontTable = 0x0100,
    Position = 0x0200,
    BoundingBox = 0x0204,
    Rotation = 0x0205,
    ColorTable = 0x0300,
    Color = 0x0301,
    NodeType = 0x0400,
    Element = 0x0402,
    Charge = 0x0421,
    BondOrder = 0x0600,
    BondDisplay = 0x0601,
    BondBegin = 0x0604,
    BondEnd = 0x0605,
    StyledChars = 0x0700,
    Justification = 0x0701,
    LineHeight = 0x0702,
    LineStarts = 0x0704,
    PrintMargins = 0x0802,
    BondSpacing = 0x0804,
    BoldWidth = 0x0806,
    LineWidth = 0x0807,
    HashSpacing = 0x0809,
    GraphicType = 0x0A00,
    LineType = 0x0A01,
    ArrowType = 0x0A02,
    RectangleType = 0x0A03,
    OvalType = 0x0A04,
    BracketType = 0x0A06,
    CurveType = 0x0A08,
    HeadSize = 0x0A20,
    AngularSize = 0x0A21,
    CurvePoints = 0x0A23,

    Document = 0x8000,
    Page,
    Group,
    Fragment,
    Node,
    Bond,
    Text,
    Graphic,
    Curve
};

/// Of several equal properties the last counts. The readers of values throw when the data are too short.
struct TCDXObj
{
    TCDXTag Tag = TCDXTag::Document;
    std::uint32_t Id = 0;
    std::map<TCDXTag, std::string> Properties;
    std::vector<TCDXObj> Children;

    /// Null when the object lacks the property.
    const std::string* Data(TCDXTag property) const;
    /// A signed number of as many bytes as the property has, up to four.
    int Number(TCDXTag property, int fallback = 0) const;
    /// Logical units, like the next three.
    float Length(TCDXTag property, float fallback) const;
    TRPoint Position() const;
    /// The corners are not ordered: for lines and arcs they are two points.
    TRRect Rect(TCDXTag property) const;
    std::vector<TRPoint> CurvePoints() const;
    /// Radians.
    double Rotation() const;
};

/// All that follows the header, as one document. Throws when the file is damaged or cut short.
TCDXObj ReadCDXTree(core::TBaseStream& stream);

class TCDXColorTable
{
public:
    /// The table of a file that has none.
    TCDXColorTable() = default;
    explicit TCDXColorTable(std::string_view data);

    gui::COLORREF At(int index) const;

private:
    std::vector<gui::COLORREF> m_colors{0x000000, 0xFFFFFF};
};

class TCDXFontTable
{
public:
    TCDXFontTable() = default;
    explicit TCDXFontTable(std::string_view data);

    std::string FaceOf(int id) const;

private:
    std::map<int, std::string> m_faces;
};

} // namespace qor::exchange
