#pragma once
#include "core/StateController.h"
#include "people/profile/AvatarInfo.h"

namespace velmora {

namespace state::profile {
struct ProfileState;
}
template <class T> class ApplicationConfig;
class IconAvatarDataProvider;
struct IconConfigDataSet;
struct IconProfileData;
class IStateProvider;
class Preferences;
class ProgressControllerFacade;
struct Window_Disappear;

/// The player's name and face. A name is saved at once; a face that he tries on only with SaveChanges.
class ProfileController : public StateControllerBase {
public:
    ProfileController();
    void PostLoad() override;

    const std::string& UserName();
    void SetUserName(const std::string& name, bool isTutor);
    static std::string GetRandomUserName();
    /// He knows how it is done.
    bool IsTutorShown();
    void TutorIsComplete();

    /// The one he has on now, if only in front of the mirror.
    std::string AvatarId();
    void ChoseAvatar(const std::string& id);
    void SaveChanges();
    void RemoveChanges();
    /// As others see him. His own picture stays with him.
    AvatarInfo CreateAvatarInfo() { return AvatarInfo::Local(GameFaceId()); }

    /// False for a face that must be won and was not.
    bool IsAvatarBought(const IconProfileData& icon);
    bool IsAvatarBought(std::string_view id);
    void ApplyAvatarReward(const std::string& id);

    bool IsNewAvatar() const;   // he has not looked at one of them
    bool IsNewAvatar(const std::string& id) const;
    void NewAvatarsWatched();

private:
    state::profile::ProfileState& Saved();
    const std::string& GameFaceId();
    void NewIconsOpen();
    void MarkNew(const std::string& id);
    void OnWindowDisappear(const Window_Disappear& event);

    std::string triedOn;   // empty: none
    IStateProvider& state = Inject();
    Preferences& preferences = Inject();
    ProgressControllerFacade& progress = Inject();
    IconAvatarDataProvider& avatars = Inject();
    ApplicationConfig<IconConfigDataSet>& iconDataSet = Inject();
};

}
