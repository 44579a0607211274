// Base of the windows that show all captures of a person, a page at a time, and one of them large.
#pragma once
#include "Quorvex/PersonFrequency/PersonSearch.h"
#include "Quorvex/Pictures/DevicePictures.h"
#include "Quorvex/ShowCard/DetailWindow.h"

class Ui_PersonDetailWindow;

namespace quorvex {

using Captures = std::vector<HFPDRecordDataInfo>;
struct PersonVisits {
    std::string name, phone; // as a face library has them; no name: the person is not in one
    int sex = 0;             // 1 male, 2 female
    int32_t frequency = 0;
    Captures captures; // at least one
};
// Asks the device under a wait dialog. None: the user knows why, and the parent may have been deleted.
Captures FetchCaptures(QWidget* parent, const std::function<std::optional<Captures>(const Patience&)>& ask);

class PersonDetailWindow : public DetailWindow {
    Q_OBJECT

public:
    ~PersonDetailWindow() override;

protected:
    PersonDetailWindow(QWidget* parent, const QString& title, PersonVisits visits);

private:
    void ShowContent() override;
    void ShowPerson();
    void ShowCapture();
    void OnChangePage(uint page);
    void OnPictrueClicked(int position); // on the page
    void OnAddFDLibClicked(int position);
    QString CameraName(const HFPDRecordDataInfo& capture) const;

    std::unique_ptr<Ui_PersonDetailWindow> m_ui;
    const PersonVisits m_visits;
    DevicePictures m_faces, m_scene;
    std::vector<DevicePictures::Picture> m_pagePictures; // null until they arrive
    int m_pageStart = 0, m_chosen = 0;                   // captures
};

} // namespace quorvex
