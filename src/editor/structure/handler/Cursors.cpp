// Which cursor resource a `TMolHandler` shows.

#include "chemobjects/model/Plane.h"
#include "editor/structure/handler/MolHandler.h"
#include "graphics/geometry/Angles.h"
#include "graphics/geometry/Points.h"

namespace qor::editor {

namespace {

enum TCursor
{
    Arrow = 0,
    Move = 2005,
    Copy = 2018,
    Eraser = 2038,
    ActionCentre = 3005,
    ChangeAttachment = 3009,
    RotateIdle = 3020,
    ChangePositionIdle = 3021,
    FirstQuery = 3022,
    BringBondOver = 3032,
    Plus = 3040,
    StraightArrow = 3041,
    CurvedArrow = 3042
};

constexpr std::pair<MolCommand::TRange, int> FixedCursors[] = {
    {MolCommand::Delete, Eraser},
    {MolCommand::IncrementCharge, 3010},
    {MolCommand::DecrementCharge, 3011},
    {MolCommand::BondHorizontal, 3007},
    {MolCommand::BondVertical, 3006},
    {MolCommand::FlipOnBond, 3008},
    {MolCommand::Rotate3D, 3017},
    {MolCommand::EditLabel, 3019},
    {MolCommand::ManualNumbering, 3034},
    {MolCommand::DrawNormal, 3000},
    {MolCommand::DrawUpStereo, 3002},
    {MolCommand::DrawDownStereo, 3003},
    {MolCommand::DrawCoordinating, 3004},
    {MolCommand::DrawUndefined, 3018},
    {MolCommand::DrawContinuous, 3001},
    {MolCommand::DrawChains, 3016},
    {{MolCommand::InstantTemplate, MolCommand::PasteTemplate}, 3015},
    {MolCommand::AtomProperties, 3033},
    {MolCommand::AtomPropertyButtons, 3035},
    {MolCommand::RGroupLabels, 3036},
    {MolCommand::Radical, 3037},
    {MolCommand::RadicalCation, 3038},
    {MolCommand::RadicalAnion, 3039},
    {MolCommand::ReactionSpare, 3043},
    {MolCommand::UpdateFrom, 2036},
};

/// For the handles from the top left to the right; the opposite ones repeat them.
constexpr std::array ResizeCursors{2006, 2009, 2007, 2008};
/// For the mouse to the right of the centre, and then clockwise.
constexpr std::array RotationCursors{2016, 2011, 2017, 2012, 2014, 2010, 2015, 2013};

int RotationCursor(TPoint centre, TPoint mouse)
{
    constexpr int Sectors = RotationCursors.size();
    const TRPoint arm = graphics::PointToRealPoint(mouse) - graphics::PointToRealPoint(centre);
    const auto sector = std::lround(chemobjects::AngleOf(arm) / (2 * graphics::Pi / Sectors));
    return RotationCursors[(sector + Sectors) % Sectors];
}

} // namespace

int TMolHandler::CursorId()
{
    if (CursorOverride != NoCursorOverride)
        return CursorOverride;
    if (!Mode)
        return Arrow;

    if (CurrentCommand == MolCommand::SelectMove)
        return MoveModeCursor();
    if (CurrentCommand == MolCommand::RotateResize)
        return RotateModeCursor();
    if (MolCommand::ReactionObjects.Contains(CurrentCommand))
        return PlaceObjectCursor();
    if (MolCommand::Queries.Contains(CurrentCommand))
        return FirstQuery + CurrentCommand - MolCommand::Queries.First;
    if (CurrentCommand == MolCommand::ChangePosition) {
        const TModeCursorState state = Mode->CursorState();
        return state.ShiftOnAtom ? ChangeAttachment : state.ShiftOnBond ? BringBondOver : ChangePositionIdle;
    }
    for (const auto& [commands, cursor] : FixedCursors)
        if (commands.Contains(CurrentCommand))
            return cursor;
    return Arrow;
}

int TMolHandler::MoveModeCursor() const
{
    if (!OverSelection)
        return Arrow;
    return Mode->CursorState().Copying ? Copy : Move;
}

int TMolHandler::RotateModeCursor() const
{
    const TModeCursorState state = Mode->CursorState();
    if (state.CentreHot)
        return ActionCentre;
    if (state.Handle > 0)
        return ResizeCursors[(state.Handle - 1) % ResizeCursors.size()];
    return OverSelection ? RotationCursor(state.Centre, Mode->CurrentPoint) : RotateIdle;
}

int TMolHandler::PlaceObjectCursor() const
{
    constexpr int LastStraightArrow = 3268;
    if (Mode->CursorState().OverObject)
        return Eraser;
    if (CurrentCommand == MolCommand::ReactionPlus)
        return Plus;
    return CurrentCommand > LastStraightArrow ? CurvedArrow : StraightArrow;
}

} // namespace qor::editor
