#pragma once
#include "core/debug/TesterSetting.h"
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "engine/task/Task.h"
#include "engine/time/DateTime.h"
#include "platform/update/AppVersion.h"

namespace velmora {

class IRemoteSettingsProvider;
class NetworkController;
class TimeController;
struct BuildConfigsSettings;

/// What the remote setting "ForceUpdateDataAndroid" says, in one line:
///
///     ActualAppVersion=1.5.0 MinAppVersion=1.3.0 SoftUpdateDays=2 HardUpdateDays=3 ReleaseDateDd_mm_yyyy=18_12_2026
///
/// Two days after that date players of 1.4.0 are offered the new version, and three days later they must take it. Those below 1.3.0 must
/// do so at once.
struct ForceUpdateRemoteData {
    AppVersion ActualAppVersion, MinAppVersion;
    DateTime ReleaseDate = DateTime::Max, SoftUpdateDate = DateTime::Max, HardUpdateDate = DateTime::Max;

    /// Throws when it is none. A wrong version or date alone is logged, and asks nobody for an update.
    static ForceUpdateRemoteData Parse(std::string_view text);
};

/// Whether the player should take a new version of the game, or must. Found out once, at the start; who asks before waits.
class ForceUpdateInfoProvider : public Object {
public:
    ForceUpdateInfoProvider() : ready(InitAsync()) {}

    Task<bool> GetIsHardUpdateRequiredAsync();
    Task<bool> GetIsSoftUpdateRequiredAsync();
    Task<bool> GetIsHardUpdateTime();
    Task<AppVersion> GetActualVersion();
    Task<AppVersion> GetMinVersion();

    /// What a tester tries in place of the real ones.
    static const TesterSetting<std::string> DebugAppVersion, DebugRemoteData;

private:
    Task<> InitAsync();
    Task<> Find();

    bool isHardUpdateTime = false, softUpdateRequired = false, hardUpdateRequired = false;
    ForceUpdateRemoteData remoteData;
    BuildConfigsSettings& build = Inject();
    IRemoteSettingsProvider& remoteSettings = Inject();
    NetworkController& network = Inject();
    TimeController& time = Inject();
    Task<> ready;
};

}
