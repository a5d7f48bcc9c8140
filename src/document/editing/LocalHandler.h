#pragma once

#include "document/editing/GraphInterface.h"
#include "document/model/ObjectList.h"

namespace qor::document {

class TGrBaseHandler;
class TPicture;
class TTemplateObjectInfo;

/// The command ids of the editor's two local handlers.
inline constexpr int DrawModeCommand = 767;
inline constexpr int StructureModeCommand = 3015;

/// Base of structure mode and drawing mode, and of each of their tools. Points are logical units, and `keys` holds
/// the MK_ flags of the mouse message.
class TLocalHandler : public core::TBaseObject
{
public:
    // Bits for `SetCommandState`.
    static constexpr int CommandChecked = 0x01;
    static constexpr int CommandDisabled = 0x02;

    explicit TLocalHandler(TGrBaseHandler& editHandler, int commandId = 0, std::string statusText = {});
    TLocalHandler(const TLocalHandler&) = delete;
    TLocalHandler& operator=(const TLocalHandler&) = delete;

    /// The command that makes a registered handler the active one.
    int CommandId;
    /// The caption of its mode button.
    std::string StatusText;
    /// May be null.
    std::unique_ptr<TGraphInterface> Interface;

    TGrBaseHandler& EditHandler() const { return m_editHandler; }
    /// To the handler's own interface; false without one.
    bool SendInterfaceCommand(int code, TInterfaceArg first = {}, TInterfaceArg second = {}) const;

    virtual void MouseMove(TPoint /*point*/, int /*keys*/) {}
    virtual void LeftButtonDown(TPoint /*point*/, int /*keys*/) {}
    virtual void LeftButtonUp(TPoint /*point*/, int /*keys*/) {}
    virtual void DoubleClick(TPoint /*point*/, int /*keys*/) {}
    virtual void RightButtonDown(TPoint /*point*/, int /*keys*/) {}
    /// For handlers to send each other; no message of the canvas ends here.
    virtual void ExtraMouseEvent(TPoint /*point*/, int /*keys*/) {}
    virtual void MouseLeave() {}
    virtual void KeyDown(int /*key*/, std::uint32_t /*keyData*/) {}
    virtual void KeyUp(int /*key*/, std::uint32_t /*keyData*/) {}
    virtual void KeyChar(int /*character*/, std::uint32_t /*keyData*/) {}

    // Marks go on the edit handler's mark port, in pixels; feedback is in logical units. Both are drawn in XOR.
    virtual void DrawMarks() {}
    virtual void EraseMarks() {}
    virtual void DrawFeedback(TGraphPort& /*port*/) {}
    virtual void EraseFeedback(TGraphPort& /*port*/) {}
    /// A cursor resource of the program; 0 for the arrow.
    virtual int CursorId() { return 0; }

    virtual void Activate() {}
    virtual void Deactivate() {}
    virtual void PictureChanging() {}
    virtual void PictureChanged() {}
    /// False keeps the editor from closing.
    virtual bool PrepareToLeave() { return true; }
    /// Sets `Interface`. The edit handler calls it when it registers a handler that has none.
    virtual void CreateInterface() {}
    virtual bool HandleCommand(int /*command*/) { return false; }
    virtual void SetCommandState(int /*command*/, int /*flags*/) {}

    virtual bool GetSelectionBounds(TRect& /*bounds*/) { return false; }
    /// The base answers the bounds of the picture when it has objects.
    virtual bool GetContentsRect(TRect& bounds);
    virtual bool IsSelectionEmpty() { return true; }
    virtual void CopySelection(TPicture& /*target*/) {}
    /// True when the handler has taken copies of the objects, to place them itself.
    virtual bool PasteFrom(TPicture& /*source*/) { return false; }
    virtual void SelectNone() {}
    /// Selects by indexes of the picture.
    virtual void SelectRange(int /*first*/, int /*count*/) {}
    virtual void DeleteSelected() {}
    /// Gives up whatever is in progress.
    virtual void EnterSelectMode() {}
    /// Appends the selected objects.
    virtual void HandOverSelection(TObjectList& /*objects*/) {}
    virtual void TakeOverSelection(const TObjectList& /*objects*/) {}

    /// The record is about to be undone or redone.
    virtual void ExternalNotice(core::TBaseObject* /*record*/) {}
    virtual void IdleUpdate() {}
    virtual bool HasPendingIdleWork() { return false; }
    virtual void BeforePaint() {}
    virtual void AfterPaint() {}
    /// The command of the tool in use.
    virtual int CurrentCommandId() { return 0; }

    /// A handler with which the template window picks for this one; null when it takes no templates.
    virtual std::unique_ptr<TLocalHandler> CreateTemplatePicker(TGrBaseHandler& /*templateHandler*/) { return nullptr; }
    virtual void PlaceTemplate(std::unique_ptr<TTemplateObjectInfo> info);

private:
    TGrBaseHandler& m_editHandler;
};

} // namespace qor::document
