#include "chemobjects/model/Structures.h"
#include "chemobjects/styles/Preferences.h"
#include "exchange/chm/ChmFile.h"
#include "exchange/chm/ChmPictures.h"
#include "graphics/geometry/Points.h"

#include <algorithm>

namespace qor::exchange {

using namespace chemobjects;
using namespace graphics;

namespace {

/// Both add what is new to the file's table.
int ColorIndex(TChmFile& file, COLORREF color)
{
    const auto index = std::ranges::find(file.Colors, color) - file.Colors.begin();
    if (index == std::ssize(file.Colors))
        file.Colors.push_back(color);
    return static_cast<int>(index) + FirstTableColor;
}

int FontId(TChmFile& file, const std::string& face)
{
    const auto found = std::ranges::find_if(file.Fonts, [&](const auto& font) { return font.second == face; });
    return (found != file.Fonts.end() ? found : file.Fonts.emplace(file.Fonts.size(), face).first)->first;
}

void AddAtom(TChmFile& file, TEdAtom& atom)
{
    // The label is all that the file knows of an atom, so it cannot stay hidden.
    if (atom.IsLabelVisible() && (!atom.IsCarbon() || atom.Charge != 0))
        atom.LabelMode = TLabelMode::Shown;
    // In "H313C" nothing would tell the hydrogens from the mass number.
    if (atom.ShowsMass())
        atom.HydrogenPosition = THydrogenPosition::Right;

    atom.Refresh();

    bool reversed = false;
    const std::string label = ShownLabelText(atom, &reversed);
    const TGrFontInfo& font = atom.Style().Font(TLabelPart::Symbol);
    const TMemAtom& stored = file.Atoms.emplace_back(
        TMemAtom{RealPointToPoint(atom.Point()), label,
                 reversed && !label.empty() ? TMemAtom::ReversedLabel : TMemAtom::Plain, ColorIndex(file, font.Color)});
    if (label.empty())
        return;

    const unsigned face =
        Face::Formula | (font.Style & FontBold ? Face::Bold : 0) | (font.Style & FontItalic ? Face::Italic : 0);
    const int size = LimitFontSize(RealToIntClamped(IntToReal(font.Size) * atom.Scale));
    file.Texts.push_back({.Chars = label,
                          .Runs = {{0, FontId(file, font.Face), face, size, stored.Color}},
                          .Rect = atom.LabelRect(),
                          .Position = stored.Position,
                          .Atom = atom.Index()});
}

int DisplayOf(const TEdBond& bond)
{
    constexpr int Plain = 1, Dashed = 2, Hashed = 3, HashedWedge = 5, Bold = 6, Wedge = 8, Wavy = 9, Dative = 13;
    const bool tapered = bond.Variant < BondVariant::Parallel;
    switch (bond.Kind) {
    case TBondKind::Wedge:
        return tapered ? Wedge : Bold;
    case TBondKind::Hashed:
        return tapered ? HashedWedge : bond.Variant == BondVariant::Parallel ? Hashed : Dashed;
    case TBondKind::Coordinating:
        return Dative;
    case TBondKind::Undefined:
        return Wavy;
    default:
        return Plain;
    }
}

} // namespace

bool WriteChmPicture(const document::TPicture& picture, core::TBaseStream& stream)
{
    TChmFile file;
    file.Colors = {WhiteColor, BlackColor, 0x0000FF, 0x00FFFF, 0x00FF00, 0xFFFF00, 0xFF0000, 0xFF00FF};
    const TGrFontInfo& font = CurrentAtomStyle.Font(TLabelPart::Symbol);
    file.LabelFont = {.FontId = FontId(file, font.Face), .Size = font.Size};

    document::TPicture scratch;
    if (const auto all = TEdMol::CreateFromPicture(picture, &scratch)) {
        RemoveBendPoints(*all);
        for (const auto& atom : all->Atoms())
            AddAtom(file, *atom);
        for (const auto& bond : all->Bonds())
            file.Bonds.push_back({bond->Atom1().Index(), bond->Atom2().Index(), std::max(bond->Order(), 1),
                                  DisplayOf(*bond), ColorIndex(file, bond->KindPen().Color)});
    }
    return file.Write(stream);
}

} // namespace qor::exchange
