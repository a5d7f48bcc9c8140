#pragma once

#include "graphics/ports/StyleRecords.h"
#include "lib/core/MemStream.h"
#include "lib/core/RealPoint.h"
#include "platform/system/Points.h"

#include <span>

// The records of an SKC file: a tag, a 16-bit length that counts itself, and a payload. Lengths are 1/720 inch in the
// file and logical units here.

namespace qor::exchange {

inline constexpr int SkcVersion = 4;

enum class TSkcTag : std::uint8_t
{
    Version = 1,
    ObjectCount = 2,
    Object = 3,
    PenWidth = 5,
    Transparent = 8,
    FillPattern = 9,
    Font = 11,
    Rect = 13,
    CornerRadii = 15,
    CutPoints = 16,
    Vertices = 17,
    Smooth = 18,
    BeginLevel = 19,
    EndLevel = 20,
    TextBlock = 21,
    AtomPosition = 22,
    ElementCode = 23,
    AtomList = 24,
    AtomLabel = 25,
    AtomNumber = 26,
    Charge = 27,
    Radical = 28,
    Mass = 29,
    Valence = 30,
    AtomFlags = 37,
    HydrogenPosition = 38,
    BondAtoms = 39,
    BondOrder = 40,
    BondStereo = 41,
    DoubleBondSide = 46,
    HeadPlacement = 56,
    HeadShape = 57,
    Creator = 65,
    AtomZ = 78,
    OtherStereoForm = 82,
    PenStyle = 84,
    PenColor = 88,
    FillColor = 89,
    HydrogenDisplay = 98,
    HeaderBlock = 122,
    LabelText = 203,
    LabelNumber = 204,
    ArcPoints = 205,
    WedgeWidth = 206,
    BondSpacing = 207,
    ArrowBody = 220,
    HeadSize = 229,
    BodyWidth = 230,
    AtomSymbol = 232,
    NumberSize = 233,
    LabelEnd = 235
};

enum class TSkcKind : std::uint8_t
{
    Rectangle = 2,
    RoundRect = 3,
    Line = 4,
    Polygon = 5,
    Ellipse = 6,
    Arc = 7,
    Polyline = 8,
    Text = 9,
    Group = 10,
    Structure = 12,
    Arrow = 14,
    ChiralLabel = 19,
    Brackets = 21,
    CircularArc = 24,
    Curve = 25,
    Label = 26,
    Bond = 32,
    Atom = 33
};

/// The values of the records about atoms and bonds.
namespace Skc {
inline constexpr int ChargeOffset = 16, MassOffset = 19, ZeroValence = 15;
inline constexpr unsigned AlwaysHydrogens = 1, NumberShown = 2, ValenceHidden = 4, CarbonShown = 0x20;
inline constexpr int HydrogensOnHetero = 1, HydrogensOnTerminal = 2, HydrogensOnAll = 3;
inline constexpr int WedgeStereo = 1, EitherStereo = 4, HashedStereo = 6;

// Each of these three turns the file's code into the program's, and back.
constexpr int SwapRadicalCode(int code)
{
    return code == 1 || code == 2 ? 3 - code : code;
}
constexpr int SwapHydrogenPositionCode(int code)
{
    return code == 3 || code == 4 ? 7 - code : code;
}
constexpr int SwapDoubleBondSideCode(int code)
{
    return 4 - code;
}

/// The bits of a style in a text block, with those of the program's style word.
inline constexpr std::pair<unsigned, std::uint16_t> StyleBits[]{{1, graphics::FontBold},
                                                                {2, graphics::FontItalic},
                                                                {4, graphics::FontUnderline},
                                                                {8, graphics::FontSuperscript},
                                                                {16, graphics::FontSubscript}};
inline constexpr int FaceFieldSize = 32;
inline constexpr int TenthsPerHalfPoint = 5;
} // namespace Skc

int FromSkcLength(int length);
int ToSkcLength(int length);
/// At most 255.
int FromSkcWidth(int width);
std::uint16_t FontStyleFromSkc(unsigned bits);
std::uint8_t FontStyleToSkc(std::uint16_t style);

/// One record that was read. The fields that a short payload lacks are zero, and leave the stream in error.
class TSkcRecord : public core::TMemStream
{
public:
    /// Throws when the file ends within the record.
    explicit TSkcRecord(core::TBaseStream& file);

    TSkcTag Tag{};

    TPoint ReadPoint();
    TRect ReadRect();
    /// Throws for one that is not a number.
    float ReadCoordinate();
    gui::COLORREF ReadColor();
    std::vector<TPoint> ReadPoints();
    /// Leaves the colour alone.
    void ReadFont(graphics::TGrFontInfo& font);
};

class TSkcInput
{
public:
    explicit TSkcInput(core::TBaseStream& file) : m_file(file) {}

    bool AtEnd() const { return m_file.BytesLeft() == 0; }
    /// Throws at the end.
    TSkcTag NextTag() const;
    TSkcRecord Take() { return TSkcRecord(m_file); }
    /// The next record still describes the object before it.
    bool HasProperty() const;

private:
    core::TBaseStream& m_file;
};

class TSkcOutput
{
public:
    explicit TSkcOutput(core::TBaseStream& file) : m_file(file) {}

    /// The object records written on the current level.
    int ObjectCount = 0;

    /// A payload that is too long is a write error of the file.
    void Write(TSkcTag tag, std::string_view payload = {});
    void BeginObject(TSkcKind kind);
    /// These two limit the value to what fits.
    void WriteByte(TSkcTag tag, int value);
    void WriteWords(TSkcTag tag, std::initializer_list<int> values);
    void WriteCoordinates(TSkcTag tag, std::initializer_list<float> values);
    void WriteText(TSkcTag tag, std::string_view text);
    void WriteColor(TSkcTag tag, gui::COLORREF color);
    /// Without a count; a rectangle is its two corners.
    void WritePoints(TSkcTag tag, std::initializer_list<TPoint> points);
    void WriteVertices(std::span<const TPoint> points);
    void WriteFont(const graphics::TGrFontInfo& font);

private:
    core::TBaseStream& m_file;
};

} // namespace qor::exchange
