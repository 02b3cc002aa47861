#pragma once
#include "core/settings/SettingsController.h"
#include "engine/ui/Toggle.h"

namespace velmora {

/// Switches something on and off that the settings keep. It shows what is saved whenever it appears.
template <bool (SettingsController::*Saved)(), void (SettingsController::*Save)(bool)> class SettingsSwitch : public Toggle {
public:
    static constexpr PartLook look = PartLook::Widget;

protected:
    void OnEnable() override {
        SetOn(((*settings).*Saved)());
        Listen<&SettingsSwitch::OnSwitched>(OnChange);
    }

private:
    void OnSwitched(const bool& on) { ((*settings).*Save)(on); }
    Lazy<SettingsController> settings = Inject();
};

class MusicButton : public SettingsSwitch<&SettingsController::MusicOn, &SettingsController::SetMusicOn> {};
/// All other sounds.
class SoundButton : public SettingsSwitch<&SettingsController::SoundsOn, &SettingsController::SetSoundsOn> {};
}
