#pragma once

#include <cstdint>

namespace qor::editor {

namespace DrawCommand {
inline constexpr int Select = 768;
inline constexpr int EditNodes = 770;
inline constexpr int SendToBack = 780;
inline constexpr int BringToFront = 781;
inline constexpr int AlignLeft = 782;
inline constexpr int AlignTop = 783;
inline constexpr int AlignRight = 784;
inline constexpr int AlignBottom = 785;
inline constexpr int FlipTopToBottom = 786;
inline constexpr int FlipLeftToRight = 787;
inline constexpr int Group = 788;
inline constexpr int CentreHorizontally = 789;
inline constexpr int CentreVertically = 790;
inline constexpr int Rotate90 = 791;
inline constexpr int ConvertToPolyline = 801;
inline constexpr int ConnectLines = 802;
inline constexpr int Ungroup = 10788;
inline constexpr int UpdateStylePanel = 12356;
inline constexpr int FitHorizontally = 12403;
inline constexpr int FitVertically = 12404;
inline constexpr int Text = 12405;
inline constexpr int Paste = 20226;
inline constexpr int Delete = 20227;
} // namespace DrawCommand

/// To the editor's interface, before objects change places. First argument: `TObjectList*`.
inline constexpr int ifcObjectsToBack = 83, ifcObjectsToFront = 84;

// To the interface of drawing mode.
inline constexpr int ifcDrawModeActivated = 7;
inline constexpr int ifcDrawModeDeactivated = 8;
inline constexpr int ifcShowNodeControls = 1001;
inline constexpr int ifcShowObjectControls = 1002;
inline constexpr int ifcShowTextControls = 1012;
inline constexpr int ifcDrawToolChanging = 1023;

/// What an undo step is called: its caption is string 13000 plus the code.
enum class TDrawAction : std::uint8_t
{
    Reorder = 0,
    Draw = 1,
    Move = 2,
    Rotate = 3,
    Stretch = 4,
    Group = 5,
    Ungroup = 6,
    Align = 7,
    Flip = 8,
    Rotate90 = 9,
    ConvertToPolyline = 10,
    ConnectLines = 11,
    EditNodes = 12,
    ChangeStyle = 13,
    Duplicate = 14,
    Delete = 15,
    ConnectVertices = 16,
    DisconnectVertices = 17,
    ConvertToCurve = 18,
    ConvertToLine = 19,
    DeleteNodes = 22,
    AddNodes = 23,
    CreateText = 24,
    DeleteCharacters = 25,
    Typing = 26,
    DeleteTextSelection = 27,
    FormatText = 28,
    Paste = 29,
    FitHorizontally = 30,
    FitVertically = 31,
    DeleteEmptyText = 32,
    Import = 33
};

/// What an undo step has to keep.
enum class TDrawRecordKind : std::uint8_t
{
    Selection = 0,
    Picture = 1,
    Create = 3,
    Delete = 6,
    ModifyText = 7,
    Duplicate = 9,
    Move = 10,
    Group = 11,
    Ungroup = 12,
    Paste = 13
};

} // namespace qor::editor
