#pragma once

#include "appbase/BaseToolWindow.h"
#include "lib/core/StringColl.h"
#include "viewer3d/model/Measurement.h"
#include "viewer3d/model/MolHolder.h"
#include "viewer3d/window/MouseInfo.h"
#include "viewer3d/window/UsedDocList.h"

#include <chrono>
#include <random>

namespace qor::controls {
class TCommentControl;
class TFileNameControl;
class THelpToolBar;
class TSLColorTextButton;
class TStatusLine;
} // namespace qor::controls

namespace qor::exchange {
struct THostNames;
}

namespace qor::viewer3d {

class TColorDialog;
class TRadiiDialog;
class TWin3DCDSHelper;

inline constexpr std::string_view SettingsSection = "3D Viewer";

/// Shows one molecule between a tool bar and a status line, and carries out the commands of the viewer's menu.
class TRotavueWindow : public appbase::TWithEditWindow
{
public:
    TRotavueWindow(appbase::TBaseMainWindow& mainWindow, appbase::TVardex* editor);
    ~TRotavueWindow() override;

    const window::THandlerTable& Handlers() const override;
    std::string WindowClassName() const override { return "Qor/3D Show Window"; }
    std::string GetName() const override { return "Rotavue"; }
    void InitWindow() override;
    bool CanClose() override;
    void UpdateCaption() override;
    void DrawContents(gui::HDC dc, const gui::PAINTSTRUCT& paint) override;
    void WMSize(gui::TMessage& message) override;
    void WMLButtonDown(gui::TMessage& message) override;

    TMolHolder& Holder() { return m_holder; }
    void SetModified();
    void ClearModified();

    /// Answers whether it asked for anything that was done.
    bool ParseCommandLine(const core::TStringColl& arguments);
    /// Replaces the document without asking.
    bool OpenFile(const std::string& fileName, bool showErrors);
    /// Shows a structure of the editor, unless the user keeps the document.
    bool SetMoleculeFrom2D(const molecule::T3DCoordMolecule& structure);
    void LoadDefaultSettings();

    // One embedded object at a time takes the place of the document.

    bool IsEditingEmbedded() const { return m_embedded != nullptr; }
    /// Throws `EFail` when the user keeps the document.
    void EnterEmbeddedMode(TWin3DCDSHelper& object, TMolHolder model, const exchange::THostNames& names);
    void ObjectClosed();
    /// The container has gone without a word. The model stays, as a document without a name.
    void ContainerLost();

protected:
    void BeforeDestroy() override;

private:
    enum class TRotation
    {
        Off,
        Plain,
        ChangingStyle
    };

    // RotavueWindow.cpp: bars and display
    void Arrange();
    TRect PictureRect() const;
    void CheckCommand(int command, bool checked);
    void EnableCommand(int command, bool enabled);
    void EnableDocumentCommands();
    void EnableRadiusCommands();
    void UpdateFlatField();
    void SetStyle(TDisplayStyle style);
    void SetDots(bool on);
    void UpdateDotsCommands();
    /// After the holder's settings were replaced.
    void ShowSettings();
    void StepBallFactor(int steps);
    void EditRadii();
    void EditColours();
    void Print();

    // ViewMotion.cpp: mouse, keys, rotation and measuring
    void WMMouseMove(gui::TMessage& message);
    void WMLButtonUp(gui::TMessage& message);
    void WMRButtonDown();
    void WMKeyDown(gui::TMessage& message);
    void WMTimer(gui::TMessage& message);
    void RotateAndRedraw(TTurn turn);
    void SetRotation(TRotation rotation);
    void ToggleRotation(TRotation rotation);
    void StartRotationBurst();
    void ChangeLookAtRandom();
    int Random(int count);
    void SetMeasure(TMeasure mode);
    void ToggleMeasure(gui::TMessage& message);
    void HoverPick(TPoint point);
    void ShowMeasurement();

    // ViewDocuments.cpp
    void SetMolecule(std::optional<molecule::T3DCoordMolecule> molecule, const std::string& fileName);
    void OpenHolder(TMolHolder& holder, const std::string& fileName);
    bool ImportMolfile(std::string_view text, const std::string& fileName, bool showErrors);
    void Open();
    void OpenRecentFile(gui::TMessage& message);
    void OpenDroppedFile(gui::TMessage& message);
    bool Save();
    bool SaveDocument();
    bool WriteDocument(const std::string& fileName);
    std::string MakeUntitledName() const;
    void ShowDocumentName();
    void WMInitMenuPopup(gui::TMessage& message);

    // ViewEmbedding.cpp
    void LeaveEmbeddedMode();
    void UpdateFileCommands();
    /// Saves nothing: CanClose has asked about that.
    void EndEmbeddedEditing();
    bool UpdateEmbedded();
    void CloseDocument();
    void CopyToClipboard();

    // ViewSettings.cpp
    void ReadPreferences();
    void ChooseDefaultFolder();
    void TogglePromptChanges();
    bool ReadSettingsFile(const std::string& fileName, bool showErrors);
    void LoadSettings();
    void SaveSettings();
    void SetDefaultSettings();
    void RestoreDefaultSettings();

    // ViewOptimizing.cpp
    void Optimize3D();
    void WMOptimizerNotify(gui::TMessage& message);
    void BeginOptimizeUI();
    void EndOptimizeUI();
    void EnableAllTools(bool enabled);
    bool CancelRequested();
    /// Answers whether the optimiser is to go on.
    bool OnIntermediateGeometry(gui::LPARAM block);
    void ApplyGeometry(gui::LPARAM block);

    controls::THelpToolBar& m_toolBar;
    controls::TStatusLine& m_statusLine;
    controls::TFileNameControl& m_fileNameField;
    controls::TCommentControl& m_flatField;
    controls::TCommentControl& m_measurementField;
    controls::TCommentControl& m_gradientField;
    controls::TSLColorTextButton& m_cancelButton;
    std::unique_ptr<TRadiiDialog> m_radiiDialog;
    std::unique_ptr<TColorDialog> m_colorDialog;
    TRect m_pictureArea; ///< between the bars

    TMolHolder m_holder;
    TMeasurement m_measurement{m_holder};
    /// A flat structure as it came. Its wedges tell the handedness only for this side of the paper.
    std::optional<molecule::T3DCoordMolecule> m_drawing;

    std::string m_documentFile;
    std::string m_captionName;
    std::string m_defaultFolder;
    TUsedDocList m_recentFiles;
    int m_untitledCount = 0;
    int m_openFilterIndex = 1;
    bool m_modified = false;
    bool m_foreignFile = false; ///< the document came from a molfile
    bool m_promptChanges = false;

    TWin3DCDSHelper* m_embedded = nullptr;
    std::string m_containerName;

    TMouseInfo m_mouse;
    TRotation m_rotation = TRotation::Off;
    TTurn m_burstStep;
    int m_burstTicks = 0;
    std::minstd_rand m_random{std::random_device{}()};

    /// Every geometry of a run is laid on this, so that a hydrogen that was left out does not shift the later ones.
    std::optional<molecule::T3DCoordMolecule> m_beforeOptimizing;
    std::chrono::steady_clock::time_point m_nextGeometryDue;
    bool m_cancelRequested = false;
};

} // namespace qor::viewer3d
