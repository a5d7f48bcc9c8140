#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

namespace qor::core {

class TBaseObject;
class TBaseStream;

/// Root of the suite's exceptions; never thrown itself.
class EQorException : public std::runtime_error
{
public:
    using std::runtime_error::runtime_error;
};

/// An object that cannot be created, or a failed binding or operation.
class EFail : public EQorException
{
public:
    using EQorException::EQorException;

    /// "<class>: fail creating object"; `object` may be null.
    static EFail CreateForObject(const TBaseObject* object);
};

/// A collection error; `code` is one of `CollError`.
class EColl : public EQorException
{
public:
    EColl(const TBaseObject* collection, int data, int code);
};

/// A stream error; `code` is one of `StreamError`.
class EBaseStream : public EQorException
{
public:
    EBaseStream(const TBaseStream* stream, int data, int code);
};

/// A call of an operation that the class should have overridden.
class EAbstract : public EQorException
{
public:
    EAbstract(const TBaseObject* object, std::string_view operation);
};

/// A text that does not fit the caller's buffer.
class EPCharError : public std::runtime_error
{
public:
    using std::runtime_error::runtime_error;
};

/// A real number outside the range that an operation can give.
class EInvalidOp : public std::runtime_error
{
public:
    using std::runtime_error::runtime_error;
};

/// A text that is not the number it has to be.
class EConvertError : public std::runtime_error
{
public:
    using std::runtime_error::runtime_error;
};

/// Ends the current operation; the application shows no message for it.
class EAbort : public std::runtime_error
{
public:
    EAbort() : std::runtime_error("Operation aborted") {}
};

/// Throws `EAbstract` for an unknown class and operation.
[[noreturn]] void RaiseAbstractError();

} // namespace qor::core
