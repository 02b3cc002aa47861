/*
 * Runs the rotating offers sold on an expedition's island, once for the main expedition and once
 * for the temporary one. The shared revolver code picks and times an offer, while this code tells
 * it when one may begin, which rows fit and when a running one must stop. The two controllers
 * differ only in their expedition, settings and saved record. The window, the tiles and the lobby
 * steps all ask IsHere() which of the two to serve, so the right scene must be on stage before any
 * of them shows something.
 */
#include "expedition/offers/ExpeditionCyclicOffers.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "engine/ui/ComponentTypes.h"
#include "expedition/ExpeditionEnergy.h"
#include "expedition/Island.h"
#include "expedition/scene/IslandScene.h"
#include "messages/ExpeditionCyclicOfferState.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "state/configs/SettingsEntry.h"
#include "state/wallet/WalletController.h"
#include "ui/windows/WindowClass.h"
#include <algorithm>

namespace velmora {

// The two data sets have the same fields but are different types, so each controller can be given
// its own config by type alone.
static const SettingsEntry<ExpeditionCyclicOfferDataSet> mainOfferSettings("ExpeditionCyclicOfferSettings");
static const SettingsEntry<TemporaryExpeditionCyclicOfferDataSet> temporaryOfferSettings("TemporaryExpeditionCyclicOfferSettings");
static const WindowClass<ExpeditionCyclicOfferWindow> expeditionOfferWindow;
template struct Components<ExpeditionOfferTiles>;

// EndsEarly() returns these texts and NeedsCooldown() recognises them by content, so a reason
// written out by hand elsewhere would bring the cooldown back.
static constexpr std::string_view itIsOver = "There is no active Expedition in Saves", anotherRuns = "Another expedition has been launched";
static constexpr const char* endOfTutorials = "TeleportationToZuvCutscene";   // before it nothing is sold by itself

void ExpeditionCyclicOfferOfferConfig::Describe(Fields& f) {
    RevolverOfferOfferConfig::Describe(f);
    f(FIELDS(expedition, questId));
}
void ExpeditionCyclicOfferDataSet::Describe(Fields& f) {
    RevolverOfferDataSet::Describe(f);
    f(FIELDS(generalConfig));
}

ExpeditionCyclicOffers::ExpeditionCyclicOffers(Expedition& expedition, const ExpeditionCyclicOfferDataSet& data)
    : RevolverOffers(OfferType::ExpeditionCyclicOffer, "ExpeditionCyclicOffers", "ExpeditionCyclicOffer", "cyc_expedition", data),
      expedition(expedition),
      data(data) {
    // A fresh island is looked at as soon as it opens, without waiting for the next regular step.
    Listen<&ExpeditionCyclicOffers::Step>(expedition.OnIslandOpened);
}

// Expeditions are compared by address: having an island is not enough, this very expedition must
// be the one in play.
bool ExpeditionCyclicOffers::IsHere() const { return stage.Scene() && expedition.TheIsland() && &expeditions.InPlay() == &expedition; }

// Needs an island, because it is dereferenced unchecked; MayBegin() answers by IsHere(), which
// includes that condition. The cast holds because the data set is built from this row type.
bool ExpeditionCyclicOffers::IsAppropriate(const RevolverOfferOfferConfig& offer) const {
    const auto& own = static_cast<const ExpeditionCyclicOfferOfferConfig&>(offer);
    return own.expedition == expedition.EventId() && expedition.TheIsland()->story.IsQuestStarted(own.questId);
}

/// The save knows which one it is before the expedition does.
std::string ExpeditionCyclicOffers::EndsEarly() const {
    // With an offer for one island running and "late_arrival" in the save, the answer is
    // anotherRuns and the offer stops, even if the expedition object still shows the old island.
    const std::string& running = expedition.Save().EventId;
    if (running.empty()) return std::string(itIsOver);
    // An empty text lets the offer go on. Current() is dereferenced, so this may be asked only
    // while an offer runs.
    return static_cast<const ExpeditionCyclicOfferOfferConfig*>(Current())->expedition == running ? "" : std::string(anotherRuns);
}

/// The next island has its own, at once.
bool ExpeditionCyclicOffers::NeedsCooldown(std::string_view reason) const { return reason != itIsOver && reason != anotherRuns; }

bool ExpeditionCyclicOffers::OpensForWantOfEnergy() const {
    // The threshold itself counts: with 5, the window opens at 5 energy but not at 6. The default
    // of -1 is below any count from zero up.
    return IsNewThisTime() && wallet.GetItemCount(ItemIds::ExpeditionEnergy) <= data.generalConfig.autoOpenWindowEnergyThreshold;
}

ExpeditionCyclicOffersController::ExpeditionCyclicOffersController(Expeditions& both,
                                                                   ApplicationConfig<ExpeditionCyclicOfferDataSet>& config)
    : ExpeditionCyclicOffers(both.main, config.DataSet()) {}
TemporaryExpeditionCyclicOffersController::TemporaryExpeditionCyclicOffersController(
    Expeditions& both, ApplicationConfig<TemporaryExpeditionCyclicOfferDataSet>& config)
    : ExpeditionCyclicOffers(both.temporary, config.DataSet()) {}

// The record is made on first use, so a new save needs no preparation.
RevolverRecord ExpeditionCyclicOffersController::Saved() const {
    return RevolverRecord(state.State().offers.OrNew().expeditionCyclicOffer.OrNew());
}
RevolverRecord TemporaryExpeditionCyclicOffersController::Saved() const {
    return RevolverRecord(state.State().offers.OrNew().temporaryExpeditionCyclicOffer.OrNew());
}

// What the player sees

static RevolverOffers& OffersInPlay() {
    // On the temporary island its own offers win; anywhere else, the lobby included, the main ones
    // are returned, even when they aren't running.
    ExpeditionCyclicOffersController& main = Inject();
    TemporaryExpeditionCyclicOffersController& temporary = Inject();
    return temporary.IsHere() ? static_cast<RevolverOffers&>(temporary) : main;
}

/// It is made anew each time, as the island may be another one.
ExpeditionCyclicOfferWindow::ExpeditionCyclicOfferWindow() : RevolverOfferWindow(OffersInPlay()) { HideAction = HideActionType::Destroy; }

// Both expeditions share one offer type, so this filter can't tell them apart; it only drops other
// kinds and keeps the order.
std::vector<OfferTile> ExpeditionOfferTiles::Choose(std::vector<OfferTile> running) {
    std::erase_if(running, [](const OfferTile& tile) { return tile.type != OfferType::ExpeditionCyclicOffer; });
    return running;
}

namespace {

struct ExpeditionCyclicOfferTiles : RunningOfferTiles {
    ExpeditionCyclicOfferTiles() : RunningOfferTiles({OfferType::ExpeditionCyclicOffer}) {}
    void AddTiles(std::vector<OfferTile>& tiles) override {
        if (!stage.Scene()) return;   // the lobby has enough of its own
        std::vector<OfferTile> both;
        // Gathered in a list of its own, so that the filter below can't touch tiles which others
        // have already added.
        RunningOfferTiles::AddTiles(both);
        // Only the tile whose id is that of the current offer in play gets through; with no
        // current offer none does.
        for (OfferTile& tile : both)
            if (const auto* here = OffersInPlay().Current(); here && here->offerId == tile.id) tiles.push_back(std::move(tile));
    }
    // The offer tapped is ignored, as the window finds the offers in play by itself when it is
    // built.
    void Open(const OfferPtr&) override { windows.ShowWindow<ExpeditionCyclicOfferWindow>("offer_widget", std::string("offer_widget")); }
    IslandStage& stage = Inject();
};

/// Once a day, or when the energy has run out; never before the player knows the island, nor to who has enough or nothing left to do.
template <class Offers> struct ShowOnIsland : ShowRevolverOfferActivity<Offers, ExpeditionCyclicOfferWindow> {
    using Step = ShowRevolverOfferActivity<Offers, ExpeditionCyclicOfferWindow>;
    bool IsWanted() const override {
        // IsHere() must come first: it guarantees the island that the lines below use without a
        // check.
        if (!this->offers->IsHere() || !expeditions.InPlay().GetFlag(endOfTutorials)) return false;
        const Ref<Island> island = expeditions.InPlay().TheIsland();
        // Zero means that no quest is required.
        const std::uint64_t first = island->data.offerActivityUnlockQuestId;
        if (first > 0 && !island->story.IsQuestStarted(first)) return false;
        if (energy.Count() >= energy.Max() || !island->IsWorkLeft()) return false;
        // Either the usual rule of the base step is met, or energy is low; the second way also
        // waits for the store, so the window doesn't open with nothing to buy.
        return Step::IsWanted() || (IBankUIProvider::IsStoreReady() && this->offers->OpensForWantOfEnergy());
    }
    Expeditions& expeditions = Inject();
    ExpeditionEnergy& energy = Inject();
};
struct ShowExpeditionCyclicOfferActivity : ShowOnIsland<ExpeditionCyclicOffersController> {};
struct ShowTemporaryExpeditionCyclicOfferActivity : ShowOnIsland<TemporaryExpeditionCyclicOffersController> {};
const LobbySteps<ShowExpeditionCyclicOfferActivity, ShowTemporaryExpeditionCyclicOfferActivity> offerSteps;

const Installer expeditionOfferInstaller("ExpeditionCyclicOfferInstaller", [](Container& c) {
    c.Single<ExpeditionCyclicOffersController>().As<OfferKind>();
    c.Single<TemporaryExpeditionCyclicOffersController>().As<OfferKind>();
    c.Single<ExpeditionCyclicOfferTiles>().As<IOfferTiles>();
});

}

}
