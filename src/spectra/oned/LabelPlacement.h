#pragma once

#include <vector>

namespace qor::spectra {

struct TGraphLabel;

/// Places labels of one direction in the order given. Each pushes those before it aside, or with `beside` up, down or
/// to the other side of their anchors. A label that finds no room stays unplaced.
void PlaceHeightList(const std::vector<TGraphLabel*>& labels, bool beside);

} // namespace qor::spectra
