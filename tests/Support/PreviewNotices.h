// What a preview tells, as text: the types, a failure with its error.
#pragma once
#include "Livecast/Livecast.h"
#include <QRegularExpression>
#include <QStringList>
#include <mutex>

class Notices : public Livecast::CPreviewObserver {
public:
    explicit Notices(const Livecast::CBasePreview& preview) : m_preview(preview) {}
    QString Text() const // further stream information left out
    {
        std::lock_guard lock(m_mutex);
        return m_notices.join(" ").remove(QRegularExpression("(?<= 17)( 17)+"));
    }
    QStringList Files() const // that were recorded
    {
        std::lock_guard lock(m_mutex);
        return m_files;
    }

private:
    void UpdatePreviewState(const Param& param) override
    {
        const bool isFailure = param.type == 7 || param.type == 8;
        int width = 0, height = 0;
        const bool isEarly = param.type == 13 && !m_preview.GetPictureSize(width, height);
        std::lock_guard lock(m_mutex);
        m_notices << QString::number(param.type)
                + (isFailure ? QString("(%1,%2)").arg(param.error.module).arg(param.error.code) : QString())
                + (isEarly ? "(without size)" : "");
        if (param.type == 4) m_files << QString::fromStdString(param.text);
    }

    const Livecast::CBasePreview& m_preview;
    mutable std::mutex m_mutex;
    QStringList m_notices, m_files;
};
