#include "Compilers.h"
#include "naming/natural/ParentStereo.h"
#include "naming/natural/SteroidsTable.h"
#include "naming/stereo/Descriptors.h"
#include "naming/stereo/Stereocentres.h"

#include <map>
#include <numeric>
#include <regex>
#include <sstream>

namespace qor::naming::compiler {

namespace {

/// Where the ring atoms are in the conventional drawing, by locant.
using TDrawing = std::map<std::string, std::pair<int, int>>;

/// The code in front of the first row of each section.
const std::map<std::string, int> SectionCodes{{"== amino acids", 3000}, {"== steroids", 2000}, {"== others", 1000}};

std::vector<std::string> WordsOf(const std::string& text)
{
    std::istringstream stream(text);
    return {std::istream_iterator<std::string>(stream), {}};
}

void ReadDrawing(const TSourceRow& row, TDrawing& drawing)
{
    static const std::regex point("([0-9]+):([0-9]+),([0-9]+)");
    constexpr int MaxCoordinate = 1000;
    for (const std::string& word : WordsOf(row.Text.substr(row.Text.find(' ')))) {
        std::smatch match;
        if (!std::regex_match(word, match, point))
            row.Reject(word + " is no point of a drawing");
        drawing[match[1]] = {row.Number(match.str(2), 0, MaxCoordinate), row.Number(match.str(3), 0, MaxCoordinate)};
    }
}

class TEntryReader
{
public:
    TEntryReader(const TSourceRow& row, const std::vector<std::string>& columns, int code)
        : m_row(row), m_entry(ReadSkeleton(row, columns[1])), m_locants(WordsOf(columns[2]))
    {
        m_entry.ParentName = columns[0];
        m_entry.ParentCode = code;
        m_entry.CompositionText = BuildCompositionText(m_entry);
        if (std::ssize(m_locants) != m_entry.Count())
            row.Reject("each atom needs one locant");
        for (const std::string& locant : m_locants)
            if (locant != "-" && std::ranges::count(m_locants, locant) > 1)
                row.Reject("the locant " + locant + " is given twice");
    }

    TSteroidTableMolecule Read(const TDrawing& drawing, const std::string& centres)
    {
        std::vector<int> images;
        std::vector<TJustIUPACItem> numberings;
        AddNumberings(images, numberings);
        // Each goes in front of the earlier ones, and reading the file keeps the order.
        for (auto numbering = numberings.rbegin(); numbering != numberings.rend(); ++numbering)
            m_entry.Numberings.Add(*numbering);

        const std::string ranked = Draw(drawing);
        m_entry.SetStereoText("_/" + ranked);
        std::string implied;
        for (const std::string& centre : WordsOf(centres))
            implied += (implied.empty() ? "" : ",") + ImpliedCentre(centre);
        m_entry.SetStereoText((implied.empty() ? "_" : implied) + '/' + ranked);
        return m_entry;
    }

private:
    bool Alike(int a, int b) const
    {
        const TAtom& first = m_entry.Atom(a);
        const TAtom& second = m_entry.Atom(b);
        return (first.Element == second.Element || (first.Element.IsGeneric() && second.Element.IsGeneric())) &&
               first.HCount == second.HCount && m_entry.NeighbourCount(a) == m_entry.NeighbourCount(b);
    }

    /// One for each symmetry of the skeleton. `images` holds those of the first atoms.
    void AddNumberings(std::vector<int>& images, std::vector<TJustIUPACItem>& numberings) const
    {
        const int atom = static_cast<int>(images.size()) + 1;
        if (atom > m_entry.Count())
            return numberings.push_back(Numbering(images));
        for (int image = 1; image <= m_entry.Count(); ++image) {
            bool fits = Alike(atom, image);
            for (int earlier = 1; fits && earlier < atom; ++earlier)
                fits = images[earlier - 1] != image &&
                       m_entry.IsBonded(earlier, atom) == m_entry.IsBonded(images[earlier - 1], image);
            if (fits) {
                images.push_back(image);
                AddNumberings(images, numberings);
                images.pop_back();
            }
        }
    }

