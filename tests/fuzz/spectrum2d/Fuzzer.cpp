#include "fuzz/frame/Fuzzer.h"

#include "spectra/Samples.h"

namespace qor::fuzz {

namespace {

constexpr int SamplePoints = 4;

} // namespace

std::vector<std::string> Seeds()
{
    document::TPicture picture;
    return {spectra::StoredForm(spectra::AddSampleSpectrum(picture, SamplePoints))};
}

void Read(std::string_view bytes)
{
    document::TPicture picture;
    spectra::AddSampleSpectrum(picture, SamplePoints);
    if (const auto object = spectra::Loaded(bytes, picture))
        spectra::StoredForm(*object);
}

} // namespace qor::fuzz
