#include "exchange/cdx/CDXReader.h"

#include "chemobjects/editing/Editing.h"
#include "chemobjects/editing/Imports.h"
#include "exchange/cdx/CDXTree.h"
#include "exchange/cdx/Figures.h"
#include "graphics/geometry/Angles.h"
#include "graphics/geometry/Numbers.h"
#include "graphics/units/Units.h"
#include "lib/window/messages/MessageBoxes.h"

#include <algorithm>

namespace qor::exchange {

using namespace chemobjects;
using namespace document;
using namespace graphics;
using Tag = TCDXTag;

namespace {

constexpr int ForegroundColorIndex = 3;
constexpr int TwentiethsPerPoint = 20;

namespace NodeType {
constexpr int Element = 1, MultiAttachment = 10, ExternalConnection = 12;
}
namespace BondOrder {
constexpr int Single = 1, Double = 2, Triple = 4, OneAndAHalf = 0x80, Dative = 0x1000;
}
namespace GraphicType {
constexpr int Line = 1, Arc = 2, Rectangle = 3, Oval = 4, Bracket = 6;
}
namespace LineType {
constexpr int Dashed = 1, Bold = 2;
}
namespace ArrowType {
constexpr int None = 0, HalfHead = 1, FullHead = 2, Resonance = 4, Equilibrium = 8, Hollow = 16, Retrosynthetic = 32;
}

using TCDXObjColl = std::vector<const TCDXObj*>;

/// The nodes and bonds of a fragment, without those inside a node: they spell out what its label stands for.
void CollectParts(const TCDXObj& owner, TCDXObjColl& nodes, TCDXObjColl& bonds)
{
    for (const TCDXObj& child : owner.Children) {
        if (child.Tag == Tag::Node)
            nodes.push_back(&child);
        else if (child.Tag == Tag::Bond)
            bonds.push_back(&child);
        else
            CollectParts(child, nodes, bonds);
    }
}

TBondLook SingleBondLook(int display)
{
    using enum TBondKind;
    using namespace BondVariant;
    // By the number of the display.
    constexpr TBondLook Looks[]{
        {Single},    {Hashed, Dashed},       {Hashed, Parallel}, {Hashed}, {Hashed, Tapered, true}, {Wedge, Parallel},
        {Wedge},     {Wedge, Tapered, true}, {Undefined},        {Wedge},  {Wedge, Tapered, true},  {Undefined},
        {Undefined}, {Hashed, Dashed},       {Hashed, Dashed}};
    return display >= 0 && display < std::ssize(Looks) ? Looks[display] : TBondLook{};
}

TBondLook LookOf(const TCDXObj& bond)
{
    switch (bond.Number(Tag::BondOrder, BondOrder::Single)) {
    case BondOrder::Single:
        return SingleBondLook(bond.Number(Tag::BondDisplay));
    case BondOrder::Double:
        return {TBondKind::Double};
    case BondOrder::Triple:
        return {TBondKind::Triple};
    case BondOrder::OneAndAHalf:
        return {TBondKind::Aromatic};
    case BondOrder::Dative:
        return {TBondKind::Coordinating};
    default:
        return {};
    }
}

/// The label decides what the atom is, unless it is missing or no formula and the node names an element or a charge.
void ApplyChemistry(TEdAtom& atom, const TCDXObj& node, std::string label)
{
    constexpr std::size_t MaxLabelLength = 254;
    constexpr int MaxCharge = 15;
    const int type = node.Number(Tag::NodeType, NodeType::Element);
    const int charge = std::clamp(node.Number(Tag::Charge), -MaxCharge, MaxCharge);
    const TElement* element = molecule::TElementCollection::ByNumber(node.Number(Tag::Element));

    std::erase_if(label, [](char c) { return c == '\r' || c == '\n' || c == '\0'; });
    if (label.empty() && type >= NodeType::MultiAttachment && type <= NodeType::ExternalConnection) {
        atom.ChangeElement(molecule::BendPointElement);
        return;
    }
    if (!label.empty()) {
        atom.SetLabelText(label.substr(0, MaxLabelLength));
        ParseWholeLabel(atom);
    }
    const bool understood = !label.empty() && (!atom.HasLabelText() || atom.CanExpandLabel());
    if (type == NodeType::Element && !understood && (element || charge != 0))
        atom.ChangeElement(element ? *element : molecule::TElementCollection::Carbon());
    if (!atom.HasLabelText() && atom.Charge != charge && (charge != 0 || !understood))
        atom.Impose(charge);
}

TParAlignment AlignmentOf(int justification)
{
    constexpr int Right = -1, Centre = 1, Full = 3;
    return justification == Right    ? TParAlignment::Right
           : justification == Centre ? TParAlignment::Centred
           : justification == Full   ? TParAlignment::Justified
                                     : TParAlignment::Left;
}

/// Sorted. Nothing when the text does not list them.
std::optional<std::vector<int>> LineStartsOf(const TCDXObj& text)
{
    const std::string* data = text.Data(Tag::LineStarts);
    if (!data)
        return std::nullopt;
    TStrictStream stream(*data);
    std::vector<int> starts;
    for (int count = stream.ReadWord(); count > 0; --count)
        starts.push_back(stream.ReadWord());
    std::ranges::sort(starts);
    return starts;
}

void SetArrow(TFigureMaker& maker, int type, int headSize)
{
    using namespace ArrowSlot;
    constexpr float Percent = 100;
    const float lineWidth = ConvertUnitValue(TUnit::Inch, TUnit::Point, maker.Settings.LineWidth / LogicalResolution);
    const float size = lineWidth * std::abs(IntToReal(headSize)) / Percent;
    const bool block = type == ArrowType::Hollow || type == ArrowType::Retrosynthetic;
    if (headSize != 0)
        maker.SetHeadSize(block ? size : 0.8F * size, block ? 0.5F * size : 0.16F * size);

    TGrArrowInfo& arrow = maker.Arrow;
    if (type == ArrowType::HalfHead) {
        arrow.Heads[StartFirstLine] = headSize < 0 ? FilledUpperBarb : FilledLowerBarb;
    } else if (type == ArrowType::FullHead) {
        arrow.Heads[StartFirstLine] = FilledHead;
    } else if (type == ArrowType::Resonance) {
        arrow.Heads[StartFirstLine] = arrow.Heads[EndFirstLine] = FilledHead;
    } else if (type == ArrowType::Equilibrium) {
        arrow.Heads[EndFirstLine] = FilledUpperBarb;
        arrow.Heads[StartSecondLine] = FilledLowerBarb;
        arrow.BodyWidth = RealToIntClamped(3 * lineWidth);
    } else if (block) {
        arrow.Heads[StartFirstLine] = ArrowHead::Block;
        arrow.BodyWidth = arrow.HeadWidth;
    }
}

std::uint8_t OtherBarb(std::uint8_t head)
{
    const int shape = head & ArrowHead::ShapeMask;
    const bool barb = shape == ArrowHead::UpperBarb || shape == ArrowHead::LowerBarb;
    return barb ? head ^ ArrowHead::UpperBarb ^ ArrowHead::LowerBarb : head;
}

TShapePtr MakeArc(TFigureMaker& maker, const TRRect& box, int tenthsOfDegree)
{
    auto& heads = maker.Arrow.Heads;
    if (tenthsOfDegree < 0)
        std::tie(heads[ArrowSlot::StartFirstLine], heads[ArrowSlot::EndFirstLine]) =
            std::pair(OtherBarb(heads[ArrowSlot::EndFirstLine]), OtherBarb(heads[ArrowSlot::StartFirstLine]));
    const double size = tenthsOfDegree / 10.0 * RadiansPerDegree;
    const bool hasHead = maker.Arrow.HasStartHead() || maker.Arrow.HasEndHead();
    return maker.Arc(box.BottomRight(), box.TopLeft(), hasHead ? -size : std::abs(size));
}

TShapePtr MakeRectangle(TFigureMaker& maker, const TRRect& box, int type)
{
    constexpr int Rounded = 1, Shadowed = 2, Shaded = 4;
    const int fill = type & ~Rounded;
    if (fill == 0)
        maker.Brush.Kind = TBrushKind::None;
    else if (fill == Shadowed)
        maker.Brush.Color = WhiteColor;
    else if (fill == Shaded)
        maker.Shade();
    TShapePtr rectangle = maker.Rectangle(box, type & Rounded);
    if (type & Shadowed)
        maker.AddShadow(*rectangle, maker.Pen.Color);
    return rectangle;
}

TShapePtr MakeOval(TFigureMaker& maker, const TRRect& box, int type)
{
    constexpr int Circle = 1, Shaded = 2;
    const int fill = type & ~Circle;
    if (fill == 0)
        maker.Brush.Kind = TBrushKind::None;
    else if (fill == Shaded)
        maker.Shade();
    return maker.Oval(box.BottomRight(), box.TopLeft(), type & Circle);
}

TShapePtr MakeBrackets(const TFigureMaker& maker, const TRRect& box, int type)
{
    constexpr TFrameKind Kinds[]{TFrameKind::Parentheses, TFrameKind::Brackets, TFrameKind::Braces};
    return type >= 0 && type < std::ssize(Kinds) ? maker.Brackets(box, Kinds[type]) : nullptr;
}

/// The characters of a text object and their fonts.
struct TCDXText
{
    std::string Chars;
    std::vector<TStyleRun> Runs;
};

class TCDXProcessor
{
public:
    std::unique_ptr<TPicture> Convert(const TCDXObj& document)
    {
        TLooseObjects objects;
        ConvertContents(document, objects, 0);
        for (auto& object : objects)
            m_picture->AddObject(std::move(object));
        m_picture->MoveAll(m_margins.Left, m_margins.Top);
        CheckImportedSizes(*m_picture, false);
        RequireSaneExtent(*m_picture);
        return std::move(m_picture);
    }

private:
    void ConvertContents(const TCDXObj& owner, TLooseObjects& objects, int groupDepth)
    {
        RequireOfFile(groupDepth <= MaxGroupDepth);
        TakeTables(owner);
        if (owner.Tag <= Tag::Group)
            TakeSettings(owner);
        for (const TCDXObj& child : owner.Children) {
            if (auto object = ConvertObject(child, objects, groupDepth))
                objects.push_back(std::move(object));
            RequireStorableStyles(*m_picture);
            // Further pages would come to lie on top of this one.
            if (child.Tag == Tag::Page && !objects.empty())
                break;
        }
    }

