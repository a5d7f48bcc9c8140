#pragma once

#include "exchange/ole/EmbeddingClasses.h"

namespace qor::exchange {

struct TServerNames
{
    std::string_view FullName;
    std::string_view ShortName; ///< for menus; may be empty
    std::string_view NativeFormat;
};

/// Describes a program to containers as the server of a class, replacing what was there. Failures are ignored.
void RegisterServerKeys(const TEmbeddingClass& objectClass, const TServerNames& names, const std::string& programPath);

} // namespace qor::exchange
