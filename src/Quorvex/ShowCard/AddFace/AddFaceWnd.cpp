#include "Quorvex/ShowCard/AddFace/AddFaceWnd.h"
#include "KestGUIToolkit/ItemDataRole.h"
#include "KestGUIToolkit/ToolTip.h"
#include "Panelstore/Messages.h"
#include "PlayWindow/AskDevice.h"
#include "PlayWindow/Hints.h"
#include "PlayWindow/PlainText.h"
#include "PlayWindow/ScreenClass.h"
#include "PlayWindow/ShowInfo.h"
#include "PlayWindow/WindowShape.h"
#include "Quorvex/Pictures/PictureReader.h"
#include "Quorvex/Public/SizedWindow.h"
#include "Quorvex/ShowCard/AddFace/BirthDateEdit.h"
#include "Quorvex/ShowCard/AddFace/DeviceCombinationModel.h"
#include "Quorvex/ShowCard/AddFace/FaceDataPublic.h"
#include "ui_AddFaceWnd.h"
#include <QMetaProperty>
#include <QPointer>
#include <QRegularExpressionValidator>

using Featurix::FaceDataLibraryCap;
using Featurix::FaceDataRecordCfg;
using KestPlayWindow::AskDevice;
using KestPlayWindow::Refuse;

namespace quorvex {
namespace {

const size_t s_customRows = 4; // the last ones
const int s_defaultLength = 32;

const char* const s_anyText = "[^\\p{Cc}]";
const char* const s_phone = "[^\\p{Cc}一-龥]";
const char* const s_idNumber = "[0-9a-zA-Z]";

void Limit(QLineEdit* edit, const QString& character, int maxLength)
{
    const int countable = 65535; // by a pattern
    const int length = maxLength > 0 ? qMin(maxLength, countable) : s_defaultLength;
    const QString pattern = QString("%1{0,%2}").arg(character).arg(length);
    delete edit->validator();
    edit->setValidator(new QRegularExpressionValidator(QRegularExpression(pattern), edit));
    edit->clear();
}

std::string Escape(const QString& text) // for XML
{
    return text.toHtmlEscaped().replace('\'', "&apos;").toStdString();
}

QVariant Entry(const QWidget* field) { return field->metaObject()->userProperty().read(field); }

bool Enter(const QVariant& entry, QWidget* field) // a choice that isn't there changes nothing
{
    field->metaObject()->userProperty().write(field, entry);
    const auto* edit = qobject_cast<const QLineEdit*>(field);
    return !edit || edit->hasAcceptableInput();
}

} // namespace

CAddFaceWnd::CAddFaceWnd(QWidget* parent, const std::string& firstDeviceID)
    : QDialog(parent, Qt::Dialog | Qt::FramelessWindowHint), m_ui(std::make_unique<Ui_AddFaceWnd>())
{
    m_ui->setupUi(this);
    KestPlayWindow::RoundCorners(this);
    SizeRoom(this);
    for (QLabel* label : findChildren<QLabel*>()) label->setTextFormat(Qt::PlainText); // devices write on them
    m_ui->m_pBtnClose->setToolTip(tr("Close"));
    CreateRows();

    DeviceCombinationParam devices;
    devices.bAddDeviceModel = true;
    m_ui->m_pCboxDevice->setModel(new CDeviceCombinationModel(devices, this));
    const int first =
        m_ui->m_pCboxDevice->findData(QString::fromStdString(firstDeviceID), KestGUIToolkit::DeviceIDRole);
    if (first >= 0) m_ui->m_pCboxDevice->setCurrentIndex(first);

    // Queued: a combo box has still to do after its signal, and whoever owns it may delete it during the wait.
    const auto changed = QOverload<int>::of(&QComboBox::currentIndexChanged);
    connect(m_ui->m_pCboxDevice, changed, this, &CAddFaceWnd::OnComboDeviceChanged, Qt::QueuedConnection);
    connect(m_ui->m_pCboxFaceLib, changed, this, &CAddFaceWnd::OnComboFaceLibChanged, Qt::QueuedConnection);
    connect(m_ui->m_pComboProvince, changed, this, &CAddFaceWnd::OnComboProvinceChanged);
    connect(m_ui->m_pComboBoxCertificateType, changed, this, &CAddFaceWnd::OnComboIDTypeChanged);
    for (const QLineEdit* edit : findChildren<QLineEdit*>())
        connect(edit, &QLineEdit::textEdited, this, &KestGUIToolkit::CToolTip::HideText);
    const auto tellDropped = [this, edit = m_ui->m_pDateTimeBirthdate] {
        if (edit->HasDropped() && edit->isVisible()) KestGUIToolkit::CToolTip::ShowBeside(edit, tr("InputWholeDate"));
    };
    // Queued: the next field hides each tip when it gets the keyboard.
    connect(m_ui->m_pDateTimeBirthdate, &BirthDateEdit::editingFinished, this, tellDropped, Qt::QueuedConnection);
    connect(m_ui->m_pAddFaceBtn, &QPushButton::clicked, this, &CAddFaceWnd::OnApply);
    connect(m_ui->m_pBtnClose, &QPushButton::clicked, this, &CAddFaceWnd::close);
    connect(m_ui->m_pCancelBtn, &QPushButton::clicked, this, &CAddFaceWnd::close);
    if (parent) connect(this, &QDialog::finished, parent, &QWidget::activateWindow); // a window manager may be missing
}

CAddFaceWnd::~CAddFaceWnd() = default;

void CAddFaceWnd::CreateRows()
{
    using Person = FaceDataRecordCfg;
    using Data = CFaceDataPublic;
    Ui_AddFaceWnd* const ui = m_ui.get();
    const FaceDataLibraryCap* const device = &m_options.capability;
    const auto tells = [=](bool FaceDataLibraryCap::*what) { return [=] { return device->*what; }; };
    const auto storeCode = [](const QComboBox* combo, Data::Kind kind, std::string Person::*code) {
        return [=](Person& person) { person.*code = Data::GetComboCode(combo, kind).toStdString(); };
    };

    m_rows = {
        {ui->m_pLabelName, ui->m_pLineEditName, tells(&FaceDataLibraryCap::supportName),
            [=] { Limit(ui->m_pLineEditName, s_anyText, device->nameMaxLength); },
            [=](Person& person) { person.name = Escape(ui->m_pLineEditName->text().trimmed()); },
            [=] { return ui->m_pLineEditName->text().trimmed().isEmpty() ? tr("InputName") : QString(); }},
        {ui->m_pLabelPhone, ui->m_pLineEditPhone, tells(&FaceDataLibraryCap::supportPhone),
            [=] { Limit(ui->m_pLineEditPhone, s_phone, device->phoneMaxLength); },
            [=](Person& person) {
                person.hasPhone = true;
                person.phone = Escape(ui->m_pLineEditPhone->text());
            }},
        {ui->m_pLabelSex, ui->m_pComboBoxSex, tells(&FaceDataLibraryCap::supportSex),
            [=] {
                Data::FillComboByList(ui->m_pComboBoxSex, {"male", "female"}, Data::Sex);
            },
            storeCode(ui->m_pComboBoxSex, Data::Sex, &Person::sex)},
        {ui->m_pLabelBirthdate, ui->m_pDateTimeBirthdate, tells(&FaceDataLibraryCap::supportBirthDate),
            [=] { ui->m_pDateTimeBirthdate->Forget(); },
            [=](Person& person) {
                const BirthDateEdit* edit = ui->m_pDateTimeBirthdate;
                if (edit->IsKnown()) person.birthDate = edit->date().toString(Qt::ISODate).toStdString() + "T00:00:00";
            },
            [=] { return ui->m_pDateTimeBirthdate->TakeMistake() ? tr("InputWholeDate") : QString(); }},
        {ui->m_pLabelProvince, ui->m_pComboProvince, tells(&FaceDataLibraryCap::supportProvince),
            [=] {
                if (!m_options.cities.valid) Data::FillProvinceCombo(ui->m_pComboProvince);
                else Data::FillProvinceComboByCapability(ui->m_pComboProvince, m_options.cities);
            },
            storeCode(ui->m_pComboProvince, Data::Province, &Person::province)},
        {ui->m_pLabelCity, ui->m_pComboCity, tells(&FaceDataLibraryCap::supportCity), [=] { OnComboProvinceChanged(); },
            storeCode(ui->m_pComboCity, Data::City, &Person::city)},
        {ui->m_pLabelCertificateType, ui->m_pComboBoxCertificateType, tells(&FaceDataLibraryCap::supportIDType),
            [=] {
                ui->m_pComboBoxCertificateType->clear();
                Data::FillComboByList(ui->m_pComboBoxCertificateType, device->idTypes, Data::IdType);
            },
            storeCode(ui->m_pComboBoxCertificateType, Data::IdType, &Person::idType)},
        {ui->m_pLabelCertificateNo, ui->m_pLineEditCertificateNo, tells(&FaceDataLibraryCap::supportIDNumber),
            [=] { Limit(ui->m_pLineEditCertificateNo, s_idNumber, device->idNumberMaxLength); },
            [=](Person& person) {
                person.hasIDNumber = true;
                person.idNumber = Escape(ui->m_pLineEditCertificateNo->text());
            },
            [=] {
                const int length = ui->m_pLineEditCertificateNo->text().size();
                if (length == 0 || length >= device->idNumberMinLength) return QString();
                return tr("InputAnIDNumberLongerThan%1Characters").arg(device->idNumberMinLength);
            }},
    };
    AddCustomRow(0, ui->m_pLabelCustomFields1, ui->m_pLineEditCustomFields1);
    AddCustomRow(1, ui->m_pLabelCustomFields2, ui->m_pLineEditCustomFields2);
    AddCustomRow(2, ui->m_pLabelCustomFields3, ui->m_pLineEditCustomFields3);
    AddCustomRow(3, ui->m_pLabelCustomFields4, ui->m_pLineEditCustomFields4);
}

void CAddFaceWnd::AddCustomRow(size_t position, QLabel* label, QLineEdit* edit)
{
    const auto isSupported = [=] { return position < m_customFields.size() && m_customFields[position].enabled; };
    const auto fill = [=] {
        label->setVisible(isSupported()); // also in the form of a device that takes no face: it would have no name
        edit->setVisible(isSupported());
        Limit(edit, s_anyText, s_defaultLength);
        label->setText(isSupported() ? KestPlayWindow::PlainText(m_customFields[position].name) : QString());
    };
    const auto store = [=](FaceDataRecordCfg& person) {
        Featurix::PersonInfoExtendCfg& field = person.custom.emplace_back();
        field.id = int32_t(position) + 1;
        field.name = Escape(QString::fromStdString(m_customFields[position].name));
        field.value = Escape(edit->text());
    };
    m_rows.push_back({label, edit, isSupported, fill, store});
    fill();
}

static bool IsReadable(const std::string& bytes) // to its end
{
    const int divisor = 8; // a large picture is read smaller than it is
    PictureReader reader(bytes);
    reader->setScaledSize((reader.Size() / divisor).expandedTo({1, 1}));
    return !reader->read().isNull();
}

bool CAddFaceWnd::SetFacePicture(const char* data, int length)
{
    const QPointer<CAddFaceWnd> self = this;
    const auto picture = std::make_shared<protocol::PicBinary>();
    if (data && length > 0) picture->data.assign(data, size_t(length));
    const auto answer =
        AskDevice<bool>(parentWidget(), {}, [=](const auto&) { return std::optional(IsReadable(picture->data)); });
    if (!self || answer.isCancelled) return false;
    if (!*answer.content) {
        KestPlayWindow::ShowInfo(parentWidget(), tr("PictureNotReadable"));
        return false;
    }
    m_picture = picture;
    m_ui->pPicWnd->clear(); // the former face must not stand above the new form
    m_ui->pPicWnd->ShowPictureByBuffer(picture);

    for (const Row& row : m_rows) row.fill(); // nothing of a former person stays
    m_entries.clear();

    LoadDevice();
    if (!self) return false;
    m_ui->m_pCboxDevice->setFocus();
    m_ui->m_pLineEditName->setFocus(); // where it is shown
    if (m_ui->m_pCboxFaceLib->currentIndex() < 0) m_ui->m_pCboxFaceLib->setFocus();
    ensurePolished(); // gives it the size for this screen
    if (const auto* opener = qobject_cast<const SizedWindow*>(parentWidget())) move(opener->FindPlaceAbove(*this));
    return true;
}

void CAddFaceWnd::showEvent(QShowEvent* event)
{
    QDialog::showEvent(event);
    raise(); // a window manager may be missing
    activateWindow();
}

std::string CAddFaceWnd::DeviceID() const
{
    return m_ui->m_pCboxDevice->currentData(KestGUIToolkit::DeviceIDRole).toString().toStdString();
}

std::string CAddFaceWnd::LibraryID() const { return m_ui->m_pCboxFaceLib->currentData().toString().toStdString(); }

void CAddFaceWnd::OnComboDeviceChanged()
{
    if (isVisible() && !m_isLoading) LoadDevice(); // else whoever loads or shows the form looks for itself
}

void CAddFaceWnd::LoadDevice()
{
    const QPointer<CAddFaceWnd> self = this;
    std::string deviceID;
    EnrolmentOptions options;
    m_isLoading = true;
    m_ui->m_pLabelObstacle->clear();
    do {
        deviceID = DeviceID();
        options = EnrolmentOptions();
        if (!deviceID.empty())
            options = AskDevice<EnrolmentOptions>(isVisible() ? this : parentWidget(), {}, [deviceID](const auto&) {
                return FetchEnrolmentOptions(deviceID);
            }).content.value_or(options);
        if (!self) return;
    } while (deviceID != DeviceID()); // the list of devices changes by itself
    m_isLoading = false;
    m_deviceID = deviceID;
    m_options = options;
    ShowDevice();
}

void CAddFaceWnd::ShowDevice()
{
    m_ui->m_pLabelObstacle->setText(m_options.obstacle);
    m_ui->m_pCboxFaceLib->clear();
    for (const Featurix::FDLibBaseCfg& library : m_options.libraries) {
        const QString name = KestPlayWindow::PlainText(library.name);
        m_ui->m_pCboxFaceLib->AddItem(name, name, QString::fromStdString(library.id));
    }
    // Whoever is in a hurry would add a stranger to the first of several.
    m_ui->m_pCboxFaceLib->setCurrentIndex(m_options.libraries.size() == 1 ? 0 : -1);
    m_ui->m_pCboxFaceLib->setPlaceholderText(m_options.canEnrol ? tr("ChooseLibrary") : QString());
    m_ui->m_pLineEditName->setPlaceholderText(m_options.canEnrol ? tr("InputName") : QString());
    m_libraryID.clear();
    m_customFields.clear();
    ShowRows(0);
    OnComboIDTypeChanged();
    m_ui->m_pCboxFaceLib->setEnabled(m_options.canEnrol);
    m_ui->m_pAddFaceBtn->setEnabled(m_options.canEnrol);
}

void CAddFaceWnd::ShowRows(size_t first)
{
    const auto begin = m_rows.begin() + ptrdiff_t(first);
    for (auto row = begin; row != m_rows.end(); ++row) row->field->setEnabled(m_options.canEnrol);
    if (!m_options.canEnrol) return; // the entries wait for another device
    for (auto row = begin; row != m_rows.end(); ++row)
        if (!row->field->isHidden()) m_entries.emplace(row->label->text(), Entry(row->field));
    for (auto row = begin; row != m_rows.end(); ++row) {
        if (row->field->hasFocus() && !row->isSupported()) m_ui->m_pAddFaceBtn->setFocus(); // not "Cancel", for Return
        row->fill();
        row->label->setVisible(row->isSupported());
        row->field->setVisible(row->isSupported());
        if (!row->isSupported()) continue;
        const auto entry = m_entries.extract(row->label->text()); // a custom field may stand in another row now
        if (entry && (!Enter(entry.mapped(), row->field) || !row->findFault().isEmpty())) row->fill();
    }
}

void CAddFaceWnd::OnComboFaceLibChanged()
{
    const QPointer<CAddFaceWnd> self = this;
    const std::string deviceID = m_deviceID, libraryID = LibraryID();
    if (std::exchange(m_libraryID, libraryID) == libraryID) return; // its fields are shown, or asked for
    m_ui->m_pLabelObstacle->clear();
    if (!m_options.capability.supportCustom) return;
    auto answer = AskDevice<CustomFields>(
        this, {}, [=](const auto&) { return std::optional(FetchCustomFields(deviceID, libraryID)); });
    if (!self || deviceID != m_deviceID || libraryID != LibraryID()) return;
    m_customFields = std::move(answer.content).value_or(CustomFields());
    ShowRows(m_rows.size() - s_customRows);
}

void CAddFaceWnd::OnComboProvinceChanged()
{
    const int province = m_ui->m_pComboProvince->currentData().toInt();
    if (m_options.cities.valid)
        CFaceDataPublic::FillCityComboByCapability(m_ui->m_pComboCity, m_options.cities, province);
    else CFaceDataPublic::FillCityCombo(m_ui->m_pComboCity, province);
}

void CAddFaceWnd::OnComboIDTypeChanged()
{
    if (!m_options.canEnrol) return;
    const bool hasType = m_ui->m_pComboBoxCertificateType->currentData() != "unlimited";
    const bool enabled = hasType || m_options.idNumberWithoutType;
    m_ui->m_pLineEditCertificateNo->setEnabled(enabled);
    if (!enabled) m_ui->m_pLineEditCertificateNo->clear();
}

static QString DescribeFailure(const UploadOutcome& outcome)
{
    static constexpr struct {
        int32_t code;
        const char* text;
    } refusals[] = {
        {13, "NotPermissionTheRegisteredUserHasNoPermissionForTheOperation"},
        {843, "NoMoreFacePicturesCanBeAdded"},
        {870, "AnalysisEngineIsImportingPicturesToLibrary"},
        {872, "TheDeviceIsModelingImageAndDoesNotSupportConcurrentOperation"},
        {873, "NoMoreFacePicturesCanBeAdded"},
        {2123, "InvalidPhoneNumber"},
        {2124, "InvalidIDNo"},
    };
    if (outcome.state == UploadOutcome::Unknown) return GetUploadStateText(outcome.state);
    const Fundo::Error::ErrorCode& error = outcome.error;
    QString reason = error.code ? Panelstore::CErrorInfoMgr::GetErrorInfoByCode(error.module, error.code)
                                : GetUploadStateText(outcome.state);
    for (const auto& refusal : refusals)
        if (refusal.code == error.code) reason = CAddFaceWnd::tr(refusal.text);
    return reason.isEmpty() ? CAddFaceWnd::tr("FailedToAddPicture") : reason;
}

void CAddFaceWnd::OnApply()
{
    if (m_deviceID != DeviceID() || m_libraryID != LibraryID()) return; // the form of the chosen one is still to come
    if (m_libraryID.empty()) return Refuse(m_ui->m_pCboxFaceLib, tr("ChooseLibrary"));
    FaceUpload face{m_deviceID, m_libraryID, m_picture->data, FaceDataRecordCfg()};
    for (const Row& row : m_rows) {
        if (!row.isSupported()) continue;
        const QString fault = row.findFault();
        if (!fault.isEmpty()) return Refuse(row.field, fault);
        row.store(face.person);
    }

    m_ui->m_pLabelObstacle->clear();
    const QPointer<CAddFaceWnd> self = this;
    const auto answer = AskDevice<UploadOutcome>(
        this, tr("Processing"), [face](const auto& isCancelled) { return UploadFace(face, isCancelled); },
        KestPlayWindow::OnCancel::Await);
    if (!answer.content) return; // the application quits
    const bool isAdded = answer.content->isAdded;
    const QString text = isAdded ? tr("AddSuccess") : DescribeFailure(*answer.content);
    if (self && !isAdded) return m_ui->m_pLabelObstacle->setText(text); // what was entered stays
    KestPlayWindow::ShowInfo(self, text);
    if (self) accept();
}

} // namespace quorvex
