#pragma once

#include "platform/com/Unknown.h"

namespace qor::shell {

/// Gives containers the objects through which they have drawings edited.
class TVardexClassFactory
{
public:
    /// Each object is one drawing of one container. Throws `EOleError` while there is no editor.
    static com::TRef<com::IUnknown> CreateInstance();
};

/// While another copy of the program runs, that one goes on serving. Throws `EOleError` without a bus.
void RegisterEmbeddingClassObject();
/// Does nothing the second time.
void RevokeEmbeddingClassObject();

} // namespace qor::shell
