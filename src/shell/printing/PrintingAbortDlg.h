#pragma once

#include "controls/dialogs/BaseDialogs.h"
#include "controls/pickers/Previews.h"

namespace qor::shell {

/// A bar that fills as steps are counted.
class TProcessIndicator : public controls::TPnlPreviewControl
{
public:
    TProcessIndicator(gui::TControl* dialog, int id, std::int64_t total)
        : TPnlPreviewControl(dialog, id), m_total(total)
    {}

    void Step();

protected:
    void PaintContents(graphics::TDCPort& port) override;

private:
    int Percent() const;

    std::int64_t m_total;
    std::int64_t m_count = 0;
};

/// Tells what is being printed and how far it has come. Cancel only sets a flag.
class TQorPrintingAbortDlg : public controls::TDLLDialog
{
public:
    TQorPrintingAbortDlg(std::string_view title, std::string_view documentName, std::string_view device,
                         std::string_view port, std::int64_t totalSteps);

    void StepProgress() { m_indicator.Step(); }
    bool Cancelled() const { return m_cancelled; }
    void idCancel() override { m_cancelled = true; }

private:
    TProcessIndicator& m_indicator;
    bool m_cancelled = false;
};

} // namespace qor::shell
