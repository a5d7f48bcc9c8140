#pragma once

#include "platform/com/Variant.h"

namespace qor::core {
class TBaseObject;
class TMemStream;
} // namespace qor::core

namespace qor::hostlink {

/// An argument or result of a program's numbered function. The only object that can travel is a TMemStream.
using TTypedValue = std::variant<int, bool, char, char16_t, double, std::string, std::u16string, com::TVariant,
                                 com::TRef<com::IUnknown>, std::shared_ptr<core::TBaseObject>>;
using TTypedValues = std::vector<TTypedValue>;

// The conversions throw EConvertError.

/// Bytes without the signature of an automation stream stay a variant.
TTypedValue VariantToValue(const com::TVariant& variant);
com::TVariant ValueToVariant(const TTypedValue& value);

/// None for an empty variant, the elements of an array, else the one value.
TTypedValues VariantToValues(const com::TVariant& variant);
/// The integer 1 for none, an array for several.
com::TVariant ValuesToVariant(const TTypedValues& values);

/// Empty for a stream that is empty or in error.
com::TBytes StreamToAutomationStream(const core::TMemStream& stream, bool withSignature);
/// Null when the signature is asked for and missing, or when nothing follows it.
std::unique_ptr<core::TMemStream> AutomationStreamToStream(const com::TBytes& bytes, bool checkSignature);

} // namespace qor::hostlink
