// compile_isotopes OUTPUT isotopes.txt
//
// Writes the isotope table in the form in which the properties library holds it as a resource.

#include "../TextTable.h"
#include "lib/core/FileStream.h"
#include "services/properties/Isotopes.h"

#include <cmath>

namespace {

using namespace qor;
using namespace qor::properties;

void ParseElement(std::istream& line, TIsotopeTable& table)
{
    auto element = std::make_unique<TIsotopeElement>();
    line >> element->AtomicNumber >> element->Symbol;
    double total = 0;
    while (line.good()) {
        TIsotopeItem isotope;
        line >> isotope.ExactMass;
        line.ignore() >> isotope.Abundance;
        total += isotope.Abundance;
        element->Isotopes.Emplace(isotope);
    }
    constexpr double RoundingAllowance = 0.002;
    if (std::abs(total - 100) > RoundingAllowance)
        throw std::runtime_error("the abundances add up to " + std::to_string(total));
    if (!table.Add(std::move(element)))
        throw std::runtime_error("the symbol is taken");
}

} // namespace

int main(int argc, char** argv)
{
    if (argc != 3) {
        std::cerr << "usage: compile_isotopes OUTPUT isotopes.txt\n";
        return 2;
    }
    TIsotopeTable table;
    const bool done = tools::ReadTextTable(argv[2], [&](std::istream& line) { ParseElement(line, table); }) &&
                      core::SaveStreamToFile(argv[1], [&](core::TBaseStream& stream) { table.WriteTo(stream); });
    return done ? 0 : 1;
}
