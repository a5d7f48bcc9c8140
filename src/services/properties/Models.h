#pragma once

#include "lib/core/SortedColl.h"

#include <string>

// Additive models: a property is a constant plus an increment for the fragment code of each atom.
namespace qor::properties {

inline constexpr std::string_view ModelFileName = "MEASURA.CLC";

struct TCode
{
    std::string Code;
    float Increment = 0; ///< In the list of a structure, how often the code occurs.
    float SecondValue = 0;
};

/// One set of codes, with the options that say how atoms are coded for it (see AdditiveMolecule.h).
class TCodes : public core::TSortedColl<TCode, std::string_view>
{
public:
    std::string_view KeyOfItem(const TCode* code) const override { return code->Code; }
    void ReadItems(core::TBaseStream& stream) override;
    void WriteTo(core::TBaseStream& stream) const override;

    /// Adds to the code's increment, which starts at 0.
    void Accumulate(std::string_view code, float amount);

    int EnvironmentOptions = 0;
    int BondOptions = 0;
    float Constant = 0;
    float Error = 0;

protected:
    Slot LoadItem(core::TBaseStream& stream) override;
    void StoreItem(core::TBaseStream& stream, const TCode* code) const override;
};

/// The code sets of one property, the most detailed first.
class TModel : public core::TColl<TCodes>
{
public:
    void ReadItems(core::TBaseStream& stream) override;
    void WriteTo(core::TBaseStream& stream) const override;

    /// "C", "CL". Known only in a model that was read.
    bool HasElement(std::string_view element) const { return m_elements.Contains(element); }

    std::string DisplayName;
    std::string ShortName;
    std::string Label; ///< Markup; a model without one is not offered as a property.
    std::string Unit;
    float Minimum = 0;
    float Maximum = 0;

protected:
    Slot LoadItem(core::TBaseStream& stream) override { return core::LoadCollection<TCodes>(stream); }
    void StoreItem(core::TBaseStream& stream, const TCodes* codes) const override { codes->WriteTo(stream); }

private:
    core::TSortedColl<std::string> m_elements;
};

class TModels : public core::TSortedColl<TModel, std::string_view>
{
public:
    std::string_view KeyOfItem(const TModel* model) const override { return model->DisplayName; }

    /// Ignores case; null when there is none.
    const TModel* FindByShortName(std::string_view name) const;
    /// Those with a label, in stored order.
    std::vector<const TModel*> Listed() const;

protected:
    Slot LoadItem(core::TBaseStream& stream) override { return core::LoadCollection<TModel>(stream); }
    void StoreItem(core::TBaseStream& stream, const TModel* model) const override { model->WriteTo(stream); }
};

/// Null for a file that is missing, damaged or of another kind.
std::unique_ptr<TModels> LoadPropertyModels(const std::string& fileName);
bool SavePropertyModels(const std::string& fileName, const TModels& models);

} // namespace qor::properties
