#pragma once

// The cursor resources of the tools that edit objects.
namespace qor::drawmode::EditCursor {

inline constexpr int Arrow = 0;
inline constexpr int Busy = 2001;
inline constexpr int Move = 2005;
inline constexpr int SizeFalling = 2006, SizeRising = 2007, SizeAcross = 2008, SizeUpright = 2009;
inline constexpr int TurnTopLeft = 2010, TurnBottomRight = 2011, TurnBottomLeft = 2012, TurnTopRight = 2013;
inline constexpr int TurnLeft = 2014, TurnTop = 2015, TurnRight = 2016, TurnBottom = 2017;
inline constexpr int Copy = 2018;
inline constexpr int Node = 2019, ControlPoint = 2020;
inline constexpr int UpdateFrom = 2036;
inline constexpr int Delete = 2038;

} // namespace qor::drawmode::EditCursor
