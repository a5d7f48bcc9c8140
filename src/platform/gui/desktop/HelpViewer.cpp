#include "platform/gui/CommonDialogs.h"
#include "platform/gui/Help.h"
#include "platform/gui/Screen.h"
#include "platform/gui/toolkit/Peer.h"
#include "platform/gui/toolkit/Toolkit.h"

#include <QApplication>
#include <QDir>
#include <QGridLayout>
#include <QLineEdit>
#include <QListWidget>
#include <QPushButton>
#include <QRegularExpression>
#include <QShortcut>
#include <QTextBrowser>
#include <QTextDocumentFragment>

#include <algorithm>

namespace qor::gui {
namespace {

constexpr char FirstPage[] = "index.html";

constexpr char StyleSheet[] = R"(
    h1 { font-size: x-large; color: #1f4f8f; } h2 { font-size: large; color: #1f4f8f; margin-top: 16px; }
    p, li { line-height: 125%; } a { text-decoration: none; } th { background-color: #e8edf4; text-align: left; }
    td, th { padding: 3px 8px; } kbd, code { background-color: #eef0f3; })";

constexpr char UsingHelp[] = R"(<h1>Using Help</h1>
    <p>Press <kbd>F1</kbd> for help on the menu item, tool or dialog that you are working with.</p>
    <p>The list at the left holds every topic. Type into the field above it to keep only the topics that mention your
    words.</p>
    <p>Coloured words lead to other topics. <b>Back</b> and <b>Forward</b> retrace your steps, and <b>Contents</b>
    returns to the first page. <kbd>Esc</kbd> closes this window.</p>)";

struct TTopic
{
    QString File;
    QString Title;
    QString Words;
    QStringList Contexts;

    bool Answers(int context, bool byRange) const
    {
        return std::ranges::any_of(Contexts, [&](const QString& entry) {
            const QStringList ends = entry.split('-');
            return (ends.size() > 1) == byRange && context >= ends.front().toInt() && context <= ends.back().toInt();
        });
    }
};

QByteArray ReadHelpFile(const QString& name)
{
    const auto bytes = system::FindResource(nullptr, name.toStdString(), system::RT_FILE).value_or("");
    return {bytes.data(), std::ssize(bytes)};
}

std::vector<TTopic> ReadTopics(const QString& folder)
{
    const auto plain = [](const QString& html) { return QTextDocumentFragment::fromHtml(html).toPlainText(); };
    const QRegularExpression title("<title>([^<]*)"), contexts(R"(<meta\s+name="contexts"\s+content="([^"]*))");
    std::vector<TTopic> topics;
    for (const auto& id : system::EnumResourceNames(nullptr, system::RT_FILE)) {
        const QString name = QString::fromStdString(id.Name);
        if (!name.startsWith(folder) || !name.endsWith(".html"))
            continue;
        const QString html = ReadHelpFile(name);
        topics.push_back({name.mid(folder.size()), plain(title.match(html).captured(1)), plain(html),
                          contexts.match(html).captured(1).simplified().split(' ', Qt::SkipEmptyParts)});
    }
    std::ranges::sort(topics, {},
                      [](const TTopic& topic) { return std::pair(topic.File != FirstPage, topic.Title.toLower()); });
    return topics;
}

class TTopicBrowser : public QTextBrowser
{
public:
    QString Folder;

    /// Only the help's own files are ever read.
    QVariant loadResource(int, const QUrl& name) override
    {
        const QByteArray bytes = ReadHelpFile(QDir::cleanPath(Folder + name.path()));
        return name.path().endsWith(".html") ? QVariant(QString::fromUtf8(bytes)) : QVariant(bytes);
    }
};

class THelpViewer : public QWidget
{
public:
    THelpViewer()
    {
        constexpr int ListWidth = 220, TextPixels = 13, TextMargin = 16;
        auto& grid = AddWidget<QGridLayout>(this);
        grid.addWidget(&m_search, 0, 0);
        grid.addWidget(&m_list, 1, 0);
        grid.addWidget(&m_browser, 1, 1, 1, 4);
        grid.setColumnStretch(4, 1);
        AddButton(grid, 1, "&Contents", [this] { Open(FirstPage); });
        AddStepButton(grid, 2, "&Back", &QTextBrowser::backward, &QTextBrowser::backwardAvailable);
        AddStepButton(grid, 3, "&Forward", &QTextBrowser::forward, &QTextBrowser::forwardAvailable);

        m_search.setPlaceholderText("Search");
        m_search.setClearButtonEnabled(true);
        m_search.setFixedWidth(ListWidth);
        m_list.setFixedWidth(ListWidth);
        m_list.setSpacing(1);
        m_list.setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
        QFont text = font();
        text.setPixelSize(TextPixels);
        m_browser.setFont(text);
        m_browser.setOpenExternalLinks(true);
        m_browser.document()->setDefaultStyleSheet(StyleSheet);
        m_browser.document()->setDocumentMargin(TextMargin);

        connect(&m_search, &QLineEdit::textChanged, this, &THelpViewer::Search);
        connect(&m_list, &QListWidget::currentRowChanged, this, [this](int row) {
            if (row >= 0)
                Open(m_topics[row].File);
        });
        connect(&m_browser, &QTextBrowser::sourceChanged, this, &THelpViewer::MarkTopic);
        AddWidget<QShortcut>(Qt::Key_Escape, this, [this] { hide(); });
        resize(860, 600);
    }

    /// False when there is no such help file.
    bool Load(const QString& name)
    {
        const QString folder = "help/" + name + '/';
        if (folder == m_browser.Folder)
            return true;
        auto topics = ReadTopics(folder);
        if (topics.empty())
            return false;
        m_list.clear();
        m_topics = std::move(topics);
        for (const TTopic& topic : m_topics)
            m_list.addItem(topic.Title);
        m_browser.Folder = folder;
        m_browser.setSource({});
        m_browser.clearHistory();
        setWindowTitle(m_topics.front().Title);
        return true;
    }

    void ShowContext(int context)
    {
        for (const bool byRange : {false, true})
            for (const TTopic& topic : m_topics)
                if (topic.Answers(context, byRange))
                    return Open(topic.File);
        Open(m_topics.front().File);
    }

    void ShowUsingHelp()
    {
        m_list.setCurrentRow(-1);
        m_browser.setHtml(UsingHelp);
        if (m_topics.empty())
            setWindowTitle("Help");
    }

    void Present(bool searching)
    {
        m_search.clear();
        (searching ? static_cast<QWidget&>(m_search) : m_browser).setFocus();
        showNormal();
        raise();
        activateWindow();
    }

private:
    QPushButton& AddButton(QGridLayout& grid, int column, const char* caption, const std::function<void()>& onClick)
    {
        auto& button = AddWidget<QPushButton>(caption);
        grid.addWidget(&button, 0, column);
        connect(&button, &QPushButton::clicked, this, onClick);
        return button;
    }

    void AddStepButton(QGridLayout& grid, int column, const char* caption, auto step, auto available)
    {
        QPushButton& button = AddButton(grid, column, caption, [this, step] { (m_browser.*step)(); });
        button.setEnabled(false);
        connect(&m_browser, available, &button, &QWidget::setEnabled);
    }

    void Open(const QString& file)
    {
        if (m_browser.source() == QUrl(file))
            m_browser.reload();
        else
            m_browser.setSource(file);
        MarkTopic();
    }

    void MarkTopic()
    {
        const QSignalBlocker quiet(m_list);
        const auto found = std::ranges::find(m_topics, m_browser.source().path().toLower(), &TTopic::File);
        m_list.setCurrentRow(found == m_topics.end() ? -1 : static_cast<int>(found - m_topics.begin()));
    }

    void Search(const QString& text)
    {
        const QStringList words = text.split(' ', Qt::SkipEmptyParts);
        for (int row = 0; row < m_list.count(); ++row) {
            const QString all = m_topics[row].Title + ' ' + m_topics[row].Words;
            m_list.setRowHidden(row, !std::ranges::all_of(words, [&](const QString& word) {
                                    return all.contains(word, Qt::CaseInsensitive);
                                }));
        }
    }

    QLineEdit m_search;
    QListWidget m_list;
    TTopicBrowser m_browser;
    std::vector<TTopic> m_topics;
};

} // namespace

bool WinHelp(HWND owner, std::string_view path, unsigned command, std::uintptr_t data)
{
    auto& viewer = Immortal<std::optional<THelpViewer>>();
    if (command == HELP_QUIT) {
        viewer.reset();
        return true;
    }
    EnsureToolkit();
    if (!viewer)
        viewer.emplace();

    const QFileInfo file(QtText(path.substr(0, path.find('>'))));
    if (command == HELP_HELPONHELP) {
        viewer->ShowUsingHelp();
    } else if (viewer->Load(file.completeBaseName().toLower())) {
        viewer->ShowContext(command == HELP_CONTEXT ? static_cast<int>(data) : -1);
    } else {
        MessageBox(owner, "Cannot find the help file " + SuiteText(file.fileName()) + ".", "Help", MB_ICONASTERISK);
        return false;
    }
    viewer->Present(command == HELP_KEY);
    return true;
}

} // namespace qor::gui
