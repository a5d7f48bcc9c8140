#include "platform/gui/CommonDialogs.h"

#include "platform/gui/Window.h"
#include "platform/gui/drawing/QtDrawing.h"
#include "platform/gui/toolkit/Peer.h"
#include "platform/gui/toolkit/TopLevel.h"
#include "platform/system/Folders.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QComboBox>
#include <QCompleter>
#include <QDialogButtonBox>
#include <QFileDialog>
#include <QFileSystemModel>
#include <QGridLayout>
#include <QLabel>
#include <QLineEdit>
#include <QMenu>
#include <QMessageBox>
#include <QPushButton>
#include <QStyle>

#include <cstdio>
#include <utility>

namespace qor::gui {
namespace {

QString QtPath(std::string_view path)
{
    return QString::fromUtf8(path.data(), std::ssize(path));
}

struct TBoxButton
{
    int Id;
    const char* Caption;
};

/// The last is the most cautious.
std::vector<TBoxButton> BoxButtons(unsigned flags)
{
    constexpr TBoxButton Ok{IDOK, "OK"}, Cancel{IDCANCEL, "Cancel"}, Yes{IDYES, "&Yes"}, No{IDNO, "&No"},
        Retry{IDRETRY, "&Retry"};
    switch (flags & MB_TYPEMASK) {
    case MB_OKCANCEL:
        return {Ok, Cancel};
    case MB_ABORTRETRYIGNORE:
        return {Retry, {IDIGNORE, "&Ignore"}, {IDABORT, "&Abort"}};
    case MB_YESNOCANCEL:
        return {Yes, No, Cancel};
    case MB_YESNO:
        return {Yes, No};
    case MB_RETRYCANCEL:
        return {Retry, Cancel};
    default:
        return {Ok};
    }
}

/// The dialog shows what stands before the last brackets, and filters by what is inside them.
QString NameFilter(const TFileFilter& filter)
{
    return QtText(filter.Description) + " (" + QtText(filter.Patterns).replace("*.*", "*").replace(';', ' ') + ")";
}

class TFileWidget : public QFileDialog
{
public:
    TFileWidget(TFileDialog& request, AcceptMode mode)
        : m_request(request), m_name(*findChild<QLineEdit*>("fileNameEdit")),
          m_types(*findChild<QComboBox*>("fileTypeCombo"))
    {
        resize(760, 480);
        setViewMode(List);
        setAcceptMode(mode);
        setFileMode(mode == AcceptSave ? AnyFile : request.MultiSelect ? ExistingFiles : ExistingFile);
        if (!request.Title.empty())
            setWindowTitle(QtText(request.Title));
        setDefaultSuffix(QtText(request.DefaultExtension));
        AddFilters();
        if (!request.InitialFolder.empty())
            setDirectory(QtPath(request.InitialFolder));
        selectFile(QtPath(request.FileName));
        setSidebarUrls({QUrl::fromLocalFile(QtPath(system::HomeFolder())),
                        QUrl::fromLocalFile(QtPath(system::DocumentsFolder())), QUrl::fromLocalFile("/")});
        if (request.RecentFolders)
            AddRecentFolders();
        if (request.RecentFiles)
            AddRecentFiles();
        if (request.AdjustName && mode == AcceptOpen)
            AcceptUnfinishedNames();
        if (request.OnHelp)
            AddHelpButton();
    }

    bool Run()
    {
        if (RunDialog(*this, m_request.Owner) != Accepted)
            return false;
        m_request.FileNames.clear();
        for (const QString& file : selectedFiles())
            m_request.FileNames.push_back(QFileInfo(file).absoluteFilePath().toStdString());
        m_request.FileName = m_request.FileNames.at(0);
        m_request.FilterIndex = FilterIndex();
        return true;
    }

protected:
    void accept() override
    {
        if (!m_name.text().isEmpty() && TypedFile().isDir())
            return EnterTypedFolder();
        // A file without an extension can be opened under its own name.
        if (acceptMode() == AcceptSave || !TypedFile().exists())
            AdjustName(false);
        QFileDialog::accept();
    }

private:
    int FilterIndex() const { return m_request.Filters.empty() ? m_request.FilterIndex : m_types.currentIndex() + 1; }
    QFileInfo TypedFile() const { return QFileInfo(directory(), m_name.text()); }
    QGridLayout& Grid() const { return static_cast<QGridLayout&>(*layout()); }

