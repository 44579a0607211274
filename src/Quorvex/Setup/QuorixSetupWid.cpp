#include "Quorvex/Setup/QuorixSetupWid.h"
#include "ui_QuorixSetupWid.h"

namespace quorvex {

static AttributeConfigInfo DefaultConfig()
{
    AttributeConfigInfo config;
    config.PreviewMode = 1;
    config.ShowHuman = config.ShowCar = config.ShowHumanToFace = config.ShowFrequency = config.ShowLowFrequency = true;
    config.ShowComtractSuc = config.ShowComtractFail = config.ShowStranger = config.ShowFaceSnap = true;
    config.ShowFaceMonitor = true;
    config.AttrEnable = config.AttributeForFaceEnable = config.AttributeForPersonEnable = true;
    config.AttributeForCarEnable = config.AttributeForBikeEnable = config.AttributeForOtherEnable = true;
    config.AttributeForFace = 0x0080602C;
    config.AttributeForPerson = 0x7D;
    config.AttributeForCar = 0x4B;
    config.AttributeForBike = 0x300027;
    config.AttributeForOther = 1;
    return config;
}

CQuorixSetupWid::CQuorixSetupWid(QWidget* parent)
    : QDialog(parent, Qt::FramelessWindowHint | Qt::Dialog), m_ui(std::make_unique<Ui_QuorixSetupWid>()),
      m_config(DefaultConfig())
{
    m_ui->setupUi(this);
    setAttribute(Qt::WA_TranslucentBackground);
    setAttribute(Qt::WA_ShowModal);
    m_ui->m_pSetupBtnClose->setToolTip(tr("Close"));
    connect(m_ui->m_pSetupBtnClose, &QPushButton::clicked, this, &QDialog::reject);
}

CQuorixSetupWid::~CQuorixSetupWid() = default;

void CQuorixSetupWid::ApplyScreenSize()
{
    if (s_screen == 0) setFixedSize(880, 744);
    if (s_screen == 1 || s_screen == 2) setFixedSize(906, 766);
    NameByScreen(this, "m_pTreeView_VQTRA_");
}

} // namespace quorvex
