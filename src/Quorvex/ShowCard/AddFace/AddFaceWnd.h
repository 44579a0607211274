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
    // The device is chosen until the user takes another one.
    explicit CAddFaceWnd(QWidget* parent, const std::string& firstDeviceID = {});
    ~CAddFaceWnd() override;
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
    void LoadDevice();
    void ShowDevice();

    std::unique_ptr<Ui_AddFaceWnd> m_ui;
    std::vector<Row> m_rows;
    std::shared_ptr<const protocol::PicBinary> m_picture = std::make_shared<protocol::PicBinary>();
    std::string m_deviceID, m_libraryID;
    EnrolmentOptions m_options;                 // of the device; the form shows them
    CustomFields m_customFields;                // of the library, the same
    std::multimap<QString, QVariant> m_entries; // by their labels; of fields that aren't shown now
    bool m_isLoading = false;
};

} // namespace quorvex
