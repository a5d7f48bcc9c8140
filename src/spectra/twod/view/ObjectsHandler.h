#pragma once

#include "graphics/objects/FontStyle.h"
#include "graphics/objects/PaintStyles.h"
#include "spectra/twod/model/Annotations.h"
#include "spectra/twod/model/Assignments.h"
#include "spectra/twod/view/Labels.h"

namespace qor::spectra {

class TD2EnvParams;

struct TD2LabelOptions
{
    /// Without it there are no markers either.
    bool ShowLabels = false;
    bool ShowAssignments = false;
    bool ShowAnnotations = false;
    TPeakLabelFormat Format;
};

/// Everything that is drawn over the raster.
class TD2GraphObjectsHandler
{
public:
    explicit TD2GraphObjectsHandler(int resolution);

    /// Only stored.
    bool OwnsData = true;
    /// The part of the spectrum that the raster shows; its sides may be reversed.
    TRRect DataRect;
    std::optional<TD2RealPeaksList> Peaks;
    /// Only stored.
    std::optional<TD2RealPeaksList> SecondPeaks;
    std::optional<TD2AssignList> Assignments;
    std::optional<TD2Annotations> Annotations;
    TD2AllLabels Labels;

    void ReadFrom(core::TBaseStream& stream);
    void WriteTo(core::TBaseStream& stream) const;

    void SetOptions(const TD2LabelOptions& options);
    /// Takes the font and the pen of the labels.
    void ApplyPreferences(const TD2EnvParams& preferences);

    /// Places the labels, unless they are already placed for this rectangle and these settings.
    void Layout(const TRect& raster);
    /// Leaves the port with the pen and the font of the marked areas.
    void Draw(graphics::TGraphPort& port) const;

private:
    std::vector<TD2Label> VisibleLabels(const TRect& raster) const;
    std::string LabelText(int peak) const;

    graphics::TFontStyle m_labelFont;
    graphics::TPenStyle m_labelPen{graphics::DefaultPenInfo};
    graphics::TPenStyle m_secondPen{graphics::DefaultPenInfo};
    graphics::TPenStyle m_areaPen{graphics::DefaultPenInfo};
    TD2LabelOptions m_options;
    std::optional<TRect> m_laidOutFor;
};

} // namespace qor::spectra
