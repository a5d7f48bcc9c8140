#include "exchange/chm/ChmFile.h"

#include "graphics/geometry/Points.h"
#include "graphics/units/Units.h"

#include <algorithm>

// All numbers are big-endian, lengths are twips, and y comes before x.

namespace qor::exchange {

using namespace graphics;

namespace {

constexpr float TwipsPerUnit = 1440.0F / LogicalResolution;
constexpr char FirstVersionWithExtras = 'Z';
constexpr int TwentiethsPerHalfPoint = 10;
constexpr int ReservedSize = 120;
constexpr int NoWord = 0xFFFF;

class TChmReader
{
public:
    explicit TChmReader(std::string_view bytes) : m_stream(bytes) {}

    TChmFile Read()
    {
        ReadHeader();
        ReadAtoms();
        ReadBonds();
        SkipList(PointSize);
        ReadArrows();
        ReadSplines();
        for (int first = Int(); first != 0; first = Int())
            ReadCaption(first);
        ReadColorRuns(m_file.Atoms);
        ReadColorRuns(m_file.Bonds);
        ReadColorRuns(m_file.Arrows);
        ReadColorRuns(m_file.Splines);
        SkipOrderList();
        ReadFonts();
        m_stream.Skip(ReservedSize);
        m_file.Page = Rect();
        SkipToSettings();
        ReadSettings();
        return std::move(m_file);
    }

private:
    static constexpr int WordSize = 2;
    static constexpr int PointSize = 4;

    int Byte() { return m_stream.ReadByte(); }
    int Word()
    {
        const int high = Byte();
        return high << 8 | Byte();
    }
    int Int() { return static_cast<std::int16_t>(Word()); }
    static int FromTwips(int twips) { return RealToIntClamped(IntToReal(twips) / TwipsPerUnit); }
    int Length() { return FromTwips(Word()); }
    TPoint Point()
    {
        const int y = FromTwips(Int());
        return {FromTwips(Int()), y};
    }
    TRect Rect()
    {
        const std::array corners{Point(), Point()};
        return {corners[0].X, corners[0].Y, corners[1].X, corners[1].Y};
    }
    int FontSize() { return 2 * (m_version >= NewestChmVersion ? Word() / (2 * TwentiethsPerHalfPoint) : Word()); }
    void SkipList(int itemSize) { m_stream.Skip(std::int64_t{Word()} * itemSize); }

    void ReadHeader()
    {
        RequireOfFile(m_stream.ReadChar() == ChmSignature);
        m_version = m_stream.ReadChar();
        RequireOfFile(m_version >= OldestChmVersion && m_version <= NewestChmVersion && Word() == 0);
        if (m_version >= NewestChmVersion)
            Word();
    }

    void ReadAtoms()
    {
        constexpr int ExtraSize = 14;
        for (int count = Word(); count > 0; --count)
            m_file.Atoms.emplace_back().Position = Point();
        for (TMemAtom& atom : m_file.Atoms)
            atom.Kind = Byte();
        m_stream.Skip(WordSize * std::ssize(m_file.Atoms));
        if (m_version >= FirstVersionWithExtras)
            SkipList(m_version >= NewestChmVersion ? ExtraSize + 1 : ExtraSize);
        for (TMemAtom& atom : m_file.Atoms)
            atom.Label = m_stream.ReadShortString();
    }

    void ReadBonds()
    {
        constexpr int ExtraSize = 6;
        for (int count = Word(); count > 0; --count) {
            TMemBond& bond = m_file.Bonds.emplace_back();
            bond.Second = Word();
            bond.First = Word();
            bond.Order = m_stream.ReadShortInt();
            bond.Display = Byte();
            RequireOfFile(std::max(bond.First, bond.Second) < std::ssize(m_file.Atoms));
        }
        if (m_version >= FirstVersionWithExtras)
            SkipList(ExtraSize);
    }

    void ReadArrows()
    {
        for (int count = Word(); count > 0; --count)
            m_file.Arrows.push_back({m_stream.ReadShortInt(), Point(), Point(), Word()});
    }

    void ReadSplines()
    {
        for (int count = Word(); count > 0; --count) {
            TSplineMem& spline = m_file.Splines.emplace_back();
            const int pointCount = Word();
            Word();
            spline.Flags = Byte();
            for (int index = 0; index < pointCount; ++index)
                spline.Points.push_back(PointToRealPoint(Point()));
        }
    }

