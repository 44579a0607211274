// Adds a face from an alarm to a face library of a device.
#pragma once
#include "JSONStruct/Alarm/Picture.h"
#include "Quorvex/ShowCard/AddFace/Enrolment.h"
#include <QDialog>
#include <functional>
#include <map>
#include <memory>

class QLabel;
class QLineEdit;
class Ui_AddFaceWnd;

namespace quorvex {

class CAddFaceWnd : public QDialog {
    Q_OBJECT

public:
    explicit CAddFaceWnd(QWidget* parent);
    ~CAddFaceWnd() override;
    void Suggest(const std::string& deviceID, int sex); // from the alarm: the next form begins with them
    // Comes back when the form is ready, or false when this is no picture, which the user is told. Alarms arrive
    // meanwhile: whoever owns the window may have deleted it.
    bool SetFacePicture(const char* data, int length);

protected:
    void showEvent(QShowEvent* event) override;

private slots:
    void OnApply();
    void OnComboProvinceChanged();
    void OnComboDeviceChanged();
    void OnComboFaceLibChanged();
    void OnComboIDTypeChanged();
    void OnAskAgain();

private:
    struct Row { // one thing that is told of a person
        QLabel* label;
        QWidget* field;
        std::function<bool()> isSupported; // by the device
        std::function<void()> fill;        // with its choices and limits, and without a former entry
        std::function<void(Featurix::FaceDataRecordCfg&)> store;
        std::function<QString()> findFault = [] { return QString(); }; // what the user has to change
    };
    void CreateRows();
    void AddCustomRow(size_t position, QLabel* label, QLineEdit* edit);
    void ShowRows(size_t first); // with what was entered before, where it is asked for and valid

    std::string DeviceID() const; // chosen now; empty when there is none
    std::string LibraryID() const;
    QString LibraryName() const;
    void LoadDevice();
    void TakeDevice(const std::string& deviceID, const EnrolmentOptions& options);
    // From there on, until one takes faces or the user has chosen one. So many are asked at most.
    void SeekDevice(int row, int count);
    void FocusFirst(); // what has to be filled in first
    void ShowDevice();
    void ShowObstacle(const QString& text, bool canAskAgain); // why nothing can be added, or was added

    std::unique_ptr<Ui_AddFaceWnd> m_ui;
    std::vector<Row> m_rows;
    std::shared_ptr<const protocol::PicBinary> m_picture = std::make_shared<protocol::PicBinary>();
    std::string m_deviceID, m_libraryID;
    QString m_alarmDeviceID;
    int m_alarmSex = 0;                         // 1 male, 2 female
    QString m_usableDeviceID;                   // of the last one that takes faces: the next face begins there
    EnrolmentOptions m_options;                 // of the device; the form shows them
    CustomFields m_customFields;                // of the library, the same
    std::string m_failedLibraryID;              // that could not be chosen
    std::multimap<QString, QVariant> m_entries; // by their labels; of fields that aren't shown now
    bool m_isLoading = false;
};

} // namespace quorvex
