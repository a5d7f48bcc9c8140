#include "hostlink/TypedValues.h"

#include "lib/core/Exceptions.h"
#include "lib/core/MemStream.h"
#include "platform/system/CodePages.h"

namespace qor::hostlink {

using namespace com;
using core::TMemStream;

namespace {

constexpr std::string_view StreamSignature = "\x46\x5E\xAD\x4C";

struct TToValue
{
    TTypedValue operator()(bool value) const { return value; }
    TTypedValue operator()(std::int32_t value) const { return value; }
    TTypedValue operator()(double value) const { return value; }
    TTypedValue operator()(const std::string& text) const { return system::FromUtf8(text); }
    TTypedValue operator()(const TRef<IUnknown>& object) const { return object; }
    TTypedValue operator()(const auto&) const { throw core::EConvertError("Unsupported type"); }

    TTypedValue operator()(const TBytes& bytes) const
    {
        if (std::shared_ptr<core::TBaseObject> stream = AutomationStreamToStream(bytes, true))
            return stream;
        return TVariant(bytes);
    }
};

struct TToVariant
{
    TVariant operator()(char character) const { return system::ToUtf8({&character, 1}); }
    TVariant operator()(char16_t character) const { return system::Utf16ToUtf8({&character, 1}); }
    TVariant operator()(const std::string& text) const { return system::ToUtf8(text); }
    TVariant operator()(const std::u16string& text) const { return system::Utf16ToUtf8(text); }
    TVariant operator()(const auto& value) const { return value; }

    TVariant operator()(const std::shared_ptr<core::TBaseObject>& object) const
    {
        const auto* stream = dynamic_cast<const TMemStream*>(object.get());
        if (!stream)
            throw core::EConvertError("Objects are not allowed except TMemStream");
        return StreamToAutomationStream(*stream, true);
    }
};

} // namespace

TTypedValue VariantToValue(const TVariant& variant)
{
    return std::visit(TToValue(), static_cast<const TVariant::variant&>(variant));
}

TVariant ValueToVariant(const TTypedValue& value)
{
    return std::visit(TToVariant(), value);
}

TTypedValues VariantToValues(const TVariant& variant)
{
    TTypedValues values;
    if (const auto* elements = variant.GetIf<TVariantArray>())
        for (const TVariant& element : *elements)
            values.push_back(VariantToValue(element));
    else if (!variant.IsEmpty())
        values.push_back(VariantToValue(variant));
    return values;
}

TVariant ValuesToVariant(const TTypedValues& values)
{
    if (values.size() <= 1)
        return values.empty() ? TVariant(1) : ValueToVariant(values.front());
    TVariantArray elements;
    for (const TTypedValue& value : values)
        elements.push_back(ValueToVariant(value));
    return elements;
}

TBytes StreamToAutomationStream(const TMemStream& stream, bool withSignature)
{
    if (!stream.IsOk() || stream.Bytes().empty())
        return {};
    return {std::string(withSignature ? StreamSignature : "") + stream.Bytes()};
}

std::unique_ptr<TMemStream> AutomationStreamToStream(const TBytes& bytes, bool checkSignature)
{
    const std::string_view signature = checkSignature ? StreamSignature : "";
    if (!bytes.Data.starts_with(signature) || bytes.Data.size() == signature.size())
        return nullptr;
    return std::make_unique<TMemStream>(bytes.Data.substr(signature.size()));
}

} // namespace qor::hostlink
