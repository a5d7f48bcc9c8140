#include "shell/startup/VardexClassFactory.h"

#include "exchange/ole/OleCDServer.h"
#include "exchange/ole/VardexCDSHelper.h"

namespace qor::shell {

using namespace exchange;

com::TRef<com::IUnknown> TVardexClassFactory::CreateInstance()
{
    if (auto server = CreateEmbeddingServer())
        return server;
    throw com::EOleError(com::E_UNEXPECTED, "The editor is not running");
}

void RegisterEmbeddingClassObject()
{
    RegisterEmbeddingClass(VardexClass.Id, TVardexClassFactory::CreateInstance);
}

void RevokeEmbeddingClassObject()
{
    RevokeEmbeddingClass(VardexClass.Id);
}

} // namespace qor::shell
