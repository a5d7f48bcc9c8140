#pragma once

#include "chemobjects/editing/HitTests.h"
#include "document/editing/GrBaseHandler.h"

// The types that all of structure mode speaks in.
namespace qor::editor {

using chemobjects::TEdAtom;
using chemobjects::TEdBond;
using chemobjects::TEdMol;
using chemobjects::TEdObject;
using chemobjects::THit;
using chemobjects::THitKind;
using document::TGrBaseHandler;
using document::TObjectList;
using document::TPicture;
using graphics::TGraphObject;
using graphics::TGraphPort;

} // namespace qor::editor
