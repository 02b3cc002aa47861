#pragma once
#include "core/debug/TesterSetting.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/object/Inject.h"
#include "engine/record/Enum.h"
#include "engine/task/Task.h"

namespace velmora {

class FeatureAvailability;
class IConcentratedDevelopment;
class IRemoteSettingsProvider;

/// Asleep: nobody has said anything yet, which deletes nothing. Paused: all stays as it is. Off: for good, clear up.
ENUM(SwitchState, Asleep, On, Paused, Off);

/// Whether a feature runs, as its remote setting says: {"enabled": true, "paused": false}. Asked once; all who wait get one answer.
class RemoteSwitch : public Object {
public:
    /// Without a setting it sleeps, or is on. Developers and weak devices know the feature by `featureKey`, else by the setting's name.
    explicit RemoteSwitch(std::string remoteKey, SwitchState otherwise = SwitchState::Asleep, std::string featureKey = "");
    ~RemoteSwitch() override { std::erase(Known(), this); }

    Task<SwitchState> Ask();
    SwitchState State() const { return state; }
    /// By the developers' switchboard or because the device is too weak, whatever the setting says.
    bool IsRefused() const { return isRefused; }
    /// Whether a feature waits for this setting, which has not come.
    static bool IsAsleep(std::string_view remoteKey);
    /// What else the setting says. False, and the record stays as it was, when there is none.
    template <Described T> bool Read(T& settings) const { return TryParse(text, settings); }

private:
    static std::vector<const RemoteSwitch*>& Known();
    Task<SwitchState> Load();
    SwitchState Decide();

    const std::string remoteKey, featureKey;
    const SwitchState otherwise;
    const TesterSetting<bool> isForced{remoteKey, false, remoteKey + ", whatever its setting says"};   // on, whatever the rest says
    IRemoteSettingsProvider& remoteSettings = Inject();
    IConcentratedDevelopment& switchboard = Inject();
    FeatureAvailability& device = Inject();
    std::optional<Task<SwitchState>> loading;
    std::string text;
    SwitchState state = SwitchState::Asleep;
    bool isRefused = false;
};

}
