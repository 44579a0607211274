#pragma once
#include <QCheckBox>

namespace quorvex {

class CCheckButtonWithAttr : public QCheckBox { // chooses an attribute of a type of targets
    Q_OBJECT

public:
    struct AttrStruct {
        int32_t iTargetType = 2;
        int32_t iAttrKind = 1;   // 1 of a person, 2 of a vehicle, 3 other
        uint32_t uAttrValue = 0; // the attribute's bit
        bool bChecked = false;
    };

    explicit CCheckButtonWithAttr(QWidget* parent);
    void SetAttr(const AttrStruct& attr);
    void SetCheckedState(bool checked) { setChecked(checked); } // tells nobody

signals:
    void SignalClicked(CCheckButtonWithAttr::AttrStruct attrType); // by the user, with the new state

private slots:
    void OnClicked();

private:
    AttrStruct m_attr{0, 0, 0, false};
};

} // namespace quorvex
