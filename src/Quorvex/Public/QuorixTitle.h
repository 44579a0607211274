#pragma once
#include <QWidget>
#include <memory>

class Ui_QuorixTitle;

namespace quorvex {

// The bar at the top of the dashboard: a button and a counter for each kind of target.
class CQuorixTitle : public QWidget {
    Q_OBJECT

public:
    explicit CQuorixTitle(QWidget* parent);
    ~CQuorixTitle() override;

    void InitTitle(); // after each change of the screen's width; clicks are reported from the first call on
    void SetCounts(uint32_t face, uint32_t human, uint32_t nonMotorVehicle, uint32_t motorVehicle);

signals:
    void signalClickedHuman();
    void signalClickedFace();
    void signalClickedVehicle();
    void signalClickedTwoWheel();

private slots:
    void OnClickedHuman() { emit signalClickedHuman(); }
    void OnClickedFace() { emit signalClickedFace(); }
    void OnClickedVehicle() { emit signalClickedVehicle(); }
    void OnClickedTwoWheel() { emit signalClickedTwoWheel(); }

private:
    std::unique_ptr<Ui_QuorixTitle> m_ui;
};

} // namespace quorvex
