#pragma once

// What the structure-mode handler and its tools ask of their interface, besides the editor-wide codes.
namespace qor::editor {

/// The first argument of the codes for tool bars.
enum class TMolToolBar
{
    Main = 1,
    Atoms = 2,
    Templates = 4
};

inline constexpr int micActivate = 7;
inline constexpr int micDeactivate = 8;
inline constexpr int micReleaseTools = 1001;   ///< tool bar
inline constexpr int micElementChosen = 1002;  ///< tool bar, element index; sets `CommandArgument`
inline constexpr int micElementButton = 1003;  ///< tool bar, command; sets `CommandArgument`
inline constexpr int micTemplateChosen = 1004; ///< tool bar, radical index
inline constexpr int micTemplateFromToolBar = 1005;
inline constexpr int micLongOperationStart = 1009;
inline constexpr int micLongOperationEnd = 1010;
inline constexpr int micLongOperationStopping = 1011;
inline constexpr int micProgressText = 1012; ///< text (const char*)
inline constexpr int micUpdateFormulaLine = 1013;
/// Also the way to have the formula line refreshed whether or not the formula has changed.
inline constexpr int micPropertyKindChanged = 1014;
inline constexpr int micOpenPanel = 1015;
inline constexpr int micPanelButton = 1018;     ///< button id, pressed
inline constexpr int micPanelUpdateFrom = 1019; ///< object (TGraphObject*)
inline constexpr int micPanelCommand = 1020;    ///< value
inline constexpr int micSelectionChanged = 1021;
inline constexpr int micUpdateCommandStates = 1023;
/// To the editor's interface, not the mode's: background work starts (1) or ends (0).
inline constexpr int micBackgroundWork = 1029;
inline constexpr int micShowQueryButtons = 1031; ///< on
inline constexpr int micRestoreTemplate = 1032;
inline constexpr int micAtomPropertiesFromAtom = 1033; ///< atom (TEdAtom*)
inline constexpr int micAtomPropertiesAtom = 1034;     ///< command, out atom (TEdAtom**)
inline constexpr int micHasAtomProperties = 1035;
inline constexpr int micClearAtomProperties = 1036;
inline constexpr int micCalculatorLibrary = 1037; ///< command, out binding
inline constexpr int micCommandAvailable = 1038;  ///< command
/// The properties panel stores a style that was changed, after asking the user.
inline constexpr int micStoreChangedStyle = 1039;
/// Whether the user has asked to stop the long operation.
inline constexpr int micCancelRequested = 1040;

} // namespace qor::editor
