#pragma once
#include "core/StateController.h"
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include <string>

namespace velmora {

class Assets;
class CloudAccounts;
class IconAvatarDataProvider;
struct GameServicesAuthStatusChanged;

/// The picture that belongs to the player's account becomes one of his faces. It stays on this device: others see the face that he had
/// before.
class PgsSocialAvatarController : public StateControllerBase {
public:
    PgsSocialAvatarController();
    void PostLoad() override { ShowSaved(); }
    /// He may have another one by now.
    void TryFetchAvatar();

private:
    void OnStatusChanged(const GameServicesAuthStatusChanged& event);
    Task<> Fetch();
    void ShowSaved();

    Task<> fetching;
    Assets& assets = Inject();
    CloudAccounts& accounts = Inject();
    IconAvatarDataProvider& avatars = Inject();
};

}