    /// What becomes several objects is appended to `objects` instead.
    std::unique_ptr<TGraphObject> ConvertObject(const TCDXObj& object, TLooseObjects& objects, int groupDepth)
    {
        switch (object.Tag) {
        case Tag::Group: {
            TLooseObjects members;
            ConvertContents(object, members, groupDepth + 1);
            return GroupOf(*m_picture, std::move(members));
        }
        case Tag::Fragment:
            AppendFragments(objects, MakeStructure(object));
            return nullptr;
        case Tag::Text:
            return MakeText(object);
        case Tag::Graphic:
            return MakeGraphic(object);
        case Tag::Curve:
            return MakerFor(object).Curve(object.CurvePoints(), object.Number(Tag::CurveType));
        default:
            ConvertContents(object, objects, groupDepth);
            return nullptr;
        }
    }

    void TakeTables(const TCDXObj& owner)
    {
        if (const std::string* data = owner.Data(Tag::FontTable))
            m_fonts = TCDXFontTable(*data);
        if (const std::string* data = owner.Data(Tag::ColorTable))
            m_colors = TCDXColorTable(*data);
    }

    void TakeSettings(const TCDXObj& owner)
    {
        const auto rounded = [&](Tag property, int old) {
            return RealToIntClamped(owner.Length(property, IntToReal(old)));
        };
        m_settings = {owner.Length(Tag::LineWidth, m_settings.LineWidth), rounded(Tag::BoldWidth, m_settings.BoldWidth),
                      rounded(Tag::HashSpacing, m_settings.HashSpacing),
                      owner.Number(Tag::BondSpacing, m_settings.BondSpacing)};
        if (owner.Data(Tag::PrintMargins))
            m_margins = owner.Rect(Tag::PrintMargins);
    }

