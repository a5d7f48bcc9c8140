#include "platform/gui/drawing/Typeface.h"

#include "platform/gui/Screen.h"
#include "platform/gui/drawing/Context.h"
#include "platform/gui/drawing/QtDrawing.h"
#include "platform/gui/toolkit/Toolkit.h"
#include "platform/system/CodePages.h"

#include <QtEndian>

#include <algorithm>
#include <cmath>

namespace qor::gui {
namespace {

using namespace qor::system;

constexpr int DesignSize = 2048;
constexpr int InterfacePixels = 12;
constexpr char InterfaceFamily[] = "Liberation Sans";

/// Taller than the design asks, so that rows of the interface have some air.
constexpr double InterfaceAscent = 1.0;
constexpr double StrikeOutRise = 0.28;

constexpr int SizeStepsPerPixel = 8;
constexpr std::size_t MaxCachedSizes = 48;

bool IsInterfaceFace(const std::string& face)
{
    return face.empty() || face == "ms sans serif" || face == "helv" || face == "system" || face == "ms shell dlg";
}

/// The face itself where it is installed, else one with the same widths.
QStringList FamiliesFor(const std::string& name)
{
    static const std::map<std::string, const char*> standIns{
        {"arial", "Liberation Sans"},   {"times new roman", "Liberation Serif"}, {"courier new", "Liberation Mono"},
        {"courier", "Liberation Mono"}, {"symbol", "Standard Symbols PS"},
    };
    const std::string face = FoldCase(name);
    if (IsInterfaceFace(face))
        return {InterfaceFamily};
    const auto standIn = standIns.find(face);
    if (standIn != standIns.end())
        return {standIn->second};
    return {QString::fromStdString(ToUtf8(name))};
}

/// Letters weighted by how often they occur in English: the average that stretched fonts refer to.
double AverageAdvance(const std::array<double, 256>& advances)
{
    constexpr int SpacesPerThousand = 166;
    constexpr int LettersPerThousand[] = {64, 14, 27, 35, 100, 20, 14, 42, 63, 3,  6, 35, 20,
                                          56, 56, 17, 4,  49,  56, 71, 31, 10, 18, 3, 18, 2};
    double sum = advances[' '] * SpacesPerThousand;
    for (std::size_t letter = 0; letter < std::size(LettersPerThousand); ++letter)
        sum += advances['a' + letter] * LettersPerThousand[letter];
    return sum / 1000;
}

std::optional<QRectF> StoredBox(const QRawFont& font)
{
    constexpr int BoxOffset = 36;
    const QByteArray head = font.fontTable("head");
    if (head.size() < BoxOffset + 8 || font.unitsPerEm() <= 0)
        return {};
    const auto edge = [&](int index) {
        return qFromBigEndian<qint16>(head.constData() + BoxOffset + 2 * index) / font.unitsPerEm();
    };
    return QRectF(QPointF(edge(0), edge(1)), QPointF(edge(2), edge(3)));
}

double EmOf(const LOGFONT& font, const TTypeface& face)
{
    if (font.Height == 0)
        return InterfacePixels;
    return font.Height < 0 ? -double(font.Height) : font.Height / (face.Ascent + face.Descent);
}

} // namespace

const TTypeface& TTypeface::For(const LOGFONT& font)
{
    auto& faces = Immortal<std::map<std::tuple<std::string, bool, bool>, TTypeface>>();
    return faces.try_emplace({font.FaceName, font.Weight > FW_NORMAL + 100, font.Italic}, font).first->second;
}

TTypeface::TTypeface(const LOGFONT& font)
    : IsInterface(IsInterfaceFace(FoldCase(font.FaceName))), IsSymbol(SameText(font.FaceName, "Symbol"))
{
    EnsureToolkit();
    Request.setFamilies(FamiliesFor(font.FaceName));
    Request.setBold(font.Weight > FW_NORMAL + 100);
    Request.setItalic(font.Italic);
    Request.setPixelSize(DesignSize);
    Request.setHintingPreference(IsInterface ? QFont::PreferVerticalHinting : QFont::PreferNoHinting);

    // Coloured fringes would show in exported pictures and would not cancel under XOR.
    QFont design = Request;
    design.setStyleStrategy(QFont::StyleStrategy(QFont::NoSubpixelAntialias | QFont::PreferOutline));
    m_design = QRawFont::fromFont(design);
    LoadGlyphs();
    LoadMetrics();
}

void TTypeface::LoadGlyphs()
{
    // Some builds of the Symbol font put their glyphs at the byte values instead of the Unicode ones.
    const bool byByte = IsSymbol && !m_design.supportsCharacter(QChar(u'α'));
    const TCodePage page = IsSymbol ? TCodePage::Symbol : TCodePage::Ansi;
    for (std::size_t code = 0; code < Glyphs.size(); ++code) {
        QChar character = byByte ? QChar(char16_t(code)) : QChar(ToUnicode(static_cast<char>(code), page));
        if (character.category() == QChar::Other_Control)
            character = u' ';
        const QList<quint32> glyphs = m_design.glyphIndexesForString(QString(character));
        if (glyphs.isEmpty())
            continue;
        Glyphs[code] = glyphs.front();
        Advances[code] = m_design.advancesForGlyphIndexes(glyphs, QRawFont::UseDesignMetrics).front().x() / DesignSize;
    }
}

void TTypeface::LoadMetrics()
{
    Ascent = IsInterface || !m_design.isValid() ? InterfaceAscent : m_design.ascent() / DesignSize;
    Descent = m_design.descent() / DesignSize;
    Leading = std::max(0.0, m_design.leading() / DesignSize);
    CapHeight = m_design.capHeight() / DesignSize;
    AverageWidth = AverageAdvance(Advances);
    LineThickness = m_design.lineThickness() / DesignSize;
    UnderlineDepth = Descent / 2;
    StrikeOutHeight = StrikeOutRise;
    Box = StoredBox(m_design).value_or(QRectF(0, -Descent, std::ranges::max(Advances), Ascent + Descent));
}

const QRawFont& TTypeface::AtSize(double pixels) const
{
    const int steps = std::max(1, qRound(pixels * SizeStepsPerPixel));
    if (const auto found = m_sizes.find(steps); found != m_sizes.end())
        return found->second;
    if (m_sizes.size() >= MaxCachedSizes)
        m_sizes.clear();
    QRawFont& font = m_sizes[steps] = m_design;
    font.setPixelSize(double(steps) / SizeStepsPerPixel);
    return font;
}

TDeviceFont::TDeviceFont(LOGFONT record)
    : Record(std::move(record)), Face(TTypeface::For(Record)), Em(EmOf(Record, Face))
{
    // Callers scale the rounded width that the metrics report, so asking for just that must not distort the letters.
    const int naturalWidth = std::max(1, ToCoordinate(Face.AverageWidth * Em));
    if (Record.Width != 0)
        Stretch = std::abs(double(Record.Width)) / naturalWidth;
    std::ranges::transform(Face.Advances, Widths.begin(),
                           [&](double width) { return ToCoordinate(width * Em * Stretch); });

    Metrics.Ascent = ToCoordinate(Face.Ascent * Em);
    Metrics.Descent = ToCoordinate(Face.Descent * Em);
    Metrics.Height = Metrics.Ascent + Metrics.Descent;
    Metrics.InternalLeading = std::max(0, Metrics.Height - ToCoordinate(Em));
    Metrics.ExternalLeading = ToCoordinate(Face.Leading * Em);
    Metrics.AveCharWidth = ToCoordinate(naturalWidth * Stretch);
    Metrics.MaxCharWidth = std::ranges::max(Widths);
    Metrics.Weight = Face.Request.bold() ? FW_BOLD : FW_NORMAL;
    Metrics.Italic = Record.Italic;
    Metrics.PitchAndFamily = Face.IsInterface ? 0 : TMPF_VECTOR | TMPF_TRUETYPE;
    Metrics.CharSet = Face.IsSymbol ? SYMBOL_CHARSET : ANSI_CHARSET;
}

int TDeviceFont::TextWidth(std::string_view text) const
{
    double width = 0;
    for (const unsigned char character : text)
        width += Widths[character];
    return ToCoordinate(width);
}

QFont InterfaceQFont()
{
    QFont font(InterfaceFamily);
    font.setPixelSize(InterfacePixels);
    return font;
}

} // namespace qor::gui
