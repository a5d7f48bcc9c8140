#include "services/properties/Calculator.h"

#include "molecule/molfile/MolText.h"

namespace qor::properties {

bool TCalculator::LoadModels()
{
    if (!m_models)
        m_models = LoadPropertyModels(m_modelFileName);
    return m_models != nullptr;
}

std::string TCalculator::PropertyList()
{
    return LoadModels() ? PropertyListText(*m_models) : std::string();
}

std::optional<TPropertyValue> TCalculator::Calculate(int index, std::string_view structure, bool isFileName)
{
    if (!LoadModels())
        return std::nullopt;
    const auto molecule = molecule::MolTextToSDFMolecule(structure, isFileName,
                                                         {.AllowGenericAtoms = AcceptsGenericAtoms(*m_models, index)});
    if (!molecule) {
        SetPropertiesError(molecule::TakeReaderError());
        return std::nullopt;
    }
    return CalculateIndexedProperty(*m_models, index, *molecule);
}

void TCalculator::SetPropertiesError(std::string_view text)
{
    if (m_lastError.empty() || text.empty())
        m_lastError = text;
}

} // namespace qor::properties
