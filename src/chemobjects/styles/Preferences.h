#pragma once

#include "chemobjects/styles/AtomStyle.h"
#include "chemobjects/styles/BondStyle.h"
#include "graphics/objects/ArrowStyle.h"
#include "molecule/Elements.h"

// What new structures are made with, and how they are edited. Lengths are logical units.
namespace qor::chemobjects {

inline constexpr int StandardBondLength = 105;

struct TMolPref
{
    bool FixedBondAngle = true;
    bool FixedBondLength = true;
    int BondLength = StandardBondLength;
    bool ProportionalResize = true;
    bool WireframeRotation = false;
    bool SelectGraphics = true;
    bool HideActionCentre = false;
    bool TemplateShadow = true;
    bool ShowHiddenAtoms = true;
    bool SwitchTo3DRotation = true;
    bool AddHydrogens = true;
    int AnimateDelay = 1000; ///< Milliseconds.
    bool CrossingsEnabled = true;
    int CrossingWhiteSpace = 5;
    bool CrossingsFromZ = true;
    bool KeepStereoOnClean = true;
    bool KeepStereoOnFlips = true;
    graphics::COLORREF NumberingColor = 0xFF0000;

    // These three last for one run.
    bool RemoveLoneAtoms = true;
    bool QueriesForUser = false;   ///< Set when running without the host, and by the web-service link.
    bool QueriesForMaster = false; ///< Set by a program that drives this one.

    bool QueryFeaturesEnabled() const { return QueriesForUser || QueriesForMaster; }

    /// Values that are missing or out of range stay as they are.
    void Load();
    void Save() const;

    friend bool operator==(const TMolPref&, const TMolPref&) = default;
};

struct TReactPref
{
    graphics::TGrArrowInfo Arrow{.BodyWidth = 3, .HeadWidth = 6, .HeadHeight = 2};
    graphics::TGrPenInfo Pen{DefaultBondPenWidth};
    graphics::TGrFontInfo PlusFont{28};
    int ArrowLength = 142;

    void Load();
    void Save() const;

    friend bool operator==(const TReactPref&, const TReactPref&) = default;
};

struct TBondLength
{
    int Length = StandardBondLength;
    bool AutoSize = true; ///< Labels and line widths follow the length.

    friend constexpr bool operator==(TBondLength, TBondLength) = default;
};

extern TMolPref MolPref;
extern TReactPref ReactPref;
extern TAtomStyle CurrentAtomStyle;
extern TBondStyle CurrentBondStyle;
extern TBondLength CurrentBondLength;
/// What the drawing tools make atoms of; never null.
extern const molecule::TElement* CurrentElement;

/// Reads both records and takes `CurrentBondLength` from them.
void LoadStructurePreferences();
void SaveStructurePreferences();

/// The length of a new bond at an atom of the given scale, which counts only with proportional resizing.
float DefaultBondLength(float scale = 1);

} // namespace qor::chemobjects
