/*
 * Holds the rules of the event and ties the general track to its records in the player's state.
 * The settings become a track of chests, won levels add likes to the score, and that score alone
 * decides how many hotels are open. Rewards are worked out anew at each request, against what the
 * player owns at that moment. At the end, a player who took part keeps the event until the tasks
 * owe him nothing and the end has been shown; then HandleEndShown lets it finish.
 */
#include "events/fashion/FashionFeverModel.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "engine/object/Container.h"
#include "events/fashion/FashionFeverDailyQuestsModel.h"
#include "messages/FashionFeverProfileData.h"
#include "messages/PlayerState.h"
#include "meta/rewards/KnownFaces.h"
#include "meta/track/EventRecords.h"
#include "people/wardrobe/Wardrobe.h"
#include "state/configs/AutoLiveopsDataSet.h"
#include "state/configs/SettingsEntry.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {

static const SettingsEntry<FashionFeverDataSet> dataSet("FashionFeverSettings");
static const SettingsEntry<FashionFeverScheduleSet> schedule("FashionFeverScheduleSettings");

FashionFeverModel::FashionFeverModel(ApplicationConfig<FashionFeverDataSet>& data)
    : TrackEvent(std::string(Name), LiveopsConfig<FashionFeverScheduleSet>(), std::string(Name)), data(data.DataSet()) {}

// What is saved

FashionFeverProfileData& FashionFeverModel::Saved() const { return stateProvider.State().fashionFever.OrNew(); }

// Null if the event has no record, so callers must test it. Use Record where something is to be
// written.
FashionFeverEventProfileData* FashionFeverModel::Find(const std::string& eventId) const {
    return FindEventRecord(Saved().eventsModelData.OrNew().eventDataList, eventId);
}

FashionFeverEventProfileData& FashionFeverModel::Record(const std::string& eventId) const {
    return EventRecord(Saved().eventsModelData.OrNew().eventDataList, eventId);
}

EventSchedulerProfile FashionFeverModel::SavedScheduler(state::PlayerState&) const {
    FashionFeverModelData& saved = Saved().eventsModelData.OrNew();
    return {saved.eventId, saved.timeOverNotified, saved.eventCanBeFinished};
}

EventMarks FashionFeverModel::SavedMarks(const std::string& eventId) const {
    FashionFeverEventProfileData& record = Record(eventId);
    return {record.startNotified, record.timeOverNotified};
}

std::optional<TrackRecord> FashionFeverModel::SavedTrack(const std::string& eventId, bool orNew) const {
    // Without orNew, a mere question about an unknown event must not leave a record behind.
    if (!orNew && !Find(eventId)) return {};
    FashionFeverEventProfileData& record = Record(eventId);
    return TrackRecord{record.score, record.receivedMilestoneRewards};
}

bool FashionFeverModel::IsAnnounced(const std::string& eventId) const {
    const FashionFeverEventProfileData* record = Find(eventId);
    return record && record->announcementShown;
}

void FashionFeverModel::SetAnnounced(const std::string& eventId) { Record(eventId).announcementShown = true; }

void FashionFeverModel::ForgetEvents() {
    Saved().eventsModelData.OrNew().eventDataList.clear();
    TrackEvent::ForgetEvents();
}

// Hotels

const FashionFeverEventConfig* FashionFeverModel::Config() const {
    const LiveopsConfigData* event = Scheduler().Schedule().FindConfigById(Scheduler().EventId(), LevelId::MaxValue);
    return event ? data.FindSettings(event->settingId) : nullptr;
}

// Each chest carries its place in the list, 0 for the first, as the size is read before it is
// added. Unknown settings give an empty track: then there are no hotels and no likes are counted.
std::vector<TrackMark> FashionFeverModel::ChooseTrack(const LiveopsConfigData& event) {
    std::vector<TrackMark> chests;
    if (const FashionFeverEventConfig* config = data.FindSettings(event.settingId))
        for (const FashionFeverMilestoneConfig& hotel : config->milestones)
            chests.push_back({hotel.targetScore, hotel.reward, int(chests.size())});
    return chests;
}

