#pragma once

#include "exchange/filters/BaseMolFilter.h"

// The files of version 1 of the program, which are only read.

namespace qor::exchange {

class TMstFilter : public TBaseMolFilter
{
public:
    TMstFilter(document::TGrBaseHandler& handler, TStructureReceiver& structureHandler);

    TImportKind ImportKind() const override { return TImportKind::IntoPage; }
    void ImportIntoPage(const std::string& fileName) override;
    std::unique_ptr<chemobjects::TEdMol> ReadStructure(const std::string& fileName,
                                                       document::TPicture& picture) override;
};

class TVardex10Filter : public TGrExpImpFilter
{
public:
    explicit TVardex10Filter(document::TGrBaseHandler& handler);

    TImportKind ImportKind() const override { return TImportKind::Document; }
    std::unique_ptr<document::TGraphDocument> ImportDocument(const std::string& fileName) override;
};

} // namespace qor::exchange
