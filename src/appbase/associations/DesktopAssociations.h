#pragma once

// The program's file types as the desktop knows them: MIME types, a desktop entry, icons and default applications,
// all in the user's own XDG folders.

#include "appbase/associations/FileExtensions.h"

namespace qor::appbase {

/// The desktop entry that the user has made the default for the type, unless it is this program's.
std::string OtherDesktopHandler(const TFileExtensionsProcessor& types, const std::string& extension);

/// Offers the program for all its types, and makes it the default for those that are its own.
void MirrorToDesktop(const TFileExtensionsProcessor& types);
/// The defaults of other programs stay.
void RemoveFromDesktop(const TFileExtensionsProcessor& types);

} // namespace qor::appbase
