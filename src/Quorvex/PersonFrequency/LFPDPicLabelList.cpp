#include "Quorvex/PersonFrequency/LFPDPicLabelList.h"
#include "Quorvex/Public/OrSlash.h"
#include "Quorvex/ShowCard/AttributeTexts.h"
#include "ui_CLFPDMixedFacePicsWidget.h"
#include <QCoreApplication>
#include <QKeyEvent>

namespace quorvex {

void CLFPDPicLabelList::AddPersonCards(const std::vector<HFPDSearchTaskInfo>& persons)
{
    QList<QWidget*> labels;
    for (const HFPDSearchTaskInfo& person : persons) {
        auto* card = new QFrame(this);
        Ui_CLFPDMixedFacePicsWidget ui;
        ui.setupUi(card);
        ui.m_pLabelVisits->setText(QCoreApplication::translate("quorvex::CLFPDShowDetailWid", "Frequency"));
        ui.m_pLabelOccurrences->setText(QString::number(person.frequency));
        ui.m_pLabelName->setText(OrSlash(person.name));
        ui.m_pLabelSex->setText(
            QCoreApplication::translate("quorvex::CLFPDMixedFacePicsWidget", GetGenderKey(ParseGender(person.sex))));
        ui.m_pLabelPhoneNumber->setText(OrSlash(person.phone));
        labels.append(card);
    }
    SetLabels(labels);
}

void CLFPDPicLabelList::keyPressEvent(QKeyEvent* event)
{
    const bool isEnter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    const int chosen = m_selected.indexOf(true);
    if (!isEnter || chosen < 0) return PicLabelList::keyPressEvent(event);
    emit SignalPicLabelClickedWithLsh(chosen);
}

} // namespace quorvex
