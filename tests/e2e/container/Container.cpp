// Has the editor edit the drawing that a file holds in the container form, or a new one when there is no such file.
// It rewrites the file after each update, and ends when the editor has closed the drawing.

#include "exchange/ole/EmbeddingClasses.h"
#include "exchange/ole/OleContainer.h"
#include "lib/core/FileStream.h"
#include "platform/system/File.h"
#include "platform/system/Time.h"

using namespace qor;

namespace {

class TFileContainer : public exchange::TOleContainer
{
public:
    explicit TFileContainer(std::string path) : m_path(std::move(path))
    {
        if (core::TBufStream file(m_path, core::TFileMode::Read); file.IsOk())
            Load(file.ReadBytes(file.BytesLeft()));
        else
            CreateObjectFromInfo({std::string(exchange::VardexClass.Id), {}});
    }

    bool Shown = false;

private:
    void OnShowWindow(bool show) override { Shown = show; }

    void Changed() override
    {
        if (!core::SaveStreamToFile(m_path, [this](core::TBaseStream& file) { SaveContainerForm(file); }))
            throw com::EOleError(com::STG_E_WRITEFAULT, "The file cannot be written");
    }

    std::string m_path;
};

} // namespace

int main(int, char** arguments)
{
    TFileContainer container(arguments[1]);
    container.Run()->SetHostNames("Report", "Figure 1");
    container.DoVerb(com::OLEIVERB_PRIMARY);
    while (container.Shown && com::IsBusConnected()) {
        com::ServePendingCalls();
        system::Sleep(5);
    }
}
