/*
 * Puts a player's face into an image. SetAvatar records the wanted face, empties the image and, if
 * the component runs, starts Load, which asks IconAvatarDataProvider for a picture and waits for
 * its asset. Each load raises a counter, and one that finds the counter moved on drops its result.
 * The local variant feeds the profile's avatar id into the same path whenever one of its events
 * comes.
 */
#include "people/profile/AvatarViewController.h"
#include "core/EventManager.h"
#include "core/events/AccountEvents.h"
#include "core/events/StateEvents.h"
#include "engine/AtEnd.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "people/profile/IconAvatarDataProvider.h"
#include "people/profile/ProfileController.h"

namespace velmora {

template struct Components<AvatarViewController, LocalAvatarViewController>;

void AvatarViewController::Describe(Fields& f) { f(FIELDS(image, loadingStateObj)); }

/// Faces may still be on their way to the device.
void AvatarViewController::OnEnable() {
    Listen<&AvatarViewController::Refresh>(avatars.OnFeatureReady);
    Refresh();
}

void AvatarViewController::SetAvatar(AvatarInfo avatarInfo) {
    if (avatarInfo == currentAvatarInfo) return;
    currentAvatarInfo = std::move(avatarInfo);
    Show("");
    // A face set before the component runs is kept, and OnEnable loads it.
    if (IsRunning()) Refresh();
}

void AvatarViewController::ShowPlayer(const std::string& avatar, const std::string& name, bool isMe) {
    AvatarInfo info = isMe ? AvatarInfo::Local(profile->AvatarId()) : ProfileAvatarsUtils::GetAvatarInfo(avatar);
    if (info.Details.Id.empty()) info = {AvatarSource::Unknown, {name}};
    SetAvatar(std::move(info));
}

Task<> AvatarViewController::Load() {
    const int own = ++request;
    const std::string picture = avatars.GetPicture(currentAvatarInfo);
    // The loading sign is for a picture that is not in the image yet; a refresh that finds the
    // same one does not flash it.
    loadingStateObj->SetActive(!picture.empty() && picture != image->GetSprite());
    // Runs at the early return too, but only the newest load may switch the sign off: an older one
    // would hide it while the newer still waits.
    AtEnd loaded([this, own] {
        if (own == request && loadingStateObj) loadingStateObj->SetActive(false);
    });
    AssetRef asset = picture.empty() ? nullptr : co_await assets.Load(picture);
    if (own != request) co_return;
    shown = std::move(asset);
    Show(shown ? picture : "");
}

void AvatarViewController::Show(std::string picture) {
    image->SetActive(!picture.empty());
    image->SetSprite(std::move(picture));
}

void LocalAvatarViewController::OnEnable() {
    Listen<Profile_AvatarChanged, &LocalAvatarViewController::ShowOwn>();
    Listen<Profile_SaveChanges, &LocalAvatarViewController::ShowOwn>();
    Listen<Profile_DiscardChanges, &LocalAvatarViewController::ShowOwn>();
    Listen<State_Loaded, &LocalAvatarViewController::ShowOwn>();
    // The wish is set first, so that the Refresh in the base call loads the player's own face.
    ShowOwn();
    AvatarViewController::OnEnable();
}

void LocalAvatarViewController::ShowOwn() { SetAvatar(profile->AvatarId()); }

}
