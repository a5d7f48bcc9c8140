#pragma once

#include "chemobjects/model/EdMol.h"
#include "platform/system/GlobalMemory.h"
#include "platform/system/Module.h"

namespace qor::chemobjects {

/// The binding to the library that lays structures out in the plane.
class TExtCleanDLL
{
public:
    static constexpr const char* FileName = "Smoothel.dll";

    explicit TExtCleanDLL(std::string fileName = FileName);

    bool IsLoaded() const { return m_optimize != nullptr; }
    /// Gives the atoms the library's coordinates, at the library's scale. False, changing nothing, when there is no
    /// library or no usable answer.
    bool Clean(TEdMol& structure, bool keepStereo);
    const std::string& ErrorText() const { return m_errorText; }

private:
    std::string m_fileName;
    system::TLibrary m_library;
    system::HGLOBAL (*m_optimize)(system::HGLOBAL) = nullptr;
    std::string m_errorText;
};

/// Cleans each selected fragment where it lies and at its own bond length. One that hangs on an unselected atom
/// keeps the direction of that bond and, with `keepAttachmentLength`, takes its length. Sets `changed`.
void CleanSelectedStructures(document::TPicture& picture, TRect& changed, bool keepAttachmentLength = false,
                             const std::string& library = TExtCleanDLL::FileName);

/// Cleans a whole structure about its centre, at the default bond length and with its stereo kept.
bool CleanStructure2D(TEdMol& structure, const std::string& library = TExtCleanDLL::FileName);

} // namespace qor::chemobjects
