#pragma once

namespace qor::naming {

/// The acid whose carbon a part of an anhydride hangs on.
enum class TAcidForm
{
    None = 0,
    Carboxylic = 1,
    Carbothioic = 2
};

/// Asks for the name of the substituent that starts at `FirstAtom`.
struct TGetPartNameParameters
{
    /// The atom on the side that is being named already.
    int AttachAtom = 0;
    int FirstAtom = 0;
    TAcidForm AcidForm = TAcidForm::None;
    /// A suffix is found by its own carbon, which `AttachAtom` is, instead of by its R atom.
    bool GroupSearchFlag = false;
    /// Without it, a substituent that starts with a functional group refuses the name.
    bool GroupAllowed = true;
    /// The oxygen of an N-oxide becomes the word "oxide" rather than the prefix "oxido".
    bool OxideAllowed = false;
    /// The substituent cites the configuration of its attaching double bond, since the other side cannot.
    bool CiteAllStereo = false;
    /// `AttachAtom` belongs to a sugar, so a glycosyl group needs no "oxy".
    bool SugarLink = false;

    /// Answered: the substituent is a suffix, or a chain that counts the carbon of its acid.
    bool FormThreeFound = false;
};

} // namespace qor::naming
