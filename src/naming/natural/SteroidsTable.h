#pragma once

#include "molecule/StoreMolecule.h"
#include "naming/assembly/NameItem.h"
#include "naming/state/Messages.h"
#include "naming/tables/DataFile.h"

#include <span>

namespace qor::naming {

inline constexpr TDataFile IUPACSteroidFile{"ISTER.DAT", 2, Msg::IUPACSteroidsMissing, Msg::IUPACSteroidsOld};
inline constexpr TDataFile CASSteroidFile{"CSTER.DAT", 2, Msg::CASSteroidsMissing, Msg::CASSteroidsOld};

/// Limits of `TSteroidTableMolecule::ParentCode`.
namespace ParentClass {
inline constexpr int FirstSteroid = 1000;
inline constexpr int LastSteroid = 1999;
inline constexpr int FirstAminoAcid = 2001;
} // namespace ParentClass

/// What the name of a parent says about configurations. Atoms are those of the table molecule.
struct TParentStereo
{
    struct TCentre
    {
        int Atom = 0;
        /// R or S, with the ligands ranked by the parent's numbering.
        int Descriptor = 0;
        /// 'a' or 'b' for a side of the rings, 'l' or 'd' for the series of an amino acid, or 0.
        char Series = 0;
    };

    struct TDoubleBond
    {
        int First = 0;
        int Second = 0;
        bool Cis = false;
    };

    /// "8-rb,20-s/22,25/22-23-t/5-ra": the four lists below, with "_" for an empty one.
    static TParentStereo Parse(std::string_view text);
    /// Null when the atom is not listed.
    static const TCentre* Find(std::span<const TCentre> centres, int atom);

    std::vector<TCentre> Implied;
    /// Ring atoms that take R or S rather than alpha or beta.
    std::vector<int> RankedRingAtoms;
    std::vector<TDoubleBond> DoubleBonds;
    /// Centres whose one configuration is cited as alpha or beta, and whose other one is implied.
    std::vector<TCentre> Cited;
};

/// The skeleton of a natural product, or an amino-acid residue whose R and X atoms are its ends.
/// Its coordinates are the conventional drawing, to which alpha and beta refer.
class TSteroidTableMolecule : public molecule::TStoreMoleculeWithXY
{
public:
    explicit TSteroidTableMolecule(TMolecule skeleton) : TStoreMoleculeWithXY(std::move(skeleton)) {}

    /// Throws `EFail` for a damaged entry.
    static TSteroidTableMolecule CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    void SetStereoText(std::string text);
    /// In the first numbering; 0 for none.
    int LocantOf(int atom) const;

    std::string CompositionText;
    int ParentCode = 0;
    std::string ParentName;
    std::string StereoText;
    TParentStereo Stereo;
    /// One for each symmetry of the skeleton.
    TIUPACItemCollection Numberings;
};

bool IsSteroidClassEntry(const TSteroidTableMolecule& entry);
bool IsAminoAcidEntry(const TSteroidTableMolecule& entry);

/// By descending code: the amino acids, then the steroids, then the other parents.
struct TSteroidsTable
{
    static TSteroidsTable CreateFromStream(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    std::vector<TSteroidTableMolecule> Entries;
    int SteroidCount = 0;
    int AminoAcidCount = 0;
    int MinParentAtoms = 0;
    int MinAminoAcidAtoms = 0;
};

/// The table of the current mode; null, with a message left, when it cannot be read.
const TSteroidsTable* LoadSteroidTable();

/// One word for the molecule and one for each ring system, joined by commas. The five bytes of a word count C, N, O,
/// P and S, so a word may hold a comma itself.
std::string BuildCompositionText(const TMolecule& molecule);
/// False when the structure cannot contain the entry.
bool CompositionMayContain(std::string_view structure, std::string_view entry);

} // namespace qor::naming
