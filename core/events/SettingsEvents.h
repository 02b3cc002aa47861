/*
 * Describes switches of the player's settings, the state of the network, the window that asks for
 * an update, and debugging aids, as plain messages for listeners.
 */
#pragma once
#include "engine/object/Object.h"
#include "engine/record/Enum.h"
#include <string>

namespace velmora {

class AutoBot;
class ForceUpdateWindowController;

struct Settings_LanguageChange {};
struct Settings_MusicChange { bool Enabled = false; };
struct Settings_SoundChange { bool Enabled = false; };
struct UpdateLanguageStateChanged { bool InProcessChanged = false; };
struct Notification_Switch { bool Enabled = false; };
struct CCPAPrefrencesChanged { bool NotSharing = false; };

ENUM(NetworkReachability, NotReachable, ReachableViaCarrierDataNetwork, ReachableViaLocalAreaNetwork);
struct Network_ConnectionStatusChanged {
    bool NetworkReachable = false;   // by the latest check
    // The field takes the name of its type, so the type must be written with its namespace.
    velmora::NetworkReachability NetworkReachability{};
};

ENUM(ForceUpdateWindowController_ClickAction, Update, Cancel);
// One event serves both choices, so a listener must look at Action before it acts.
struct ForceUpdateEvents_ButtonClickEvent {
    Ref<ForceUpdateWindowController> WindowController;
    ForceUpdateWindowController_ClickAction Action{};
};
struct ForceUpdateEvents_Error { std::string Message; };

struct AutoBot_BotEnabledEvent { Ref<AutoBot> Bot; };
struct AutoBot_BotDisabledEvent { Ref<AutoBot> Bot; };
// One type stands for both directions, unlike the pair of events for the bot above, so read IsOn
// before treating it as a start.
struct Cheats_ON { bool IsOn = false; };
struct DebugPanelsRootVisibilityChanged { bool IsVisible = false; };

}
