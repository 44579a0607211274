// Dialogs as the host draws them: a title with a close button, the form, and below it the buttons that end them.
#pragma once
#include <QDialog>

class QLabel;
class QPushButton;
class QVBoxLayout;

namespace KestGUIToolkit {

class CBaseDialog : public QDialog {
    Q_OBJECT

public:
    explicit CBaseDialog(QWidget* parent = nullptr);
    void SetTitle(const QString& title);
    QWidget* GetSetUpUiWidget() { return m_form; } // forms are built on it

protected:
    void resizeEvent(QResizeEvent* event) override;
    int GetSizeFactor() const; // of what no style sheet sizes
    QVBoxLayout* const m_layout;

private:
    QLabel* const m_title;
    QWidget* const m_form;
};

class CBaseDialogWithBottom : public CBaseDialog {
    Q_OBJECT

public:
    explicit CBaseDialogWithBottom(QWidget* parent = nullptr);
    QPushButton* GetConfirmBtn() { return m_confirm; } // accepts, as Return does
    QPushButton* GetCancelBtn() { return m_cancel; }   // rejects

private:
    QPushButton *const m_cancel, *const m_confirm; // as Tab reaches them
};

} // namespace KestGUIToolkit
