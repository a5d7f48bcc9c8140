#pragma once

#include "exchange/filters/BaseMolFilter.h"

// The formats of other programs that draw structures.

namespace qor::exchange {

/// Exports the whole page, whatever is selected.
class TSKCFilter : public TBaseMolFilter
{
public:
    TSKCFilter(document::TGrBaseHandler& handler, TStructureReceiver& structureHandler);

    TImportKind ImportKind() const override { return TImportKind::Picture; }
    std::unique_ptr<document::TPicture> ImportPicture(const std::string& fileName) override;
    TExportKind ExportKind() override;
    bool Export(const std::string& fileName) override;
};

/// Exports the structures of the whole page, whatever is selected.
class TChmFilter : public TBaseMolFilter
{
public:
    TChmFilter(document::TGrBaseHandler& handler, TStructureReceiver& structureHandler);

    TImportKind ImportKind() const override { return TImportKind::Picture; }
    std::unique_ptr<document::TPicture> ImportPicture(const std::string& fileName) override;
    TExportKind ExportKind() override { return TExportKind::Page; }
    bool Export(const std::string& fileName) override;
};

class TCDXFilter : public TBaseMolFilter
{
public:
    TCDXFilter(document::TGrBaseHandler& handler, TStructureReceiver& structureHandler);

    TImportKind ImportKind() const override { return TImportKind::Picture; }
    std::unique_ptr<document::TPicture> ImportPicture(const std::string& fileName) override;
};

/// Exports the chosen structures as one molecule.
class TCMLFilter : public TBaseMolFilter
{
public:
    TCMLFilter(document::TGrBaseHandler& handler, TStructureReceiver& structureHandler);

    TExportKind ExportKind() override { return TExportKind::Page; }
    bool Export(const std::string& fileName) override;
};

} // namespace qor::exchange
