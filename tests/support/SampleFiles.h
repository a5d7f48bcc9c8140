#pragma once

// Small files in the formats that the program only reads, put together byte by byte.

#include "chemobjects/editing/Editing.h"
#include "chemobjects/model/EdMol.h"
#include "lib/core/MemStream.h"

namespace qor::tests {

/// Little-endian.
inline std::string Words(std::initializer_list<int> values)
{
    std::string bytes;
    for (const int value : values)
        bytes += {static_cast<char>(value), static_cast<char>(value >> 8)};
    return bytes;
}

inline std::string Bytes(std::initializer_list<int> values)
{
    return {values.begin(), values.end()};
}

inline std::string Counted(const std::string& text)
{
    return Words({static_cast<int>(text.size())}) + text;
}

/// Eight atoms in a row, with most of what an atom or a bond can have.
inline chemobjects::TEdMol& AddSampleStructure(document::TPicture& picture)
{
    using namespace chemobjects;
    using enum TBondKind;
    TEdMol& structure = picture.Emplace<TEdMol>();
    for (const char* symbol : {"N", "C", "C", "C", "S", "C", "C", "C"}) {
        const auto step = static_cast<float>(structure.AtomCount());
        CreateEdAtom(picture, *molecule::TElementCollection::FindBySymbol(symbol), &structure, 1, 400 + 90 * step,
                     structure.AtomCount() % 2 ? 1100 : 1155);
    }
    for (const TBondKind kind : {Wedge, Double, Hashed, Undefined, Single, Triple, Single})
        CreateEdBond(*structure.AtomAt(structure.BondCount()), *structure.AtomAt(structure.BondCount() + 1))
            ->SetKind(kind);
    structure.AtomAt(0)->SetCharge(1);
    structure.AtomAt(7)->SetLabelText("CO2Et");
    structure.BondAt(0)->Reverse();
    structure.BondAt(1)->SetColor(gui::RGB(10, 20, 200));
    SetAtomColor(*structure.AtomAt(4), gui::RGB(200, 100, 0));
    structure.RecomputeLayout();
    return structure;
}

// CDX. Lengths are points.

inline std::string CdxProperty(int tag, const std::string& data)
{
    return Words({tag}) + Counted(data);
}

inline std::string CdxObject(int tag, int id, const std::string& contents)
{
    return Words({tag, id, 0}) + contents + Words({0});
}

inline std::string CdxText(const std::string& chars)
{
    return CdxObject(0x8006, 0, CdxProperty(0x0700, Words({1, 0, 3, 96, 200, 3}) + chars));
}

inline std::string CdxNode(int id, int x, int y, const std::string& contents = {})
{
    return CdxObject(0x8004, id, CdxProperty(0x0200, Words({0, y, 0, x})) + contents);
}

inline std::string CdxBond(int from, int to, int order = 1, int display = 0)
{
    return CdxObject(0x8005, 0,
                     CdxProperty(0x0604, Words({from, 0})) + CdxProperty(0x0605, Words({to, 0})) +
                         CdxProperty(0x0600, Words({order})) + CdxProperty(0x0601, Words({display})));
}

inline std::string CdxCurve(int pointCount)
{
    std::string points = Words({pointCount});
    for (int index = 0; index < pointCount; ++index)
        points += Words({0, 200 + index * index, 0, 100 + 10 * index});
    return CdxObject(0x8008, 0, CdxProperty(0x0A23, points));
}

inline std::string CdxFile(const std::string& page)
{
    const std::string colours = CdxProperty(0x0300, Words({2, -1, -1, -1, 0, 0, 0xFF00}));
    const std::string fonts = Words({0x0100, 0xFFFF, 17, 0, 0, 1, 3, 1252}) + Counted("Courier");
    return "VjCD0100" + std::string(20, '\0') + colours + fonts + CdxObject(0x8001, 1, page);
}

/// An unlabelled O- on a wedge, a label with its expansion inside, and a group of a caption, an arrow and a curve.
inline std::string SampleCdxFile()
{
    const std::string oxide = CdxProperty(0x0402, Words({8})) + CdxProperty(0x0421, Bytes({-1}));
    const std::string ester = CdxProperty(0x0400, Words({5})) +
                              CdxObject(0x8003, 9, CdxNode(10, 0, 0, oxide + CdxText("O"))) + CdxText("MeO2C");
    const std::string atoms = CdxNode(2, 72, 72, CdxObject(0x8011, 0, CdxText("(R)"))) + CdxNode(3, 96, 72, oxide) +
                              CdxNode(4, 48, 72, ester) + CdxNode(5, 72, 96, CdxText("NH2"));
    const std::string bonds = CdxBond(3, 2, 1, 7) + CdxBond(2, 4) + CdxBond(2, 5) + CdxBond(2, 10);
    const std::string arrow = CdxProperty(0x0A00, Words({1})) + CdxProperty(0x0A02, Bytes({2})) +
                              CdxProperty(0x0204, Words({0, 72, 0, 30000, 0, 72, 0, 144}));
    return CdxFile(CdxObject(0x8003, 6, atoms + bonds) +
                   CdxObject(0x8002, 7, CdxText("H2O") + CdxObject(0x8007, 8, arrow) + CdxCurve(9)));
}

// CHM

/// In the oldest version: a C=O bond beside a removed atom, a red arrow, a half circle, a spline and a caption.
inline std::string SampleChmFile(int secondAtom = 1)
{
    const auto big = [](std::initializer_list<int> values) {
        std::string bytes;
        for (const int value : values)
            bytes += Bytes({value >> 8, value});
        return bytes;
    };
    const std::string atoms =
        big({3, 1440, 1440, 1440, 1944, 0, 0}) + Bytes({7, 7, 0}) + big({0, 0, 0}) + Bytes({0, 1, 'O', 0});
    const std::string bonds = big({2, secondAtom, 0}) + Bytes({2, 1}) + big({2, 0}) + Bytes({1, 255});
    const std::string arrows =
        big({2}) + Bytes({0}) + big({1440, 4320, 1440, 2880, 0}) + Bytes({7}) + big({2880, 1440, 2880, 2160, 0});
    const std::string spline =
        big({1, 6, 0}) + Bytes({8}) + big({4000, 100, 4000, 200, 4000, 300, 4400, 600, 4400, 700, 4400, 800});
    const std::string caption = big({3, 0, 0, 0, 0, 500, 500}) + Bytes({0}) + big({480, 480, 960, 2400, 0, 1, 0, 1}) +
                                Bytes({96, 0}) + big({12, 0}) + "CO2" + big({0});
    const std::string colourRuns = big({0, -1, 0, -1, 2, 1, 0, -1, 0, -1});
    const std::string settings = big({-1, -1, 1, 255, 0, 0, 0, 80, 1}) + Bytes({0}) + big({10}) + std::string(7, '\0') +
                                 big({20, 18, 0, 0, 100, 0, 0, 0, 0, 0, 0});
    return "VY" + big({0}) + atoms + bonds + big({0}) + arrows + spline + caption + colourRuns + big({-1, 0, 1, 1}) +
           "\7Courier" + std::string(120, '\0') + big({48, 96, 0, 0}) + big({0, 2}) + std::string(16, '\0') + settings;
}

// Version 1

/// Methanol.
inline std::string SampleVersion1Structure()
{
    return Words({2}) + Bytes({6}) + Words({0, 0}) + Bytes({0, 0, 0}) + Bytes({8}) + Words({40, 30}) +
           Bytes({0, 0, 0}) + Words({1, 0, 1}) + Bytes({1});
}

/// Takes the reference square to a square of 300 units.
inline std::string RptPlacement(int left, int top)
{
    core::TMemStream stream;
    for (const double value : {0.01, 0.01, 1.0 * left, 1.0 * top})
        stream.WriteReal48(value);
    return stream.Bytes();
}

inline std::string RptObject(int kind, const std::string& stylesAndData)
{
    return Bytes({kind, 0}) + RptPlacement(600, 900) + stylesAndData;
}

inline std::string RptFile(int pageCount, const std::string& pages)
{
    return Counted("Qor") + Counted(".RPT.( V 1.0 )") + Words({0, 3000, 2000, 10, 20, 30, 40, 2, pageCount}) + pages;
}

/// A page with a rectangle, an arrow in the same pen, a text and a callout, and one with a structure and a picture.
inline std::string SampleRptFile()
{
    const std::string face = "Courier" + std::string(25, '\0');
    const std::string textStyle =
        Words({-1, -50, 0, 0, 0, 700}) + std::string(8, '\0') + face + Words({0, 0, 6}) + std::string(517, '\0');
    const std::string drawing = RptObject(2, Bytes({3}) + Words({-1, 1, 5, 0, 255, 0, -1, 2, 0, 0, 4})) +
                                RptObject(17, Bytes({1}) + Words({0}) + Bytes({0, 0x05, 0x92}) + Words({9, 3})) +
                                RptObject(3, Bytes({4}) + textStyle + Counted("H~d2~nO\r\nice")) +
                                RptObject(18, Bytes({5}) + Words({0, 2}) + Counted("note") + Bytes({1}) +
                                                  RptPlacement(600, 900) + RptPlacement(100, 100));
    const std::string structure = Bytes({34}) + Words({0, 0, 0, 0, 0, 0, 0}) + RptObject(0, Bytes({0})).substr(1) +
                                  SampleVersion1Structure() + Words({0, 0, 0, 127, 0}) + Bytes({0, 1, 0}) +
                                  std::string(16, '\0') + Words({8, 0, 0, 0, 1, 0, 0});
    const std::string metafile =
        Words({1, 9, 0x300, 24, 0, 0, 7, 0, 0, 5, 0, 0x020C, 100, 100, 7, 0, 0x041B, 100, 100, 0, 0, 3, 0, 0});
    const std::string picture = Bytes({33}) + Words({1000, 1000, 1600, 1300}) + Counted("name") + Words({2, 0, 0}) +
                                Words({8, 2540, 2540, 0, static_cast<int>(metafile.size() / 2), 0}) + metafile;
    return RptFile(2, Words({4}) + drawing + Words({2}) + structure + picture);
}

} // namespace qor::tests
