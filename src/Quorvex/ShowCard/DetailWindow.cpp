#include "Quorvex/ShowCard/DetailWindow.h"
#include "Device/DeviceKinds.h"
#include "Hubrix/Hubrix.h"
#include "PlayWindow/ActionSet.h"
#include "PlayWindow/AskDevice.h"
#include "PlayWindow/ScreenClass.h"
#include "Quorvex/Pictures/CutOut.h"
#include "Quorvex/Pictures/PictureWidget.h"
#include "Quorvex/Public/FocusFrame.h"
#include "Quorvex/Public/OrSlash.h"
#include "Quorvex/Public/QuorixPropItem.h"
#include "Quorvex/ShowCard/AddFace/AddFaceWnd.h"
#include "Quorvex/ShowCard/ElectricalInfoModel.h"
#include "Quorvex/ShowCard/Object/BodyAttributes.h"
#include "Quorvex/ShowCard/ShowPictures.h"
#include "Quorvex/ShowCard/TelecomOperator.h"
#include <QCoreApplication>
#include <QHBoxLayout>
#include <QHeaderView>
#include <QKeyEvent>
#include <QLabel>
#include <QMouseEvent>
#include <QPushButton>
#include <QTreeView>
#include <QVBoxLayout>

namespace quorvex {

void DetailWindow::SetParts(const Parts& parts)
{
    m_parts = parts;
    SetFrame(parts.close, parts.room);
    for (QLabel* label : {parts.camera, parts.time}) NameByScreen(label, label->objectName());
}

void DetailWindow::Open(const CardContent& content, QSize screen)
{
    m_content = content;
    FitTo(screen);
    m_parts.camera->setText(OrSlash(content.alarm->cameraName));
    m_parts.time->setText(TimeText(content.alarm));
    m_live = AddCameraButton(206, tr("ShowCameraLive"), Live);
    m_past = AddCameraButton(173, tr("PlayThisMoment"), Past);
    SetMoment({content.alarm->cameraID, QDateTime::fromSecsSinceEpoch(content.alarm->alarmTime)});
    ShowContent();
    show();
}

void DetailWindow::SetMoment(const Moment& moment)
{
    m_moment = moment;
    const bool hasCamera = !moment.cameraID.empty() || !moment.deviceID.empty();
    m_live->setEnabled(hasCamera);
    m_past->setEnabled(hasCamera && moment.time.isValid());
}

QPushButton* DetailWindow::AddButton(const char* name, const QString& toolTip)
{
    if (!m_buttons) { // right behind the time, which is as long for each alarm
        auto* row = new QWidget(m_parts.time->parentWidget());
        row->setObjectName("m_pCameraRow");
        delete m_parts.time->parentWidget()->layout()->replaceWidget(m_parts.time, row);
        m_buttons = new QHBoxLayout(row);
        m_buttons->setContentsMargins(0, 0, 0, 0);
        m_buttons->setSpacing(6 * SizeFactor());
        m_buttons->addWidget(m_parts.time);
        m_buttons->addStretch();
    }
    const int side = qMax(24, int(0.027 * width()));
    auto* button = new QPushButton;
    button->setObjectName(name);
    button->setToolTip(toolTip);
    button->setFocusPolicy(Qt::TabFocus); // a click leaves the arrow keys to what is shown
    button->setFixedSize(side, side);
    button->setIconSize({side * 3 / 4, side * 3 / 4});
    m_buttons->insertWidget(m_buttons->count() - 1, button);
    return button;
}

QPushButton* DetailWindow::AddCameraButton(int icon, const QString& toolTip, Seen seen)
{
    QPushButton* button = AddButton("m_pCameraBtn", toolTip);
    button->setIcon(KestPlayWindow::FindIcon(icon));
    connect(button, &QPushButton::clicked, this, [=] { emit CameraClicked(m_moment, seen == Past); });
    return button;
}

void DetailWindow::OpenByClick(CPictureWidget* picture, const protocol::AlarmPictureInfo& scene, const char* title)
{
    OpenByClick(
        picture, {scene.picBinary, HasTarget(scene) ? scene.PictureRectList[0] : protocol::PictureRect()}, title);
}

void DetailWindow::OpenByClick(CPictureWidget* picture, const Scene& scene, const char* title)
{
    const bool isThere = scene.picture && !scene.picture->data.empty();
    if (isThere) m_scenes[picture] = {scene, title};
    else m_scenes.erase(picture);
    picture->setFocusPolicy(isThere ? Qt::TabFocus : Qt::NoFocus); // Enter opens it, too
    picture->installEventFilter(this);
    picture->setCursor(isThere ? Qt::PointingHandCursor : Qt::ArrowCursor);
}

void DetailWindow::mousePressEvent(QMouseEvent* event)
{
    if (event->button() != Qt::LeftButton || !OpenScene(childAt(event->pos()))) SizedWindow::mousePressEvent(event);
}

void DetailWindow::keyPressEvent(QKeyEvent* event)
{
    const bool isEnter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    if (!isEnter || !OpenScene(focusWidget())) SizedWindow::keyPressEvent(event);
}

bool DetailWindow::eventFilter(QObject* watched, QEvent* event)
{
    if (event->type() == QEvent::FocusIn || event->type() == QEvent::FocusOut)
        if (auto* picture = qobject_cast<CPictureWidget*>(watched))
            ShowFocusFrame(picture, event->type() == QEvent::FocusIn);
    return SizedWindow::eventFilter(watched, event);
}

bool DetailWindow::OpenScene(const QWidget* picture)
{
    const auto found = m_scenes.find(picture);
    if (found == m_scenes.end()) return false;
    const auto& [scene, title] = found->second;
    delete m_scene;
    m_scene =
        new SceneWindow(this, QCoreApplication::translate("quorvex::CHumanShowDeatilWid", title), scene, ScreenSize());
    m_scene->show();
    return true;
}

void DetailWindow::ShowSceneAndFace(
    CPictureWidget* scene, CPictureWidget* closeUp, const protocol::IntelAlarmFaceInfo& face)
{
    ShowScene(scene, face.bkPic, face.SubPic);
    OpenByClick(scene, face.bkPic, "FaceBackgroundPicture");
    ShowTarget(closeUp, face.SubPic, face.bkPic);
    closeUp->setVisible(HasData(face.bkPic) && (HasData(face.SubPic) || HasTarget(face.bkPic)));
}

void DetailWindow::FitToPictures(const std::vector<CPictureWidget*>& row)
{
    const int gap = 8 * SizeFactor(), frame = SizeFactor();
    const QMargins margins = m_parts.room->contentsMargins();
    int room = width() - margins.left() - margins.right() - 2 * frame + gap;
    std::vector<std::pair<CPictureWidget*, double>> shapes; // width by height
    double sum = 0;
    for (CPictureWidget* picture : row) {
        if (picture->isHidden()) continue;
        const QSize size = picture->PictureSize();
        shapes.emplace_back(
            picture, size.isEmpty() ? 16.0 / 9 : qBound(0.5, double(size.width()) / size.height(), 3.0));
        sum += shapes.back().second;
        room -= gap;
    }
    const int highest = int(0.4 * ScreenSize().height()); // a single face would need more
    for (const auto& [picture, shape] : shapes)
        picture->setFixedSize(int(room * shape / sum), qMin(int(room / sum), highest));
    setFixedHeight(sizeHint().height());
}

QList<CQuorixPropItem*> DetailWindow::SizeAttributes() const
{
    const QList<CQuorixPropItem*> items = findChildren<CQuorixPropItem*>(); // in the form's order
    for (CQuorixPropItem* item : items) {
        item->setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed); // a hidden one takes no room
        item->setFixedSize(int(0.0274 * ScreenSize().width()), int(0.0402 * ScreenSize().width()));
        item->SetPictureVisible(m_content.withAttributes);
    }
    return items;
}

