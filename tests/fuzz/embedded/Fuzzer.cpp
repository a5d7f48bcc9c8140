#include "fuzz/frame/Fuzzer.h"

#include "exchange/ole/OleContainer.h"
#include "lib/core/MemStream.h"
#include "support/SampleServer.h"

namespace qor::fuzz {

using namespace exchange;

std::vector<std::string> Seeds()
{
    com::TStorageTree storage = MakeObjectStorage("Test.Note", "text");
    WritePresentation(storage, *PresentationFromPlaceable(*tests::TNoteHelper().RenderFormat(gui::CF_METAFILEPICT)));
    const std::string documentForm = "size" + WriteOle1Stream(storage);

    TOleContainer container;
    container.Load(documentForm);
    core::TMemStream containerForm;
    container.SaveContainerForm(containerForm);
    return {documentForm, containerForm.Bytes(), MakeObjectDescriptor({}, "Note")};
}

void Read(std::string_view bytes)
{
    TOleContainer container;
    container.Load(std::string(bytes));
    container.ProgId();
    const gui::HDC recorder = gui::CreateMetaFile();
    container.Draw(recorder, {0, 0, 300, 300});
    const gui::TOwned recording{gui::CloseMetaFile(recorder)};
    UserTypeOfDescriptor(bytes);
}

} // namespace qor::fuzz