    /// Qt's Save dialog would keep the folder's name as that of the file, under an empty list of completions.
    void EnterTypedFolder()
    {
        setDirectory(TypedFile().absoluteFilePath());
        m_name.clear();
        m_name.completer()->popup()->hide();
    }

    void AddFilters()
    {
        if (m_request.Filters.empty()) {
            m_types.hide();
            return findChild<QLabel*>("fileTypeLabel")->hide();
        }
        QStringList filters;
        for (const TFileFilter& filter : m_request.Filters)
            filters << NameFilter(filter);
        setOption(HideNameFilterDetails);
        setNameFilters(filters);
        selectNameFilter(filters.value(m_request.FilterIndex - 1, filters.front()));
        if (!m_request.AdjustName)
            return;
        // Between these two signals Qt replaces whatever extension the name has; that decision is the caller's.
        connect(&m_types, &QComboBox::currentIndexChanged, this, [this] { m_nameBeforeType = m_name.text(); });
        connect(&m_types, &QComboBox::activated, this, [this] {
            if (const auto name = std::exchange(m_nameBeforeType, std::nullopt))
                m_name.setText(*name);
            AdjustName(true);
        });
    }

    void AdjustName(bool filterChanged)
    {
        if (m_request.AdjustName && !m_name.text().isEmpty() && !m_name.text().contains('"') && !TypedFile().isDir())
            m_name.setText(QtPath(m_request.AdjustName(m_name.text().toStdString(), FilterIndex(), filterChanged)));
    }

    /// Qt would grey the button for a name that lacks its extension, as no such file exists.
    void AcceptUnfinishedNames()
    {
        connect(&m_name, &QLineEdit::textChanged, this, [this](const QString& name) {
            if (!name.isEmpty())
                findChild<QDialogButtonBox*>()->button(QDialogButtonBox::Open)->setEnabled(true);
        });
    }

    void AddRecentFolders()
    {
        auto& folders = AddWidget<QComboBox>();
        auto& label = AddWidget<QLabel>("&Folder:");
        label.setBuddy(&folders);
        folders.setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon);
        for (const std::string& folder : *m_request.RecentFolders)
            if (QFileInfo(QtPath(folder)).isDir())
                folders.addItem(QDir::cleanPath(QtPath(folder)));
        const int row = Grid().rowCount();
        Grid().addWidget(&label, row, 0);
        Grid().addWidget(&folders, row, 1);

        // A current folder that is not a recent one heads the list while it is shown.
        const auto follow = [&folders, recentCount = folders.count()](const QString& current) {
            if (folders.count() > recentCount)
                folders.removeItem(0);
            if (folders.findText(current) < 0)
                folders.insertItem(0, current);
            folders.setCurrentText(current);
        };
        follow(directory().absolutePath());
        // The dialog's own signal misses typed folders and the Back button.
        connect(findChild<QFileSystemModel*>(), &QFileSystemModel::rootPathChanged, &folders, follow);
        connect(&folders, &QComboBox::textActivated, this, [this](const QString& folder) {
            const QString name = QFileInfo(m_name.text()).fileName();
            setDirectory(folder);
            m_name.setText(name);
        });
    }

