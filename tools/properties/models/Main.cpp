// compile_models FOLDER models.txt
//
// Writes the model file of the properties library into the folder.

#include "../TextTable.h"
#include "lib/core/Paths.h"
#include "services/properties/Models.h"

#include <iomanip>

namespace {

using namespace qor::properties;

class TModelParser
{
public:
    void Parse(std::istream& line)
    {
        std::string word;
        line >> word;
        if (word == "model")
            ParseModel(line);
        else if (word == "set" && m_model)
            ParseSet(line);
        else if (TCode code{word}; !m_set || !(line >> code.Increment) || !m_set->Emplace(code))
            throw std::runtime_error("not a new code of a set");
    }

    TModels Models;

private:
    void ParseModel(std::istream& line)
    {
        auto model = std::make_unique<TModel>();
        line >> model->ShortName >> std::quoted(model->DisplayName) >> std::quoted(model->Label) >>
            std::quoted(model->Unit) >> model->Minimum >> model->Maximum;
        m_model = Models.Add(std::move(model));
        m_set = nullptr;
        if (!m_model)
            throw std::runtime_error("the name is taken");
    }

    void ParseSet(std::istream& line)
    {
        m_set = m_model->Emplace();
        line >> std::hex >> m_set->EnvironmentOptions >> m_set->BondOptions >> m_set->Constant >> m_set->Error;
    }

    TModel* m_model = nullptr;
    TCodes* m_set = nullptr;
};

} // namespace

int main(int argc, char** argv)
{
    if (argc != 3) {
        std::cerr << "usage: compile_models FOLDER models.txt\n";
        return 2;
    }
    TModelParser parser;
    const bool done = qor::tools::ReadTextTable(argv[2], [&](std::istream& line) { parser.Parse(line); }) &&
                      SavePropertyModels(qor::core::AddBackslash(argv[1]).append(ModelFileName), parser.Models);
    return done ? 0 : 1;
}
