#pragma once

#include "exchange/filters/BaseMolFilter.h"

namespace qor::exchange {

/// MDL molfiles. An export writes all chosen structures as one.
class TMolFilter : public TBaseMolFilter
{
public:
    TMolFilter(document::TGrBaseHandler& handler, TStructureReceiver& structureHandler);

    TImportKind ImportKind() const override { return TImportKind::IntoPage; }
    void ImportIntoPage(const std::string& fileName) override;
    std::unique_ptr<chemobjects::TEdMol> ReadStructure(const std::string& fileName,
                                                       document::TPicture& picture) override;

    TExportKind ExportKind() override { return TExportKind::Page; }
    bool Export(const std::string& fileName) override;
};

} // namespace qor::exchange
