#pragma once

#include "chemobjects/model/EdMol.h"

namespace qor::chemobjects {

enum class THitKind
{
    Nothing,
    AtomsThenBonds,
    Atoms,
    Bonds
};

/// At most one of the two is set.
struct THit
{
    TEdAtom* Atom = nullptr;
    TEdBond* Bond = nullptr;

    explicit operator bool() const { return Atom || Bond; }
};

/// Says which atoms and bonds may be hit; all, when it is empty.
using THitFilter = std::function<bool(const TEdObject&)>;

THit StructureHitTest(const TEdMol& structure, TPoint point, THitKind kind, int tolerance,
                      const THitFilter& filter = {});
/// The first structure of the picture that is hit wins.
THit PictureHitTest(const document::TPicture& picture, TPoint point, THitKind kind, int tolerance,
                    const THitFilter& filter = {});
/// Passes over bend points.
TEdAtom* PictureHitTestNonLabelAtom(const document::TPicture& picture, TPoint point);
/// Passes over bend points and label texts.
TEdAtom* PictureHitTestRealAtom(const document::TPicture& picture, TPoint point);

} // namespace qor::chemobjects
