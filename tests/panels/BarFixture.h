#pragma once

#include "../controls/BandFrame.h"
#include "controls/toolbars/Toolbar.h"
#include "lib/core/AppSettings.h"
#include "lib/core/ErrorBox.h"
#include "support/ScratchFolder.h"

#include <gmock/gmock.h>

namespace qor::panels {

/// A frame for bars, with empty settings and with message boxes that answer themselves.
class TBarFixture : public testing::Test
{
protected:
    ~TBarFixture() override { core::MessageBoxProc = m_formerBoxes; }

    static std::string Setting(const char* key) { return core::ReadSettingString("MOLEDIT", key, ""); }
    static void SetSetting(const char* key, const char* value) { core::WriteSettingString("MOLEDIT", key, value); }

    static std::vector<int> CommandsOf(const controls::TToolbar& bar)
    {
        std::vector<int> commands;
        for (const auto& tool : bar.Tools())
            commands.push_back(tool->CommandId());
        return commands;
    }

    tests::TScratchFolder Folder;
    controls::TBandFrame Frame;
    std::vector<std::string> Boxes;
    int Answer = gui::IDYES;

private:
    core::TMessageBoxProc m_formerBoxes =
        std::exchange(core::MessageBoxProc, [this](auto, std::string_view text, auto, auto) {
            Boxes.emplace_back(text);
            return Answer;
        });
};

} // namespace qor::panels
