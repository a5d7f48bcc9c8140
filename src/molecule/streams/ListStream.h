#pragma once

#include "lib/core/Stream.h"

#include <functional>

// Plain lists travel in the stream form of a collection.
namespace qor::molecule {

/// `delta` is the first limit and the growth step that the form records.
void WriteList(core::TBaseStream& stream, int count, int delta, const std::function<void(int index)>& storeItem);
/// Calls `loadItem` for each item. Throws `EFail` when the list cannot be read to its end.
void ReadList(core::TBaseStream& stream, const std::function<void()>& loadItem);

/// The same for a sorted collection without duplicates.
void WriteSortedList(core::TBaseStream& stream, int count, int delta, const std::function<void(int index)>& storeItem);
void ReadSortedList(core::TBaseStream& stream, const std::function<void()>& loadItem);

/// Throws `EFail` when the stream is in error or what was read from it is not `valid`.
void CheckRead(const core::TBaseStream& stream, bool valid = true);

} // namespace qor::molecule
