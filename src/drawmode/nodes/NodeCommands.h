#pragma once

// The commands of the node tool's control line. It also takes those that align and delete objects.
namespace qor::drawmode::NodeCommand {

inline constexpr int AddNodes = 792;
inline constexpr int ConvertToLine = 794;
inline constexpr int ConvertToCurve = 795;
inline constexpr int Smooth = 796, SmoothOff = 10796;
inline constexpr int Symmetric = 798, SymmetricOff = 10798;
inline constexpr int Connect = 799;
inline constexpr int Disconnect = 800;

} // namespace qor::drawmode::NodeCommand
