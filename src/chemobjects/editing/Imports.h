#pragma once

#include "chemobjects/model/EdMol.h"

// Making what other programs drew fit the page.
namespace qor::chemobjects {

/// The typical bond is between a third of and three times the default length, or there is none.
bool ImportedSizesFeasible(const document::TPicture& picture);

/// When the sizes are not feasible, scales the whole picture so that its typical bond gets the default length; with
/// `ask`, only if the user agrees. Answers whether it did.
bool CheckImportedSizes(document::TPicture& picture, bool ask);
/// The same; rescaled structures also get the sizes of the current styles.
bool NormalizeImportedSizes(document::TPicture& picture, bool ask);

/// Cleans every structure, with its stereo kept: one that cleaning would turn into an isomer is only scaled.
void PrepareImportedStructures(document::TPicture& picture);

} // namespace qor::chemobjects
