#include "fuzz/frame/Fuzzer.h"

#include "spectra/Samples.h"

namespace qor::fuzz {

namespace {

constexpr int SampleNodes = 5;

/// Gives the picture the styles that the seeds refer to.
std::vector<std::string> AddSamples(document::TPicture& picture)
{
    return {spectra::StoredForm(spectra::AddSampleProtonSpectrum(picture, SampleNodes)),
            spectra::StoredForm(spectra::AddSampleCarbonSpectrum(picture))};
}

} // namespace

std::vector<std::string> Seeds()
{
    document::TPicture picture;
    return AddSamples(picture);
}

void Read(std::string_view bytes)
{
    document::TPicture picture;
    AddSamples(picture);
    if (const auto object = spectra::Loaded(bytes, picture))
        spectra::StoredForm(*object);
}

} // namespace qor::fuzz
