// An attribute that is a picture without a tile.
#pragma once
#include <QWidget>
#include <memory>

class Ui_QuorixNoIconPropItem;

namespace quorvex {

class CQuorixNoIconPropItem : public QWidget {
    Q_OBJECT

public:
    explicit CQuorixNoIconPropItem(QWidget* parent = nullptr);
    ~CQuorixNoIconPropItem() override;

private:
    std::unique_ptr<Ui_QuorixNoIconPropItem> m_ui;
};

} // namespace quorvex
