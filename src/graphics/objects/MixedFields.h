#pragma once

namespace qor::graphics {

/// A field on which two records disagree becomes the mixed marker.
template <typename Field>
void MergeField(Field& target, Field other, Field mixed)
{
    if (target != other)
        target = mixed;
}

/// A field that holds the mixed marker leaves the target as it is.
template <typename Field>
void ApplyField(Field& target, Field source, Field mixed)
{
    if (source != mixed)
        target = source;
}

} // namespace qor::graphics
