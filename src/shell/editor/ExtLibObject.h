#pragma once

#include "bindings/Calculators.h"

#include <memory>

namespace qor::shell {

/// Holds an optional calculator library, which is loaded when it is first needed.
class TExtLibObject
{
public:
    /// For the boiling-point or the substituent-constants command. Throws `EFail` when its library is not installed.
    explicit TExtLibObject(int command);

    /// Null when the library cannot be used; `reportErrors` then tells the user why.
    bindings::TLibraryBinding* Load(bool reportErrors);

    bindings::TLibraryButton Button;

private:
    /// Answers the library's complaint, if it has one.
    std::string CreateBinding();

    int m_command;
    std::unique_ptr<bindings::TLibraryBinding> m_binding;
};

} // namespace qor::shell
