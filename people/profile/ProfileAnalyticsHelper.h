/*
 * Declares an object with handlers for a window appearing, a window disappearing and a changed
 * user name. They are private and share one optional snapshot of name and avatar id, while the
 * current values can be asked of ProfileController.
 */
#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include <optional>
#include <string>

namespace velmora {

class AnalyticsController;
template <class T> class ApplicationConfig;
struct IconConfigDataSet;
class ProfileController;
struct Profile_UserNameChanged;
struct Window_Appear;
struct Window_Disappear;

/// Tells what the player does with his name and his face.
class ProfileAnalyticsHelper : public Object {
public:
    ProfileAnalyticsHelper();

private:
    struct Look {
        std::string name, avatarId;
    };
    void ProfileOpened(const Window_Appear& event);
    void ProfileClosed(const Window_Disappear& event);
    void UsernameChanged(const Profile_UserNameChanged& event);
    std::string PriorityOf(const std::string& avatarId) const;

    // Optional, so that having no snapshot differs from a snapshot whose strings are empty.
    std::optional<Look> before;   // as the window opened
    AnalyticsController& analytics = Inject();
    ProfileController& profile = Inject();
    ApplicationConfig<IconConfigDataSet>& icons = Inject();
};

}
