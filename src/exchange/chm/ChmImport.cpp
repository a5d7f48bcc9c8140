#include "exchange/chm/ChmFile.h"
#include "exchange/chm/ChmPictures.h"
#include "graphics/geometry/Angles.h"
#include "graphics/geometry/Points.h"
#include "graphics/geometry/Rects.h"

#include <algorithm>

namespace qor::exchange {

using namespace chemobjects;
using namespace document;
using namespace graphics;

namespace {

TStyleRun StyleRunOf(const TChmFile& file, const TCSDesc& run)
{
    return {run.Start, file.FaceOf(run.FontId), run.Face, run.Size, file.ColorAt(run.Color)};
}

// The structure

TBondLook LookOf(const TMemBond& bond)
{
    using enum TBondKind;
    using namespace BondVariant;
    // By the number of the display.
    constexpr TBondLook Looks[]{{Single},
                                {Single},
                                {Hashed, Dashed},
                                {Hashed, Parallel},
                                {Hashed, Tapered, true},
                                {Hashed},
                                {Wedge, Parallel},
                                {Wedge, Tapered, true},
                                {Wedge},
                                {Undefined},
                                {Wedge, Tapered, true},
                                {Wedge},
                                {Coordinating, Tapered, true},
                                {Coordinating}};
    if (bond.Order == 1 && bond.Display < std::ssize(Looks))
        return Looks[bond.Display];
    return {bond.Order == 2 ? Double : bond.Order == 3 ? Triple : Single};
}

/// One for each atom.
std::vector<TCSDesc> LabelFonts(const TChmFile& file)
{
    std::vector<TCSDesc> fonts(file.Atoms.size(), file.LabelFont);
    for (const TStoreTextMem& text : file.Texts) {
        if (text.Atom >= 0 && text.Atom < std::ssize(fonts) && !text.Runs.empty() && text.Runs.front().Size > 0)
            fonts[text.Atom] = text.Runs.front();
    }
    for (std::size_t index = 0; index < fonts.size(); ++index)
        fonts[index].Color = file.Atoms[index].Color;
    return fonts;
}

std::unique_ptr<TEdMol> MakeStructure(const TChmFile& file, TPicture& picture)
{
    constexpr float Percent = 100;
    auto structure = std::make_unique<TEdMol>(&picture);
    const std::vector<TCSDesc> fonts = LabelFonts(file);
    for (const TMemAtom& atom : file.Atoms)
        AddImportedAtom(*structure, PointToRealPoint(atom.Position),
                        AtomStyleOf(StyleRunOf(file, fonts[structure->AtomCount()]).Font));
    for (const TMemBond& bond : file.Bonds) {
        if (bond.Display != TMemBond::RemovedDisplay && file.Atoms[bond.First].Kind != TMemAtom::Removed &&
            file.Atoms[bond.Second].Kind != TMemAtom::Removed)
            AddBondOfLook(*structure->AtomAt(bond.First), *structure->AtomAt(bond.Second), LookOf(bond),
                          file.ColorAt(bond.Color), file.Settings, IntToReal(file.Settings.BondSpacing) / Percent);
    }
    for (const auto& atom : structure->Atoms()) {
        if (const TMemAtom& stored = file.Atoms[atom->Index()]; !stored.Label.empty())
            atom->SetLabelText(stored.Label, stored.Kind == TMemAtom::ReversedLabel);
    }
    structure->RemoveAtomsIf([&](const TEdAtom& atom) { return file.Atoms[atom.Index()].Kind == TMemAtom::Removed; });
    for (const auto& atom : structure->Atoms())
        ParseWholeLabel(*atom);
    return structure;
}

// Captions

TParAlignment AlignmentOf(int justification)
{
    constexpr int Centre = 1, Full = 2, Right = 255;
    return justification == Right    ? TParAlignment::Right
           : justification == Centre ? TParAlignment::Centred
           : justification == Full   ? TParAlignment::Justified
                                     : TParAlignment::Left;
}

std::unique_ptr<TGraphObject> MakeCaption(const TChmFile& file, const TStoreTextMem& text, TPicture& picture)
{
    if (text.Chars.empty())
        return nullptr;
    TRRect frame = RectToRealRect(text.Rect);
    NormalizeRealRect(frame);
    std::vector<TStyleRun> runs;
    for (const TCSDesc& run : text.Runs)
        runs.push_back(StyleRunOf(file, run));
    // The rectangle of a turned caption bounds it as turned, and so says nothing of the length of its lines.
    const bool turned = text.Angle != 0;
    TTextComposer composer(ParagraphOf(AlignmentOf(text.Justification), text.LineHeight), DefaultFontInfo,
                           turned ? INT16_MAX : RealToIntAtLeastOne(frame.Width()));
    InsertStyleRuns(composer, text.Chars, runs, nullptr);

    auto box = std::make_unique<TDrawText>(&picture, frame, composer.Text(), turned);
    if (turned) {
        TurnAbout(*box, PointToRealPoint(text.Position), text.Angle * RadiansPerDegree);
        const TRPoint back = frame.Centre() - box->GetExtent().Centre();
        box->MoveBy(back.X, back.Y);
    }
    return box;
}

// Figures. The types are the numbers of the tools that drew them.

using TTypes = std::initializer_list<int>;

bool IsAmong(int type, TTypes types)
{
    return std::ranges::find(types, type) != types.end();
}

bool IsWithin(int type, int first, int last)
{
    return IntInRange(type, first, last);
}

bool IsArc(int type)
{
    return IsWithin(type, 6, 9) || IsWithin(type, 12, 15) || IsWithin(type, 27, 38);
}

void SetHeadSize(TFigureMaker& maker, int type)
{
    struct TSizes
    {
        std::vector<int> Types;
        /// In line widths.
        float Width, Height, Body = 0;
    };
    static const TSizes sizes[]{{{0, 18, 21, 24, 68}, 5, 1},
                                {{1, 19, 22, 25, 69}, 3, 0.75F},
                                {{2, 20, 23, 26, 70}, 2, 0.5F},
                                {{3}, 7, 1.6F},
                                {{4}, 4, 1},
                                {{5}, 2.5F, 0.6F},
                                {{10, 11}, 5.0F / 3, 1, 1.5F},
                                {{16, 17}, 3, 1.5F, 7.0F / 3},
                                {{71}, 5, 1, 1},
                                {{72}, 3, 0.75F, 1},
                                {{73}, 2, 0.5F, 1}};
    const float width = maker.Settings.LineWidth;
    if (IsArc(type))
        maker.SetHeadSize(2 * width, width / 2);
    for (const TSizes& row : sizes) {
        if (std::ranges::count(row.Types, type) > 0) {
            maker.SetHeadSize(row.Width * width, row.Height * width);
            maker.Arrow.BodyWidth = LimitLength(RealToIntClamped(row.Body * width));
        }
    }
}

void SetHeads(TGrArrowInfo& arrow, int type)
{
    struct THeads
    {
        int FirstType, LastType;
        decltype(TGrArrowInfo::Heads) Heads;
    };
    constexpr THeads Rows[]{{0, 5, {0, 0, FilledHead}},
                            {6, 9, {FilledHead}},
                            {10, 11, {0, 0, ArrowHead::Block}},
                            {12, 15, {0, 0, FilledHead}},
                            {16, 17, {0, 0, ArrowHead::Block}},
                            {18, 20, {0, 0, FilledHead}},
                            {21, 23, {0, 0, FilledLowerBarb}},
                            {24, 26, {0, 0, FilledUpperBarb}},
                            {27, 30, {FilledUpperBarb}},
                            {31, 34, {0, 0, FilledUpperBarb}},
                            {68, 70, {FilledHead, 0, FilledHead}},
                            {71, 73, {FilledUpperBarb, 0, 0, FilledLowerBarb}}};
    for (const THeads& row : Rows) {
        if (IsWithin(type, row.FirstType, row.LastType))
            arrow.Heads = row.Heads;
    }
}

void SetPenAndBrush(TFigureMaker& maker, int type)
{
    if (IsAmong(type, {3, 4, 5, 59}))
        maker.Pen.Width *= 2;
    else if (IsAmong(type, {18, 19, 20, 60}))
        maker.Pen.Style = TLineStyle::Dash;
    else if (IsAmong(type, {42, 44, 46, 48}))
        maker.Brush.Kind = TBrushKind::None;
    else if (IsAmong(type, {43, 45}))
        maker.Brush.Color = WhiteColor;
    else if (IsAmong(type, {47, 49, 79, 80}))
        maker.Shade();
}

/// The arcs come in families of four sizes.
double SweepOf(int type)
{
    constexpr double Sweeps[]{3 * Pi / 2, Pi, 2 * Pi / 3, Pi / 2};
    const int firstOfFamily = type >= 27 ? 27 : type >= 12 ? 12 : 6;
    const double sweep = Sweeps[(type - firstOfFamily) % std::ssize(Sweeps)];
    return IsWithin(type, 12, 15) || IsWithin(type, 31, 34) ? -sweep : sweep;
}

TShapePtr MakeFigure(TFigureMaker maker, const TArrowMem& figure)
{
    const int type = figure.Type;
    if (type < 0 || IsWithin(type, 50, 57) || IsWithin(type, 61, 67) || IsWithin(type, 74, 78) || type >= 85)
        return nullptr;
    SetHeadSize(maker, type);
    SetHeads(maker.Arrow, type);
    SetPenAndBrush(maker, type);

    const TRPoint first = PointToRealPoint(figure.Point1);
    const TRPoint second = PointToRealPoint(figure.Point2);
    if (IsArc(type))
        return maker.Arc(second, first, SweepOf(type));
    if (IsWithin(type, 39, 41))
        return maker.Brackets({first, second}, type == 39   ? TFrameKind::Brackets
                                               : type == 40 ? TFrameKind::Braces
                                                            : TFrameKind::Parentheses);
    if (IsWithin(type, 42, 45) || IsWithin(type, 79, 82)) {
        TShapePtr rectangle = maker.Rectangle({first, second}, IsAmong(type, {44, 45, 80, 82}));
        if (IsAmong(type, {43, 45}))
            maker.AddShadow(*rectangle, BlackColor);
        return rectangle;
    }
    if (IsAmong(type, {46, 47, 48, 49, 83, 84}))
        return maker.Oval(second, first, IsAmong(type, {46, 47, 83}));
    return maker.Line(first, second);
}

std::unique_ptr<TPicture> MakePicture(const TChmFile& file)
{
    auto picture = std::make_unique<TPicture>();
    const auto add = [&](std::unique_ptr<TGraphObject> object) {
        picture->AddObject(std::move(object));
        RequireStorableStyles(*picture);
    };
    const auto maker = [&](int color) { return TFigureMaker(*picture, file.Settings, file.ColorAt(color)); };

    TLooseObjects fragments;
    AppendFragments(fragments, MakeStructure(file, *picture));
    for (auto& fragment : fragments)
        add(std::move(fragment));
    for (const TStoreTextMem& text : file.Texts)
        add(MakeCaption(file, text, *picture));
    for (const TArrowMem& figure : file.Arrows)
        add(MakeFigure(maker(figure.Color), figure));
    for (const TSplineMem& spline : file.Splines)
        add(maker(spline.Color).Curve(spline.Points, spline.Flags));
    picture->MoveAll(IntToReal(file.Page.Left), IntToReal(file.Page.Top));
    RequireSaneExtent(*picture);
    return picture;
}

} // namespace

std::unique_ptr<TPicture> ReadChmPicture(std::string_view bytes)
{
    return ReadGuarded([&] { return MakePicture(TChmFile::Read(bytes)); });
}

} // namespace qor::exchange
