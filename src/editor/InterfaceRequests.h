#pragma once

// What passes between the editor's interface and the interfaces of its modes, beyond numbers.
//
//   a window            gui::TControl*
//   a file name, text   std::string*, and const char* where it is only read
//   ifcGetStatusLine    controls::TStatusLine**
//   ifcGetCanvasRect    TRect*
//   ifcGetMenu          std::unique_ptr<gui::TMenuItem>*
//   ifcGetFrameMenu     gui::TMenuItem**
//   ifcMergeMenu        gui::TMenuItem*
//   ifcSetAccelerators  gui::HACCEL; ifcGetAccelerators takes a gui::HACCEL*
//   ifcGetBaseHandler   document::TGrBaseHandler**

#include <string>

namespace qor::editor {

// Codes that only the interface of a mode receives.

/// A `gui::TMenuItem*`: the new menu bar, to which the mode adds its items.
inline constexpr int ifcAddMenuItems = 23;
/// A `const char*`: the old private folder.
inline constexpr int ifcPrivateFolderChanged = 28;
/// The position of the pop-up that is about to open.
inline constexpr int ifcMenuOpened = 73;

// From the picker of the template window to that window's interface. The second argument is a
// `std::unique_ptr<document::TTemplateObjectInfo>*`, from which the interface moves what it takes.

inline constexpr int ifcTemplatePicked = 59;
inline constexpr int ifcTemplateObjectPicked = 60;

/// The positions of the pop-ups in the editor's own menu, before a mode has added any.
namespace MenuPosition {
inline constexpr int File = 0, Edit = 1, Pages = 2, Templates = 3, Options = 4;
}

/// What the interface of a mode gets with `ifcSetUndoText` and `ifcSetRedoText`.
struct TUndoTexts
{
    std::string Button;
    std::string Menu;
};

/// The argument of `ifcAskNameSetting`: a text that is asked for, and proposed again the next time.
struct TNameRequest
{
    std::string Text;
    int KeyId = 0;     ///< the string that names its setting
    int CaptionId = 0; ///< 0 leaves the dialog its own caption
    int DialogParameter = 0;
};

} // namespace qor::editor
