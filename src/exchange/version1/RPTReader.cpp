#include "exchange/version1/RPTReader.h"

#include "chemobjects/chemistry/Version1.h"
#include "document/shapes/DrawGroup.h"
#include "document/shapes/Frames.h"
#include "document/shapes/Shapes.h"
#include "exchange/builders/ImportedObjects.h"
#include "exchange/metafile/MetafilePictures.h"
#include "exchange/version1/RPTStyles.h"
#include "graphics/geometry/Numbers.h"
#include "graphics/geometry/Rects.h"
#include "graphics/units/Units.h"
#include "lib/core/Strings.h"
#include "platform/gui/drawing/PlaceableMetafile.h"
#include "platform/system/File.h"

#include <algorithm>
#include <cmath>

namespace qor::exchange {

using namespace chemobjects;
using namespace document;
using namespace graphics;
using core::TBaseStream;

namespace {

constexpr std::string_view VersionText = ".RPT.( V 1.0 )";

enum class TKind : std::uint8_t
{
    Line = 1,
    Rectangle = 2,
    Text = 3,
    Ellipse = 4,
    Arc = 5,
    RoundRect = 7,
    Polygon = 8,
    Polyline = 9,
    Group = 16,
    Arrow = 17,
    Callout = 18,
    FirstEmbedded = 32,
    Structure = 34
};

/// Every object is drawn in one reference square, which this puts on the page.
struct TPlacement
{
    explicit TPlacement(TBaseStream& stream)
        : ScaleX(stream.ReadReal48()), ScaleY(stream.ReadReal48()), OffsetX(stream.ReadReal48()),
          OffsetY(stream.ReadReal48())
    {}

    TRPoint Map(int x, int y) const
    {
        const auto limited = [](double value) { return std::round(std::clamp<double>(value, INT16_MIN, INT16_MAX)); };
        return {limited(x * ScaleX + OffsetX), limited(y * ScaleY + OffsetY)};
    }

    TRPoint ReadPoint(TBaseStream& stream) const
    {
        const int x = stream.ReadInt16();
        return Map(x, stream.ReadInt16());
    }

    /// The corners are not ordered.
    TRRect Corners() const
    {
        constexpr int SquareSize = 30000;
        return {Map(0, 0), Map(SquareSize, SquareSize)};
    }

    TRRect Box() const
    {
        TRRect box = Corners();
        NormalizeRealRect(box);
        return box;
    }

    double ScaleX;
    double ScaleY;
    double OffsetX;
    double OffsetY;
};

/// What all drawing objects begin with. The styles that the object lacks are null.
struct TCommonPart
{
    TPlacement Placement;
    std::unique_ptr<TPenStyle> Pen;
    std::unique_ptr<TBrushStyle> Brush;
    std::optional<TTextStyle> Text;
};

/// "~d" lowers the characters that follow, "~u" raises them and "~n" ends that.
void InsertSwitchedText(TTextComposer& composer, std::string_view text, const TGrFontInfo& normal)
{
    TGrFontInfo font = normal;
    while (!text.empty()) {
        const std::size_t end = std::min(text.find_first_of("~\r"), text.size());
        composer.Append(text.substr(0, end), font);
        const std::string command = core::LowerCaseStr(text.substr(end, 2));
        if (command.starts_with('\r'))
            composer.NewParagraph(font);
        else if (command == "~d")
            font.Style = normal.Style | FontSubscript;
        else if (command == "~u")
            font.Style = normal.Style | FontSuperscript;
        else if (command == "~n")
            font.Style = normal.Style;
        text.remove_prefix(end + command.size());
    }
}

/// Uniformly and centred.
void FitStructure(TEdMol& structure, const TRRect& box)
{
    const TRRect extent = structure.GetAtomExtent();
    const auto ratio = [](float room, float size) { return size > 0 && room > 0 ? room / size : HUGE_VALF; };
    const float fit = std::min(ratio(box.Width(), extent.Width()), ratio(box.Height(), extent.Height()));
    const float factor = std::isfinite(fit) ? fit : 1;
    structure.ScaleAndMove(factor, box.Centre() - extent.Centre() * factor);
}

class TDocumentReader
{
public:
    TDocumentReader(std::string_view bytes, TGraphDocument& document) : m_stream(bytes), m_document(document) {}

