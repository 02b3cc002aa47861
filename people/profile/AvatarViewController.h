#pragma once
#include "engine/asset/Assets.h"
#include "people/profile/AvatarInfo.h"
#include "ui/people/PlayerFace.h"

namespace velmora {

class IconAvatarDataProvider;
class Image;
class ProfileController;

/// Shows a player's face. The newest wish counts, however late the picture of an older one comes.
class AvatarViewController : public PlayerFace {
public:
    void Describe(Fields& f) override;

    void SetAvatar(AvatarInfo avatarInfo);
    /// One of the game's own faces.
    void SetAvatar(std::string avatarKey) { SetAvatar(AvatarInfo::Local(std::move(avatarKey))); }
    void ShowPlayer(const std::string& avatar, const std::string& name, bool isMe) override;

protected:
    void OnEnable() override;
    Lazy<ProfileController> profile = Inject();

private:
    void Refresh() { Run(Load()); }
    Task<> Load();
    void Show(std::string picture);

    Ref<Image> image;
    Ref<Node> loadingStateObj;
    AvatarInfo currentAvatarInfo;
    int request = 0;
    AssetRef shown;
    Assets& assets = Inject();
    IconAvatarDataProvider& avatars = Inject();
};

/// The player's own face, as he has it on now.
class LocalAvatarViewController : public AvatarViewController {
protected:
    void OnEnable() override;

private:
    void ShowOwn();
};

}
