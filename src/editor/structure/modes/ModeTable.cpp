#include "editor/structure/modes/ModeTable.h"

#include "editor/structure/modes/clicking/AtomClickModes.h"
#include "editor/structure/modes/clicking/ChangePlaceHandler.h"
#include "editor/structure/modes/clicking/QueryHandler.h"
#include "editor/structure/modes/clicking/ReactionModes.h"
#include "editor/structure/modes/clicking/UpdateFromHandler.h"
#include "editor/structure/modes/drawing/BondDrawing.h"
#include "editor/structure/modes/drawing/DrawChainHandler.h"
#include "editor/structure/modes/picking/DeleteAndFlip.h"
#include "editor/structure/modes/picking/MoveHandler.h"
#include "editor/structure/modes/picking/RotSizeHandler.h"
#include "editor/structure/modes/picking/Rotate3DHandler.h"
#include "editor/structure/modes/templates/ChooseTemplateHandler.h"
#include "editor/structure/modes/templates/DrawTemplateHandler.h"
#include "editor/structure/modes/templates/MolTemplateHandler.h"

namespace qor::editor {

void AddModes(TToolTable& table)
{
    using namespace MolCommand;

    table.AddMode<TDrawNormHandler>(BondTools);
    table.AddMode<TDrawContHandler>(DrawContinuous);
    table.AddMode<TDrawChainHandler>(DrawChains);

    table.AddMode<TMoveHandler>(SelectMove);
    table.AddMode<TRotSizeHandler>(RotateResize);
    table.AddMode<T3DRotateHandler>(Rotate3D);
    table.AddMode<TDeleteHandler>(Delete);
    table.AddMode<TFlipHandler>({BondHorizontal, BondVertical});
    table.AddMode<TFlipHandler>(FlipOnBond);

    table.AddMode<TChooseTemplateHandler>(InstantTemplate);
    table.AddMode<TDrawTemplateHandler>(PasteTemplate);
    table.TemplatePicker = [](TGrBaseHandler& editor) { return std::make_unique<TMolTemplateHandler>(editor); };

    table.AddMode<TSetChargeHandler>({IncrementCharge, DecrementCharge});
    table.AddMode<TPointRadicalHandler>(Radicals);
    table.AddMode<TRadLabelHandler>(RGroupLabels);
    table.AddMode<TAtomPropsHandler>(AtomProperties);
    table.AddMode<TAtomPropsBtnHandler>(AtomPropertyButtons);
    table.AddMode<TManualNumHandler>(ManualNumbering);
    table.AddMode<TEditLabelHandler>(EditLabel);
    table.AddMode<TChangePlaceHandler>(ChangePosition);
    table.AddMode<TUpdateFromHandler>(UpdateFrom);
    table.AddMode<TQueryHandler>(Queries);
    table.AddMode<TPlaceGraphObjHandler>(ReactionObjects);
}

} // namespace qor::editor
