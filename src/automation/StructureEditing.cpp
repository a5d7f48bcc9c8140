#include "automation/StructureEditing.h"

#include "automation/Application.h"
#include "automation/AutoObject.h"
#include "automation/Places.h"
#include "chemobjects/chemistry/MolFiles.h"
#include "chemobjects/model/EdMol.h"
#include "hostlink/Manager.h"
#include "lib/core/FileStream.h"
#include "platform/gui/CommonDialogs.h"
#include "platform/system/FileSystem.h"
#include "shell/editor/ExtEditHandler.h"
#include "shell/startup/VdEditWindow.h"
#include "shell/startup/VdMainWindow.h"

namespace qor::automation {

using shell::TEditJobKind;

namespace {

/// A file that does not exist yet gets a new document.
bool ShowDocument(const std::string& fileName, int page)
{
    if (!Editor().CanAddDocument())
        return false;
    if (!system::FileExists(fileName))
        Editor().NewDocument(false);
    else if (!Editor().OpenDocument(fileName))
        return false;
    Editor().GoToPage(page);
    return true;
}

bool ReadFirstStructure(const std::string& fileName, TPicture& picture)
{
    if (!system::FileExists(fileName))
        return true;
    core::TBufStream file{fileName, core::TFileMode::Read};
    return picture.AddObject(chemobjects::ReadMolFileToEdMol(file, &picture)) != nullptr;
}

class TQorVardexSE : public TAutoObjectSimple, public IQorVardexSE
{
public:
    bool EditFile(const TNativeText& fileName, QorVardexFileType type, int pageNo, bool readOnly,
                  std::uint32_t wndToHide) override
    {
        shell::TVdBaseEditWindow& window = MainWindow().GetEditorToolWindow();
        if (window.InEditJob()) {
            gui::MessageBox(gui::HWND{wndToHide}, "Editor is currently locked by another process",
                            hostlink::QorManager()->GetFullTitle(), gui::MB_ICONEXCLAMATION);
            return false;
        }
        const TEditJobKind kind = type == qft_MDL_MOL   ? TEditJobKind::MolFile
                                  : type == qft_MDL_SDF ? TEditJobKind::SDFile
                                                        : TEditJobKind::Document;
        const std::string path = system::GetFullPathName(fileName);
        TPicture structures;
        return (kind == TEditJobKind::Document ? ShowDocument(path, pageNo) : ReadFirstStructure(path, structures)) &&
               window.StartEditJob({path, kind, readOnly, gui::HWND{wndToHide}, FireFileEditingFinished}, &structures);
    }
};

} // namespace

TRef<IQorVardexSE> CreateStructureEditor()
{
    return std::make_shared<TQorVardexSE>();
}

} // namespace qor::automation
