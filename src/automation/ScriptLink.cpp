#include "automation/ScriptLink.h"

#include "automation/Document.h"
#include "automation/Molecule.h"
#include "automation/ScriptMolecule.h"
#include "document/editing/InterfaceCodes.h"
#include "hostlink/TypedValues.h"
#include "lib/core/MemStream.h"
#include "platform/gui/Window.h"
#include "shell/editor/ExtEditHandler.h"
#include "shell/startup/VdMainWindow.h"

namespace qor::automation {

using chemobjects::TEdMol;

namespace {

constexpr int NoStructure = -1;
constexpr int UnexpandedLabels = -2;
constexpr int WritingFailed = -3;

class TQorVardexQuillet : public TAutoObjectSimple, public IQorVardexQuillet
{
public:
    ~TQorVardexQuillet() override { gui::EnableTaskWindows(m_disabled); }

    bool ProgramStarted() override
    {
        if (!gui::IsWindowEnabled(MainWindow().Handle()) &&
            !Editor().SendInterfaceCommand(document::ifcIsScriptRunning))
            return false;
        Editor().ActiveHandler()->SelectNone();
        for (const gui::HWND window : gui::DisableTaskWindows())
            m_disabled.push_back(window);
        return true;
    }

    void ProgramFinished() override
    {
        TGraphDocument& document = *Editor().Document;
        const bool modified = document.Modified;
        TPageRef(TDocumentRef(document), *document.CurrentPage()).Rebuild([](TPicture&) {});
        document.Modified = modified;
        Editor().SendInterfaceCommand(document::ifcUpdateModifiedMark);
        gui::EnableTaskWindows(std::exchange(m_disabled, {}));
    }

    int GetMolecule(const TRef<IQorVardexMolecule>& molecule, TBytes& stream) override
    {
        const auto* source = FindAutomationObject<TQorVardexMolecule>(molecule);
        if (!source || !source->Structure())
            return NoStructure;
        if (source->Structure()->HasAbbreviations())
            return UnexpandedLabels;
        core::TMemStream records;
        WriteScriptMolecule(records, *source->Structure());
        stream = hostlink::StreamToAutomationStream(records, true);
        return stream.Data.empty() ? WritingFailed : 0;
    }

    bool DepictMolecule(const TBytes& stream, const TRef<IQorVardexMolecule>& molecule) override
    {
        auto* target = FindAutomationObject<TQorVardexMolecule>(molecule);
        const auto records = hostlink::AutomationStreamToStream(stream, true);
        auto depicted = target && records ? ReadScriptMolecule(*records, target->Page().Picture()) : nullptr;
        if (!depicted)
            return false;
        TEdMol* structure = target->Structure();
        target->Page().Rebuild([&](TPicture& picture) {
            if (!structure)
                return target->StandFor(*picture.AddObject(std::move(depicted)));
            structure->Clear();
            structure->Absorb(*depicted);
            structure->RecomputeLayout();
        });
        return true;
    }

    bool CloseDocUnsaved(const TRef<IQorVardexDocument>& document) override
    {
        const TDocumentRef* reference = DocumentOf(document);
        if (!reference || !reference->IsOpen())
            return false;
        Editor().CloseDocument(&reference->Document());
        return true;
    }

private:
    std::vector<gui::HWND> m_disabled;
};

} // namespace

TRef<IQorVardexQuillet> CreateScriptLink()
{
    return std::make_shared<TQorVardexQuillet>();
}

} // namespace qor::automation