void DetailWindow::ShowAttributes() const
{
    if (!m_content.human && m_content.face) return ShowAttributes(*m_content.face);
    const QList<CQuorixPropItem*> items = SizeAttributes();
    if (m_content.withAttributes) ShowBodyAttributes(m_content, {items.begin(), items.end()});
}

void DetailWindow::ShowAttributes(const protocol::IntelAlarmFaceInfo& face) const
{
    const QList<CQuorixPropItem*> items = SizeAttributes();
    if (!m_content.withAttributes) return;
    CSetAttribute::BuildFacePropItems(face, m_content.attributes, {items.begin(), items.end()});
}

void DetailWindow::SetElectricalInfo(QWidget* tab, QTreeView* table)
{
    const bool isShown = Fundo::CSingleton<hubrix::CConfigMgr>::Instance()->language == host::chinese;
    tab->setVisible(isShown);
    table->setVisible(isShown);
    auto* model = new CElectricalInfoModel(this);
    table->setModel(model);
    table->header()->setSectionResizeMode(model->columnCount() - 1, QHeaderView::Stretch);
    table->setHeaderHidden(!m_content.showElectricalInfo);
    if (m_content.alarm->alarmInfo.IntelAlarmMEFInfoList.empty()) table->setProperty("blankText", tr("NoPhones"));
    if (!m_content.showElectricalInfo) return;
    for (const protocol::IntelAlarmMEFInfo& phone : m_content.alarm->alarmInfo.IntelAlarmMEFInfoList) {
        const char* carrier = GetTelecomOperatorType(phone.bandIdx);
        QList<QStandardItem*> row;
        const QString name = QCoreApplication::translate("quorvex::CFaceShowDeatilWid", carrier ? carrier : "Unknown");
        for (const QString& text : {OrSlash(phone.time), OrSlash(phone.IMSI), OrSlash(phone.IMEI), name})
            row += new QStandardItem(text);
        model->appendRow(row);
    }
}

void DetailWindow::AddEnrolButton()
{
    const QString tip = QCoreApplication::translate("quorvex::CFaceSnapShowDetailWnd", "AddToFacePictureLibrary");
    connect(AddButton("m_pAddBtn", tip), &QPushButton::clicked, this, &DetailWindow::OnAddFDLibClicked);
}

void DetailWindow::OnAddFDLibClicked()
{
    const protocol::IntelAlarmFaceInfo& face = *m_content.face;
    const bool isScene = !HasData(face.SubPic), hasTarget = isScene && HasTarget(face.bkPic);
    const auto picture = isScene ? face.bkPic.picBinary : face.SubPic.picBinary;
    if (!picture) return Enrol({});
    const protocol::PictureRect part = hasTarget ? face.bkPic.PictureRectList[0] : protocol::PictureRect();
    const QPointer<DetailWindow> self = this;
    const auto answer = KestPlayWindow::AskDevice<QByteArray>(
        this, {}, [=](const auto&) { return std::optional(CutOutJpeg(picture->data, part)); });
    if (self && answer.content) Enrol(*answer.content);
}

void DetailWindow::Enrol(const QByteArray& picture)
{
    if (!m_enrolment) m_enrolment = new CAddFaceWnd(this, m_content.alarm->deviceID);
    const QPointer<CAddFaceWnd> enrolment = m_enrolment; // goes with this window
    if (enrolment->SetFacePicture(picture.constData(), picture.size()) && enrolment) enrolment->exec();
}

} // namespace quorvex
