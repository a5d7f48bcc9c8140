#pragma once

#include "editor/drawing/DrawCommands.h"

namespace qor::drawmode {

/// The commands of drawing mode beyond those of `editor::DrawCommand`.
namespace ToolCommand {
/// A tool button that springs back up sends its command plus this.
inline constexpr int Released = 10000;

inline constexpr int DeleteTool = 550;
inline constexpr int FirstObjectVerb = 571, LastObjectVerb = 576;
inline constexpr int SetDefaultStyle = 592;
inline constexpr int RestoreDefaultStyle = 593;
inline constexpr int Rotate = 769;
inline constexpr int Line = 771;
inline constexpr int Polyline = 772;
inline constexpr int Curve = 773;
inline constexpr int Arc = 774;
inline constexpr int Rectangle = 775;
inline constexpr int RoundedRectangle = 776;
inline constexpr int Polygon = 777;
inline constexpr int Ellipse = 778;
inline constexpr int DrawArrow = 779;
inline constexpr int PenPanel = 12352;
inline constexpr int FillPanel = 12353;
inline constexpr int ArrowPanel = 12355;
inline constexpr int FontPanel = 12358;
inline constexpr int ParagraphPanel = 12359;
inline constexpr int Brackets = 12368;
inline constexpr int Braces = 12369;
inline constexpr int Parentheses = 12370;
inline constexpr int RoundedCallout = 12371;
inline constexpr int SquareCallout = 12372;
inline constexpr int OpenCallout = 12373;
inline constexpr int Links = 12374;
inline constexpr int SpatialLink = 12375;
inline constexpr int PageOptions = 12376;
inline constexpr int ShowLinks = 12377;
inline constexpr int Bitmap = 12379;
inline constexpr int TextBox = 12384;
inline constexpr int Bold = 12385;
inline constexpr int Italic = 12386;
inline constexpr int Underline = 12387;
inline constexpr int Strikeout = 12388;
inline constexpr int Superscript = 12389;
inline constexpr int Subscript = 12390;
inline constexpr int AlignTextLeft = 12391;
inline constexpr int CentreText = 12392;
inline constexpr int AlignTextRight = 12393;
inline constexpr int JustifyText = 12400;
inline constexpr int ArtisticText = 12402;
inline constexpr int PlaceTemplate = 12406;
inline constexpr int UpdateFrom = 12416;
inline constexpr int SaveCurrentStyle = 12417;
inline constexpr int OrganizerPanel = 12418;
} // namespace ToolCommand

enum class TPanelKind : std::uint8_t
{
    Pen = 10,
    Fill,
    Arrow,
    Font,
    Paragraph,
    Objects,
    Organizer
};

// Codes of the drawing interface, with their two arguments.

/// From a panel, each with its `TPanelKind`.
inline constexpr int ifcPanelClosed = 33, ifcStorePanelStyle = 34, ifcApplyPanelStyle = 37, ifcUpdateFrom = 38;

inline constexpr int ifcTogglePenPanel = 1003;
inline constexpr int ifcToggleFillPanel = 1004;
inline constexpr int ifcToggleArrowPanel = 1005;
inline constexpr int ifcToggleObjectsPanel = 1007;
inline constexpr int ifcCancelUpdateFrom = 1009;
inline constexpr int ifcUpdateFromObject = 1010; ///< -, `TGraphObject*` or null
inline constexpr int ifcOpenPanel = 1011;        ///< `TPanelKind`
inline constexpr int ifcApplyFontFace = 1013;    ///< -, `const char*`
inline constexpr int ifcApplyFontSize = 1014;    ///< -, half points
inline constexpr int ifcShowFontFace = 1015;     ///< -, `const char*`
inline constexpr int ifcShowFontSize = 1016;     ///< -, half points
inline constexpr int ifcEnableFontCombos = 1018; ///< -, on
inline constexpr int ifcToggleFontPanel = 1019;
inline constexpr int ifcToggleParagraphPanel = 1020;
inline constexpr int ifcMergeDefaultStyle = 1021; ///< -, `const TStyleRecord*`
inline constexpr int ifcUseTextAccelerators = 1022;
inline constexpr int ifcUseNormalAccelerators = editor::ifcDrawToolChanging;
inline constexpr int ifcFillObjectsPanel = 1024;
inline constexpr int ifcRebuildObjectItem = 1025;
inline constexpr int ifcHasNoStyles = 1027;      ///< content mask
inline constexpr int ifcGetStyleNames = 1029;    ///< content mask, out `std::vector<std::string>`
inline constexpr int ifcSaveDefaultStyle = 1030; ///< content mask
inline constexpr int ifcLoadStyle = 1031;        ///< `TPanelKind`, `const char*`
inline constexpr int ifcToggleOrganizerPanel = 1032;
inline constexpr int ifcApplyNamedStyle = 1033; ///< -, `const char*`
inline constexpr int ifcStylesChanged = 1034;
inline constexpr int ifcSaveStyleGroup = 1035; ///< -, `const TDrStyleGroup*`

} // namespace qor::drawmode
