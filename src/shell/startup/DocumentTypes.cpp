#include "shell/startup/DocumentTypes.h"

#include "appbase/associations/FileExtensions.h"
#include "lib/core/ResourceStrings.h"

namespace qor::shell {

namespace {

constexpr int DocumentIcon = 2;

/// The strings of the file dialogs. The program's own type comes first.
constexpr struct
{
    int Mask;
    int Description;
} DocumentTypes[] = {{12105, 12104}, {8381, 8380}, {8389, 8388},   {8393, 8392},  {8385, 8384},
                     {8387, 8386},   {8383, 8382}, {12123, 12122}, {12121, 12120}};

} // namespace

void DeclareDocumentTypes(hostlink::TRegistrationMode mode)
{
    appbase::SetupFileExtensions(DocumentIcon);
    for (const auto& type : DocumentTypes) {
        if (const std::string mask = core::LoadStringRes(type.Mask); !mask.empty())
            appbase::AddFileType(mask, core::LoadStringRes(type.Description), &type == DocumentTypes);
    }
    appbase::ApplyRegistrationMode(mode);
}

} // namespace qor::shell
