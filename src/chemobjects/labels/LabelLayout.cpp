#include "chemobjects/labels/LabelLayout.h"

#include "chemobjects/labels/LabelFont.h"
#include "chemobjects/labels/Shorthand.h"
#include "chemobjects/model/EdBond.h"
#include "chemobjects/model/Plane.h"
#include "graphics/geometry/Angles.h"

#include <algorithm>
#include <limits>

namespace qor::chemobjects {

using namespace graphics;
using enum TLabelPart;

namespace {

using TRun = TLabelLayout::TRun;

/// The hyphen is too short and too low for a charge.
constexpr char MinusSign = '\x96';

// In parts of the font's em.
constexpr float StackedLineDistance = 0.88F;
constexpr float DotDiameter = 0.19F;
constexpr float DotGap = 0.08F;
constexpr float NumberGap = 0.22F;

constexpr TRRect BareAtomBox{-2, -2, 2, 2};

bool IsDigit(char c)
{
    return c >= '0' && c <= '9';
}

bool IsLetter(char c)
{
    return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z');
}

/// Digits after a letter or bracket are an index, and a sign is a charge unless it links two words as in "t-Bu".
TLabelPart PartOfCharacter(std::string_view text, std::size_t i)
{
    if (IsDigit(text[i])) {
        const std::size_t before = text.find_last_not_of("0123456789", i);
        const bool isIndex =
            before != text.npos && (IsLetter(text[before]) || text[before] == ')' || text[before] == ']');
        return isIndex ? HydrogenIndex : Symbol;
    }
    const bool atEnd = i + 1 == text.size() || text[i + 1] == ')';
    const bool isCharge = text[i] == '+' || (text[i] == '-' && (atEnd || i == 0));
    return isCharge && text.size() > 1 ? Charge : Symbol;
}

/// Writes runs from left to right along a baseline.
class TTypesetter
{
public:
    TTypesetter(const TEdAtom& atom, std::vector<TRun>& runs) : m_atom(atom), m_runs(runs)
    {
        Pen.Y = Font(Symbol).CapHeight() / 2;
    }

    TRPoint Pen;

    TLabelFont Font(TLabelPart part) const { return {m_atom.Style().Font(part), m_atom}; }

    void Write(TLabelPart part, std::string text)
    {
        if (text.empty())
            return;
        if (part == Charge)
            std::ranges::replace(text, '-', MinusSign);
        const TLabelFont font = Font(part);
        const TRPoint origin{Pen.X, Pen.Y + Drop(part)};
        TRRect ink = Moved(font.Ink(text), origin);
        if (part == Charge && text.size() == 1 && !IsDigit(text[0]))
            ink.Top += font.CapHeight() / 5;
        Pen.X += font.Width(text);
        m_runs.push_back({part, std::move(text), origin, ink});
    }

    /// One dot, two above each other for a singlet, or two side by side for a triplet.
    void WriteRadical()
    {
        const float em = Font(Charge).Em();
        const float radius = em * DotDiameter / 2;
        const float step = em * (DotDiameter + DotGap);
        const float y = Pen.Y + Drop(Charge) - Font(Charge).CapHeight() / 2;
        const auto dot = [&](float dy) {
            const TRPoint centre{Pen.X + step / 2, y + dy};
            m_runs.push_back({Charge, "", centre, Inflated({centre, centre}, radius)});
        };
        if (m_atom.Radical == TRadicalKind::Singlet)
            dot(step);
        for (int i = m_atom.Radical == TRadicalKind::Triplet ? 2 : 1; i > 0; --i) {
            dot(0);
            Pen.X += step;
        }
    }

    /// Moves everything written so far.
    void Shift(float dx)
    {
        for (TRun& run : m_runs) {
            run.Origin.X += dx;
            run.Ink = Moved(run.Ink, {dx, 0});
        }
        Pen.X += dx;
    }

    float Offset(int index) const { return static_cast<float>(m_atom.Style().Offsets[index]) * m_atom.Scale; }

private:
    float Drop(TLabelPart part) const
    {
        switch (part) {
        case HydrogenIndex:
            return Offset(LabelOffset::HydrogenIndex);
        case Valence:
            return -Offset(LabelOffset::Valence);
        case Charge:
            return -Offset(LabelOffset::Charge);
        case Isotope:
            return -Offset(LabelOffset::Isotope);
        default:
            return 0;
        }
    }