    TCSDesc ReadRun()
    {
        TCSDesc run{Word(), Word(), m_stream.ReadByte()};
        Byte();
        run.Size = FontSize();
        run.Color = Word();
        return run;
    }

    /// The first word is the number of characters or, when negative, names an atom.
    void ReadCaption(int first)
    {
        TStoreTextMem& text = m_file.Texts.emplace_back();
        Word();
        text.Angle = Word();
        Word();
        text.LineHeight = Word();
        text.Position = Point();
        text.Justification = Byte();
        text.Rect = Rect();
        SkipList(WordSize); // Where the lines start, which the layout finds again.
        for (int count = Word(); count > 0; --count)
            text.Runs.push_back(ReadRun());
        if (first < 0)
            text.Atom = -first - 1;
        else
            text.Chars = m_stream.ReadBytes(first);
    }

    template <typename Item>
    void ReadColorRuns(std::vector<Item>& items)
    {
        const int count = static_cast<int>(items.size());
        int next = 0;
        for (bool last = items.empty(); !last;) {
            const int color = Int();
            const int end = Int();
            last = end < 0;
            for (; next < (last ? count : std::min(end, count)); ++next)
                items[next].Color = color;
        }
    }

    void SkipOrderList()
    {
        constexpr std::int64_t EntrySize = 4;
        int count = Word();
        while (count == NoWord)
            count = Word();
        m_stream.Skip(count * EntrySize);
    }

    void ReadFonts()
    {
        for (int count = Word(); count > 0; --count) {
            const int id = Word();
            if (std::string face = m_stream.ReadShortString(); !face.empty())
                m_file.Fonts.emplace(id, std::move(face));
        }
    }

    void SkipToSettings()
    {
        for (;;) {
            const std::int64_t high = Int();
            const int low = Word();
            if (high < 0)
                return;
            m_stream.Skip(WordSize + 3 * PointSize + (high << 16 | low));
        }
    }

    void ReadSettings()
    {
        const auto component = [this] { return static_cast<std::uint8_t>(Word()); };
        for (int count = Word(); count > 0; --count) {
            const std::array rgb{component(), component(), component()};
            m_file.Colors.push_back(gui::RGB(rgb[0], rgb[1], rgb[2]));
        }
        Word();
        m_file.Settings.BoldWidth = Length();
        m_file.LabelFont = {0, Word(), m_stream.ReadByte(), FontSize()};
        m_stream.Skip(3 * WordSize + 1);
        m_file.Settings.LineWidth = IntToReal(Length());
        m_file.Settings.BondSpacing = Word();
        m_stream.Skip(WordSize + 2);
        m_file.Settings.HashSpacing = Length();
        m_stream.Skip(2 * PointSize + 2 * WordSize);
    }

    TStrictStream m_stream;
    char m_version = 0;
    TChmFile m_file;
};

class TChmWriter
{
public:
    TChmWriter(const TChmFile& file, core::TBaseStream& stream) : m_file(file), m_stream(stream) {}

    void Write()
    {
        m_stream.WriteChar(ChmSignature);
        m_stream.WriteChar(NewestChmVersion);
        Words({0, 1});
        WriteAtoms();
        WriteBonds();
        Words({0, 0, 0, 0}); // No bond extras, points, arrows or splines.
        for (const TStoreTextMem& text : m_file.Texts)
            WriteLabelStyle(text);
        Word(0);
        WriteColorRuns(m_file.Atoms);
        WriteColorRuns(m_file.Bonds);
        WriteOrderList();
        WriteFonts();
        Word(NoWord);
        m_stream.WriteBytes(std::string(ReservedSize - 2, '\0'));
        Rect({});
        Words({-1, -1});
        WriteSettings();
    }

private:
    void Byte(std::int64_t value) { m_stream.WriteByte(static_cast<std::uint8_t>(value)); }
    void Word(std::int64_t value)
    {
        Byte(value >> 8);
        Byte(value);
    }
    void Words(std::initializer_list<std::int64_t> values)
    {
        for (const std::int64_t value : values)
            Word(value);
    }
    void Point(TPoint point)
    {
        for (const int length : {point.Y, point.X})
            Word(std::clamp<int>(RealToIntClamped(IntToReal(length) * TwipsPerUnit), INT16_MIN, INT16_MAX));
    }
    void Rect(const TRect& rect)
    {
        Point(rect.TopLeft());
        Point(rect.BottomRight());
    }

