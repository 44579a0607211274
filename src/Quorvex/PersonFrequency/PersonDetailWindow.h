// Base of the windows that show all captures of a person, a page at a time, and one of them large. They open at once
// and wait for the captures while the device still gathers them.
#pragma once
#include "Quorvex/PersonFrequency/PersonSearch.h"
#include "Quorvex/Pictures/DevicePictures.h"
#include "Quorvex/ShowCard/DetailWindow.h"
#include <QDeadlineTimer>
#include <functional>

class Ui_PersonDetailWindow;

namespace quorvex {

struct Person {
    std::string name, phone; // as a face library has them
    int sex = 0;             // 1 male, 2 female
    int32_t frequency = 0;
    bool isKnown = true; // by a library
};
using CaptureQuestion = std::function<std::optional<Captures>()>; // for the background
struct Patience {
    std::chrono::milliseconds pause = std::chrono::seconds(1); // between two questions
    std::chrono::milliseconds limit = std::chrono::minutes(10);
};

class PersonDetailWindow : public DetailWindow {
    Q_OBJECT

public:
    ~PersonDetailWindow() override;

protected:
    PersonDetailWindow(
        QWidget* parent, const QString& title, const Person& person, const CaptureQuestion& ask, Patience patience);

private:
    void ShowContent() override;
    void keyPressEvent(QKeyEvent* event) override;
    void ShowPerson();
    void AskForCaptures();
    void TakeAnswer(const std::optional<Captures>& answer);
    void ShowFirstPage();
    void ShowCapture();
    void OnChangePage(uint page);
    void Choose(int capture);
    void LoadScene();
    void OnPictrueClicked(int position); // on the page
    void OnAddFDLibClicked(int position);
    QString CameraName(const HFPDRecordDataInfo& capture) const;

    std::unique_ptr<Ui_PersonDetailWindow> m_ui;
    const Person m_person;
    const CaptureQuestion m_ask;
    const std::chrono::milliseconds m_pause;
    const QDeadlineTimer m_end;
    std::vector<HFPDRecordDataInfo> m_captures; // none until the device has gathered them
    DevicePictures m_faces, m_scene;
    std::vector<DevicePictures::Picture> m_pagePictures; // null until they arrive
    int m_pageStart = 0, m_chosen = 0;                   // captures
};

} // namespace quorvex
