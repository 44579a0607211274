// What the host tells the user, and what it writes down of the user's doings.
#pragma once
#include "Fundo/Fundo.h"
#include "Kest7310/Kest7310.h"
#include "KestGUIToolkit/Singletons.h"
#include <QString>
#include <QWidget>

namespace Panelstore {

struct CErrorInfoMgr {                                       // texts of errors; "module-code" for an unknown one
    static QString GetErrorInfo();                           // the text of the calling thread's last error
    static QString GetErrorInfoByCode(int module, int code); // (0, 0) has no text
};

class CInformationMgr { // through KestGUIToolkit::CUiSingleton; no call waits for the user
public:
    virtual ~CInformationMgr() = default;
    // The text may be the path of a file: a click opens its folder. Lines before it tell what has led to the file. What
    // tells no less than an earlier message takes its place.
    void ShowInformationAtScreenRightBottom(const QString& text, QWidget* parent, bool isPath, bool, bool);
    void ShowExportInfoAtScreenRightBottom(const QString& path, QWidget* parent, int); // path: a file or a folder
    // Shows the picture once it has been read; a click opens its folder.
    void ShowSnapshotAtScreenRightBottom(const QString& path, QWidget* parent);
    void ShowEventInformation(const QString& text);                              // only in the event list
    void ShowInfoAtRightBottomANDAddEvent(const QString& text, QWidget* parent); // also in the event list
    void ShowLastErrorInfo(
        const QString& errorText, const QString& objectName, const QString& operation, QWidget* parent);
};

class CLocalLogManager { // the operation log, through Fundo::CSingleton; any thread; times are seconds since 1970
public:
    void writeOperationLog(kest7310::OperationLogStruct::LogType type, const std::string& deviceID,
        kest7310::Device::DeviceCategory category, const std::string& parentName, const std::string& elementName,
        kest7310::LocalLog::ElementType elementType, const std::string& elementID, const std::string& text1,
        const std::string& text2, const std::string& text3);
    void writeOperationLogWithTime(int64_t time, kest7310::OperationLogStruct::LogType type,
        const std::string& deviceID, kest7310::Device::DeviceCategory category, const std::string& parentName,
        const std::string& elementName, kest7310::LocalLog::ElementType elementType, const std::string& elementID,
        const std::string& text1, const std::string& text2, const std::string& text3);
};

} // namespace Panelstore

template <> Panelstore::CInformationMgr* KestGUIToolkit::CUiSingleton<Panelstore::CInformationMgr>::Instance();
template <> Panelstore::CLocalLogManager* Fundo::CSingleton<Panelstore::CLocalLogManager>::Instance();
