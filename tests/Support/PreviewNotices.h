/*
 * Writes down the notices of a preview as one text, and the names of recorded files in a list that
 * a mutex guards.
 */
#pragma once
#include "Livecast/Livecast.h"
#include "Support/Heard.h"
#include <QRegularExpression>

class Notices : public Livecast::CPreviewObserver { // of a preview
public:
    explicit Notices(const Livecast::CBasePreview& preview) : m_preview(preview) {}
    QString Text() const // further stream information left out
    {
        // Shortens a run to its first: "7 17 17 17 6" becomes "7 17 6".
        return m_heard.Text().remove(QRegularExpression("(?<= 17)( 17)+"));
    }
    QStringList Files() const // that were recorded
    {
        std::lock_guard lock(m_mutex);
        return m_files;
    }

private:
    void UpdatePreviewState(const Param& param) override
    {
        int width = 0, height = 0;
        // A 13 that comes before the picture size is known is noted as -13.
        const bool isEarly = param.type == 13 && !m_preview.GetPictureSize(width, height);
        m_heard.Add(isEarly ? -13 : param.type, param.error);
        std::lock_guard lock(m_mutex);
        if (param.type == 4) m_files << QString::fromStdString(param.text);
    }

    const Livecast::CBasePreview& m_preview;
    Heard m_heard;
    mutable std::mutex m_mutex;
    QStringList m_files;
};
