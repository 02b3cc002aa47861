#pragma once
#include "core/Lent.h"
#include "engine/record/Enum.h"

namespace velmora {

namespace state::profile { struct ProfileState; }

ENUM(AuthenticateStatus, None, InProgress, Success, Failed, Logout);

struct GameServicesAuthStatusChanged { AuthenticateStatus authenticateStatus{}; };

struct Social_LoginStart {};
struct Social_LoginEnded {};   // well or not
struct Social_LoginFailed {};
struct Social_FacebookLogin {};
struct Social_FacebookLogout {};
struct Social_AppleLogin {};
struct Social_AppleLogout {};

// A download in the background leaves the player's hands free.
struct StartDownloadSave { bool Background = false; };
struct EndDownloadSave { bool Background = false; };
struct DownloadSaveError { bool SuppressSocialLogout = false; };
struct Social_ConflictResolved {};
struct ResolveConflict {};

struct Profile_AvatarChanged {};
struct Profile_DiscardChanges {};
struct Profile_NewAvatarObtained {};
struct Profile_Opened {};
struct Profile_PlayerPrefsRemoved {};
struct Profile_SaveChanges {};
struct Profile_SaveChangesInternal { Lent<state::profile::ProfileState> ProfileState; };   // the one about to be replaced
struct Profile_UserNameChanged { bool IsTutor = false; };   // a name that the game chose

}
