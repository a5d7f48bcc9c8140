#pragma once

#include "exchange/ole/CDSHelper.h"
#include "viewer3d/model/MolHolder.h"

namespace qor::viewer3d {

class TRotavueWindow;

/// A model in another program's document, or on its way to the clipboard.
class TWin3DCDSHelper : public exchange::TCDSHelper
{
public:
    explicit TWin3DCDSHelper(TMolHolder holder);
    ~TWin3DCDSHelper() override;

    com::HRESULT LoadFromStream(core::TBaseStream& stream) override;
    com::HRESULT SaveToStream(core::TBaseStream& stream) override;
    com::HRESULT LoadFromFile(const std::string& fileName) override;
    com::HRESULT SaveToFile(const std::string&, bool) override { return com::E_FAIL; }
    std::optional<std::string> RenderFormat(unsigned format) override;
    std::string NativeFormatName() const override;
    std::string UserTypeName() const override { return NativeFormatName(); }
    void OnServerEvent(exchange::TServerEvent event, const exchange::THostNames& names) override;
    void Update() override;

    /// The view has finished with the object, and tells the container so.
    void Detach();

private:
    void Keep(TMolHolder holder);

    /// As the container has it. What the view changes comes here with `Update`.
    TMolHolder m_holder;
    /// While it edits the object.
    TRotavueWindow* m_view = nullptr;
};

std::shared_ptr<exchange::TOleCDServer> CreateServerObject(TMolHolder holder = {});

/// Describes the program to containers.
void RegisterServerKeys();
// Containers can create objects between these two calls.
void RegisterClassObject();
void RevokeClassObject();

} // namespace qor::viewer3d