// With targets 100, 250 and 450 the hotels open at 0, 100 and 250 likes, so a score of 120 gives
// 2. The last target opens nothing more. The test of the count comes first, which keeps
// LikesToOpen within the marks.
int FashionFeverModel::OpenHotelsCount() const {
    int open = 0;
    while (open < HotelsCount() && Score() >= LikesToOpen(open)) ++open;
    return open;
}

int FashionFeverModel::CurrentHotel() const {
    ProgressStrategy& here = progress.CurrentProgress();
    // A level of another line of progress has a location too, so the line is checked before that
    // number is used.
    return here.Id() == Name ? here.CurrentLevelId().location : -1;
}

/// What the shop sells is no prize.
CashData FashionFeverModel::Prizes(const LiveopsConfigData& event) const {
    CashData prizes;
    if (const FashionFeverEventConfig* config = data.FindSettings(event.settingId))
        for (const FashionFeverMilestoneConfig& hotel : config->milestones) {
            prizes.Add(hotel.reward);
            for (const FashionTask& task : hotel.quests) prizes.Add(task.reward);
        }
    return prizes;
}

// The price in the first event whose shop has the piece, in the order of the settings; later ones
// are not looked at. A piece that no shop sells is worth the usual 150.
static int ThimblesFor(const FashionFeverDataSet& data, const std::string& piece) {
    constexpr int usually = 150;
    for (const FashionFeverEventConfig& event : data.eventsOrdered)
        for (const FashionFeverShopItem& item : event.shop)
            if (item.reward.GetItemAmount(piece) > 0) return item.price.GetCurrency(CurrencyName::FashionFeverWechsel);
    return usually;
}

CashData FashionFeverModel::RewardOf(int chest) const {
    const CashData whole = TrackEvent::RewardOf(chest);
    // Changes go into a second copy, because the loop still walks through the items of the first.
    // A chest with 50 of the currency and an owned hat that the shop sells for 200 becomes 250 and
    // no hat.
    CashData reward = whole;
    for (const auto& [item, amount] : whole.Items()) {
        if (!wardrobe->Has(item) && !IsKnownFace(item)) continue;
        reward.SetItemAmount(item, 0);
        reward.SetCurrency(CurrencyName::FashionFeverWechsel,
                           reward.GetCurrency(CurrencyName::FashionFeverWechsel) + ThimblesFor(data, item));
    }
    return reward;
}

/// More than the last chest needs is not counted. A level that was begun in time counts also after the end.
void FashionFeverModel::LevelEnded(bool isWon) {
    // IsActive is asked and not IsRunning, which is false as soon as the time is over and would
    // lose a level that ends late. The test for marks protects back() below.
    if (!isWon || !IsActive() || CurrentHotel() < 0 || Marks().empty()) return;
    // At a score of 430 with the last target at 450, a level with 30 likes adds 20. From 450 on
    // nothing is left to add, and no score is reported.
    const int likes = std::min(played.Earned(ObjectiveType::Likes), Marks().back().target - Score());
    if (likes > 0) HandleScoreEarned(likes, {"likes", "likes_recieved"});
}

WalletFlowMessage FashionFeverModel::RewardSource(int mark) const { return {"fashion_fever_private_goals", Marks()[mark].reward.CashId}; }

// The end

/// Whoever has been there is told how it ended. To others it never was.
void FashionFeverModel::TimeOver() {
    // For a player who took part the base step is held back here, and the finish comes through
    // HandleEndShown instead.
    if (!IsOpen()) TrackEvent::TimeOver();
}

bool FashionFeverModel::IsEndDue() const { return IsOpen() && IsTimeOver() && !tasks->FindOwed(); }

void FashionFeverModel::HandleEndShown() { NotifyCanFinishEvent(); }

void FashionFeverModel::SwitchedOff() {
    // What the tasks owe is paid right here, before the base class does its part, and doesn't wait
    // for the lobby.
    if (const std::optional<OwedReward> owed = tasks->FindOwed(true)) owed->pay();
    TrackEvent::SwitchedOff();
}

}
