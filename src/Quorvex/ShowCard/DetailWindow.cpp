#include "Quorvex/ShowCard/DetailWindow.h"
#include "Hubrix/Hubrix.h"
#include "Quorvex/Public/CutOut.h"
#include "Quorvex/Public/ElectricalInfoModel.h"
#include "Quorvex/Public/QuorixPropItem.h"
#include "Quorvex/ShowCard/AddFace/AddFaceWnd.h"
#include "Quorvex/ShowCard/Object/BodyAttributes.h"
#include "Quorvex/ShowCard/TelecomOperator.h"
#include <QBuffer>
#include <QCoreApplication>
#include <QHeaderView>
#include <QLabel>
#include <QLayout>
#include <QPointer>
#include <QPushButton>
#include <QTreeView>

namespace quorvex {

DetailWindow::DetailWindow(QWidget* parent, double width, double height)
    : QDialog(parent, Qt::Dialog | Qt::FramelessWindowHint), m_width(width), m_height(height)
{
    setAttribute(Qt::WA_TranslucentBackground);
    setAttribute(Qt::WA_DeleteOnClose);
}

void DetailWindow::SetParts(const Parts& parts)
{
    m_parts = parts;
    connect(parts.close, &QPushButton::clicked, this, &QWidget::close);
    parts.close->setToolTip(QCoreApplication::translate(metaObject()->className(), "Close"));
    for (QLabel* label : findChildren<QLabel*>()) label->setTextFormat(Qt::PlainText); // devices write on them

    for (QLabel* label : {parts.camera, parts.time}) NameByScreen(label, label->objectName());
}

void DetailWindow::Open(const CardContent& content, QSize screen)
{
    m_content = content;
    m_screenSize = screen;
    setFixedSize(int(m_width * screen.width()), int(m_height * screen.height()));
    const int side = screen.width() / 52, top = screen.width() / 66, bottom = screen.width() / 56;
    m_parts.room->setContentsMargins(side, top, side, bottom);
    const int button = qMax(24, screen.width() / 80);
    m_parts.close->setFixedSize(button, button);
    m_parts.camera->setText(QString::fromStdString(content.alarm->cameraName));
    m_parts.time->setText(TimeText(*content.alarm));
    ShowContent();
    show();
    raise();
}

bool DetailWindow::TellsOfPhones() { return Fundo::CSingleton<hubrix::CConfigMgr>::Instance()->language == 1; }

QList<CQuorixPropItem*> DetailWindow::SizeAttributes() const
{
    const QList<CQuorixPropItem*> items = findChildren<CQuorixPropItem*>(); // in the form's order
    const bool hasTitles = s_screen >= 2;
    for (CQuorixPropItem* item : items) {
        item->SetTitleVisible(hasTitles);
        item->setFixedSize(int(0.0575 * width()), int((hasTitles ? 0.0845 : 0.0575) * width()));
        item->SetPictureVisible(m_content.withAttributes);
    }
    return items;
}

void DetailWindow::ShowAttributes() const
{
    const QList<CQuorixPropItem*> items = SizeAttributes();
    const CSetAttribute::Rows rows(items.begin(), items.end());
    if (!m_content.withAttributes) return;
    if (m_content.human || m_content.kind == CardKind::SmartBody) return ShowBodyAttributes(m_content, rows);
    CSetAttribute::BuildFacePropItems(*m_content.face, CQuorixSetupWid::GetAttrDisplayConfig(TargetType::Face), rows);
}

void DetailWindow::ShowPhones(QTreeView* table)
{
    auto* model = new CElectricalInfoModel(this);
    table->setModel(model);
    table->header()->setSectionResizeMode(model->columnCount() - 1, QHeaderView::Stretch);
    if (!m_content.showElectricalInfo) return;
    for (const protocol::IntelAlarmMEFInfo& phone : m_content.alarm->alarmInfo.IntelAlarmMEFInfoList) {
        const char* carrier = GetTelecomOperatorType(phone.bandIdx);
        QList<QStandardItem*> row;
        for (const std::string& text : {phone.time, phone.IMSI, phone.IMEI})
            row += new QStandardItem(QString::fromStdString(text));
        row += new QStandardItem(
            QCoreApplication::translate("quorvex::CFaceShowDeatilWid", carrier ? carrier : "Unknown"));
        model->appendRow(row);
    }
}

void DetailWindow::AddEnrolButton(double x, double y)
{
    auto* button = new QPushButton(this);
    button->setObjectName("m_pAddBtn");
    button->setToolTip(QCoreApplication::translate(metaObject()->className(), "AddToFacePictureLibrary"));
    const int side = int(0.034 * width());
    button->setGeometry(int(x * width()), int(y * height()), side, side);
    connect(button, &QPushButton::clicked, this, &DetailWindow::OnAddFDLibClicked);
}

static QByteArray FindEnrolledPicture(const protocol::IntelAlarmFaceInfo& face)
{
    const bool isScene = !HasData(face.SubPic);
    const protocol::AlarmPictureInfo& picture = isScene ? face.bkPic : face.SubPic;
    if (!HasData(picture)) return {};
    const QByteArray bytes = QByteArray::fromStdString(picture.picBinary->data);
    if (!isScene || !HasTarget(picture)) return bytes;
    const QImage scene = QImage::fromData(bytes);
    QBuffer jpeg;
    scene.copy(CutOut(scene.size(), picture.PictureRectList[0])).save(&jpeg, "JPEG", 50);
    return jpeg.data();
}

void DetailWindow::OnAddFDLibClicked()
{
    if (!m_enrolment) m_enrolment = new CAddFaceWnd(this);
    const QPointer<CAddFaceWnd> enrolment = m_enrolment; // goes with this window
    const QByteArray picture = FindEnrolledPicture(*m_content.face);
    const bool ready = enrolment->SetFacePicture(picture.constData(), picture.size());
    if (ready && enrolment) enrolment->exec();
}

} // namespace quorvex