    void AddRecentFiles()
    {
        auto& menu = AddWidget<QMenu>(this);
        QAction* drop =
            m_name.addAction(style()->standardIcon(QStyle::SP_TitleBarUnshadeButton), QLineEdit::TrailingPosition);
        drop->setToolTip("Recent files");
        drop->setShortcut(Qt::ALT | Qt::Key_Down);
        drop->setShortcutContext(Qt::WidgetShortcut);
        connect(drop, &QAction::triggered, this, [this, &menu] {
            menu.clear();
            for (const std::string& file : m_request.RecentFiles(FilterIndex()))
                menu.addAction(QtPath(file).replace("&", "&&"), this, [this, file] { m_name.setText(QtPath(file)); });
            if (menu.isEmpty())
                menu.addAction("No recent files")->setEnabled(false);
            menu.setMinimumWidth(m_name.width());
            menu.popup(m_name.mapToGlobal(m_name.rect().bottomLeft()));
        });
    }

    void AddHelpButton()
    {
        auto& help = AddWidget<QPushButton>("&Help");
        help.setAutoDefault(false);
        Grid().addWidget(&help, Grid().rowCount() - (m_request.RecentFolders ? 1 : 0), 2);
        connect(&help, &QPushButton::clicked, this, [this] { Defer(m_request.OnHelp); });
    }

    TFileDialog& m_request;
    QLineEdit& m_name;
    QComboBox& m_types;
    std::optional<QString> m_nameBeforeType;
};

} // namespace

int MessageBox(HWND owner, std::string_view text, std::string_view caption, unsigned flags)
{
    constexpr int IconStep = MB_ICONHAND, DefaultStep = MB_DEFBUTTON2;
    const std::vector<TBoxButton> buttons = BoxButtons(flags);
    if (!HasDisplay()) {
        std::fprintf(stderr, "%s: %s\n", qUtf8Printable(QtText(caption)), qUtf8Printable(QtText(text)));
        return buttons.back().Id;
    }
    EnsureToolkit();
    QMessageBox box;
    box.setWindowTitle(QtText(caption));
    box.setTextFormat(Qt::PlainText);
    box.setText(QtText(text));
    box.setWindowFlag(Qt::WindowStaysOnTopHint, flags & (MB_TOPMOST | MB_SYSTEMMODAL));
    if (const int icon = static_cast<int>(flags & MB_ICONMASK) / IconStep)
        box.setIconPixmap(QPixmap::fromImage(ToQImage(LoadIcon(static_cast<TSystemIcon>(IDI_HAND + icon - 1)))));

    QList<QAbstractButton*> widgets;
    for (const TBoxButton& button : buttons)
        widgets << box.addButton(button.Caption, QMessageBox::ActionRole);
    box.setDefaultButton(static_cast<QPushButton*>(widgets.value((flags & MB_DEFMASK) / DefaultStep, widgets.front())));
    box.setEscapeButton(widgets.back());
    RunDialog(box, owner);
    const auto clicked = widgets.indexOf(box.clickedButton());
    return clicked < 0 ? buttons.back().Id : buttons[clicked].Id;
}

void MessageBeep(unsigned)
{
    EnsureToolkit();
    QApplication::beep();
}

bool GetOpenFileName(TFileDialog& dialog)
{
    EnsureToolkit();
    return TFileWidget(dialog, QFileDialog::AcceptOpen).Run();
}

bool GetSaveFileName(TFileDialog& dialog)
{
    EnsureToolkit();
    return TFileWidget(dialog, QFileDialog::AcceptSave).Run();
}

std::optional<std::string> ChooseFolder(HWND owner, std::string_view title, std::string_view initialFolder)
{
    EnsureToolkit();
    QFileDialog dialog(nullptr, QtText(title), QtPath(initialFolder));
    dialog.setFileMode(QFileDialog::Directory);
    dialog.setOption(QFileDialog::ShowDirsOnly);
    if (RunDialog(dialog, owner) != QDialog::Accepted)
        return std::nullopt;
    return dialog.selectedFiles().value(0).toStdString();
}

} // namespace qor::gui