    const TEdAtom& m_atom;
    std::vector<TRun>& m_runs;
};

void WriteCharge(TTypesetter& line, const TEdAtom& atom)
{
    if (atom.ShowsCharge())
        line.Write(Charge, atom.ChargeText());
    if (atom.Radical != TRadicalKind::None)
        line.WriteRadical();
}

void WriteHydrogens(TTypesetter& line, const TEdAtom& atom)
{
    // A hydrogen atom with hydrogens is written H2, not HH.
    if (!atom.IsHydrogen())
        line.Write(Hydrogen, "H");
    if (atom.ShowsHydrogenCount(atom.IsHydrogen()))
        line.Write(HydrogenIndex, atom.HydrogenCountText(atom.IsHydrogen()));
}

void SetElementLabel(TTypesetter& line, const TEdAtom& atom, THydrogenPosition side)
{
    const bool hydrogens = atom.ShowsHydrogens();
    if (hydrogens && side == THydrogenPosition::Left)
        WriteHydrogens(line, atom);
    if (atom.ShowsMass())
        line.Write(Isotope, atom.MassText());
    const std::string symbol = atom.SymbolText();
    line.Shift(-line.Pen.X - line.Font(Symbol).Width(symbol) / 2);
    line.Write(Symbol, symbol);

    const TAtomDisplay& display = atom.Style().Display;
    for (const bool afterH : {false, true}) {
        if (afterH && hydrogens && side == THydrogenPosition::Right)
            WriteHydrogens(line, atom);
        if (display.ValenceAfterH == afterH && atom.ShowsValence())
            line.Write(Valence, atom.ValenceText());
        if (display.ChargeAfterH == afterH)
            WriteCharge(line, atom);
    }

    if (hydrogens && (side == THydrogenPosition::Top || side == THydrogenPosition::Bottom)) {
        float distance = line.Font(Symbol).Em() * StackedLineDistance;
        if (side == THydrogenPosition::Top && atom.ShowsHydrogenCount(false) && atom.ShowsCharge())
            distance += line.Offset(LabelOffset::Charge);
        line.Pen = {-line.Font(Hydrogen).Width("H") / 2,
                    line.Pen.Y + (side == THydrogenPosition::Top ? -distance : distance)};
        WriteHydrogens(line, atom);
    }
}

/// The characters that are centred on the atom.
std::string_view AnchorOf(std::string_view text, const TEdAtom& atom, bool leftwards)
{
    if (atom.Bonds().empty() || IsQueryLabel(text))
        return text;
    std::string_view group = text;
    if (const auto groups = AttachableGroups(text); !groups.empty()) {
        const std::size_t index = static_cast<std::size_t>(atom.AttachGroup) % groups.size();
        group = groups[leftwards ? groups.size() - 1 - index : index];
    }
    std::size_t at = leftwards ? group.size() - 1 : 0;
    while (leftwards && at > 0 && !IsLetter(group[at]))
        --at;
    return group.substr(at, 1);
}

void SetTextLabel(TTypesetter& line, const TEdAtom& atom, THydrogenPosition side)
{
    const bool leftwards = side == THydrogenPosition::Left;
    const std::string text = leftwards ? ReverseLabel(atom.LabelText) : atom.LabelText;
    const std::string_view anchor = AnchorOf(text, atom, leftwards);
    const auto anchorStart = static_cast<std::size_t>(anchor.data() - text.data());

    // Each character is a run, so that a bond can come as close as the nearest one allows.
    float anchorLeft = 0;
    float anchorRight = 0;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (i == anchorStart)
            anchorLeft = line.Pen.X;
        line.Write(PartOfCharacter(text, i), text.substr(i, 1));
        if (i + 1 == anchorStart + anchor.size())
            anchorRight = line.Pen.X;
    }
    line.Shift(-(anchorLeft + anchorRight) / 2);
    WriteCharge(line, atom);
}

/// Puts the number into the widest gap between the bonds and the hydrogens.
void SetNumber(TTypesetter& line, const TEdAtom& atom, const TLabelLayout& layout)
{
    std::vector<double> taken;
    for (const TEdBond* bond : atom.Bonds())
        taken.push_back(AngleOf(bond->OtherAtom(atom).Point() - atom.Point()));
    const TLabelFont font = line.Font(Numbering);
    if (const TRPoint bulge = layout.Box.Centre(); std::hypot(bulge.X, bulge.Y) > font.Em() / 4)
        taken.push_back(AngleOf(bulge));
    const TAngularGap gap = WidestGap(taken);
    const TRPoint direction = taken.empty() ? TRPoint{0, 1} : DirectionAt(gap.Start + gap.Width / 2);

    const TRPoint half{font.Width(atom.NumberText) / 2, font.CapHeight() / 2};
    const float distance = layout.Reach({}, direction, 0) + font.Em() * NumberGap + std::abs(direction.X) * half.X +
                           std::abs(direction.Y) * half.Y;
    // In a narrow gap it moves out until it is clear of both bonds.
    const double halfGap = std::clamp(gap.Width / 2, Pi / 6, Pi / 2);
    const double clear = (std::hypot(half.X, half.Y) + font.Em() * NumberGap * 1.5) / std::sin(halfGap);
    line.Pen = direction * (gap.Width < Pi ? std::max<double>(distance, clear) : distance) + TRPoint{-half.X, half.Y} +
               TRPoint{line.Offset(LabelOffset::NumberingX), line.Offset(LabelOffset::NumberingY)};
    line.Write(Numbering, atom.NumberText);
}

/// Where a line leaves a box whose corners are cut off, as those of most letters are; 0 when it misses.
float ExitOf(const TRRect& ink, float margin, bool rounded, TRPoint start, TRPoint direction)
{
    const TRPoint from = start - ink.Centre();
    const float halfWidth = ink.Width() / 2 + margin;
    const float halfHeight = ink.Height() / 2 + margin;
    const float cut = 0.586F * (rounded ? std::min(halfWidth, halfHeight) : margin);
    const float halfDiagonal = halfWidth + halfHeight - cut;
    const std::array<std::pair<TRPoint, float>, 4> slabs{
        {{{1, 0}, halfWidth}, {{0, 1}, halfHeight}, {{1, 1}, halfDiagonal}, {{1, -1}, halfDiagonal}}};

    float entry = -std::numeric_limits<float>::infinity();
    float exit = std::numeric_limits<float>::infinity();
    for (const auto& [normal, half] : slabs) {
        const float position = Dot(from, normal);
        const float speed = Dot(direction, normal);
        if (std::abs(speed) > Epsilon) {
            entry = std::max(entry, -position / speed - half / std::abs(speed));
            exit = std::min(exit, -position / speed + half / std::abs(speed));
        } else if (std::abs(position) > half) {
            return 0;
        }
    }
    return entry <= exit && std::isfinite(exit) ? std::max(exit, 0.0F) : 0;
}

} // namespace

TLabelLayout::TLabelLayout(const TEdAtom& atom) : Shown(atom.IsLabelShown()), Box(BareAtomBox)
{
    if (!Shown && !atom.ShowsNumber())
        return;
    TTypesetter line(atom, Runs);
    if (Shown) {
        Side = atom.HydrogenSide();
        (atom.HasLabelText() ? SetTextLabel : SetElementLabel)(line, atom, Side);
        for (const TRun& run : Runs)
            Box = UnionRealRect(Box, run.Ink);
    }
    if (atom.ShowsNumber())
        SetNumber(line, atom, *this);
}

float TLabelLayout::Reach(TRPoint start, TRPoint direction, float margin) const
{
    float reach = 0;
    for (const TRun& run : Runs) {
        const bool rounded = run.Text.size() <= 1 && run.Text.find_first_not_of("COSGQ+") == std::string::npos;
        if (run.Part != Numbering)
            reach = std::max(reach, ExitOf(run.Ink, margin, rounded, start, direction));
    }
    return reach;
}

} // namespace qor::chemobjects
