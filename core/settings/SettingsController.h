#pragma once
#include "core/StateController.h"
#include "engine/object/Inject.h"

namespace velmora {

class AnalyticsController;
class IStateProvider;
class Preferences;
class Texts;

/// The player's switches for music and sounds, and a developer's for his tools. They are saved.
class SettingsController : public StateControllerBase {
public:
    void Init() override;

    bool MusicOn();
    void SetMusicOn(bool on);
    bool SoundsOn();
    void SetSoundsOn(bool on);
    /// Whether the tools of developers show. This belongs to the device, not to the saved game.
    bool Cheats() const;
    void SetCheats(bool on);

private:
    template <class Change> void Switch(bool& saved, bool on, std::string_view eventName);
    void LangChanged();

    IStateProvider& state = Inject();
    Texts& texts = Inject();
    AnalyticsController& analytics = Inject();
    Lazy<Preferences> preferences = Inject();
};

}
