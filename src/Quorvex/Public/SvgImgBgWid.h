// Widgets that show an SVG picture as large as they are.
#pragma once
#include <QPushButton>

class CSvgImgBgWid : public QWidget { // also a short text, which lies under the picture
    Q_OBJECT

public:
    using QWidget::QWidget;

    void SetSvgFile(const QString& path);              // empty: no picture
    void SetText(const QString& text, bool small);     // small: also grey
    void SetTextOnly(const QString& text, bool small); // takes the picture away
    void SetKeepAspect(bool keep);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QString m_path, m_text;
    bool m_keepAspect = true;
    bool m_small = false;
};

class CSvgImgBgBtn : public QPushButton { // a button that is nothing but its picture
    Q_OBJECT

public:
    using QPushButton::QPushButton;

    void SetSvgFile(const QString& path); // empty: no picture

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QString m_path;
};
