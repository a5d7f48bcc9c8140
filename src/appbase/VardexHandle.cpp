#include "appbase/VardexHandle.h"

#include "appbase/BaseMainWindow.h"
#include "lib/core/MemStream.h"
#include "molecule/EdMolecule.h"

namespace qor::appbase {

using namespace hostlink;
using molecule::TEdMolecule;

TVardexHandle::TVardexHandle(TBaseMainWindow& mainWindow)
    : TQorProgramHandle(VardexProgramId, "Vardex.exe", &mainWindow), m_owner(mainWindow)
{}

std::unique_ptr<TQorToolWindowHandle> TVardexHandle::CreateToolWindowHandle(TToolWindowId id,
                                                                            const std::string& caption)
{
    if (caption == VardexWindowName)
        return m_owner.CreateToolHandle(*this, id);
    return TQorProgramHandle::CreateToolWindowHandle(id, caption);
}

TVardex::TVardex(TQorProgramHandle& program, TToolWindowId id)
    : TQorToolWindowHandle(program, std::string(VardexWindowName), id)
{}

std::unique_ptr<TEdMolecule> TVardex::GetStructure(int flags)
{
    core::TMemStream stream;
    stream.BeginStore(0);
    stream.WriteLongInt(flags);
    stream.EndStore();
    if (!Program().GetStructure(ExchangeGetStructure, &stream))
        return nullptr;

    // A molecule whose extras are damaged is still worth having.
    std::unique_ptr<TEdMolecule> structure;
    Attempt([&] {
        stream.BeginLoad();
        structure = std::make_unique<TEdMolecule>(TEdMolecule::CreateFromStream(stream));
        structure->ReadAtomExtras(stream);
        stream.EndLoad();
    });
    return structure;
}

std::unique_ptr<TEdMolecule> RequestStructure(TVardex* editor, bool option0, bool option1, bool withMessages,
                                              bool option3, bool option4)
{
    using namespace StructureRequest;
    const int flags = option0 * Option0 | option1 * Option1 | withMessages * WithMessages | option3 * Option3;
    return editor ? editor->GetStructure(option4 ? Option4 : flags) : nullptr;
}

} // namespace qor::appbase