    COLORREF ColorOf(const TCDXObj& object) const
    {
        return m_colors.At(object.Number(Tag::Color, ForegroundColorIndex));
    }

    // Texts

    TCDXText ReadText(const TCDXObj& object) const
    {
        TCDXText text;
        const std::string* data = object.Data(Tag::StyledChars);
        if (!data)
            return text;
        TStrictStream stream(*data);
        for (int count = stream.ReadWord(); count > 0; --count) {
            const auto [start, font, face, size, color] = stream.ReadValue<std::array<std::uint16_t, 5>>();
            text.Runs.emplace_back(start, m_fonts.FaceOf(font), face, (size + 9) / 10, m_colors.At(color));
        }
        text.Chars = stream.ReadBytes(stream.BytesLeft());
        return text;
    }

    std::unique_ptr<TGraphObject> MakeText(const TCDXObj& object) const
    {
        constexpr int UnwrappedWidth = 20000;
        const TCDXText text = ReadText(object);
        if (text.Chars.empty())
            return nullptr;
        const TParAlignment alignment = AlignmentOf(object.Number(Tag::Justification));
        const int lineHeight = static_cast<std::uint16_t>(object.Number(Tag::LineHeight)) / TwentiethsPerPoint;
        const auto lineStarts = LineStartsOf(object);
        TTextComposer composer(ParagraphOf(alignment, lineHeight), DefaultFontInfo, UnwrappedWidth);
        InsertStyleRuns(composer, text.Chars, text.Runs, lineStarts ? &*lineStarts : nullptr);

        // The position is on the first baseline, at the side to which the lines are aligned.
        auto box = MakeFittedTextBox(*m_picture, composer.Text());
        const TFormatLine& firstLine = *box->Text().At(0)->At(0);
        const float share = alignment == TParAlignment::Left ? 0 : alignment == TParAlignment::Right ? 1 : 0.5F;
        const TRPoint position = object.Position();
        box->MoveBy(position.X - share * box->GetExtent().Width(),
                    position.Y - IntToReal(firstLine.SpacedHeight() - firstLine.MaxDescent()));
        TurnAbout(*box, position, object.Rotation());
        return box;
    }

