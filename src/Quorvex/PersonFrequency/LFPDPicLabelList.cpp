#include "Quorvex/PersonFrequency/LFPDPicLabelList.h"
#include "Quorvex/ShowCard/AttributeTexts.h"
#include "ui_CLFPDMixedFacePicsWidget.h"

namespace quorvex {

void CLFPDPicLabelList::AddPersonCards(const std::vector<HFPDSearchTaskInfo>& persons)
{
    QList<QWidget*> labels;
    for (const HFPDSearchTaskInfo& person : persons) {
        auto* card = new QFrame(this);
        Ui_CLFPDMixedFacePicsWidget ui;
        ui.setupUi(card);
        ui.m_pLabelOccurrences->setText(QString::number(person.frequency));
        ui.m_pLabelName->setText(QString::fromStdString(person.name));
        ui.m_pLabelSex->setText(tr(GetGenderKey(ParseGender(person.sex))));
        ui.m_pLabelPhoneNumber->setText(QString::fromStdString(person.phone));
        labels.append(card);
    }
    SetLabels(labels);
}

} // namespace quorvex
