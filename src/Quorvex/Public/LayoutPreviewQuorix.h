#pragma once
#include <QWidget>
#include <memory>

class Ui_LayoutPreviewQuorix;

namespace quorvex {

class CLayoutPreviewQuorix : public QWidget { // a small picture of the dashboard, with the parts that it will show
    Q_OBJECT

public:
    explicit CLayoutPreviewQuorix(QWidget* parent);
    ~CLayoutPreviewQuorix() override;

    void SetPreviewMode(int mode); // as AttributeConfigInfo::PreviewMode
    void ShowHumanArea(bool show);
    void ShowCarArea(bool show);
    void ShowSnapArea(bool show);
    void SetRightAreas(bool match, bool noMatch, bool stranger, bool faceAndBody, bool highFrequency, bool faceSnap,
        bool lowFrequency, bool faceMonitor);

private:
    std::unique_ptr<Ui_LayoutPreviewQuorix> m_ui;
};

} // namespace quorvex
