#include "drawmode/interface/ObjectMenuItem.h"

#include "drawmode/DrawToolCommands.h"
#include "drawmode/res/ObjectVerbs.rh"
#include "exchange/ole/EmbeddingClasses.h"
#include "graphics/objects/GraphObject.h"
#include "lib/core/ResourceStrings.h"
#include "lib/window/menus/Menus.h"

namespace qor::drawmode {

using namespace gui;
using namespace window;
using core::LoadStringRes;
using ToolCommand::FirstObjectVerb, ToolCommand::LastObjectVerb;

void RebuildObjectItem(TMenuItem& editMenu, const graphics::TGraphObject* object)
{
    editMenu.Remove(editMenu.Count() - 1);
    if (!object) {
        MenuAppendItem(&editMenu, MF_STRING | MF_GRAYED, FirstObjectVerb, LoadStringRes(IDS_EDIT_OBJECT));
        return;
    }

    const std::string progId = object->GetObjectTypeName();
    const std::optional<std::string> userName = exchange::ReadClassesRootValue(progId);
    const std::string caption = (userName ? *userName + ' ' : "") + LoadStringRes(IDS_OBJECT);
    const std::vector<std::string> verbs = exchange::ReadOle1Verbs(progId);
    if (verbs.size() <= 1) {
        MenuAppendItem(&editMenu, MF_STRING, FirstObjectVerb, LoadStringRes(IDS_EDIT_VERB) + ' ' + caption);
        return;
    }
    std::unique_ptr<TQorMenuItem> submenu = MenuCreatePopup();
    for (int command = FirstObjectVerb; const std::string& verb : verbs)
        if (command <= LastObjectVerb)
            MenuAppendItem(submenu.get(), MF_STRING, command++, verb);
    MenuAppendItem(&editMenu, MF_POPUP, std::move(submenu), caption);
}

} // namespace qor::drawmode
