/*
 * Runs a tournament for pearls together with its road of presents, its house and its lives. A won
 * level pays pearls into the wallet, the pearl wallet turns them into score, and the tournament's
 * score event moves the road of presents on. The tournament, the presents and the lives all keep
 * their state in the part of the save that the tournament's Saved returns. The installer at the
 * end binds them and names those that have to exist from the start.
 */
#include "events/pearls/DodozTreasures.h"
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/AtStart.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "engine/object/Container.h"
#include "messages/DodozTreasuresData.h"
#include "messages/GrandPrixData.h"
#include "messages/LivesState.h"
#include "messages/LocalTournamentData.h"
#include "messages/PlayerState.h"
#include "meta/levels/LevelInPlay.h"
#include "state/configs/AutoLiveopsDataSet.h"
#include "state/configs/SettingsEntry.h"
#include "state/wallet/ItemIds.h"
#include "state/wallet/WalletController.h"
#include "tournaments/state/TournamentsRemoteSettingsProvider.h"

namespace velmora {

static const SettingsEntry<DodozTreasuresDataSet> settings("DodozTreasuresSettings");
static const SettingsEntry<DodozTreasuresScheduleSet> schedule("DodozTreasuresScheduleSettings");

void DodozTreasuresDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(localTournamentModelConfig, personalRewardsConfig, rewardManiaConfig, livesConfig));
}

// The tournament

DodozTreasuresTournamentsModel::DodozTreasuresTournamentsModel(ApplicationConfig<DodozTreasuresDataSet>& config)
    : LocalTournamentsModel("DodozTreasures", LiveopsConfig<DodozTreasuresScheduleSet>(), config.DataSet().localTournamentModelConfig) {
    Listen<&DodozTreasuresTournamentsModel::OnLevelEnd>(played.OnEnd);
    Listen<&DodozTreasuresTournamentsModel::OnStarted>(OnEventStarted);
    // Not awaited: the constructor returns while the answer is on its way, and the event rests
    // until then.
    AskSettings();
}

// These belong to one event, so a new one must not inherit them from the last.
void DodozTreasuresTournamentsModel::OnStarted() {
    Saved().wasEventStartingActivityFinished = Saved().wasPlayLessonGiven = false;
    Saved().lastShownScore = 0;
}

/// Without them it rests: that ends nothing.
Task<> DodozTreasuresTournamentsModel::AskSettings() {
    const TournamentsRemoteSettingsData said = co_await remoteSettings.GetRemoteSettingsDataAsync();
    isOn = said.DodozTreasuresEnabled && !said.DodozTreasuresPaused;
    // Comes after isOn is set, since IsResting reads it.
    RestChanged();
}

// OrNew adds this part to a state that has none, so even a first read gets something that can be
// written to.
DodozTreasuresData& DodozTreasuresTournamentsModel::Saved() const { return stateProvider.State().dodozTreasures.OrNew(); }
TournamentsModelData& DodozTreasuresTournamentsModel::SavedTournaments() const { return Saved().localTournament.OrNew(); }
bool DodozTreasuresTournamentsModel::IsAnnounced(const std::string& eventId) const {
    return SavedTournaments().announcedTournamentId == eventId;
}
void DodozTreasuresTournamentsModel::SetAnnounced(const std::string& eventId) { SavedTournaments().announcedTournamentId = eventId; }

// A level elsewhere in the game doesn't count, nor does the house while no level is being played.
bool DodozTreasuresTournamentsModel::IsLevelPlayed() const { return played.IsPlaying() && hotel->IsPlayed(); }
bool DodozTreasuresTournamentsModel::HasLives() const { return lives->HasFreeLive() || lives->GetLivesCount() > 0; }

/// What a won level has earned counts also when the time has run out meanwhile.
void DodozTreasuresTournamentsModel::OnLevelEnd(bool isWon) {
    // Asks whether the event is active, not whether time is left, so a level that ends late still
    // pays.
    if (!hotel->IsPlayed() || !IsActive()) return;
    const int earned = played.Earned(ObjectiveType::Pearls);
    // Paid before CheckEnd, so that the pearls are in the score when the event may close. A lost
    // level pays nothing but still gets to CheckEnd.
    if (isWon && earned > 0) wallet.Payroll({{ItemIds::Pearls, earned}}, {"orders", "win"});
    CheckEnd();
}

DodozTreasuresWalletController::DodozTreasuresWalletController() : OneItemWallet(std::string(ItemIds::Pearls)) {}

// Gets the new total and passes on the difference: with a score of 30, a reward of 12 arrives as
// 42 and earns 12. Without an active event the pearls are dropped, as there is no score to hold
// them.
void DodozTreasuresWalletController::Save(int count) {
    if (event->IsActive()) event->HandleScoreEarned(count - Count(), {"dodoz_treasure", "wallet"});
}

