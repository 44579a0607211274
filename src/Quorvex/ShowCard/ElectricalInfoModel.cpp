#include "Quorvex/ShowCard/ElectricalInfoModel.h"

namespace quorvex {

CElectricalInfoModel::CElectricalInfoModel(QObject* parent) : CStandardItemModel(parent) { setColumnCount(4); }

QVariant CElectricalInfoModel::headerData(int section, Qt::Orientation orientation, int role) const
{
    if (role == Qt::TextAlignmentRole) return int(Qt::AlignLeft | Qt::AlignVCenter);
    if (role != Qt::DisplayRole || orientation != Qt::Horizontal) return {};
    switch (section) {
    case 0: return tr("AcquisitionTimezpktKaQV");
    case 1: return QStringLiteral("IMSI");
    case 2: return QStringLiteral("IMEI");
    case 3: return tr("TerminalOperatorsXOAmHj");
    default: return {};
    }
}

} // namespace quorvex
