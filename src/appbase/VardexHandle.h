#pragma once

#include "hostlink/ProgramHandle.h"

namespace qor::molecule {
class TEdMolecule;
}

namespace qor::appbase {

class TBaseMainWindow;

inline constexpr hostlink::TProgramId VardexProgramId = 10;
/// The name of the drawing program's editor among its tool windows.
inline constexpr std::string_view VardexWindowName = "Vardex";

/// The kind of data exchange that asks for the current structure. The request is a chunk with 32 bits of
/// `StructureRequest`; the answer is a chunk with a TEdMolecule and its atom extras.
inline constexpr int ExchangeGetStructure = 1;

namespace StructureRequest {
inline constexpr int Option0 = 0x1, Option1 = 0x2, WithMessages = 0x4, Option3 = 0x8, Option4 = 0x10;
}

/// The drawing program as a tool of this one. Make it with `hostlink::OpenProgram`.
class TVardexHandle : public hostlink::TQorProgramHandle
{
public:
    /// Throws EFail with the host's text.
    explicit TVardexHandle(TBaseMainWindow& mainWindow);

protected:
    std::unique_ptr<hostlink::TQorToolWindowHandle> CreateToolWindowHandle(hostlink::TToolWindowId id,
                                                                           const std::string& caption) override;

private:
    TBaseMainWindow& m_owner;
};

/// The editor of the drawing program.
class TVardex : public hostlink::TQorToolWindowHandle
{
public:
    TVardex(hostlink::TQorProgramHandle& program, hostlink::TToolWindowId id);

    /// Null when the program has gone or has no structure to give.
    virtual std::unique_ptr<molecule::TEdMolecule> GetStructure(int flags);
};

/// The last option overrides all others. Null also without an editor.
std::unique_ptr<molecule::TEdMolecule> RequestStructure(TVardex* editor, bool option0, bool option1, bool withMessages,
                                                        bool option3, bool option4);

} // namespace qor::appbase
