#include "bindings/Forms.h"

#include "lib/window/ProgramFiles.h"

namespace qor::bindings {

namespace {

constexpr const char* FileName = "TABULO.DLL";

} // namespace

bool FormsLibraryExists(std::string_view folder)
{
    return LibraryExists(FileName, folder);
}

TTabulorary::TTabulorary(std::string_view folder) : TLibraryBinding({FileName}, folder)
{
    if (!IsLoaded())
        throw ETabuloLoadError(std::string("Error Loading Forms Library (") + FileName + ")");
    m_version = Call<int>("GetVersion");
}

bool TTabulorary::ManageCommonForms(gui::HWND owner, system::HGLOBAL table, const std::string& formsFile) const
{
    const auto manage = Entry<bool(gui::HWND, int, int, system::HGLOBAL, const char*)>("ManageCommonForms");
    if (!manage)
        throw ETabuloError("Function is not supported. (ManageCommonForms)");
    return manage(owner, 0, 0, table, formsFile.c_str());
}

TTabulorary& GetTabulorary(std::string_view folder)
{
    static TTabulorary library(folder);
    return library;
}

bool TDBFormDLL::ManageForms(gui::HWND owner, std::string formsFile) const
{
    if (formsFile.empty()) {
        const std::string program = window::ProgramFileName().substr(window::ProgramDirectory().size());
        formsFile = "%COMMON_FORMS_FOLDER%\\" + program.substr(0, program.rfind('.')) + ".frl";
    }
    return m_library.ManageCommonForms(owner, nullptr, formsFile);
}

} // namespace qor::bindings
