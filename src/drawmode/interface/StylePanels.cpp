#include "drawmode/interface/StylePanels.h"

#include "controls/MainWindow.h"
#include "document/editing/ViewPref.h"
#include "drawmode/objectspanel/ObjectsPanel.h"
#include "drawmode/panels/ArrowPages.h"
#include "drawmode/panels/FontPages.h"
#include "drawmode/panels/OrganizerPanel.h"
#include "drawmode/panels/PaintPages.h"
#include "drawmode/panels/ParagraphPages.h"
#include "drawmode/styles/StyleDialogs.h"
#include "lib/window/ScopeExit.h"
#include "lib/window/TitledBoxes.h"
#include "lib/window/messages/MessageBoxes.h"
#include "platform/system/FileSystem.h"

#include <algorithm>

namespace qor::drawmode {

using namespace document;
using namespace editor;
using namespace graphics;
using namespace gui;

namespace {

struct TPanelSwitch
{
    TPanelKind Kind;
    int ToggleCode;
    /// The menu item that is checked while the panel is open, or 0.
    int Command;
};

constexpr TPanelSwitch PanelSwitches[] = {
    {TPanelKind::Pen, ifcTogglePenPanel, ToolCommand::PenPanel},
    {TPanelKind::Fill, ifcToggleFillPanel, ToolCommand::FillPanel},
    {TPanelKind::Arrow, ifcToggleArrowPanel, ToolCommand::ArrowPanel},
    {TPanelKind::Font, ifcToggleFontPanel, ToolCommand::FontPanel},
    {TPanelKind::Paragraph, ifcToggleParagraphPanel, ToolCommand::ParagraphPanel},
    {TPanelKind::Objects, ifcToggleObjectsPanel, 0},
    {TPanelKind::Organizer, ifcToggleOrganizerPanel, ToolCommand::OrganizerPanel},
};

void ShowPanel(TBaseDrawPanel& panel, bool show)
{
    ShowWindow(panel.Handle(), show ? SW_SHOWNOACTIVATE : SW_HIDE);
}

} // namespace

TStylePanels::TStylePanels(TDrawHandler& handler, TGraphInterface& host) : m_handler(handler), m_host(host)
{
    m_styles.ReadSystemStyles();
    m_styles.ReadUserStyles(ViewPref().PrivateDir);
}

TStylePanels::~TStylePanels()
{
    for (const auto& [kind, panel] : m_panels) {
        panel->Interface = nullptr;
        panel->Free();
    }
    if (const std::string& folder = ViewPref().PrivateDir; !m_styles.WriteUserStyles(folder))
        window::SaveFileErrorBox(system::JoinPath(folder, UserStyleFile));
}

template <typename Panel>
Panel* TStylePanels::Find(TPanelKind kind) const
{
    const auto panel = m_panels.find(kind);
    return panel == m_panels.end() ? nullptr : dynamic_cast<Panel*>(panel->second);
}

std::optional<bool> TStylePanels::HandleCommand(int code, TInterfaceArg first, TInterfaceArg second)
{
    if (const auto* toggled = std::ranges::find(PanelSwitches, code, &TPanelSwitch::ToggleCode);
        toggled != std::end(PanelSwitches)) {
        Toggle(toggled->Kind);
        return true;
    }
    switch (code) {
    case ifcOpenPanel:
    case ifcPanelClosed:
    case ifcStorePanelStyle:
    case ifcApplyPanelStyle:
    case ifcUpdateFrom:
        return HandlePanelCode(code, static_cast<TPanelKind>(first.Int()));
    case ifcShowOpenPanels:
    case ifcHideOpenPanels:
        ShowAll(code == ifcShowOpenPanels);
        break;
    case ifcCancelUpdateFrom:
        CancelUpdateFrom();
        break;
    case ifcUpdateFromObject:
        FinishUpdateFrom(second.As<TGraphObject>());
        break;
    case ifcMergeDefaultStyle:
        MergeDefaultStyle(*second.As<const TStyleRecord>());
        break;
    case ifcFillObjectsPanel:
        FillObjectsPanel();
        break;
    default:
        return HandleNamedStyleCode(code, first, second);
    }
    return true;
}

bool TStylePanels::HandlePanelCode(int code, TPanelKind kind)
{
    if (kind < TPanelKind::Pen || kind > TPanelKind::Organizer)
        return false;
    if (code == ifcOpenPanel) {
        Open(kind);
    } else if (code == ifcPanelClosed) {
        m_panels.erase(kind);
        UpdateCheckMarks();
    } else if (code == ifcApplyPanelStyle && kind != TPanelKind::Organizer) {
        ApplyPanelStyle(kind);
    } else if (const auto* panel = Find<TDefaultStylePanel>(kind); !panel) {
        return false;
    } else if (code == ifcStorePanelStyle) {
        StoreDefaultStyle(panel->Record());
    } else {
        StartUpdateFrom(kind);
    }
    return true;
}

// Panels

TBaseDrawPanel& TStylePanels::CreatePanel(TPanelKind kind)
{
    TComponent* owner = m_host.Owner();
    const TPicture* picture = m_handler.EditHandler().Picture;
    switch (kind) {
    case TPanelKind::Pen:
        return Make<TPenStylePanel>(owner, picture ? picture->Resolution() : LogicalResolution, m_handler.Pen.Info,
                                    &m_host);
    case TPanelKind::Fill:
        return Make<TBrushStylePanel>(owner, m_handler.Brush.Info, &m_host);
    case TPanelKind::Arrow:
        return Make<TArrowStylePanel>(owner, m_handler.HeadedArrow.Info, &m_host);
    case TPanelKind::Font:
        return Make<TFontStylePanel>(owner, m_handler.Font.Info(), &m_host);
    case TPanelKind::Paragraph:
        return Make<TParStylePanel>(owner, m_handler.Paragraph.Info, &m_host);
    case TPanelKind::Objects:
        return Make<TGrObjectsPanel>(owner, &m_host);
    default:
        return Make<TDrawStylePanel>(owner, m_styles, &m_host);
    }
}

void TStylePanels::Open(TPanelKind kind)
{
    ReportDamagedFile();
    TBaseDrawPanel* panel = Find(kind);
    if (!panel) {
        panel = &CreatePanel(kind);
        window::CreateWindowObject(panel, false);
        Place(*panel);
        m_panels[kind] = panel;
        UpdateCheckMarks();
    } else if (panel->RolledUp()) {
        panel->ControlClicked(controls::IdPanelRollUp);
    }
    ShowPanel(*panel, true);
}

void TStylePanels::Toggle(TPanelKind kind)
{
    if (TBaseDrawPanel* panel = Find(kind))
        panel->ControlClicked(controls::IdPanelClose);
    else
        Open(kind);
}

/// At the top left of the canvas, to the right of the panels that are there already.
void TStylePanels::Place(TBaseDrawPanel& panel) const
{
    TRect canvas;
    m_handler.EditHandler().SendInterfaceCommand(ifcGetCanvasRect, &canvas);
    TRect place = TRect::At(canvas.TopLeft(), panel.BoundsRect().Size());
    const auto inTheWay = [&place](const auto& open) { return open.second->BoundsRect().Intersects(place); };
    for (auto other = m_panels.begin(); (other = std::ranges::find_if(m_panels, inTheWay)) != m_panels.end();)
        place = TRect::At({other->second->BoundsRect().Right + 1, place.Top}, place.Size());
    panel.SetPosition(place.Left > canvas.Right ? canvas.TopLeft() : place.TopLeft());
}

void TStylePanels::ShowAll(bool show)
{
    for (const auto& [kind, panel] : m_panels)
        ShowPanel(*panel, show);
}

void TStylePanels::UpdateCheckMarks()
{
    for (const TPanelSwitch& item : PanelSwitches)
        if (item.Command != 0)
            m_host.HandleCommand(ifcCheckCommand, item.Command, m_panels.contains(item.Kind));
}

void TStylePanels::FillObjectsPanel()
{
    Open(TPanelKind::Objects);
    TObjectList objects;
    m_handler.HandOverSelection(objects);
    Find<TGrObjectsPanel>(TPanelKind::Objects)->SetSelection(objects);
}

// Default styles

TStyleRecord TStylePanels::DefaultStyle(TPanelKind kind) const
{
    switch (kind) {
    case TPanelKind::Pen:
        return m_handler.Pen.Info;
    case TPanelKind::Fill:
        return m_handler.Brush.Info;
    case TPanelKind::Arrow:
        return m_handler.HeadedArrow.Info;
    case TPanelKind::Font:
        return m_handler.Font.Info();
    default:
        return m_handler.Paragraph.Info;
    }
}

TPanelKind TStylePanels::StoreDefaultStyle(const TStyleRecord& record)
{
    if (const auto* pen = std::get_if<TGrPenInfo>(&record)) {
        ApplyPenInfo(m_handler.Pen.Info, *pen);
        return TPanelKind::Pen;
    }
    if (const auto* brush = std::get_if<TGrBrushInfo>(&record)) {
        ApplyBrushInfo(m_handler.Brush.Info, *brush);
        return TPanelKind::Fill;
    }
    if (const auto* arrow = std::get_if<TGrArrowInfo>(&record)) {
        ApplyArrowInfo(m_handler.HeadedArrow.Info, *arrow);
        return TPanelKind::Arrow;
    }
    if (const auto* paragraph = std::get_if<TGrParInfo>(&record)) {
        ApplyParInfo(m_handler.Paragraph.Info, *paragraph);
        return TPanelKind::Paragraph;
    }
    TGrFontInfo font = m_handler.Font.Info();
    ApplyFontInfo(font, std::get<TGrFontInfo>(record));
    m_handler.Font = TFontStyle(font, m_handler.Font.Resolution());
    return TPanelKind::Font;
}

void TStylePanels::MergeDefaultStyle(const TStyleRecord& record)
{
    const TPanelKind kind = StoreDefaultStyle(record);
    if (auto* panel = Find<TDefaultStylePanel>(kind))
        panel->SetStyle(DefaultStyle(kind));
}

void TStylePanels::ApplyPanelStyle(TPanelKind kind)
{
    if (kind != TPanelKind::Objects)
        return m_handler.ApplyStyleRecord(DefaultStyle(kind));

    auto* panel = Find<TGrObjectsPanel>(kind);
    const int tool = ToolToReturnTo();
    m_handler.EnterSelectMode();
    if (TDrawSelector& selector = m_handler.Selector(); panel && !selector.IsEmpty()) {
        m_handler.Tracer().RecordAction(TDrawAction::ChangeStyle, TDrawRecordKind::Selection);
        selector.Change([&] { panel->ApplyToObjects(selector.Objects()); });
    }
    m_handler.HandleCommand(tool);
}

// Taking a style from an object

int TStylePanels::ToolToReturnTo()
{
    // What was being placed is gone with its tool, and nothing waits for an object any more.
    const int tool = m_handler.CurrentCommandId();
    const bool passing =
        tool == ToolCommand::PlaceTemplate || tool == DrawCommand::Paste || tool == ToolCommand::UpdateFrom;
    return passing ? DrawCommand::Select : tool;
}

void TStylePanels::StartUpdateFrom(TPanelKind kind)
{
    if (m_updateFrom && m_updateFrom->Kind == kind)
        return FinishUpdateFrom(nullptr);
    LatchUpdateButton(false);
    m_updateFrom = {m_updateFrom ? m_updateFrom->ReturnCommand : ToolToReturnTo(), kind};
    m_handler.HandleCommand(ToolCommand::UpdateFrom);
    LatchUpdateButton(true);
}

void TStylePanels::FinishUpdateFrom(const TGraphObject* object)
{
    if (!m_updateFrom)
        return;
    if (object) {
        TStyleRecord record = DefaultStyle(m_updateFrom->Kind);
        bool first = true;
        object->GetStyleAttribute(first, record);
        MergeDefaultStyle(record);
    }
    m_handler.HandleCommand(m_updateFrom->ReturnCommand);
}

void TStylePanels::CancelUpdateFrom()
{
    LatchUpdateButton(false);
    m_updateFrom.reset();
}

void TStylePanels::LatchUpdateButton(bool latched)
{
    if (TBaseDrawPanel* panel = m_updateFrom ? Find(m_updateFrom->Kind) : nullptr)
        panel->SetCheck(PanelButton::UpdateFrom, latched);
}

// Named styles

std::optional<bool> TStylePanels::HandleNamedStyleCode(int code, TInterfaceArg first, TInterfaceArg second)
{
    const auto named = [&] { return second.Bool() ? m_styles.FindByName(second.As<const char>()) : nullptr; };
    switch (code) {
    case ifcHasNoStyles:
        return !m_styles.HasAny(first.Int());
    case ifcGetStyleNames:
        *second.As<std::vector<std::string>>() = m_styles.NamesWithAny(first.Int());
        break;
    case ifcSaveDefaultStyle:
        SaveDefaultStyle(first.Int());
        break;
    case ifcSaveStyleGroup:
        if (const auto* group = second.As<const TDrStyleGroup>())
            SaveGroup(*group, group->ContentFlags(), false);
        break;
    case ifcLoadStyle:
        if (const TDrStyleGroup* group = named())
            LoadGroup(static_cast<TPanelKind>(first.Int()), *group);
        break;
    case ifcApplyNamedStyle:
        if (const TDrStyleGroup* group = named())
            m_handler.ApplyStyleRecords(group->Records());
        break;
    case ifcStylesChanged:
        StylesChanged();
        break;
    default:
        return std::nullopt;
    }
    return true;
}

void TStylePanels::SaveDefaultStyle(int mask)
{
    TDrStyleGroup group;
    group.Pen = m_handler.Pen.Info;
    group.Brush = m_handler.Brush.Info;
    group.Font = m_handler.Font.Info();
    group.Paragraph = m_handler.Paragraph.Info;
    group.Arrow = m_handler.HeadedArrow.Info;
    SaveGroup(group, mask, true);
}

void TStylePanels::SaveGroup(const TDrStyleGroup& group, int mask, bool defaults)
{
    if (mask == 0 || std::exchange(m_dialogBusy, true))
        return;
    const window::TScopeExit done([this] { m_dialogBusy = false; });
    ReportDamagedFile();
    if (TSaveUserStyleDlg(controls::ApplicationMainWindow(), m_styles, group, mask, defaults).ExecuteModal() == IDOK)
        StylesChanged();
}

void TStylePanels::LoadGroup(TPanelKind kind, const TDrStyleGroup& group)
{
    if (auto* panel = Find<TGrObjectsPanel>(kind))
        return panel->LoadGroup(group);
    for (const TStyleRecord& record : group.Records())
        MergeDefaultStyle(record);
}

void TStylePanels::StylesChanged()
{
    for (const auto& [kind, panel] : m_panels)
        if (auto* loading = dynamic_cast<TBaseDefStylePanel*>(panel))
            loading->UpdateLoadButton();
    if (auto* organizer = Find<TDrawStylePanel>(TPanelKind::Organizer))
        organizer->Refresh();
}

/// When the user first turns to the styles, not while the program starts.
void TStylePanels::ReportDamagedFile()
{
    if (!m_styles.DamagedFile().empty() && !std::exchange(m_damageReported, true))
        window::ErrorBox("The file of your styles is damaged, and some of them could not be read.\n"
                         "If you change the styles, it is kept as \"%s\".",
                         std::string(UserStyleFile) + ".damaged");
}

} // namespace qor::drawmode
