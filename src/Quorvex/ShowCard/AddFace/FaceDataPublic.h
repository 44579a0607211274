// The choices that describe a person, as texts in a combo box and as the codes that devices take: an item carries its
// code as Qt::UserRole.
#pragma once
#include "Featurix/FaceLibrary.h"
#include <QCoreApplication>

class QComboBox;

namespace quorvex {

class CFaceDataPublic {
    Q_DECLARE_TR_FUNCTIONS(quorvex::CFaceDataPublic)

public:
    enum Kind { Sex, IdType, City, Province };

    // With "Unknown" as the last item, and the current one. Without it, that is "Male" or the ID card.
    static void FillComboByList(
        QComboBox* combo, const std::vector<std::string>& codes, Kind kind, bool withUnknown = true);
    static void FillProvinceCombo(QComboBox* combo); // of the built-in table
    static void FillCityCombo(QComboBox* combo, int province);
    static void FillProvinceComboByCapability(QComboBox* combo, const Featurix::CityCodeCapability& cities);
    static void FillCityComboByCapability(QComboBox* combo, const Featurix::CityCodeCapability& cities, int province);

    static QString GetComboCode(const QComboBox* combo, Kind kind); // of the current item, as the device takes it
    static void SelectComboByCode(QComboBox* combo, const QString& code, Kind kind); // Sex or IdType
    static void SelectComboByIntData(QComboBox* combo, int value);
    static QString GetSexText(const QString& code);
    static QString GetIdTypeText(const QString& code); // empty when it isn't known
};

} // namespace quorvex
