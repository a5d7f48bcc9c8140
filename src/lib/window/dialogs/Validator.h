#pragma once

#include "lib/core/BaseObject.h"

namespace qor::window {

/// Judges the text of an edit.
class TValidator : public core::TBaseObject
{
public:
    virtual bool IsValid(std::string_view text) = 0;
    /// Tells the user what is wrong.
    virtual void Error() = 0;
};

/// Whether the text is valid; when not, the user has been told.
inline bool ValidateWithReport(TValidator& validator, std::string_view text)
{
    const bool valid = validator.IsValid(text);
    if (!valid)
        validator.Error();
    return valid;
}

} // namespace qor::window
