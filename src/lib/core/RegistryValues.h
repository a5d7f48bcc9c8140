#pragma once

// Typed access to the registry below any key; an empty subkey is that key itself. Nothing throws: a missing key,
// a missing value and a wrong type all give false and leave the result variable alone. Writing creates the key.

#include "platform/system/Points.h"
#include "platform/system/Registry.h"

#include <functional>

namespace qor::core {

class TBaseStream;

using TRegValueVisitor = std::function<void(const std::string& name)>;
using TRegValueTest = std::function<bool(const std::string& name)>;

bool RegReadStringAt(const system::TRegistryKey& root, std::string_view subkey, std::string_view name,
                     std::string& text);
/// Cuts the text to fit `size` bytes with its terminator.
bool RegReadStringBuf(const system::TRegistryKey& root, std::string_view subkey, std::string_view name, int size,
                      char* buffer);
bool RegWriteStringAt(const system::TRegistryKey& root, std::string_view subkey, std::string_view name,
                      std::string_view text);

/// Takes a text, or up to four bytes in the order that their type names.
bool RegReadIntAt(const system::TRegistryKey& root, std::string_view subkey, std::string_view name, int& value);
int RegReadIntDefAt(const system::TRegistryKey& root, std::string_view subkey, std::string_view name, int defaultValue);
bool RegWriteIntAt(const system::TRegistryKey& root, std::string_view subkey, std::string_view name, int value);

bool RegReadRealAt(const system::TRegistryKey& root, std::string_view subkey, std::string_view name, double& value);
/// As text with up to four decimals.
bool RegWriteRealAt(const system::TRegistryKey& root, std::string_view subkey, std::string_view name, double value);

/// Takes True, Yes, Y, 1 and False, No, N, 0 in any case, or the numbers 1, -1 and 0.
bool RegReadBoolAt(const system::TRegistryKey& root, std::string_view subkey, std::string_view name, bool& value);
bool RegReadBoolDefAt(const system::TRegistryKey& root, std::string_view subkey, std::string_view name,
                      bool defaultValue);
bool RegWriteBoolAt(const system::TRegistryKey& root, std::string_view subkey, std::string_view name, bool value);

bool RegReadPointAt(const system::TRegistryKey& root, std::string_view subkey, std::string_view name, TPoint& point);
bool RegWritePointAt(const system::TRegistryKey& root, std::string_view subkey, std::string_view name, TPoint point);

/// Writes the bytes of a binary value, a number or a text that is not empty at the position of the stream.
bool RegReadToStreamAt(const system::TRegistryKey& root, std::string_view subkey, std::string_view name, int& count,
                       TBaseStream& stream);
/// Replaces the value, and any parts of it, by the next `count` bytes of the stream.
bool RegWriteFromStreamAt(const system::TRegistryKey& root, std::string_view subkey, std::string_view name,
                          TBaseStream& stream, int count);

/// True also for a value that is stored in parts under a header.
bool RegValueExistsAt(const system::TRegistryKey& root, std::string_view subkey, std::string_view name);
bool RegKeyExistsAt(const system::TRegistryKey& root, std::string_view subkey);
bool RegKeyInfoAt(const system::TRegistryKey& root, std::string_view subkey, int& subkeyCount, int& valueCount);
/// True when the key cannot be created or written.
bool RegIsKeyReadOnly(const system::TRegistryKey& root, std::string_view subkey);
/// The callbacks get the names as they were at the start, so they may delete values.
bool RegForEachValueAt(const system::TRegistryKey& root, std::string_view subkey, const TRegValueVisitor& visit);
/// The first name that passes; empty when none does.
std::string RegFindValueAt(const system::TRegistryKey& root, std::string_view subkey, const TRegValueTest& test);

/// Deletes a value with all its parts; true when there was nothing to delete. Needs a subkey.
bool RegDeleteValueAt(const system::TRegistryKey& root, std::string_view subkey, std::string_view name);
bool RegDeleteAllValues(const system::TRegistryKey& root, std::string_view subkey);
/// Deletes a key that has no subkeys and, unless forced, no values.
bool RegDeleteKeyIfEmpty(const system::TRegistryKey& root, std::string_view subkey, bool force = false);
bool RegDeleteKeyTree(const system::TRegistryKey& root, std::string_view subkey);

/// Both leave the invalid key in `key` when they fail. Opening needs a subkey.
bool RegCreateKeyAt(const system::TRegistryKey& root, std::string_view subkey, system::TRegistryKey& key);
bool RegOpenKeyAt(const system::TRegistryKey& root, std::string_view subkey, system::TRegistryAccess access,
                  system::TRegistryKey& key);
void RegCloseKeySafe(system::TRegistryKey& key);

// A long value may be stored in parts: "Name_1", "Name_2" and so on, or those listed in a header "Name_hdr".
// The suite writes none, but finds and deletes them.

/// `index` counts from 0.
std::string RegPartName(std::string_view name, int index);
bool RegHasValue(const system::TRegistryKey& key, std::string_view name);
bool RegHasValueOrHeader(const system::TRegistryKey& key, std::string_view name);
bool RegDeleteValueParts(const system::TRegistryKey& key, std::string_view name);

} // namespace qor::core
