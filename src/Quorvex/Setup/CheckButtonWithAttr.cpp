/*
 * A check box that carries an attribute's record and sends it with the new state when the user
 * clicks; setChecked from code emits no clicked signal.
 */
#include "Quorvex/Setup/CheckButtonWithAttr.h"

namespace quorvex {

CCheckButtonWithAttr::CCheckButtonWithAttr(QWidget* parent) : QCheckBox(parent)
{
    setFont(QFont("Microsoft YaHei", 9));
    connect(this, &QCheckBox::clicked, this, &CCheckButtonWithAttr::OnClicked);
}

void CCheckButtonWithAttr::SetAttr(const AttrStruct& attr)
{
    m_attr = attr;
    setChecked(attr.bChecked);
}

void CCheckButtonWithAttr::OnClicked()
{
    m_attr.bChecked = isChecked();
    emit SignalClicked(m_attr);
}

} // namespace quorvex
