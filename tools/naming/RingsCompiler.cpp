#include "Compilers.h"
#include "naming/fused/ComponentTable.h"

#include <algorithm>
#include <regex>
#include <set>

namespace qor::naming::compiler {

namespace {

struct TRingRow
{
    TAromaTableMolecule Entry;
    bool ForIUPAC = true;
    bool ForCAS = true;
};

TAtomsInfo ReadLocants(const TSourceRow& row, const std::string& text, int atomCount)
{
    static const std::regex locant("([0-9]+)([a-z]?)");
    TAtomsInfo positions;
    std::set<std::string> seen;
    for (std::sregex_iterator match(text.begin(), text.end(), locant), end; match != end; ++match) {
        if (!seen.insert(match->str()).second)
            row.Reject("the locant " + match->str() + " is given twice");
        positions.push_back({.Locant = row.Number(match->str(1), 1, atomCount),
                             .Letter = match->length(2) != 0 ? match->str(2).front() : NoLocantLetter});
    }
    if (std::ssize(positions) != atomCount)
        row.Reject("each atom needs one locant");
    return positions;
}

/// Collects a numbering as each symmetry of the skeleton turns it. `images` holds those of the first atoms.
void AddSymmetricNumberings(const TMolecule& skeleton, const TAtomsInfo& numbering, std::vector<int>& images,
                            TNumerings& numberings)
{
    const int atom = static_cast<int>(images.size()) + 1;
    if (atom > skeleton.Count()) {
        TAtomsInfo& turned = numberings.emplace_back();
        for (const int image : images)
            turned.push_back(numbering[image - 1]);
        return;
    }
    for (int image = 1; image <= skeleton.Count(); ++image) {
        bool fits = skeleton.GetAtom(image).Element == skeleton.GetAtom(atom).Element;
        for (int earlier = 1; fits && earlier < atom; ++earlier)
            fits = images[earlier - 1] != image &&
                   skeleton.IsBonded(earlier, atom) == skeleton.IsBonded(images[earlier - 1], image);
        if (fits) {
            images.push_back(image);
            AddSymmetricNumberings(skeleton, numbering, images, numberings);
            images.pop_back();
        }
    }
}

void Number(const TSourceRow& row, TAromaTableMolecule& entry, const TAtomsInfo& traditional)
{
    TNumerings numberings;
    if (std::vector<int> images; !traditional.empty())
        AddSymmetricNumberings(entry, traditional, images, numberings);
    else
        numberings = NumberFusedSystem(entry);
    entry.NumbVariants = entry.IsMonocycle && entry.HeteroCode == NoHeteroCode
                             ? BuildMonocycleVariants(entry)
                             : BuildVariantsFromNumberings(entry, numberings);
    if (entry.NumbVariants.empty() || entry.NumbVariants.front().Locants.empty())
        row.Reject("the skeleton cannot be numbered and lettered");
}

TRingRow ReadRing(const TSourceRow& row)
{
    constexpr std::size_t FirstOption = 3;
    const std::vector<std::string> columns = row.Columns();
    if (columns.size() < FirstOption)
        row.Reject("a skeleton, a name and a prefix are needed");

    TRingRow ring{TAromaTableMolecule(row.Skeleton(columns[0]))};
    TAromaTableMolecule& entry = ring.Entry;
    entry.ParentName = columns[1];
    entry.PrefixName = columns[2];
    entry.IsMonocycle = IsSingleRingEntry(entry);
    std::optional<TAromaMoleculePresentation> presentation = TAromaMoleculePresentation::Create(entry);
    if (!presentation)
        row.Reject("the skeleton is no fused ring system");
    entry.Presentation = std::move(*presentation);

    TAtomsInfo traditional;
    for (const std::string& option : std::span(columns).subspan(FirstOption)) {
        if (option == "iupac")
            ring.ForCAS = false;
        else if (option == "cas")
            ring.ForIUPAC = false;
        else if (option == "extended")
            entry.KindCode = EntryKind::ExtendedList;
        else if (option == "whole")
            entry.KindCode = EntryKind::WholeSystem;
        else if (option.starts_with('1'))
            traditional = ReadLocants(row, option, entry.Count());
        else
            row.Reject("unknown option " + option);
    }
    if (entry.PrefixName.starts_with('['))
        entry.KindCode += EntryKind::SpecialPrefix;
    Number(row, entry, traditional);
    return ring;
}

/// The search for a parent stops at the first entry that is too junior, so it would never see one out of order.
bool MayFollow(const TAromaMoleculePresentation& earlier, const TAromaMoleculePresentation& later)
{
    return later.SeniorElement == earlier.SeniorElement
               ? later.Count() >= earlier.Count()
               : IsMoreSeniorElement(earlier.SeniorElement, later.SeniorElement);
}

/// "[1,8]naphthyridine" becomes "1,8-naphthyridine".
std::string WithHyphenLocants(const std::string& name)
{
    static const std::regex bracketed(R"(^\[([0-9,]+)\])");
    return std::regex_replace(name, bracketed, "$1-");
}

void WriteTable(const TDataFile& file, std::vector<TAromaTableMolecule> entries)
{
    const TAromaMoleculesTable table(std::move(entries));
    WriteDataFile(file, [&](core::TBaseStream& stream) { table.WriteTo(stream); });
}

} // namespace

void CompileRings(const TSourceRows& rows)
{
    std::vector<TAromaTableMolecule> iupac;
    std::vector<TAromaTableMolecule> cas;
    std::optional<TAromaMoleculePresentation> previous;
    int orderKey = 0;
    for (const TSourceRow& row : rows) {
        auto [entry, forIUPAC, forCAS] = ReadRing(row);
        if (previous && !MayFollow(*previous, entry.Presentation))
            row.Reject("the row is less senior than the one before it");
        previous = entry.Presentation;
        entry.OrderKey = ++orderKey;
        if (forIUPAC)
            iupac.push_back(entry);
        if (forCAS) {
            entry.ParentName = WithHyphenLocants(entry.ParentName);
            entry.PrefixName = WithHyphenLocants(entry.PrefixName);
            cas.push_back(std::move(entry));
        }
    }
    WriteTable(IUPACFusedFile, std::move(iupac));
    WriteTable(CASFusedFile, std::move(cas));
}

} // namespace qor::naming::compiler
