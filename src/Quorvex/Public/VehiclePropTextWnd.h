// One attribute of a vehicle as a line of text behind a dot.
#pragma once
#include <QWidget>
#include <memory>

class Ui_VehiclePropTextWnd;

namespace quorvex {

class CVehiclePropTextWnd : public QWidget {
    Q_OBJECT

public:
    explicit CVehiclePropTextWnd(QWidget* parent = nullptr);
    ~CVehiclePropTextWnd() override;

    void SetValueText(const QString& text);
    void SetVisible(bool visible); // the room stays

private:
    std::unique_ptr<Ui_VehiclePropTextWnd> m_ui;
};

} // namespace quorvex
