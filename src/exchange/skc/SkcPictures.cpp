#include "exchange/skc/SkcPictures.h"

#include "chemobjects/model/EdMol.h"
#include "chemobjects/model/Structures.h"
#include "exchange/filters/StructureExport.h"
#include "exchange/skc/SkcRecords.h"
#include "exchange/skc/SkcWriter.h"
#include "graphics/geometry/Numbers.h"
#include "graphics/units/Units.h"
#include "lib/window/messages/MessageBoxes.h"
#include "lib/window/printing/QorPrinter.h"
#include "platform/system/CodePages.h"

#include <algorithm>

namespace qor::exchange {

using namespace chemobjects;
using namespace graphics;
using namespace window;
using document::TPicture;

namespace {

TRPoint PrinterMargin()
{
    const TRect margins = SharedPrinter().GetMargins();
    const auto units = [](int tenths) { return MillimetresToDevice(LogicalResolution, IntToReal(tenths) / 10); };
    return {units(margins.Left), units(margins.Top)};
}

} // namespace

std::unique_ptr<TPicture> ReadSkcPicture(core::TBaseStream& stream, const std::string& fileName, bool showErrors)
{
    TMDLProcessor processor;
    auto picture = processor.Read(stream);
    if (!picture) {
        if (showErrors)
            LoadFileErrorBox(fileName);
        return nullptr;
    }
    if (processor.Version > SkcVersion)
        WarningMessageBox({}, "Import Warning",
                          "File %s was made with a version of ISIS later than 2.0 - features may be missing",
                          system::FromUtf8(fileName));
    const TRPoint margin = PrinterMargin();
    picture->MoveAll(margin.X, margin.Y);
    return picture;
}

bool WriteSkcPicture(core::TBaseStream& stream, const TPicture& picture, const std::string& fileName, bool showErrors,
                     bool shift)
{
    TPicture copy(nullptr, picture);
    if (const TRPoint margin = shift ? PrinterMargin() : TRPoint(); margin != TRPoint())
        copy.MoveAll(-margin.X, -margin.Y);
    WriteSkcRecords(stream, copy);
    if (!stream.IsOk() && showErrors)
        SaveFileErrorBox(fileName);
    return stream.IsOk();
}

bool CheckSkcExport(const TPicture* picture, bool showMessages)
{
    if (!picture || picture->IsEmpty()) {
        if (picture && showMessages)
            ShowCannotExport("First draw anything");
        return false;
    }
    if (!showMessages)
        return true;
    const std::vector<TEdMol*> structures = AllStructuresOf(*picture);
    if (std::ranges::any_of(structures, [](const TEdMol* structure) { return HasBendPoints(*structure); }))
        WarningMessageBox({}, "Export Warning",
                          "\"Bent\" bonds are not supported in ISIS/Sketch-format - structures containing these bonds "
                          "will be omitted");
    return ConfirmLostCoordinatingBonds(*picture, "ISIS/Sketch-", "SKC");
}

} // namespace qor::exchange
