#include "shell/editor/OleRegistration.h"

#include "exchange/ole/ServerKeys.h"

namespace qor::shell {

void RegisterOleServer(const std::string& programPath)
{
    exchange::RegisterServerKeys(exchange::VardexClass,
                                 {.FullName = "Qor/Vardex", .ShortName = "Vardex", .NativeFormat = "Qor/Vardex"},
                                 programPath);
}

} // namespace qor::shell
