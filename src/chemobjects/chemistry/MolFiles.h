#pragma once

#include "chemobjects/model/EdMol.h"

// Between drawn structures and molfiles, where the default bond length measures 1.33. With `carryNumbers`, numbering
// texts from 1 to 999 are the file's atom-to-atom mapping. New structures are not yet in the picture's list.
namespace qor::chemobjects {

/// In the current styles, placed just inside the page's corner. Null for a file without atoms.
std::unique_ptr<TEdMol> MolFileToEdMol(const molecule::TMolFile& molFile, graphics::TBasePicture* picture,
                                       bool carryNumbers = false);
/// Reads the rest of the stream. Null when that is no molfile with atoms.
std::unique_ptr<TEdMol> ReadMolFileToEdMol(core::TBaseStream& stream, graphics::TBasePicture* picture);

/// Bent bonds are straightened and coordinating bonds left out. Nothing when the structure has an invalid bent bond
/// or is too large for the format.
std::optional<molecule::TMolFile> EdMolToMolFile(const TEdMol& structure, bool carryNumbers = false);
/// All structures as one molfile. False when there are none, or they or the stream cannot be written.
bool WriteMolFileFromPicture(const document::TPicture& picture, core::TBaseStream& stream);

/// Adds the file's atoms and bonds to the structure, with coordinates multiplied by `scale`.
void AppendMolFile(TEdMol& structure, const molecule::TMolFile& molFile, double scale, const TAtomStyle& atomStyle,
                   const TBondStyle& bondStyle, bool carryNumbers = false);
/// Every atom and bond in its order, with coordinates multiplied by `scale`; bend points are carbons.
molecule::TMolFile DescribeStructure(const TEdMol& structure, double scale, bool carryNumbers = false);

} // namespace qor::chemobjects
