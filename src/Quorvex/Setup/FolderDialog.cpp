#include "Quorvex/Setup/FolderDialog.h"
#include "PlayWindow/ActionSet.h"
#include "PlayWindow/DiskSpace.h"
#include "PlayWindow/ScreenClass.h"
#include <QCoreApplication>
#include <QFileDialog>
#include <QFileIconProvider>
#include <QHeaderView>
#include <QPointer>
#include <QSplitter>
#include <QToolButton>
#include <QTreeView>

namespace quorvex {

namespace {

QIcon Drawing(const char* name) { return KestPlayWindow::FindIcon(QString(":/Quorvex/Look/%1.svg").arg(name)); }

struct FolderIcons : QFileIconProvider { // there is nothing but folders; a thread of Qt's asks, too
    QIcon icon(IconType) const override { return folder; }
    QIcon icon(const QFileInfo&) const override { return folder; }
    const QIcon folder = Drawing("folder");
};

// Where the desktop has no dialog of its own, Qt draws one, which knows neither our icons nor the size of the screen.
void Dress(QFileDialog& dialog)
{
    const int factor = SizeFactor();
    SizeRoom(&dialog);
    dialog.resize(QSize(720, 480) * factor);
    static constexpr std::pair<const char*, const char*> buttons[] = {{"backButton", "left_on"},
        {"forwardButton", "right_on"}, {"toParentButton", "up"}, {"newFolderButton", "plus"}};
    for (const auto& [button, icon] : buttons)
        if (auto* found = dialog.findChild<QToolButton*>(button)) {
            found->setIcon(Drawing(icon));
            found->setIconSize(QSize(16, 16) * factor);
        }
    for (const char* part : {"fileTypeLabel", "fileTypeCombo", "listModeButton", "detailModeButton", "lookInLabel"})
        if (auto* found = dialog.findChild<QWidget*>(part)) found->hide(); // they offer nothing to choose
    dialog.setLabelText(QFileDialog::FileName, QCoreApplication::translate("QuorixSetupWid", "CapturePath"));
    dialog.setLabelText(QFileDialog::Accept, dialog.labelText(QFileDialog::Accept).remove('&')); // as other buttons
    if (auto* places = dialog.findChild<QSplitter*>()) places->setSizes({160 * factor, 560 * factor});
    if (auto* folders = dialog.findChild<QTreeView*>()) {
        folders->setHeaderHidden(true);
        for (int column = 1; column < folders->model()->columnCount(); ++column) folders->hideColumn(column);
        folders->header()->setSectionResizeMode(0, QHeaderView::Stretch);
    }
}

} // namespace

QString AskForFolder(QWidget* parent, const QString& title, const QString& folder)
{
    // The dialog itself would wait for a drive that hangs, and it is just then that another folder is chosen.
    const QPointer<QWidget> owner = parent;
    const auto find = [folder] { return QFileInfo(folder).isDir() ? folder : QFileInfo(folder).path(); };
    const QString begin = disk::Ask(find, QDir::homePath(), 1000);
    if (parent && !owner) return {};

    FolderIcons icons;
    const QPointer<QFileDialog> dialog = new QFileDialog(parent, title, begin);
    dialog->setFileMode(QFileDialog::Directory);
    dialog->setOptions(QFileDialog::ShowDirsOnly | QFileDialog::DontResolveSymlinks);
    dialog->setIconProvider(&icons);
    Dress(*dialog);
    const bool isChosen = dialog->exec() == QDialog::Accepted;
    if (!dialog) return {};
    const QString chosen = isChosen ? dialog->selectedFiles().value(0) : QString();
    delete dialog;
    return chosen;
}

} // namespace quorvex
