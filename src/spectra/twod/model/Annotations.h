#pragma once

#include "spectra/twod/model/Peaks.h"

namespace qor::spectra {

struct TD2Number2Annotation
{
    /// The position of a peak or an area in its list.
    int Number = 0;
    std::string Text;

    int Key() const { return Number; }
    void ReadFrom(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
};

struct TD2Annotation2Numbers
{
    std::string Text;
    TD2SortedIntegerColl Numbers;

    std::string Key() const { return Text; }
    void ReadFrom(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
};

using TD2Number2AnnotationsList = TD2SortedTable<TD2Number2Annotation>;
using TD2Annotation2NumbersList = TD2SortedTable<TD2Annotation2Numbers>;

/// The marked areas, and the notes on them and on the peaks. The two indexes are only stored.
struct TD2Annotations
{
    TD2Number2AnnotationsList PeakTexts;
    TD2Annotation2NumbersList PeakTextIndex;
    TD2Area Areas;
    TD2Number2AnnotationsList AreaTexts;
    TD2Annotation2NumbersList AreaTextIndex;

    void ReadFrom(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;
    /// Empty for a peak without a note.
    std::string FindPeakText(int peak) const;
};

} // namespace qor::spectra
