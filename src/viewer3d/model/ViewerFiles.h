#pragma once

// The viewer's documents (.k3d) and its settings files (.3ds). TMolHolder must be registered.

#include "viewer3d/model/MolHolder.h"

namespace qor::viewer3d {

inline constexpr const char* DocumentExtension = "k3d";
inline constexpr const char* SettingsExtension = "3ds";

bool IsDocument(std::string_view bytes);
/// Null when the bytes are no sound document.
std::unique_ptr<TMolHolder> ReadDocument(std::string_view bytes);
void WriteDocument(const TMolHolder& holder, core::TBaseStream& stream);

bool IsSettings(std::string_view bytes);
/// Changes only the groups that the file has, and not the size of the picture. False when it is damaged.
bool ApplySettings(TMolHolder& holder, std::string_view bytes);
void WriteSettings(const TMolHolder& holder, TSettingsGroups groups, core::TBaseStream& stream);

} // namespace qor::viewer3d
