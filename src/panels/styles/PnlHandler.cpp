#include "panels/styles/PnlHandler.h"

#include "chemobjects/editing/Selection.h"
#include "controls/panels/Layout.h"
#include "document/editing/InterfaceCodes.h"
#include "editor/structure/StructureParts.h"
#include "editor/structure/handler/ModeHandler.h"
#include "editor/structure/handler/MolHandler.h"
#include "lib/core/AppSettings.h"
#include "lib/core/Numbers.h"
#include "panels/Questions.h"
#include "panels/files/PrivateFiles.h"
#include "panels/properties/MolPanel.h"
#include "panels/res/Dialogs.rh"

namespace qor::panels {

using namespace chemobjects;
using namespace editor;
using document::TInterfaceArg;

namespace {

constexpr int ScrollBarRoom = 20;
constexpr std::string_view AutoSaveStyle = "_____AUTOSAVE_____";

int RoundedLength(const TEdBond* bond)
{
    return bond ? core::TrueRound(bond->Length3D()) : 0;
}

} // namespace

TPnlHandler::TPnlHandler(TMolHandler& handler)
    : Actor(handler.Picture().Resolution(), CurrentBondStyle, CurrentAtomStyle), m_handler(handler)
{}

TPnlHandler::~TPnlHandler()
{
    if (m_panel) {
        m_panel->OnEnd = nullptr;
        m_panel->Free();
    }
    core::WriteSettingString(StructureSettings, DefaultStyleKey, Styler.DefaultName());
}

std::optional<bool> TPnlHandler::HandleCode(int code, TInterfaceArg first, TInterfaceArg second)
{
    const auto name = [second] { return second.As<const char>() ? second.As<const char>() : ""; };
    switch (code) {
    case pncApply:
        ApplyClicked();
        break;
    case pncUpdateFrom:
        UpdateFromClicked();
        break;
    case pncSetDefault:
        SetDefault();
        break;
    case pncRestoreDefault:
        RestoreDefault();
        break;
    case micPanelUpdateFrom:
        TakeFromStructure(AsStructure(first.As<TGraphObject>()));
        break;
    case micSelectionChanged:
        Actor.OneAtomSelected = m_handler.CountSelectedAtoms() == 1;
        if (m_panel)
            m_panel->RefreshValueBox();
        break;
    case micOpenPanel:
        ShowSelectionProperties();
        break;
    case micPanelCommand:
        TogglePanel();
        break;
    case micPanelButton:
        if (m_panel)
            m_panel->CheckDlgButton(first.Int(), second.Bool());
        break;
    case document::ifcHideOpenPanels:
    case document::ifcShowOpenPanels:
        SetModeActive(code == document::ifcShowOpenPanels);
        break;
    case micStoreChangedStyle:
        AutoSave();
        RefreshPanel();
        break;
    case pncFillStyleNames:
        FillStyleNameCombo(Styler.StandardLibrary(), Styler.UserLibrary(), *second.As<window::TOWLComboBox>(),
                           first.Bool());
        break;
    case pncSaveStyle:
        return Styler.SaveStyle(name());
    case pncDeleteStyle:
        return Styler.DeleteStyle(name());
    case pncLoadStyle:
        return LoadStyle(name());
    default:
        return std::nullopt;
    }
    return true;
}

// The panel

void TPnlHandler::ShowPanel()
{
    if (!m_panel) {
        m_panel = &gui::Make<TMolPanel>(m_handler.Interface->Owner(), Actor, *m_handler.Interface);
        m_panel->OnEnd = [this] { PanelClosing(); };
        window::CreateWindowObject(m_panel, false);
        TRect canvas;
        m_handler.EditHandler().SendInterfaceCommand(document::ifcGetCanvasRect, &canvas);
        m_panel->SetPosition({canvas.Right - m_panel->Width() - ScrollBarRoom, canvas.Top + 1});
    } else if (m_panel->RolledUp()) {
        m_panel->ControlClicked(controls::IdPanelRollUp);
    }
    m_panel->Show();
    UpdateCommandState();
}

void TPnlHandler::TogglePanel()
{
    if (m_panel)
        return m_panel->ControlClicked(controls::IdPanelClose);
    Actor.BondLength = CurrentBondLength;
    ShowPanel();
    RefreshPanel();
}

void TPnlHandler::PanelClosing()
{
    RememberComboText();
    const bool editorEnds = m_panel->Owner() && m_panel->Owner()->IsDestroying();
    m_panel = nullptr;
    if (!editorEnds)
        UpdateCommandState();
}

void TPnlHandler::SetModeActive(bool active)
{
    if (m_panel)
        m_panel->SetVisible(active);
}

void TPnlHandler::UpdateCommandState() const
{
    m_handler.EditHandler().SendInterfaceCommand(document::ifcCheckCommand, MolCommand::PropertiesPanel,
                                                 m_panel != nullptr);
}

void TPnlHandler::RememberComboText()
{
    if (m_panel)
        Styler.SetCurrentName(m_panel->StyleName());
}

void TPnlHandler::RefreshPanel() const
{
    if (m_panel) {
        m_panel->ShowPage();
        m_panel->ShowStyleName(Styler.CurrentName());
    }
}

void TPnlHandler::ShowSelectionProperties()
{
    const int atomCount = m_handler.CountSelectedAtoms();
    if (atomCount == 0)
        return;
    ShowPanel();
    CollectSelection();
    Actor.OneAtomSelected = atomCount == 1;
    const auto bonds = SelectedBonds(m_handler.Picture());
    if (atomCount == 1)
        m_panel->ShowAtom();
    else if (atomCount == 2 && bonds.size() == 1)
        m_panel->ShowBond(bonds.front()->Kind);
    else
        m_panel->ShowCommon();
    RefreshPanel();
}

bool TPnlHandler::LoadStyle(std::string_view name)
{
    if (!Styler.LoadStyle(name))
        return false;
    // A style leaves it to each atom whether its symbol shows.
    Actor.Flags.ShowSymbol = TFlagState::Mixed;
    Styler.SetCurrentName(name);
    RefreshPanel();
    return true;
}

// The current styles

void TPnlHandler::ResetFromCurrent()
{
    Actor.BondLength = CurrentBondLength;
    Actor.LoadAtomStyle(CurrentAtomStyle);
    Actor.LoadBondStyle(CurrentBondStyle);
}

void TPnlHandler::SetAsDefault()
{
    CurrentBondLength = Actor.BondLength;
    MolPref.BondLength = Actor.BondLength.Length;
    Actor.StoreAtomStyle(CurrentAtomStyle);
    Actor.StoreBondStyle(CurrentBondStyle);
}

void TPnlHandler::SetDefault()
{
    SetAsDefault();
    RememberComboText();
    Styler.SetDefaultName(Styler.CurrentName());
}

void TPnlHandler::RestoreDefault()
{
    ResetFromCurrent();
    Styler.SetCurrentName(Styler.DefaultName());
    RefreshPanel();
}

void TPnlHandler::AutoSave()
{
    const TFlagScope quiet(Styler.Quiet);
    ResetFromCurrent();
    const TPnlStyleRec current = Styler.MakeStyleRecord();
    const std::string name = Styler.DefaultName();

    bool isStandard = false;
    const bool isStored = !name.empty() && Styler.LoadStyle(name, &isStandard);
    if (isStored && Styler.MakeStyleRecord().SameAs(current))
        return;

    Styler.ApplyStyleRecord(current);
    if (name.empty() || isStandard) {
        if (Styler.SaveStyle(AutoSaveStyle))
            Styler.SetDefaultName(AutoSaveStyle);
    } else if (!isStored || AskYesNo({}, IDS_SAVE_STYLE, IDS_ASK_OVERWRITE_STYLE, name)) {
        Styler.SaveStyle(name);
    }
}

// From the drawing

void TPnlHandler::Collect(const auto& atoms, const auto& bonds, const TEdBond* typical)
{
    const bool hasCarbon = std::ranges::any_of(atoms, [](const auto& atom) { return atom->IsCarbon(); });
    for (bool first = true; const auto& atom : atoms)
        Actor.CollectAtom(*atom, first, hasCarbon);
    const TEdBond* firstBond = nullptr;
    for (bool first = true; const auto& bond : bonds)
        Actor.CollectBond(*bond, first, &firstBond);
    Actor.SetSampleBond(firstBond);
    Actor.ComputeAtomMasks();
    Actor.ComputeBondMasks();

    Actor.BondLength = CurrentBondLength;
    if (RoundedLength(typical) > 0)
        Actor.BondLength.Length = RoundedLength(typical);
    Styler.SetCurrentName({});
}

void TPnlHandler::CollectSelection()
{
    const TPicture& picture = m_handler.Picture();
    Collect(SelectedAtoms(picture), SelectedBonds(picture), TypicalSelectedBond(picture));
}

void TPnlHandler::CollectStructure(const TEdMol& structure)
{
    Collect(structure.Atoms(), structure.Bonds(), structure.TypicalBond());
}

void TPnlHandler::TakeFromStructure(const TEdMol* structure)
{
    if (!structure)
        return;
    ResetFromCurrent();
    CollectStructure(*structure);
    RefreshPanel();
}

void TPnlHandler::UpdateFromClicked()
{
    m_handler.RestoreTemporaryMode();
    if (PictureHasMolecule(m_handler.Picture()))
        m_handler.EditHandler().HandleCommand(MolCommand::UpdateFrom);
}

// To the drawing

void TPnlHandler::ApplyClicked()
{
    m_handler.RestoreTemporaryMode();
    if (m_handler.HasSelection())
        ApplyToSelection();
}

void TPnlHandler::ApplyToSelection()
{
    m_handler.UndoHandler.RecordAllStructures(MolAction::ApplyStyle);
    const TWaitCursorScope busy(m_handler);
    TStructureList structures = m_handler.Structures();
    std::erase_if(structures, [](const TEdMol* structure) { return !structure->HasSelectedParts(); });

    // Whole structures are repainted, as a new label or length also changes the bonds next to the selection.
    TRect changed = graphics::EmptyBounds;
    const auto noteBounds = [&] {
        for (const TEdMol* structure : structures)
            Widen(&changed, structure->GetBounds());
    };
    noteBounds();
    m_handler.HideMarks();

    Actor.OneAtomSelected = m_handler.CountSelectedAtoms() == 1;
    ForEachSelectedAtom(structures, [&](TEdAtom& atom) {
        Actor.ApplyAtomStyle(atom);
        Actor.ApplyAtomProperties(atom);
        atom.MarkChanged();
    });
    ForEachSelectedBond(structures, [&](TEdBond& bond) {
        Actor.ApplyBondStyle(bond);
        Actor.ApplyBondPosition(bond);
        bond.MarkChanged();
    });
    ScaleSelectionToBondLength();
    for (TEdMol* structure : structures)
        structure->RecomputeLayout();
    m_handler.KeepSelectionOnPage(changed);

    noteBounds();
    if (m_handler.Mode)
        m_handler.Mode->InvalidateGrown(changed);
    m_handler.ShowMarks();
    m_handler.StatusRefreshDue = CrossingsDue = true;
}

void TPnlHandler::ScaleSelectionToBondLength()
{
    const TEdBond* typical = m_handler.TypicalSelectedBond();
    if (const int length = RoundedLength(typical); length == 0 || length == Actor.BondLength.Length)
        return;
    const float factor = static_cast<float>(Actor.BondLength.Length) / typical->Length3D();
    const graphics::TRBox3D box = m_handler.SelectionCentre3D();
    const TRPoint centre{(box.MinX + box.MaxX) / 2, (box.MinY + box.MaxY) / 2};
    m_handler.ScaleSelectedAtomPositions({{factor, factor}, centre * (1 - factor)});
}

} // namespace qor::panels
