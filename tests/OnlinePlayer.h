#pragma once
#include "app/GameServices.h"
#include "core/network/INetworkInfoProvider.h"
#include "core/settings/IAgreement.h"
#include "engine/file/Folders.h"
#include "engine/record/Opt.h"
#include "platform/client/ServerSettingsService.h"
#include "tests/LoadGameState.h"
#include <thread>

namespace velmora {

/// A game whose player has accepted the policy, on that server, or on its own. One at a time: all games of a process hear the same events.
struct OnlinePlayer : Object {
    explicit OnlinePlayer(const std::string& saves, const std::string& host = "") {
        Folders::SetPersistent(saves);
        game = std::make_unique<GameServices>();
        game->Get<INetworkInfoProvider>().SetOverride(OverrideNetworkReachabilityState::NetworkEnabled);
        game->Get<ServerSettingsService>().UseServer(host);
        game->Get<IAgreement>().ReportAccepted(false);
        LoadGameState(*game);
    }

    static void Frame() {
        Background::WaitForAll();
        Loop::Frame(1 / 60.0);
    }
    /// The network has a clock of its own. False: it never came to that.
    static bool WaitUntil(const std::function<bool()>& isDone) {
        for (int frame = 0; frame < 10000 && !isDone(); ++frame) {
            Frame();
            std::this_thread::sleep_for(std::chrono::microseconds(300));
        }
        return isDone();
    }
    template <class T> T Wait(Task<T> task) {
        Opt<T> result;
        for (Keep(task, std::ref(result)); !result;) Frame();
        return std::move(*result);
    }
    void Save() { Wait(game->Get<GameState>().ForceSavePlayerState()); }

    std::unique_ptr<GameServices> game;

private:
    template <class T> Task<> Keep(Task<T> task, std::reference_wrapper<Opt<T>> result) { result.get() = co_await task; }
};

}
