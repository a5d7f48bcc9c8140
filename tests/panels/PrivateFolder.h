#pragma once

#include "TestPaths.h"
#include "document/editing/ViewPref.h"
#include "lib/window/ProgramFiles.h"
#include "platform/system/FileSystem.h"
#include "support/ScratchFolder.h"

#include <fstream>

namespace qor::tests {

/// Fresh settings and an empty private folder. The standard libraries lie beside the test program.
class TPrivateFolder : public TScratchFolder
{
public:
    TPrivateFolder()
    {
        document::ViewPref().PrivateDir = *this / "";
        for (const std::string name : {"BasicStl.vx", "BasicLab.vx"})
            system::CopyFile(QOR_SUITE_DIR "/" + name, window::ProgramDirectory() + name);
    }
    ~TPrivateFolder() { document::ViewPref().PrivateDir = m_former; }

    std::string Read(const std::string& name) const
    {
        std::ifstream file(*this / name);
        return {std::istreambuf_iterator<char>(file), {}};
    }

    void Write(const std::string& name, std::string_view bytes) const { std::ofstream(*this / name) << bytes; }

private:
    std::string m_former = document::ViewPref().PrivateDir;
};

} // namespace qor::tests
