/*
 * Ties a set of offers to the lobby. The set's controller comes in as Sets and its window as
 * Window. The tile opens the window at a tap, one step opens it unasked while the set runs, and
 * another hands over a reward that still waits. The two steps exclude each other through
 * IsRewardWaiting(), so a waiting reward goes before the daily show.
 */
#pragma once
#include "meta/rewards/GivingOutAwardsController.h"
#include "shop/OfferTiles.h"
#include "shop/OffersContentController.h"
#include "shop/sets/CompositeOffersController.h"
#include "ui/IBankUIProvider.h"
#include "ui/activities/LobbyStep.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

/// The tile of a set, as long as it runs.
template <class Sets, class Window> class SetTile : public RunningOfferTiles {
public:
    explicit SetTile(Sets& sets = Inject()) : RunningOfferTiles({sets.Type()}), sets(sets) {}
    void AddTiles(std::vector<OfferTile>& tiles) override {
        if (sets.CanCurrentScheduleBeShownInCurrentLobby()) RunningOfferTiles::AddTiles(tiles);
    }

private:
    void Open(const OfferPtr&) override { windows.ShowWindow<Window>("offer_widget", std::string("offer_widget")); }
    Sets& sets;
};

/// Opens its window once a day.
template <class Sets, class Window> class ShowSetActivity : public LobbyStep {
public:
    bool IsWanted() const override {
        return IBankUIProvider::IsStoreReady() && !sets->IsRewardWaiting() && HasLook() && !sets->Running().empty() &&
               !sets->WasDisplayedToday() && sets->CanCurrentScheduleBeShownInCurrentLobby();
    }
    Task<> Show() override {
        sets->OnDisplayOffer();
        return ShowWindow();
    }

protected:
    // The schedule is tested first because its skinId is read right behind it.
    bool HasLook() const { return sets->Schedule() && looks.IsReady(looks.GetWindow(sets->Schedule()->skinId, "TeaTime")); }
    Task<> ShowWindow() { return windows.ShowWindowCoroutine<Window>("lobby", std::string("auto_show")); }

    Lazy<Sets> sets = Inject();

private:
    OffersContentController& looks = Inject();
};

/// The gift for who has taken the whole set. Its offers may have left the data meanwhile.
template <class Sets, class Window> class GiveSetRewardActivity : public ShowSetActivity<Sets, Window> {
    using ShowSetActivity<Sets, Window>::sets;
    bool IsWanted() const override { return IBankUIProvider::IsStoreReady() && sets->IsRewardWaiting(); }
    Task<> Show() override {
        // SetWindow::Setup throws without a schedule or active offers, so its way is taken only
        // when both are there; otherwise the reward is given without the window.
        const bool isInBox = sets->Settings() && sets->Settings()->IsBoxReward && !sets->ActiveOffers().empty();
        if (this->HasLook() && isInBox) return this->ShowWindow();
        // The callback holds the controller, not this step, so it doesn't depend on how long the
        // step lives.
        return awards.GivingOutAwardAsync(sets->WaitingReward(), [&sets = *sets] { sets.RewardReceived(); });
    }

    GivingOutAwardsController& awards = Inject();
};

}
