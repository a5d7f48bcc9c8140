#include "fuzz/frame/Fuzzer.h"

#include "exchange/builders/TableObjects.h"
#include "spectra/Samples.h"

namespace qor::fuzz {

namespace {

constexpr std::string_view SampleText = "No.\tShift\r\n1\t7.26\r\n2\t~b1.56\r\n";
constexpr TRect Page{0, 0, 2000, 3000};

} // namespace

std::vector<std::string> Seeds()
{
    document::TPicture picture;
    return {std::string(SampleText), spectra::StoredForm(*exchange::CreateTableObject(&picture, SampleText, Page))};
}

/// The bytes are taken both as pasted text and as a stored table.
void Read(std::string_view bytes)
{
    document::TPicture picture;
    const auto ownerOfStyles = exchange::CreateTableObject(&picture, SampleText, Page);
    exchange::CreateTableObject(&picture, bytes, Page);
    if (const auto object = spectra::Loaded(bytes, picture)) {
        object->Revalidate();
        spectra::StoredForm(*object);
    }
}

} // namespace qor::fuzz