    void WriteAtoms()
    {
        Word(std::ssize(m_file.Atoms));
        for (const TMemAtom& atom : m_file.Atoms)
            Point(atom.Position);
        for (const TMemAtom& atom : m_file.Atoms)
            Byte(atom.Kind);
        m_stream.WriteBytes(std::string(2 * m_file.Atoms.size(), '\0'));
        Word(0);
        for (const TMemAtom& atom : m_file.Atoms)
            m_stream.WriteShortString(atom.Label);
    }

    void WriteBonds()
    {
        Word(std::ssize(m_file.Bonds));
        for (const TMemBond& bond : m_file.Bonds) {
            Words({bond.Second, bond.First});
            Byte(bond.Order);
            Byte(bond.Display);
        }
    }

    void WriteLabelStyle(const TStoreTextMem& text)
    {
        Words({-(text.Atom + 1), 0, text.Angle, 0, text.LineHeight});
        Point(text.Position);
        Byte(text.Justification);
        Rect(text.Rect);
        Words({1, std::ssize(text.Chars) - 1, std::ssize(text.Runs)});
        for (const TCSDesc& run : text.Runs) {
            Words({run.Start, run.FontId});
            Byte(run.Face);
            Byte(0);
            Words({std::int64_t{run.Size} * TwentiethsPerHalfPoint, run.Color});
        }
    }

    template <typename Item>
    void WriteColorRuns(const std::vector<Item>& items)
    {
        for (int next = 1; next <= std::ssize(items); ++next) {
            if (next == std::ssize(items))
                Words({items.back().Color, -1});
            else if (items[next].Color != items[next - 1].Color)
                Words({items[next - 1].Color, next});
        }
    }

    void WriteOrderList()
    {
        constexpr int AtomList = 0, BondList = 1, CaptionList = 5;
        Word(std::ssize(m_file.Atoms) + std::ssize(m_file.Bonds) + std::ssize(m_file.Texts));
        for (const auto& [list, count] :
             {std::pair(AtomList, m_file.Atoms.size()), std::pair(BondList, m_file.Bonds.size()),
              std::pair(CaptionList, m_file.Texts.size())}) {
            for (int index = 0; std::cmp_less(index, count); ++index) {
                Byte(list);
                Byte(0);
                Word(index);
            }
        }
    }

    void WriteFonts()
    {
        std::map<std::string_view, int> byName;
        for (const auto& [id, face] : m_file.Fonts)
            byName.emplace(face, id);
        Word(std::ssize(byName));
        for (const auto& [face, id] : byName) {
            Word(id);
            m_stream.WriteShortString(face);
        }
    }

    /// The values without a name are what readers of the format expect to find.
    void WriteSettings()
    {
        constexpr int BoldWidth = 80, LineWidth = 20, BondSpacing = 18, HashSpacing = 100;
        constexpr int ByteToWord = 257;
        const int size = m_file.LabelFont.Size * TwentiethsPerHalfPoint;
        Word(std::ssize(m_file.Colors));
        for (const COLORREF color : m_file.Colors)
            for (const int shift : {0, 8, 16})
                Word(std::int64_t{color >> shift & UINT8_MAX} * ByteToWord);
        Words({600, BoldWidth, m_file.LabelFont.FontId});
        Byte(m_file.LabelFont.Face);
        Words({size, 120, 0});
        Byte(0);
        Words({size, LineWidth, BondSpacing, 40});
        Byte(1);
        Byte(0);
        Words({HashSpacing, 100, 100, 200, 200, 20, 20});
    }

    const TChmFile& m_file;
    core::TBaseStream& m_stream;
};

} // namespace

TChmFile TChmFile::Read(std::string_view bytes)
{
    return TChmReader(bytes).Read();
}

bool TChmFile::Write(core::TBaseStream& stream) const
{
    if (Atoms.size() + Bonds.size() + Texts.size() > INT16_MAX)
        return false;
    TChmWriter(*this, stream).Write();
    return stream.IsOk();
}

COLORREF TChmFile::ColorAt(int index) const
{
    if (index < FirstTableColor)
        return index == 1 ? WhiteColor : BlackColor;
    return index - FirstTableColor < std::ssize(Colors) ? Colors[index - FirstTableColor] : BlackColor;
}

std::string TChmFile::FaceOf(int fontId) const
{
    const auto found = Fonts.find(fontId);
    return found == Fonts.end() ? "MS Sans Serif" : found->second;
}

} // namespace qor::exchange
