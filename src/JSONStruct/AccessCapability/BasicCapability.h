// What hardware a device has and what its software offers.
#pragma once
#include "JSONStruct/CapabilityValue.h"

namespace protocol {

// The type is named apart from its JSON key, so that the member below can bear the key's name.
JSON_RANGE(LocalRs485NoCap, "localRs485No")
JSON_RANGE(SemiDuplexRS485NoCap, "semiDuplexRS485No")

struct RS485Cap : IInboundData {
    LocalRs485NoCap localRs485No;
    SemiDuplexRS485NoCap semiDuplexRS485No;
    // The JSON name is shorter than the type's. A new field must be added to JSON_RECORD too, or
    // the macro doesn't hear of it.
    JSON_NAME("RS485")
    JSON_RECORD(RS485Cap, localRs485No, semiDuplexRS485No)
};

JSON_RANGE(ElectroLockNoCap, "electroLockNo")

struct HardwareCap : IInboundData {
    // Versions, counts and flags alike are kept as text. They are empty until something fills
    // them, so convert a count such as AlarmInPortNum only after checking that.
    std::string HardwareVersion, AlarmInPortNum, AlarmOutPortNum, RS232Num, RS485Num, NetworkPortNum, USBNum,
        ResetSupport, CompleteRestoreSupport;
    RS485Cap RS485;
    ElectroLockNoCap electroLockNo;
    JSON_NAME("HardwareCapability")
    JSON_RECORD(HardwareCap, HardwareVersion, AlarmInPortNum, AlarmOutPortNum, RS232Num, RS485Num, NetworkPortNum,
        USBNum, ResetSupport, CompleteRestoreSupport, RS485, electroLockNo)
};

// Which changes need a reboot.
struct NeedRebootCap : IInboundData {
    // One text for each kind of change, not a bool: a non-empty string doesn't by itself mean yes.
    std::string ImportConfigurationFileReboot, RestoreConfig, NetPortChange, CompleteRestoreReboot, MTUChange,
        DeviceLanguageChange, CardReaderFPAlgorithmUpgradeReboot, DeviceUpgradeReboot, UbootUpgradeReboot;
    JSON_NAME("NeedReboot")
    JSON_RECORD(NeedRebootCap, ImportConfigurationFileReboot, RestoreConfig, NetPortChange, CompleteRestoreReboot,
        MTUChange, DeviceLanguageChange, CardReaderFPAlgorithmUpgradeReboot, DeviceUpgradeReboot, UbootUpgradeReboot)
};

struct SoftwareCap : IInboundData {
    std::string NyloVersion, MaxLoginNum, NotSupportInputOutputConfigFile;
    // Held by value, so NeedRebootCap has to be defined above.
    NeedRebootCap NeedReboot;
    std::string isSupportClientProxyWEB, WEBLocation, deviceId;
    JSON_NAME("SoftwareCapability")
    JSON_RECORD(SoftwareCap, NyloVersion, MaxLoginNum, NotSupportInputOutputConfigFile, NeedReboot,
        isSupportClientProxyWEB, WEBLocation, deviceId)
};

struct BasicCap : IInboundData {
    // The member bears the JSON name HardwareCapability, the type the shorter HardwareCap; the
    // same goes for the software.
    HardwareCap HardwareCapability;
    SoftwareCap SoftwareCapability;
    JSON_NAME("BasicCapability")
    JSON_RECORD(BasicCap, HardwareCapability, SoftwareCapability)
};

} // namespace protocol
