/*
 * Gives tests a running game in which the contests can be open, with short ways to enter a lobby
 * step, switch the network and tap a button. The bases and members are built before the
 * constructor's body, so the blocker already holds when the first frames run. The body then sets
 * network, server, agreement and level before it moves the clock, and the frames at the end let
 * the game take all of that in.
 */
#pragma once
#include "core/network/INetworkInfoProvider.h"
#include "core/settings/IAgreement.h"
#include "engine/ui/Pointer.h"
#include "platform/client/ServerSettingsService.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/LobbySteps.h"
#include "tests/StartedGame.h"
#include "tournaments/contest/TestWeek.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

/// The lobby on a Monday at ten, for a player who is as far as all contests.
struct ContestInLobby : StartedGame, TestWeek {
    ContestInLobby() {
        SetOnline(true);
        game.Get<ServerSettingsService>().UseServer("");
        game.Get<IAgreement>().ReportAccepted(false);
        game.Get<ProgressControllerFacade>().CurrentProgress().DebugSetLevel({0, 1, 8});
        GoTo(0, 10);
        Frames(5);
    }

    // Enters the step directly, without waiting for the lobby to reach it.
    LobbyStep& Step(std::string_view id) {
        LobbyStep& step = FindStep(id);
        step.OnEnter();
        return step;
    }
    void SetOnline(bool isOnline) {
        using enum OverrideNetworkReachabilityState;
        game.Get<INetworkInfoProvider>().SetOverride(isOnline ? NetworkEnabled : NetworkDisabled);
    }
    int Crystals() { return wallet.GetItemCount(ItemIds::Crystals); }
    bool Tap(std::string_view button) { return TapByName(scenes.Stage(), button); }

    std::optional<ActivityBlocker> lobby{"test"};   // nothing else pops up
    WalletController& wallet = game.Get<WalletController>();
    TimeController& time = game.Get<TimeController>();
    WindowManager& windows = game.Get<WindowManager>();
};

}
