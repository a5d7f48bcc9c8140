#pragma once

#include <memory>
#include <string>

namespace qor::chemobjects {
class TEdMol;
}

namespace qor::document {
class TPicture;
}

// What the structure filters and the editor's structure mode know of each other.
namespace qor::exchange {

/// A filter that can read a file as one structure.
class TStructureReader
{
public:
    virtual ~TStructureReader() = default;

    /// The structure is made for the picture and not added to it. Null when the file cannot be read.
    virtual std::unique_ptr<chemobjects::TEdMol> ReadStructure(const std::string& fileName,
                                                               document::TPicture& picture) = 0;
};

/// The mode that takes what a structure filter has read.
class TStructureReceiver
{
public:
    virtual ~TStructureReceiver() = default;

    /// Becomes the active mode, adds a copy to the page and lets the user place it. With `restyle` the copy takes the
    /// styles of what it is placed on. A source that is in the page's list is freed.
    virtual void PlaceImportedStructure(chemobjects::TEdMol& structure, bool restyle) = 0;
    /// The rings of the page are to be found again at the next idle time.
    virtual void RequestRingRecompute() = 0;
};

} // namespace qor::exchange
