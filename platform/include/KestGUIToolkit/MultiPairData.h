#pragma once
#include <QMap>
#include <QVariant>

namespace KestGUIToolkit {

class CMultiPairData { // several values of one thing, by role
public:
    QVariant GetValue(int key) const { return m_values.value(key); }
    void SetValue(int key, const QVariant& value) { m_values[key] = value; }

private:
    QMap<int, QVariant> m_values;
};

} // namespace KestGUIToolkit

Q_DECLARE_METATYPE(KestGUIToolkit::CMultiPairData)
