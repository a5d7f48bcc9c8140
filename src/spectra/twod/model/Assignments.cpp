#include "spectra/twod/model/Assignments.h"

#include "molecule/AtomNMRLabels.h"
#include "spectra/twod/model/Peaks.h"

#include <set>

namespace qor::spectra {

using core::TBaseStream;

namespace {

struct TMarkOrder
{
    bool operator()(std::string_view a, std::string_view b) const { return molecule::CompareAtomLabels(a, b) < 0; }
};

std::string MarksOf(const TD2AssignSet& set, int peak)
{
    const TD2NPeak2Atoms* entry = set.Peak2Atoms.Find(peak);
    if (!entry)
        return {};
    std::set<std::string_view, TMarkOrder> marks;
    for (const int number : entry->Atoms)
        if (const TD2NAtom2Peaks* atom = set.Atom2Peaks.Find(number); atom && !atom->Mark.empty())
            marks.insert(atom->Mark);
    std::string text;
    for (const std::string_view mark : marks)
        text.append(text.empty() ? "" : ", ").append(mark);
    return text;
}

} // namespace

void TD2NPeak2Atoms::ReadFrom(TBaseStream& stream)
{
    SkipSection(stream);
    Peak = stream.ReadInt16();
    Atoms.ReadItems(stream);
}

void TD2NPeak2Atoms::WriteTo(TBaseStream& stream) const
{
    WriteEmptySection(stream);
    stream.WriteInt16(Peak);
    Atoms.WriteTo(stream);
}

void TD2NAtom2Peaks::ReadFrom(TBaseStream& stream)
{
    SkipSection(stream);
    Atom = stream.ReadInt16();
    Mark = stream.ReadShortString();
    Peaks.ReadItems(stream);
}

void TD2NAtom2Peaks::WriteTo(TBaseStream& stream) const
{
    WriteEmptySection(stream);
    stream.WriteInt16(Atom);
    stream.WriteShortString(Mark);
    Peaks.WriteTo(stream);
}

void TD2NPeak2NAtomNAtoms::ReadFrom(TBaseStream& stream)
{
    SkipSection(stream);
    Peak = stream.ReadInt16();
    AtomPairs.ReadItems(stream);
}

void TD2NPeak2NAtomNAtoms::WriteTo(TBaseStream& stream) const
{
    WriteEmptySection(stream);
    stream.WriteInt16(Peak);
    AtomPairs.WriteTo(stream);
}

void TD2NAtomNAtom2Peaks::ReadFrom(TBaseStream& stream)
{
    SkipSection(stream);
    Atom1 = stream.ReadInt16();
    Mark1 = stream.ReadShortString();
    Atom2 = stream.ReadInt16();
    Mark2 = stream.ReadShortString();
    Peaks.ReadItems(stream);
}

void TD2NAtomNAtom2Peaks::WriteTo(TBaseStream& stream) const
{
    WriteEmptySection(stream);
    stream.WriteInt16(Atom1);
    stream.WriteShortString(Mark1);
    stream.WriteInt16(Atom2);
    stream.WriteShortString(Mark2);
    Peaks.WriteTo(stream);
}

void TD2AssignSet::ReadFrom(TBaseStream& stream)
{
    Peak2Atoms.ReadItems(stream);
    Atom2Peaks.ReadItems(stream);
}

void TD2AssignSet::WriteTo(TBaseStream& stream) const
{
    Peak2Atoms.WriteTo(stream);
    Atom2Peaks.WriteTo(stream);
}

void TD2AssignList::ReadFrom(TBaseStream& stream)
{
    SkipSectionHeader(stream);
    if (EnterSection(stream)) {
        if (EnterSection(stream)) {
            SkipSection(stream);
            Peak2AtomPairs.ReadItems(stream);
            AtomPair2Peaks.ReadItems(stream);
        }
        Set2.ReadFrom(stream);
    }
    Set1.ReadFrom(stream);
}

void TD2AssignList::WriteTo(TBaseStream& stream) const
{
    TD2WriteMarker marker(stream);
    marker.BeginRecord(3);
    Peak2AtomPairs.WriteTo(stream);
    AtomPair2Peaks.WriteTo(stream);
    marker.EndSection();
    Set2.WriteTo(stream);
    marker.EndSection();
    Set1.WriteTo(stream);
    marker.EndSection();
}

std::string AssignmentText(const TD2AssignList& assignments, int peak)
{
    std::string text;
    const auto addGroup = [&text](const std::string& marks) {
        if (!marks.empty() && text.size() < MaxLabelLength)
            text += (text.empty() ? "(" : " (") + marks + ')';
    };
    addGroup(MarksOf(assignments.Set2, peak));
    addGroup(MarksOf(assignments.Set1, peak));
    if (const TD2NPeak2NAtomNAtoms* entry = assignments.Peak2AtomPairs.Find(peak))
        for (const TPoint atoms : entry->AtomPairs)
            if (const TD2NAtomNAtom2Peaks* pair = assignments.AtomPair2Peaks.Find(KeyOf(atoms)))
                addGroup(pair->Mark2 + ", " + pair->Mark1);
    return text.substr(0, MaxLabelLength);
}

} // namespace qor::spectra