// The road of presents

DodozTreasuresPersonalRewardsModel::DodozTreasuresPersonalRewardsModel(ApplicationConfig<DodozTreasuresDataSet>& config)
    : PersonalRewardsModel(packs, config.DataSet().rewardManiaConfig), packs(config.DataSet().personalRewardsConfig) {
    Listen<&DodozTreasuresPersonalRewardsModel::OnScore>(event.OnScoreEarned);
    Listen<&DodozTreasuresPersonalRewardsModel::Refresh>(event.OnDataUpdated);
    // Takes up an event that was running before this model began to listen.
    Refresh();
}

/// Until its content is here, one that runs is not known.
PersonalTournament DodozTreasuresPersonalRewardsModel::Tournament() const {
    const std::string& scheduled = event.Scheduler().EventId();
    // If the schedule names an event and the model has no id yet, the two differ and nothing is
    // known. If both are empty, it is known that none runs, which is what Owed looks for.
    return {event.IsInitialized() && event.EventId() == scheduled, event.EventId(), event.EndDateTimeUtc()};
}

GrandPrixLevelsWinsData& DodozTreasuresPersonalRewardsModel::Saved() const { return event.Saved().personalRewards.OrNew(); }

RewardManiaProfile DodozTreasuresPersonalRewardsModel::SavedMania() const {
    auto& saved = event.Saved().personalRewardMania.OrNew();
    return {saved.isActive, saved.extraRewardsUnlocked, saved.cooldownStartUnixSeconds};
}

bool DodozTreasuresPersonalRewardsModel::IsMainRewardReceived() const {
    // A record without a tournament id belongs to no tournament, so its pack index says nothing.
    return !Saved().tournamentId.empty() && packs.IsMainRewardReceived(Saved().lastRewardsPackIndex);
}

std::optional<OwedReward> DodozTreasuresPersonalRewardsModel::Owed() {
    const PersonalTournament tournament = Tournament();
    // While a tournament runs, or it isn't known whether one does, nothing is owed: its presents
    // can still be taken on the road.
    if (!tournament.isKnown || !tournament.id.empty()) return {};
    CashData waiting = Waiting();
    if (waiting.IsEmpty()) return {};
    return OwedReward{BonusesWindowModel{.Items = std::move(waiting), .Title = "EventHotel/Owed/Title", .Body = "EventHotel/Owed/Text"},
                      [this] { ReceiveAll(); }};
}

// The model is asked for only after the check, so that a question about debts doesn't create it
// before its content is ready.
static std::optional<OwedReward> FindOwedPearlPresents() {
    DependenciesOfOptionalFeatures& needed = Inject();
    if (!needed.AreReady()) return {};
    DodozTreasuresPersonalRewardsModel& presents = Inject();
    return presents.Owed();
}
static const OwedRewards owed("DodozTreasures", &FindOwedPearlPresents);

// The house

bool DodozTreasuresHotel::HasPresents() const {
    // Fetched at the call and not held, so that creating the house doesn't create the road of
    // presents as well.
    DodozTreasuresPersonalRewardsModel& presents = Inject();
    return !presents.Waiting().IsEmpty();
}

DodozTreasuresLives::DodozTreasuresLives(DodozTreasuresHotel& hotel, DodozTreasuresLivesWallet& wallet,
                                         ApplicationConfig<DodozTreasuresDataSet>& config)
    : EventHotelLives(hotel, wallet, config.DataSet().livesConfig) {
    // Can't be left to the base constructor: Saved is overridden here and needs event, and neither
    // is in place until the base is built.
    Start();
}

LivesProfile DodozTreasuresLives::Saved() const {
    auto& saved = event.Saved().lives.OrNew();
    return {saved.freeLivesCount, saved.restoreStartUnixSeconds, saved.lastEventId};
}

static const Installer installer("DodozTreasuresInstaller", [](Container& c) {
    BindLiveEvent<DodozTreasuresTournamentsModel>(c);
    BindEventHotel<DodozTreasuresHotel>(c);
    c.Single<DodozTreasuresWalletController>();
    c.Single<DodozTreasuresPersonalRewardsModel>();
    c.Single<DodozTreasuresLivesWallet>();
    c.Single<DodozTreasuresLives>().As<LivesModel, IOwnLives>();
    // The presents hear of score only once their constructor has subscribed, so pearls earned
    // before that would not move the road.
    AtStart<DodozTreasuresWalletController, DodozTreasuresPersonalRewardsModel, DodozTreasuresLives>(c);
});

}
