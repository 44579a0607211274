/*
 * Plays a camera's live preview in a native window, where tests start it, grab its picture from
 * the screen and read its notices.
 */
#pragma once
#include "Site/Site.h"
#include "Support/PreviewNotices.h"
#include <QLabel>
#include <QScreen>

struct LivePane : QLabel { // a window for the live picture of a camera
    explicit LivePane(const std::string& cameraID, QSize size = {320, 180}, QWidget* parent = nullptr) : QLabel(parent)
    {
        resize(size);
        preview.SetParam(site::Site::Instance()->FindCamera(cameraID));
        preview.RegisterObserver(&notices);
    }
    // Needed here: notices is declared after preview and therefore destroyed before it.
    ~LivePane() override { preview.AsyncUnregisterObserver(&notices); }

    bool Start() { return preview.StartPreview(winId(), 0, 0, false); }
    QImage Picture() { return screen()->grabWindow(winId()).toImage(); }

    Livecast::CPreviewICamera preview;
    Notices notices{preview};
};
