#pragma once

#include "platform/com/Variant.h"

namespace qor::automation {

/// Offers the program to clients from the moment that its message loop runs.
void StartServer();

com::TRef<com::IUnknown> CreateApplicationObject();

/// Tells the clients of every application object.
void FireFileEditingFinished(bool dataChanged, int page);

} // namespace qor::automation
