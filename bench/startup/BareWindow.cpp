// The least that a program can do to show a white window: the yardstick for the editor's start.

#include <QApplication>
#include <QWidget>

int main(int argc, char** argv)
{
    const QApplication application(argc, argv);
    QWidget window;
    window.setPalette(QColor(Qt::white));
    window.showMaximized();
    return QApplication::exec();
}
