#pragma once

// The command ids of structure mode.
namespace qor::editor::MolCommand {

struct TRange
{
    constexpr TRange(int only) : First(only), Last(only) {}
    constexpr TRange(int first, int last) : First(first), Last(last) {}

    int First;
    int Last;

    constexpr bool Contains(int command) const { return command >= First && command <= Last; }
};

// Modes
inline constexpr int Delete = 550;
inline constexpr int IncrementCharge = 3020;
inline constexpr int DecrementCharge = 3021;
inline constexpr int BondHorizontal = 3030;
inline constexpr int BondVertical = 3031;
inline constexpr int FlipOnBond = 3034;
inline constexpr int Rotate3D = 3035;
inline constexpr int RotateResize = 3042;
inline constexpr int SelectMove = 3043;
inline constexpr int ChangePosition = 3047;
inline constexpr int EditLabel = 3048;
inline constexpr int ManualNumbering = 3090;
inline constexpr int DrawNormal = 3100;
inline constexpr int DrawUpStereo = 3101;
inline constexpr int DrawDownStereo = 3102;
inline constexpr int DrawCoordinating = 3103;
inline constexpr int DrawUndefined = 3104;
inline constexpr int DrawContinuous = 3110;
inline constexpr int DrawChains = 3111;
inline constexpr TRange BondTools{DrawNormal, DrawUndefined};
inline constexpr TRange DrawingTools{DrawNormal, DrawChains};
inline constexpr int InstantTemplate = 3120;
inline constexpr int PasteTemplate = 3121;
inline constexpr TRange QueryAtoms{3122, 3126};
inline constexpr TRange QueryBonds{3127, 3131};
inline constexpr TRange Queries{QueryAtoms.First, QueryBonds.Last};
inline constexpr int AtomProperties = 3132;
inline constexpr TRange AtomPropertyButtons{3133, 3142};
inline constexpr TRange RGroupLabels{3148, 3157};
inline constexpr int Radical = 3261;
inline constexpr int RadicalCation = 3262;
inline constexpr int RadicalAnion = 3263;
inline constexpr TRange Radicals{Radical, RadicalAnion};
inline constexpr int ReactionPlus = 3264;
inline constexpr TRange ReactionArrows{3265, 3276};
inline constexpr TRange ReactionObjects{ReactionPlus, ReactionArrows.Last};
/// Has a cursor and a tool, which the tool bar leaves out.
inline constexpr int ReactionSpare = 3277;
inline constexpr int UpdateFrom = 3302;

// One-shot commands
inline constexpr int FlipTopToBottom = 3032;
inline constexpr int FlipLeftToRight = 3033;
inline constexpr int Clean = 3044;
inline constexpr int CheckTautomers = 3045;
inline constexpr int Optimize3D = 3046;
inline constexpr int BoilingPoint = 3049;
inline constexpr int ShowAromaticity = 3050;
inline constexpr int HideAromaticity = 3051;
inline constexpr int RemoveHydrogens = 3053;
inline constexpr int ColorAtoms = 3054;
inline constexpr int ColorBonds = 3055;
inline constexpr int ExpandShorthand = 3056;
inline constexpr int Dictionary = 3063;
inline constexpr int BondsToFront = 3084;
inline constexpr int BondsToBack = 3085;
inline constexpr int AddMonomer = 3088;
inline constexpr int RemoveMonomer = 3089;
inline constexpr int AutoNumbering = 3143;
inline constexpr int ClearNumbering = 3144;
/// For programs that drive this one; `TMolHandler::RunCommand` takes it, but no menu sends it.
inline constexpr int CollectTautomers = 3147;
inline constexpr int SubstituentConstants = 3159;
inline constexpr int AllProperties = 3330;
inline constexpr int MolecularFormula = 3331;
inline constexpr int FormulaWeight = 3332;
inline constexpr int Composition = 3333;
inline constexpr TRange LibraryProperties{3312, AllProperties};
inline constexpr TRange Properties{LibraryProperties.First, Composition};

// Others
inline constexpr int AddOnManager = 1052;
inline constexpr int PeriodicTable = 3000;
inline constexpr int CarbonButton = 3002;
inline constexpr TRange AtomButtons{CarbonButton, 3013};
inline constexpr int LassoOn = 3040;
inline constexpr int LassoOff = 13040;
inline constexpr int ToggleDrawSelect = 3052;
inline constexpr int RadicalsTable = 3062;
inline constexpr int TemplateButton = 3064;
inline constexpr int CancelOperation = 3300;
inline constexpr int PropertyButton = 3301;
inline constexpr int PropertiesPanel = 3303;
inline constexpr int Paste = 20226;
inline constexpr int DeleteSelection = 20227;

} // namespace qor::editor::MolCommand
