#pragma once

#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>
#include <variant>
#include <vector>

namespace qor::com {

class IUnknown;

/// A counted reference to an object of this or another process.
template <class Interface>
using TRef = std::shared_ptr<Interface>;

using HRESULT = std::uint32_t;

inline constexpr HRESULT E_NOTIMPL = 0x80004001, E_NOINTERFACE = 0x80004002, E_FAIL = 0x80004005,
                         E_UNEXPECTED = 0x8000FFFF, E_INVALIDARG = 0x80070057, RPC_E_DISCONNECTED = 0x80010108,
                         DISP_E_MEMBERNOTFOUND = 0x80020003, DISP_E_TYPEMISMATCH = 0x80020005,
                         CO_E_SERVER_EXEC_FAILURE = 0x80080005;

/// A failed call. Any other exception of a served method reaches its caller as one with E_UNEXPECTED.
class EOleError : public std::runtime_error
{
public:
    EOleError(HRESULT code, const std::string& text) : runtime_error(text), Code(code) {}

    HRESULT Code = E_FAIL;
};

/// The content of a stream.
struct TBytes
{
    std::string Data;
};

/// Paths and command lines, which are UTF-8 already. A plain std::string in an interface is Windows-1252.
struct TNativeText : std::string
{
    TNativeText() = default;
    TNativeText(std::string text) : std::string(std::move(text)) {}
    TNativeText(const char* text) : std::string(text) {}
};

struct TVariant;
using TVariantArray = std::vector<TVariant>;

struct TRecord
{
    TVariantArray Fields;
};

/// Any value that a call can carry. Its text is UTF-8. An empty one reaches another process as an empty array.
struct TVariant : std::variant<std::monostate, bool, std::int32_t, std::uint32_t, std::int64_t, double, std::string,
                               TBytes, TRef<IUnknown>, TVariantArray, TRecord>
{
    using variant::variant;

    bool IsEmpty() const { return index() == 0; }

    template <typename T>
    const T* GetIf() const
    {
        return std::get_if<T>(this);
    }

    template <typename T>
    const T& As() const
    {
        if (const T* value = GetIf<T>())
            return *value;
        throw EOleError(DISP_E_TYPEMISMATCH, "Type mismatch");
    }
};

} // namespace qor::com
