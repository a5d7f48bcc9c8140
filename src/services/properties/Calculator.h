#pragma once

#include "services/properties/Properties.h"

namespace qor::properties {

/// What the library keeps between calls: the models, which are read when first needed, and the last error.
class TCalculator
{
public:
    explicit TCalculator(std::string modelFileName) : m_modelFileName(std::move(modelFileName)) {}

    /// Empty while the models cannot be loaded.
    std::string PropertyList();
    /// Of a structure in molfile text, or in the file that the text names. Only a failure to read it has a reason.
    std::optional<TPropertyValue> Calculate(int index, std::string_view structure, bool isFileName);

    const std::string& LastError() const { return m_lastError; }
    /// The first text stays until an empty one is set.
    void SetPropertiesError(std::string_view text);

private:
    bool LoadModels();

    std::string m_modelFileName;
    std::unique_ptr<TModels> m_models;
    std::string m_lastError;
};

} // namespace qor::properties
