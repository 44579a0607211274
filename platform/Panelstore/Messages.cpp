#include "Panelstore/Messages.h"
#include "Fundo/Fundo.h"

namespace Panelstore {

QString CErrorInfoMgr::GetErrorInfo()
{
    const Fundo::Error::ErrorCode error = Fundo::Error::GetLastError();
    return GetErrorInfoByCode(error.module, error.code);
}

QString CErrorInfoMgr::GetErrorInfoByCode(int module, int code)
{
    return module || code ? QString("%1-%2").arg(module).arg(code) : QString();
}

void CInformationMgr::ShowInformationAtScreenRightBottom(const QString& text, QWidget*, bool, bool, bool)
{
    FUNDO_LOG(Info, "%s", qPrintable(text));
}

void CInformationMgr::ShowInfoAtRightBottomANDAddEvent(const QString& text, QWidget* parent)
{
    ShowInformationAtScreenRightBottom(text, parent, false, false, false);
}

void CInformationMgr::ShowLastErrorInfo(
    const QString& errorText, const QString& objectName, const QString& operation, QWidget* parent)
{
    ShowInformationAtScreenRightBottom(
        QStringList{objectName, operation, errorText}.join(' '), parent, false, false, false);
}

void CLocalLogManager::writeOperationLog(kest7310::OperationLogStruct::LogType type, const std::string&,
    kest7310::Device::DeviceCategory, const std::string&, const std::string& elementName,
    kest7310::LocalLog::ElementType, const std::string&, const std::string&, const std::string&, const std::string&)
{
    FUNDO_LOG(Info, "operation %d: %s", type, elementName.c_str());
}

} // namespace Panelstore

template <> Panelstore::CInformationMgr* KestGUIToolkit::CUiSingleton<Panelstore::CInformationMgr>::Instance()
{
    static Panelstore::CInformationMgr manager;
    return &manager;
}
template <> Panelstore::CLocalLogManager* Fundo::CSingleton<Panelstore::CLocalLogManager>::Instance()
{
    static Panelstore::CLocalLogManager* const log = new Panelstore::CLocalLogManager;
    return log;
}
