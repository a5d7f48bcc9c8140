#pragma once

// The enumerations and records that clients of the automation server see. Lengths are logical units, 300 to the inch.

#include <string>
#include <tuple>

namespace qor::automation {

enum QorAutoResult
{
    qar_Ok,
    qar_Failed,
    qar_IOError,
    qar_NotSupported,
    qar_BadArgument,
    qar_Cancelled
};

enum QorGraphObjectType : int
{
    qgot_Undefined,
    qgot_Molecule,
    qgot_Line,
    qgot_Polyline,
    qgot_Rect,
    qgot_RoundRect,
    qgot_Ellipse,
    qgot_Arc,
    qgot_Polygon,
    qgot_Text,
    qgot_Brackets,
    qgot_Callout,
    qgot_Group,
    qgot_Table,
    qgot_Spectrum,
    qgot_NMRSpectrum,
    qgot_2DNMRSpectrum,
    qgot_OleObject
};

/// "Thin" and "From" bonds start at the atom that comes first in the structure, "Thick" and "To" bonds end there.
enum QorVardexBondType : int
{
    qbt_Null,
    qbt_Single,
    qbt_Double,
    qbt_Triple,
    qbt_UpThin,
    qbt_UpThick,
    qbt_UpPlain,
    qbt_DownThin,
    qbt_DownThick,
    qbt_DownPlain,
    qbt_DownDash,
    qbt_CoordinatingFrom,
    qbt_CoordinatingTo,
    qbt_Undefined
};

enum QorVardexMode : int
{
    qvm_Structure,
    qvm_Draw
};

enum QorVardexFileType : int
{
    qft_Undefined,
    qft_Vardex_VX2,
    qft_MDL_MOL,
    qft_MDL_SDF,
    qft_ISIS_SKC,
    qft_REACCS_RXN,
    qft_ChemDraw_CHM,
    qft_ChemDraw_CDX,
    qft_Vardex1_MST,
    qft_Vardex1_RPT,
    qft_BMP,
    qft_WMF,
    qft_PCX,
    qft_TIFF,
    qft_GIF
};

enum class QorPageOrientation
{
    Portrait,
    Landscape
};

struct QorObjectIdentity
{
    int Process = 0;
    int Object = 0; ///< Never used twice in a process.

    auto Fields() { return std::tie(Process, Object); }
    bool operator==(const QorObjectIdentity&) const = default;
};

struct QorSize
{
    double Width = 0;
    double Height = 0;

    auto Fields() { return std::tie(Width, Height); }
};

struct QorRect
{
    double Left = 0;
    double Top = 0;
    double Right = 0;
    double Bottom = 0;

    auto Fields() { return std::tie(Left, Top, Right, Bottom); }
};

struct QorPoint3D
{
    double X = 0;
    double Y = 0;
    double Z = 0;

    auto Fields() { return std::tie(X, Y, Z); }
};

struct QorPen
{
    int Width = 0;
    int Style = 0; ///< 0 none, 1 solid, 2 to 5 dashed and dotted.
    int Color = 0; ///< 0xBBGGRR

    auto Fields() { return std::tie(Width, Style, Color); }
};

struct QorBrush
{
    int Style = 0;  ///< 0 none, 1 solid, 2 to 7 hatched, 8 to 15 a gradient.
    int Amount = 0; ///< Of a gradient: -128 to 128.
    int Color = 0;

    auto Fields() { return std::tie(Style, Amount, Color); }
};

struct QorFont
{
    std::string Name;
    int Size = 0;  ///< Points.
    int Style = 0; ///< 1 bold, 2 italic, 4 underline, 8 strikeout, 16 superscript, 32 subscript.
    int Color = 0;

    auto Fields() { return std::tie(Name, Size, Style, Color); }
};

} // namespace qor::automation
