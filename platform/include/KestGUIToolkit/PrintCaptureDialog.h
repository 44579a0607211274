// Prints a saved picture, or writes it as a PDF file.
#pragma once
#include "KestGUIToolkit/BaseDialog.h"
#include <QImage>

class QComboBox;
class QPrinter;

namespace KestGUIToolkit {

class CPrintCaptureDialog : public CBaseDialogWithBottom {
    Q_OBJECT

public:
    explicit CPrintCaptureDialog(QWidget* parent);
    void SetName(const QString& name) { m_name = name; } // the camera's name
    void SetPixmapPath(const QString& path) { m_path = path; }
    void SetTime(const QString& time) { m_time = time; }
    void LoadPrint(); // shows the page with all that was set; the picture comes when it has been read
    void accept() override;

private:
    void ShowPage();
    void Paint(class QPainter& painter, const QRect& page) const;
    bool PrintTo(QPrinter& printer) const;

    QLabel* const m_preview;
    QComboBox* const m_printers; // the first entry is a PDF file beside the picture
    QString m_name, m_path, m_time;
    QImage m_picture;
};

} // namespace KestGUIToolkit
