#pragma once
#include "engine/ui/Toggle.h"

namespace velmora {

class SettingsController;

/// Switches the music on and off. It shows what is saved whenever it appears.
class MusicButton : public Toggle {
public:
    static constexpr PartLook look = PartLook::Widget;

protected:
    void OnEnable() override;

private:
    void OnSwitched(const bool& on);
    Lazy<SettingsController> settings = Inject();
};

/// The same for all other sounds.
class SoundButton : public Toggle {
public:
    static constexpr PartLook look = PartLook::Widget;

protected:
    void OnEnable() override;

private:
    void OnSwitched(const bool& on);
    Lazy<SettingsController> settings = Inject();
};

}
