/*
 * Shows a captured picture as a page with its name and time, and prints that page or saves it as a
 * PDF. LoadPrint reads the picture on a worker thread and keeps the confirm button disabled until
 * it has arrived. Paint draws the page for both the preview and the printer, so they share one
 * layout. accept chooses the target and closes the dialog on success.
 */
#include "KestGUIToolkit/PrintCaptureDialog.h"
#include "KestGUIToolkit/PushButton.h"
#include "KestGUIToolkit/ToolTip.h"
#include "Livecast/Workers.h"
#include "Panelstore/Messages.h"
#include <QApplication>
#include <QComboBox>
#include <QDesktopServices>
#include <QFileInfo>
#include <QLabel>
#include <QPainter>
#include <QPointer>
#include <QPrinter>
#include <QPrinterInfo>
#include <QUrl>
#include <QVBoxLayout>

namespace KestGUIToolkit {

CPrintCaptureDialog::CPrintCaptureDialog(QWidget* parent)
    : CBaseDialogWithBottom(parent), m_preview(new QLabel(GetSetUpUiWidget())),
      m_printers(new QComboBox(GetSetUpUiWidget()))
{
    SetTitle(tr("Print"));
    GetConfirmBtn()->setText(tr("Print"));
    m_printers->addItem(tr("PDFFile"));
    m_printers->addItems(QPrinterInfo::availablePrinterNames());
    auto* const layout = new QVBoxLayout(GetSetUpUiWidget());
    layout->setContentsMargins(16, 16, 16, 16);
    layout->setSpacing(12);
    layout->addWidget(m_preview);
    layout->addWidget(m_printers);
    m_printers->setFocus(); // while the default button waits for the picture, the closing one would have the keys
}

void CPrintCaptureDialog::LoadPrint()
{
    m_picture = {};
    GetConfirmBtn()->setEnabled(false);
    ShowPage();
    // The worker decodes the file but leaves the dialog's members alone. They are used in the
    // queued call on the GUI thread, where the QPointer tells whether the dialog still lives.
    Livecast::Workers().start([path = m_path, dialog = QPointer<CPrintCaptureDialog>(this)] {
        const auto show = [=, picture = QImage(path)] {
            // A slow load of an earlier path must not replace the newer picture.
            if (!dialog || dialog->m_path != path) return;
            dialog->m_picture = picture;
            dialog->GetConfirmBtn()->setEnabled(true);
            dialog->ShowPage();
        };
        QMetaObject::invokeMethod(qApp, show, Qt::QueuedConnection);
    });
}

void CPrintCaptureDialog::ShowPage()
{
    QPixmap page(QSize(594, 420) * GetSizeFactor()); // A4
    page.fill(Qt::white);
    QPainter painter(&page);
    Paint(painter, page.rect().marginsRemoved(QMargins(20, 20, 20, 20) * GetSizeFactor()));
    painter.end();
    m_preview->setPixmap(page);
    adjustSize();
}

void CPrintCaptureDialog::Paint(QPainter& painter, const QRect& page) const
{
    QFont font = painter.font();
    // Sizes follow the page height, so preview and paper look alike: 380 pixels give letters of
    // 15, 4800 dots give 200.
    font.setPixelSize(page.height() / 24);
    painter.setFont(font);
    painter.setPen(Qt::black);
    QRect text;
    painter.drawText(page, Qt::AlignLeft | Qt::AlignTop, m_name, &text);
    painter.drawText(page, Qt::AlignRight | Qt::AlignTop, m_time);
    const QRect room = page.adjusted(0, text.height() * 3 / 2, 0, 0);
    // A picture of 1920 x 1080 in a room of 554 x 353 becomes 554 x 311. It is centred across,
    // then moved up under the name.
    QRect place(QPoint(), m_picture.size().scaled(room.size(), Qt::KeepAspectRatio));
    place.moveCenter(room.center());
    place.moveTop(room.top());
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.drawImage(place, m_picture);
}

static QString CreatePDF(const QFileInfo& picture) // beside it; empty: it can't be made
{
    const QString base = picture.path() + '/' + picture.completeBaseName();
    QFile file(base + ".pdf");
    // NewOnly refuses an existing file, so shot.jpg leads to "shot.pdf", then "shot 2.pdf" and so
    // on. If opening fails though no such file exists, another number wouldn't help and the loop
    // would not end.
    for (int number = 2; !file.open(QIODevice::WriteOnly | QIODevice::NewOnly); ++number) {
        if (!file.exists()) return {};
        file.setFileName(QString("%1 %2.pdf").arg(base).arg(number));
    }
    return file.fileName();
}

bool CPrintCaptureDialog::PrintTo(QPrinter& printer) const
{
    // The orientation has to be set before begin; width and height below are then those of the
    // lying page.
    printer.setPageOrientation(QPageLayout::Landscape);
    QPainter painter;
    if (!painter.begin(&printer)) return false;
    Paint(painter, QRect(0, 0, printer.width(), printer.height()));
    return painter.end();
}

void CPrintCaptureDialog::accept()
{
    QPrinter printer(QPrinter::HighResolution);
    const bool isPDF = m_printers->currentIndex() == 0;
    const QString pdf = isPDF ? CreatePDF(QFileInfo(m_path)) : QString();
    if (isPDF) printer.setOutputFileName(pdf);
    else printer.setPrinterName(m_printers->currentText());
    // Without a file for the PDF, PrintTo isn't called. After a failure the file made by CreatePDF
    // is removed, and the dialog stays open for another choice.
    if ((isPDF && pdf.isEmpty()) || !PrintTo(printer)) {
        if (!pdf.isEmpty()) QFile::remove(pdf);
        return CToolTip::ShowText(m_printers->mapToGlobal(QPoint()), tr("PrintingFailed"), m_printers);
    }
    if (isPDF && !QDesktopServices::openUrl(QUrl::fromLocalFile(pdf))) // nothing opens it: the user is told where it is
        CUiSingleton<Panelstore::CInformationMgr>::Instance()->ShowInformationAtScreenRightBottom(
            pdf, parentWidget(), true, false, false);
    CBaseDialogWithBottom::accept();
}

} // namespace KestGUIToolkit