    // Structures

    /// Only a text of the node's own is its label; those further inside are annotations.
    TCDXText LabelOf(const TCDXObj& node) const
    {
        const auto text = std::ranges::find(node.Children, Tag::Text, &TCDXObj::Tag);
        return text == node.Children.end() ? TCDXText{} : ReadText(*text);
    }

    std::unique_ptr<TEdMol> MakeStructure(const TCDXObj& fragment)
    {
        constexpr float Permille = 1000;
        TakeTables(fragment);
        TCDXObjColl nodes;
        TCDXObjColl bonds;
        CollectParts(fragment, nodes, bonds);
        std::ranges::stable_sort(nodes, {}, &TCDXObj::Id);
        std::ranges::stable_sort(bonds, {}, &TCDXObj::Id);

        auto structure = std::make_unique<TEdMol>(m_picture.get());
        std::map<std::uint32_t, TEdAtom*> atoms;
        for (const TCDXObj* node : nodes) {
            const TCDXText label = LabelOf(*node);
            const TGrFontInfo font = label.Runs.empty() ? TGrFontInfo{.Color = ColorOf(*node)} : label.Runs[0].Font;
            atoms.emplace(node->Id, &AddImportedAtom(*structure, node->Position(), AtomStyleOf(font)));
        }
        for (const TCDXObj* bond : bonds) {
            const auto first = atoms.find(bond->Number(Tag::BondBegin));
            const auto second = atoms.find(bond->Number(Tag::BondEnd));
            if (first != atoms.end() && second != atoms.end())
                AddBondOfLook(*first->second, *second->second, LookOf(*bond), ColorOf(*bond), m_settings,
                              IntToReal(m_settings.BondSpacing) / Permille);
        }
        ApplyLabels(*structure, nodes);
        return structure;
    }

    /// What a label means depends on the bonds, and where aromatic bonds become double on the elements.
    void ApplyLabels(TEdMol& structure, const TCDXObjColl& nodes) const
    {
        const auto applyAll = [&] {
            for (const auto& atom : structure.Atoms())
                ApplyChemistry(*atom, *nodes[atom->Index()], LabelOf(*nodes[atom->Index()]).Chars);
        };
        applyAll();
        if (std::ranges::any_of(structure.Bonds(),
                                [](const auto& bond) { return bond->Kind == TBondKind::Aromatic; })) {
            ResolveAromaticBonds(structure);
            applyAll();
        }
    }

    // Figures

    TFigureMaker MakerFor(const TCDXObj& object) const
    {
        TFigureMaker maker(*m_picture, m_settings, ColorOf(object));
        const int lineType = object.Number(Tag::LineType);
        if (lineType == LineType::Dashed)
            maker.Pen.Style = TLineStyle::Dash;
        else if (lineType == LineType::Bold)
            maker.Pen.Width *= 2;
        return maker;
    }

    TShapePtr MakeGraphic(const TCDXObj& graphic) const
    {
        TFigureMaker maker = MakerFor(graphic);
        if (const int arrowType = graphic.Number(Tag::ArrowType) & UINT8_MAX; arrowType != ArrowType::None)
            SetArrow(maker, arrowType, graphic.Number(Tag::HeadSize));
        const TRRect box = graphic.Rect(Tag::BoundingBox);
        switch (graphic.Number(Tag::GraphicType)) {
        case GraphicType::Line:
            return maker.Line(box.TopLeft(), box.BottomRight());
        case GraphicType::Arc:
            return MakeArc(maker, box, graphic.Number(Tag::AngularSize));
        case GraphicType::Rectangle:
            return MakeRectangle(maker, box, graphic.Number(Tag::RectangleType));
        case GraphicType::Oval:
            return MakeOval(maker, box, graphic.Number(Tag::OvalType));
        case GraphicType::Bracket:
            return MakeBrackets(maker, box, graphic.Number(Tag::BracketType));
        default:
            return nullptr;
        }
    }

    std::unique_ptr<TPicture> m_picture = std::make_unique<TPicture>();
    TCDXFontTable m_fonts;
    TCDXColorTable m_colors;
    TLineSettings m_settings;
    TRRect m_margins;
};

} // namespace

std::unique_ptr<TPicture> ReadCdxPicture(core::TBaseStream& stream, const std::string& fileName, bool showErrors)
{
    auto picture = ReadGuarded([&] { return TCDXProcessor().Convert(ReadCDXTree(stream)); });
    if (!picture && showErrors)
        window::LoadFileErrorBox(fileName);
    return picture;
}

} // namespace qor::exchange
