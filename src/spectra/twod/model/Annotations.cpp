#include "spectra/twod/model/Annotations.h"

namespace qor::spectra {

using core::TBaseStream;

void TD2Number2Annotation::ReadFrom(TBaseStream& stream)
{
    SkipSectionHeader(stream);
    Number = stream.ReadInt16();
    Text = stream.ReadPChar();
}

void TD2Number2Annotation::WriteTo(TBaseStream& stream) const
{
    WriteEmptySection(stream);
    stream.WriteInt16(Number);
    stream.WritePChar(Text);
}

void TD2Annotation2Numbers::ReadFrom(TBaseStream& stream)
{
    SkipSection(stream);
    Text = stream.ReadPChar();
    Numbers.ReadItems(stream);
}

void TD2Annotation2Numbers::WriteTo(TBaseStream& stream) const
{
    WriteEmptySection(stream);
    stream.WritePChar(Text);
    Numbers.WriteTo(stream);
}

void TD2Annotations::ReadFrom(TBaseStream& stream)
{
    SkipSection(stream);
    PeakTexts.ReadItems(stream);
    PeakTextIndex.ReadItems(stream);
    Areas.ReadItems(stream);
    AreaTexts.ReadItems(stream);
    AreaTextIndex.ReadItems(stream);
}

void TD2Annotations::WriteTo(TBaseStream& stream) const
{
    WriteEmptySection(stream);
    PeakTexts.WriteTo(stream);
    PeakTextIndex.WriteTo(stream);
    Areas.WriteTo(stream);
    AreaTexts.WriteTo(stream);
    AreaTextIndex.WriteTo(stream);
}

std::string TD2Annotations::FindPeakText(int peak) const
{
    const TD2Number2Annotation* note = PeakTexts.Find(peak);
    return note ? note->Text : std::string();
}

} // namespace qor::spectra