    void Read()
    {
        m_stream.ReadString(); // The signature.
        RequireOfFile(m_stream.ReadString() == VersionText);
        m_stream.ReadWord();
        ReadLayout(*m_document.CurrentPageLayout());
        for (int page = 0, count = m_stream.ReadInt16(); page < count; ++page) {
            RequireOfFile(page == 0 || m_document.AddPage());
            m_picture = m_document.PictureAt(page);
            for (int objects = m_stream.ReadInt16(); objects > 0; --objects)
                m_picture->AddObject(ReadObject(0));
            RequireSaneExtent(*m_picture);
        }
    }

private:
    using TObjectPtr = std::unique_ptr<TGraphObject>;

    TRect ReadRect()
    {
        return {m_stream.ReadInt16(), m_stream.ReadInt16(), m_stream.ReadInt16(), m_stream.ReadInt16()};
    }

    void ReadLayout(TPageStruct& layout)
    {
        layout.PageWidth = layout.PaperWidth = m_stream.ReadInt16();
        layout.PageHeight = layout.PaperHeight = m_stream.ReadInt16();
        const TRect& margins = layout.Margins = ReadRect();
        layout.Orientation = m_stream.ReadInt16() == LandscapeOrientation ? LandscapeOrientation : PortraitOrientation;
        RequireOfFile(std::min({margins.Left, margins.Top, margins.Right, margins.Bottom}) >= 0 &&
                      IntInRange(layout.PageWidth, margins.Left + margins.Right + 1, LogicalSpaceSize) &&
                      IntInRange(layout.PageHeight, margins.Top + margins.Bottom + 1, LogicalSpaceSize));
    }

    /// Never null.
    TObjectPtr ReadObject(int depth)
    {
        const auto kind = m_stream.ReadValue<TKind>();
        TObjectPtr object = kind < TKind::FirstEmbedded ? ReadDrawingObject(kind, depth) : ReadEmbeddedObject(kind);
        RequireOfFile(object != nullptr);
        RequireStorableStyles(*m_picture);
        return object;
    }

    TCommonPart ReadCommonPart()
    {
        constexpr int FirstInlineCode = 32;
        const bool shared = m_stream.ReadByte() < FirstInlineCode;
        const TPlacement placement(m_stream);
        const TRPTObjectStyles styles = m_styles.Read(m_stream, shared);
        return {placement, styles.Pen ? std::make_unique<TPenStyle>(*styles.Pen) : nullptr,
                styles.Brush ? std::make_unique<TBrushStyle>(*styles.Brush) : nullptr, styles.Text};
    }

    // Drawing objects

    TObjectPtr ReadDrawingObject(TKind kind, int depth)
    {
        constexpr float CornerRatio = 0.25F;
        const TCommonPart common = ReadCommonPart();
        const TPenStyle* pen = common.Pen.get();
        const TBrushStyle* brush = common.Brush.get();
        const TArrowStyle arrow(kind == TKind::Arrow ? ReadRPTArrow(m_stream) : TGrArrowInfo{}, LogicalResolution);
        const TPlacement& placement = common.Placement;

        switch (kind) {
        case TKind::Line:
        case TKind::Arrow:
            return std::make_unique<TDrawLine>(m_picture, placement.Corners().TopLeft(),
                                               placement.Corners().BottomRight(), pen, &arrow);
        case TKind::Rectangle:
            return std::make_unique<TDrawRect>(m_picture, placement.Box(), pen, brush);
        case TKind::Ellipse:
            return std::make_unique<TDrawEllipse>(m_picture, placement.Box(), pen, brush);
        case TKind::RoundRect:
            return std::make_unique<TDrawRoundRect>(m_picture, placement.Box(), CornerRatio, pen, brush);
        case TKind::Arc: {
            const std::array cuts{placement.ReadPoint(m_stream), placement.ReadPoint(m_stream)};
            return std::make_unique<TDrawArc>(m_picture, placement.Box(), cuts[1], cuts[0], pen, &arrow);
        }
        case TKind::Polygon:
            return std::make_unique<TDrawPolygon>(m_picture, ReadChain(placement, true), pen, brush);
        case TKind::Polyline:
            return std::make_unique<TDrawPolyline>(m_picture, ReadChain(placement, false), pen, &arrow);
        case TKind::Text:
            return ReadText(common);
        case TKind::Callout:
            return ReadCallout(common);
        case TKind::Group:
            return ReadGroup(depth + 1);
        default:
            return nullptr;
        }
    }

    TGeomShape ReadChain(const TPlacement& placement, bool closed)
    {
        std::vector<TRPoint> points;
        for (int count = m_stream.ReadInt16(); count > 0; --count)
            points.push_back(placement.ReadPoint(m_stream));
        RequireOfFile(!points.empty());
        return {points, closed};
    }

