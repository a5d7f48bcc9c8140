#pragma once

// What handlers ask of an editor's `TGraphInterface`, with the arguments of each code.
namespace qor::document {

inline constexpr int ifcPing = 0;
inline constexpr int ifcArrangeChild = 1;  ///< window
inline constexpr int ifcShowWindow = 2;    ///< window
inline constexpr int ifcHideWindow = 3;    ///< window
inline constexpr int ifcCloseWindow = 4;   ///< window
inline constexpr int ifcCheckCommand = 5;  ///< command, checked
inline constexpr int ifcEnableCommand = 6; ///< command, enabled
inline constexpr int ifcUpdateDocumentView = 7;
inline constexpr int ifcUpdateTitle = 8;
inline constexpr int ifcSetMenuId = 9;        ///< mode id
inline constexpr int ifcShowRuler = 10;       ///< on
inline constexpr int ifcShowPaletteLine = 11; ///< on
inline constexpr int ifcSetRulerOrigin = 12;  ///< packed point
inline constexpr int ifcResetRulers = 13;
inline constexpr int ifcRelayout = 14;
inline constexpr int ifcAddModeButton = 15;     ///< command, caption (const char*)
inline constexpr int ifcSelectModeButton = 16;  ///< command
inline constexpr int ifcPeekCanvasMessage = 17; ///< message id
inline constexpr int ifcGetStatusLine = 18;     ///< out pointer
inline constexpr int ifcInvalidateCanvas = 19;  ///< -, update now
inline constexpr int ifcInvalidateRulers = 20;  ///< flag
inline constexpr int ifcGetCanvasRect = 21;     ///< out rectangle
inline constexpr int ifcGetMenu = 22;           ///< out menu
inline constexpr int ifcEnableMenuCommand = 24; ///< command, enabled
inline constexpr int ifcSetCommandHelp = 25;    ///< -, resource id
inline constexpr int ifcAddCommandHelp = 26;    ///< -, resource id
inline constexpr int ifcAddHelpRange = 27;      ///< packed first and last command, topic
inline constexpr int ifcZoom = 30;              ///< value, kind
inline constexpr int ifcUpdateZoomControl = 31;
inline constexpr int ifcObjectRequest = 32; ///< what, argument
inline constexpr int ifcHideOpenPanels = 35;
inline constexpr int ifcShowOpenPanels = 36;
inline constexpr int ifcPreferences = 39;
inline constexpr int ifcSetAccelerators = 41; ///< accelerator table
inline constexpr int ifcChooseOpenFile = 44;  ///< file name
inline constexpr int ifcChooseSaveFile = 45;  ///< file name
inline constexpr int ifcUpdateFileName = 47;
inline constexpr int ifcUpdatePageSelector = 48;
inline constexpr int ifcUpdateDocumentsMenu = 49;
inline constexpr int ifcSetUndoText = 50;     ///< action name
inline constexpr int ifcSetRedoText = 51;     ///< action name
inline constexpr int ifcGetFrameMenu = 52;    ///< out menu
inline constexpr int ifcGetAccelerators = 53; ///< out table
inline constexpr int ifcOpenTemplateWindow = 55;
inline constexpr int ifcGetBaseHandler = 58; ///< out handler
inline constexpr int ifcTemplateOrganizer = 64;
inline constexpr int ifcSaveUserTemplate = 67;
inline constexpr int ifcRenamePage = 70;
inline constexpr int ifcPageColor = 71;
inline constexpr int ifcUpdateModifiedMark = 74;
inline constexpr int ifcUpdateFileMenu = 75;
inline constexpr int ifcRunMessageLoop = 76;
inline constexpr int ifcGetPrivateFolder = 78;    ///< out text
inline constexpr int ifcMergeMenu = 79;           ///< menu
inline constexpr int ifcFlushCanvasMessages = 81; ///< message id
/// This and the next two codes are passed on to the interface of every local handler.
inline constexpr int ifcBroadcast = 82;
inline constexpr int ifcAddRecentFile = 85;  ///< file name
inline constexpr int ifcTakeRecentFile = 86; ///< index, out file name
inline constexpr int ifcRefreshAll = 91;
inline constexpr int ifcAskNameSetting = 92; ///< request
inline constexpr int ifcIsAvailable = 93;    ///< command
inline constexpr int ifcScriptRunning = 94;  ///< on
inline constexpr int ifcRunScript = 95;      ///< -, program and command line
inline constexpr int ifcHasScriptLanguage = 96;
inline constexpr int ifcGetScriptPrograms = 97; ///< out list
inline constexpr int ifcScriptOrganizer = 98;
inline constexpr int ifcGetScriptProgramName = 99; ///< command, out file name
inline constexpr int ifcRunScriptDialog = 101;
inline constexpr int ifcIsScriptRunning = 102;

} // namespace qor::document
