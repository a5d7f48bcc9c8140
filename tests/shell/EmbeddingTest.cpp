#include "editor/InterfaceRequests.h"
#include "editor/undo/ActionList.h"
#include "exchange/ole/DrawOleObject.h"
#include "shell/RunningEditor.h"
#include "shell/editor/EditorCommands.h"
#include "support/SampleServer.h"

#include <gmock/gmock.h>

namespace qor::shell {
namespace {

using namespace exchange;
using namespace tests;
using Embedding = RunningEditor;

TEST_F(Embedding, AnObjectIsEditedByItsVerbAndTheEditCanBeUndone)
{
    const TNoteClassObject notes;
    MakeNoteServer()->SetClipboard();
    Handler().ActivateHandlerById(document::DrawModeCommand);
    Command(CM_PASTE_IN_PLACE);
    const auto openEditMenu = [] {
        Handler().SendModeCommand(editor::ifcMenuOpened, editor::MenuPosition::Edit);
        return MenuItem(CM_EDIT_OBJECT);
    };
    EXPECT_EQ(openEditMenu()->Caption, "Edit Note &Object");

    const auto& object = dynamic_cast<TDrawOleObject&>(*Handler().Picture->ObjectAt(0));
    Command(CM_EDIT_OBJECT);
    ASSERT_TRUE(object.IsOpen());
    TNoteHelper& note = NoteOf(notes.Newest);
    EXPECT_THAT(note.Events, testing::ElementsAre(seHostNames, seShowObject, seShown));

    // The document may have been saved while the object was open.
    Handler().Document->Modified = false;
    note.SetExtent({192, 48});
    EXPECT_TRUE(note.Edit("wider"));
    note.ObjectClosing();
    EXPECT_FALSE(object.IsOpen());
    EXPECT_TRUE(Handler().Document->Modified);
    EXPECT_EQ(object.Rect.Width(), 600);

    Command(CM_EDIT_UNDO);
    EXPECT_EQ(Handler().Picture->GetExtent().Width(), 300);

    for (const std::string number : {"0", "1", "2"})
        core::RegWriteStringAt(system::HKEY_CLASSES_ROOT, R"(Test.Note\protocol\StdFileEditing\verb\)" + number, {},
                               "Verb " + number);
    Command(CM_EDIT_SELECTALL);
    openEditMenu();
    EXPECT_EQ(MenuItem(CM_EDIT_OBJECT + 2)->Caption, "Verb 2");
    Handler().ActivateHandlerById(document::StructureModeCommand);
    EXPECT_FALSE(openEditMenu()->Enabled);
}

} // namespace
} // namespace qor::shell