    TJustIUPACItem Numbering(const std::vector<int>& images) const
    {
        static const std::map<std::string, std::string> GreekLetters{{"alpha", "${a}"}, {"beta", "${b}"}};
        TJustIUPACItem item;
        for (int atom = 1; atom <= m_entry.Count(); ++atom) {
            const std::string& text = m_locants[images[atom - 1] - 1];
            if (GreekLetters.contains(text)) {
                item.AddMarker(atom, GreekLetters.at(text));
            } else if (text != "-") {
                item.AtomLocants[atom] =
                    m_row.Number(text.substr(0, text.find_first_not_of("0123456789")), 1, AtomLimit);
                if (text != std::to_string(item.AtomLocants[atom]))
                    item.AddMarker(atom, text);
            }
        }
        return item;
    }

    /// Places the atoms, and lists the ring atoms that the drawing lacks.
    std::string Draw(const TDrawing& drawing)
    {
        std::string ranked;
        for (TAtom& atom : m_entry.Atoms()) {
            if (const auto point = drawing.find(m_locants[atom.Number - 1]); point != drawing.end())
                std::tie(atom.X, atom.Y) = point->second;
            else if (RecordHasRingBond(atom))
                ranked += (ranked.empty() ? "" : ",") + std::to_string(atom.Number);
        }
        return ranked.empty() ? "_" : ranked;
    }

    /// Turns "8:beta", "20:R" or "2:S=L" into an item of the stereo text.
    std::string ImpliedCentre(const std::string& text) const
    {
        static const std::regex form("(.+):(alpha|beta|R|S)(=L)?");
        std::smatch match;
        const auto locant =
            std::regex_match(text, match, form) ? std::ranges::find(m_locants, match.str(1)) : m_locants.end();
        if (locant == m_locants.end())
            m_row.Reject(text + " is no configuration of this skeleton");
        const int atom = static_cast<int>(locant - m_locants.begin()) + 1;

        TMolecule model = m_entry;
        TSteroidPosition position{.Entry = &m_entry, .Map = model.NewAtomMap()};
        std::iota(position.Map.begin(), position.Map.begin() + model.Count() + 1, 0);
        MarkParentNumbering(model, position);
        const std::string word = match[2];
        const bool isSide = word.size() > 1;
        model.SetAtomMark(atom, DescriptorMark, word == "S" ? Descriptor::S : Descriptor::R);
        const int side = SideOfSubstituent(model, position, atom);
        if (isSide && (side == Descriptor::Beta) != (word == "beta"))
            model.SetAtomMark(atom, DescriptorMark, Descriptor::S);

        const int descriptor = RerankedDescriptor(model, atom, PreferMarkedAtoms);
        if (descriptor == Descriptor::None || isSide != (side != Descriptor::None))
            m_row.Reject(text + " does not fit that atom");
        return std::to_string(atom) + (descriptor == Descriptor::R ? "-r" : "-s") +
               (isSide             ? word.substr(0, 1)
                : match[3].matched ? "l"
                                   : "");
    }

    const TSourceRow& m_row;
    TSteroidTableMolecule m_entry;
    std::vector<std::string> m_locants;
};

} // namespace

void CompileNaturalProducts(const TSourceRows& rows)
{
    constexpr std::size_t ModeColumn = 4;
    TSteroidsTable iupac;
    TSteroidsTable cas;
    TDrawing drawing;
    int code = 0;
    for (const TSourceRow& row : rows) {
        if (const auto section = SectionCodes.find(row.Text); section != SectionCodes.end()) {
            if (code != 0 && section->second > code)
                row.Reject("the sections are out of order");
            code = section->second;
            drawing.clear();
        } else if (row.Text.starts_with("drawing ")) {
            ReadDrawing(row, drawing);
        } else {
            const std::vector<std::string> columns = row.Columns();
            const std::string mode = columns.size() > ModeColumn ? columns.back() : "";
            if (code == 0 || columns.size() < ModeColumn || (mode != "" && mode != "iupac" && mode != "cas"))
                row.Reject("a row of a section has a name, a skeleton, locants, configurations and perhaps a mode");
            const TSteroidTableMolecule entry =
                TEntryReader(row, columns, --code).Read(drawing, columns[3] == "-" ? "" : columns[3]);
            if (mode != "cas")
                iupac.Entries.push_back(entry);
            if (mode != "iupac")
                cas.Entries.push_back(entry);
        }
    }
    WriteDataFile(IUPACSteroidFile, [&](core::TBaseStream& stream) { iupac.WriteTo(stream); });
    WriteDataFile(CASSteroidFile, [&](core::TBaseStream& stream) { cas.WriteTo(stream); });
}

} // namespace qor::naming::compiler
