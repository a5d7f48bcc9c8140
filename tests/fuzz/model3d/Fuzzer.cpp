#include "fuzz/frame/Fuzzer.h"

#include "lib/core/MemStream.h"
#include "viewer3d/Models.h"
#include "viewer3d/model/ViewerFiles.h"

namespace qor::fuzz {

using namespace viewer3d;

std::vector<std::string> Seeds()
{
    TMolHolder::Register();
    const TMolHolder model = test::Model("C C O", "1-2=3", {}, TDisplayStyle::BallsAndSticks);
    core::TMemStream document, settings;
    WriteDocument(model, document);
    WriteSettings(model, {}, settings);
    return {document.Bytes(), settings.Bytes()};
}

void Read(std::string_view bytes)
{
    if (const auto model = ReadDocument(bytes)) {
        model->Resize({100, 100});
        model->Render();
    }
    TMolHolder model;
    ApplySettings(model, bytes);
}

} // namespace qor::fuzz