    TObjectPtr ReadText(const TCommonPart& common)
    {
        const std::string text = m_stream.ReadString().substr(0, MaxImportedTextLength);
        RequireOfFile(!text.empty() && common.Text);
        TTextComposer composer(common.Text->Paragraph, common.Text->Font, INT16_MAX);
        InsertSwitchedText(composer, text, common.Text->Font);
        return std::make_unique<TDrawText>(m_picture, common.Placement.Box(), composer.Text(), true);
    }

    TObjectPtr ReadCallout(const TCommonPart& common)
    {
        constexpr TFrameKind Forms[]{TFrameKind::RoundedCallout, TFrameKind::SquareCallout, TFrameKind::OpenCallout};
        TObjectPtr text = ReadText(common);
        const int form = m_stream.ReadByte();
        RequireOfFile(form < std::ssize(Forms));
        const TRRect box = TPlacement(m_stream).Corners();
        const TRRect pointer = TPlacement(m_stream).Corners();

        auto callout = std::make_unique<TDrawCallout>(m_picture, Forms[form], common.Pen.get(), common.Brush.get());
        int index = 0;
        for (const TRPoint vertex :
             {box.TopLeft(), TRPoint(box.Right, box.Top), box.BottomRight(), pointer.TopLeft(), pointer.BottomRight()})
            callout->Chain.VertexAt(index++)->Position = vertex;
        callout->RebuildPoints();

        TLooseObjects members;
        members.push_back(std::move(callout));
        members.push_back(std::move(text));
        return GroupOf(*m_picture, std::move(members));
    }

    TObjectPtr ReadGroup(int depth)
    {
        RequireOfFile(depth <= MaxGroupDepth);
        m_stream.ReadByte();
        TLooseObjects members;
        for (int count = m_stream.ReadInt16(); count > 0; --count)
            members.push_back(ReadObject(depth));
        return GroupOf(*m_picture, std::move(members));
    }

    // Embedded objects: the data of the program that made them, then a metafile of how they look.

    TObjectPtr ReadEmbeddedObject(TKind kind)
    {
        const TRect rect = ReadRect();
        m_stream.ReadString(); // The name.
        const std::uint32_t dataLength = m_stream.ReadCardinal();
        TObjectPtr structure;
        if (kind == TKind::Structure)
            structure = ReadStructure();
        else
            m_stream.Skip(dataLength);

        gui::METAFILEPICT picture{m_stream.ReadInt16(), m_stream.ReadInt16(), m_stream.ReadInt16(), {}};
        m_stream.ReadWord();
        const std::int64_t size = std::int64_t{m_stream.ReadCardinal()} * 2;
        RequireOfFile(size <= m_stream.BytesLeft());
        const std::string bytes = m_stream.ReadBytes(static_cast<int>(size));
        if (structure)
            return structure;
        const auto metafile = gui::ReadPlainMetafile(bytes);
        picture.Metafile = metafile.Get();
        return ConvertPicture(picture, rect);
    }

    TObjectPtr ReadStructure()
    {
        const TRRect box = ReadCommonPart().Placement.Box();
        auto structure = ReadVersion1Structure(m_stream, m_picture);
        RequireOfFile(structure != nullptr);
        const auto info = TVersion1StructureInfo::Read(m_stream);
        FitStructure(*structure, box);
        if (info.BondLength() > 0)
            ScaleEdMolToBondLength(*structure, info.BondLength());
        ApplyVersion1Info(*structure, info);

        TLooseObjects fragments;
        AppendFragments(fragments, std::move(structure));
        return GroupOf(*m_picture, std::move(fragments));
    }

    TObjectPtr ConvertPicture(const gui::METAFILEPICT& metafile, const TRect& rect) const
    {
        const auto converted = MetafileToPicture(metafile);
        if (!converted || converted->IsEmpty())
            return nullptr;
        TDrawGroup::GroupAll(*converted);
        TObjectPtr object = converted->ObjectAt(0)->Clone(m_picture);
        object->ScaleBy(RectMapping(object->GetBounds(), rect));
        object->Revalidate();
        return object;
    }

    TStrictStream m_stream;
    TGraphDocument& m_document;
    TPicture* m_picture = nullptr;
    TRPTStyleTable m_styles;
};

} // namespace

bool TRPTReader::Load(const std::string& fileName)
{
    return Load(fileName, system::ReadWholeFile(fileName).value_or(""));
}

bool TRPTReader::Load(const std::string& fileName, std::string_view bytes)
{
    m_document = TGraphDocument::CreateNamed(fileName);
    return ReadGuarded([&] {
        TDocumentReader(bytes, *m_document).Read();
        return true;
    });
}

} // namespace qor::exchange
