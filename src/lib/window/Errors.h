#pragma once

#include "lib/core/Exceptions.h"

namespace qor::window {

/// A window object was given a parent or owner that it cannot have.
class EOWLError : public core::EFail
{
public:
    using EFail::EFail;
};

/// The window that an object was to take over is missing or taken.
class ECreationError : public core::EQorException
{
public:
    using EQorException::EQorException;
};

/// A dialog lacks an item, or its template names an unknown class.
class ECreateDialog : public core::EFail
{
public:
    using EFail::EFail;
};

class EInvalidMainWindow : public core::EQorException
{
public:
    using EQorException::EQorException;
};

} // namespace qor::window
