/*
 * Reports visits to the profile window and changes of the name. ProfileOpened keeps the name and
 * the avatar id found on entering; ProfileClosed compares them with those on leaving, sends the
 * result and forgets them. A change of name is also reported on its own, whichever window is open.
 */
#include "people/profile/ProfileAnalyticsHelper.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/AccountEvents.h"
#include "people/profile/IconConfigDataSet.h"
#include "people/profile/ProfileController.h"
#include "state/configs/ApplicationConfig.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class ProfileRedactorWindow;

static constexpr const char *unchanged = "Null", *source = "lobby";

ProfileAnalyticsHelper::ProfileAnalyticsHelper() {
    Listen<&ProfileAnalyticsHelper::ProfileOpened>();
    Listen<&ProfileAnalyticsHelper::ProfileClosed>();
    Listen<&ProfileAnalyticsHelper::UsernameChanged>();
}

void ProfileAnalyticsHelper::ProfileOpened(const Window_Appear& event) {
    if (!event.Window->Is<ProfileRedactorWindow>()) return;
    before = Look{profile.UserName(), profile.AvatarId()};
    analytics.SendEvent("profile_enter", {{"source", source}});
}

void ProfileAnalyticsHelper::ProfileClosed(const Window_Disappear& event) {
    // Without a look kept from the opening there is nothing to compare, so such a closing sends
    // nothing.
    if (!event.Window->Is<ProfileRedactorWindow>() || !before) return;
    const std::string avatarId = profile.AvatarId();
    const bool isChanged = avatarId != before->avatarId;
    // After a change of face its id and priority go along, such as "AvatarLady" and "3"; otherwise
    // both fields carry "Null". The name field holds the face's id, not the player's name.
    analytics.SendEvent("profile_close", {{"name_changed", profile.UserName() != before->name},
                                          {"ava_changed", isChanged},
                                          {"name", isChanged ? avatarId : unchanged},
                                          {"priority", isChanged ? PriorityOf(avatarId) : unchanged},
                                          {"source", source}});
    before.reset();
}

// A face that the icon settings do not list gives "unknown", which keeps it apart from the "Null"
// of an unchanged one.
std::string ProfileAnalyticsHelper::PriorityOf(const std::string& avatarId) const {
    const IconProfileData* icon = icons.DataSet().Find(avatarId);
    return icon ? std::to_string(icon->Priority) : "unknown";
}

void ProfileAnalyticsHelper::UsernameChanged(const Profile_UserNameChanged& event) {
    if (!event.IsTutor) analytics.SendEvent("profile_save_name", {{"source", source}});
}

}
