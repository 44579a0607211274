/*
 * Fills four counters and passes clicks on four buttons on as signals of the widget. The
 * constructor only builds the form; InitTitle adds fonts, tool tips and connections, and can run
 * again when the screen has changed. SetCounts writes nothing but the numbers, so it may come
 * before or after InitTitle.
 */
#include "Quorvex/Public/QuorixTitle.h"
#include "PlayWindow/ScreenClass.h"
#include "ui_QuorixTitle.h"

namespace quorvex {

CQuorixTitle::CQuorixTitle(QWidget* parent) : QWidget(parent), m_ui(std::make_unique<Ui_QuorixTitle>())
{
    m_ui->setupUi(this);
    for (auto* counter : findChildren<QPushButton*>()) counter->setFocusPolicy(Qt::NoFocus); // it opens nothing
}

CQuorixTitle::~CQuorixTitle() = default;

void CQuorixTitle::InitTitle()
{
    static constexpr int sizes[] = {24, 32, 40, 44, 48};
    QFont font = m_ui->labelFace->font();
    // The table has five sizes, so ScreenClass() has to stay within 0 to 4; class 2 gives 40
    // pixels.
    font.setPixelSize(sizes[ScreenClass()]);
    for (QLabel* label : {m_ui->labelFace, m_ui->labelHuman, m_ui->labelTwoWheel, m_ui->labelVehicle})
        label->setFont(font);

    m_ui->btnFace->setToolTip(tr("Face"));
    m_ui->btnHuman->setToolTip(tr("Human"));
    m_ui->btnVehicle->setToolTip(tr("MotorVehicle"));
    m_ui->btnTwoWheel->setToolTip(tr("Non-motorVehicle"));

    // InitTitle may run repeatedly: without UniqueConnection, a second run would report one click
    // twice. Qt can compare member functions for this, but not lambdas, hence the slots.
    const auto report = [this](QPushButton* button, void (CQuorixTitle::*slot)()) {
        connect(button, &QPushButton::clicked, this, slot, Qt::UniqueConnection);
    };
    report(m_ui->btnHuman, &CQuorixTitle::OnClickedHuman);
    report(m_ui->btnFace, &CQuorixTitle::OnClickedFace);
    report(m_ui->btnVehicle, &CQuorixTitle::OnClickedVehicle);
    report(m_ui->btnTwoWheel, &CQuorixTitle::OnClickedTwoWheel);
}

void CQuorixTitle::SetCounts(uint32_t face, uint32_t human, uint32_t nonMotorVehicle, uint32_t motorVehicle)
{
    m_ui->labelFace->setText(QString::number(face));
    m_ui->labelHuman->setText(QString::number(human));
    m_ui->labelTwoWheel->setText(QString::number(nonMotorVehicle));
    m_ui->labelVehicle->setText(QString::number(motorVehicle));
}

} // namespace quorvex
