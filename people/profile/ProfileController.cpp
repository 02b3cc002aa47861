/*
 * Keeps the player's name and avatar in the saved profile, and in the preferences which avatars
 * are still new to him. A chosen avatar waits in triedOn, which AvatarId prefers to the saved one,
 * until SaveChanges stores it or RemoveChanges drops it. Won levels and rewards mark avatars as
 * new through MarkNew, and NewAvatarsWatched takes the marks away.
 */
#include "people/profile/ProfileController.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/AccountEvents.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Format.h"
#include "engine/Random.h"
#include "engine/file/Preferences.h"
#include "engine/object/Container.h"
#include "messages/PlayerState.h"
#include "messages/ProfileState.h"
#include "meta/lessons/TutorialSkip.h"
#include "people/profile/AvatarWallet.h"
#include "people/profile/IconAvatarDataProvider.h"
#include "people/profile/IconConfigDataSet.h"
#include "people/profile/ProfileAnalyticsHelper.h"
#include "state/configs/ApplicationConfig.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class ProfileRedactorWindow;

using state::profile::ProfileState;

static const Installer profileInstaller("ProfileInstaller", [](Container& c) {
    c.Single<ProfileController>().As<IStateControllerInterface>();
    c.Single<ProfileAnalyticsHelper>();
    c.Single<AvatarWallet>();
});

// One flag for all avatars together, beside an entry for each new one under its own id. The dot in
// the lobby can thus be decided without walking through the icons.
static constexpr std::string_view NewAvatarKey = "NewAvatarAvailable";

ProfileController::ProfileController() {
    Listen<&ProfileController::OnWindowDisappear>();
    Listen<Profile_DiscardChanges, &ProfileController::RemoveChanges>();
    Listen<Level_Complete, &ProfileController::NewIconsOpen>();
}

ProfileState& ProfileController::Saved() { return state.State().profile.OrNew(); }

void ProfileController::PostLoad() {
    // AvatarId looks at triedOn first, so a face left from before the load would hide the loaded
    // one.
    triedOn.clear();
    if (!Saved().userName.empty()) return;
    Saved().userName = GetRandomUserName();
    StateChangedEvent::Fire();
}

std::string ProfileController::GetRandomUserName() { return Format("Boss_{0}", Random::Shared().Int(10, 10000)); }
const std::string& ProfileController::UserName() { return Saved().userName; }

void ProfileController::SetUserName(const std::string& name, bool isTutor) {
    Saved().userNameSet = true;
    Saved().userName = name;
    StateChangedEvent::Fire();
    EventManager::Fire(Profile_UserNameChanged{isTutor});
}

bool ProfileController::IsTutorShown() { return Saved().tutorShown; }

void ProfileController::TutorIsComplete() {
    Saved().tutorShown = true;
    StateChangedEvent::Fire();
}

/// Who has never chosen has the first face of all.
std::string ProfileController::AvatarId() {
    // Three choices in falling order: the face being tried on, his own picture if he saved it and
    // it exists at this moment, then the game's face. When the picture is absent the flag stays
    // set, so it is used again as soon as it can be found.
    if (!triedOn.empty()) return triedOn;
    const std::string own(IconAvatarDataProvider::OwnPictureId);
    return Saved().socialAvaSet && avatars.CheckAvatarIdExists(own) ? own : GameFaceId();
}

const std::string& ProfileController::GameFaceId() { return Saved().avatarId.empty() ? avatars.DefaultAvatarId() : Saved().avatarId; }

void ProfileController::ChoseAvatar(const std::string& id) {
    triedOn = id;
    EventManager::Fire(Profile_AvatarChanged{});
}

void ProfileController::SaveChanges() {
    // Goes out before anything below is written: the saved avatar is still the old one here, while
    // AvatarId already answers with the new.
    EventManager::Fire(Profile_SaveChangesInternal{Saved()});
    if (!triedOn.empty()) {
        // His own picture is kept as a flag and never as avatarId. If he saves AvatarLady and
        // later his own picture, avatarId is still AvatarLady, and that is what CreateAvatarInfo
        // shows to others.
        Saved().socialAvaSet = triedOn == IconAvatarDataProvider::OwnPictureId;
        if (!Saved().socialAvaSet) Saved().avatarId = triedOn;
        triedOn.clear();
    }
    StateChangedEvent::Fire();
    EventManager::Fire(Profile_SaveChanges{});
}

void ProfileController::RemoveChanges() { triedOn.clear(); }

void ProfileController::OnWindowDisappear(const Window_Disappear& event) {
    if (event.Window->Is<ProfileRedactorWindow>()) RemoveChanges();
}

bool ProfileController::IsAvatarBought(const IconProfileData& icon) { return !icon.OnlyBuy || IsAvatarBought(icon.Name); }
bool ProfileController::IsAvatarBought(std::string_view id) { return Contains(Saved().boughtAvatars, id); }

void ProfileController::ApplyAvatarReward(const std::string& id) {
    // A second reward of the same avatar ends here, so boughtAvatars holds no id twice and a face
    // already looked at does not become new again.
    if (IsAvatarBought(id)) return;
    Saved().boughtAvatars.push_back(id);
    MarkNew(id);
    EventManager::Fire(Profile_NewAvatarObtained{});
    StateChangedEvent::Fire();
}

/// A won level may open faces.
void ProfileController::NewIconsOpen() {
    const LevelId reached = progress.CurrentProgress().CurrentLevelId();
    // The icons' levels are compared with the core branch, so a level won elsewhere opens none.
    if (!progress.TargetBranchIsCore()) return;
    // Asks for the very level reached and not for those below it; otherwise each win would mark
    // all earlier faces as new again.
    for (const IconProfileData& icon : iconDataSet.DataSet().iconProfileMetaDatas)
        if (icon.Enable && !icon.OnlyBuy && icon.TechLvl == reached) MarkNew(icon.Name);
}

void ProfileController::MarkNew(const std::string& id) {
    preferences.SetInt(NewAvatarKey, 1);
    // The entry's presence is what counts, since IsNewAvatar(id) asks only whether it exists. It
    // must therefore be deleted, not overwritten, to end the mark.
    preferences.SetText(id, "notViewed");
    preferences.Save();
}

bool ProfileController::IsNewAvatar() const { return preferences.GetInt(NewAvatarKey) > 0; }
bool ProfileController::IsNewAvatar(const std::string& id) const { return preferences.Has(id); }

void ProfileController::NewAvatarsWatched() {
    for (const IconProfileData& icon : iconDataSet.DataSet().iconProfileMetaDatas) preferences.Delete(icon.Name);
    preferences.Delete(NewAvatarKey);
    preferences.Save();
    EventManager::Fire(Profile_PlayerPrefsRemoved{});
}

// Leaves the profile as the lesson would: with a name and with the lesson marked as done. A name
// that is already there is not replaced.
static bool SkipProfile() {
    ProfileController& profile = Inject();
    if (profile.UserName().empty()) profile.SetUserName(ProfileController::GetRandomUserName(), true);
    profile.TutorIsComplete();
    return true;
}
static const TutorialSkip skipProfile("Profile", {.opens = "Profile", .skip = &SkipProfile});

}
