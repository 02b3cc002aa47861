/*
 * Runs a contest between the player and invented rivals, kept in owner.saved() and moved on by the
 * clock. Start sets the end, invites the participants if there are none and calls Advance, which
 * makes up the rounds due since the last one and sets the alarm for the next. A round goes through
 * CompleteLevels to TryToCompleteLevel for each bot, and RecalculateParticipants then sorts the
 * rows and gives the places. The bots earn nothing until SetLocalPlayerScore brings the player's
 * first points. An end of DateTime::Min means that no board runs; completeLevelAttemptTime says
 * how far the rounds have come.
 */
#include "tournaments/local/LocalFakeLeaderBoard.h"
#include "core/EventManager.h"
#include "core/debug/CheaterInfoProvider.h"
#include "core/events/LevelEvents.h"
#include "core/events/PurchaseEvents.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/file/Folders.h"
#include "messages/LocalTournamentData.h"
#include "people/profile/AvatarInfo.h"
#include "people/profile/InventedPlayers.h"
#include "people/profile/ProfileController.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/stats/PlayerCommonStatsProvider.h"
#include "tournaments/local/LocalLeaderBoardLogger.h"
#include <algorithm>
#include <cmath>

namespace velmora {

using namespace state::tournaments;

LocalFakeLeaderBoard::LocalFakeLeaderBoard(const LocalLeaderBoardConfig& config, LeaderBoardOwner itsOwner)
    : config(config), owner(std::move(itsOwner)) {
    // The events are heard from construction on and not from Start, so Advance, OnLevelEnd and
    // Pause look at end themselves.
    Listen<&LocalFakeLeaderBoard::Advance>(alarm.OnRing);
    Listen<Game_SecondChanceUsed, &LocalFakeLeaderBoard::OnSecondChance>();
    Listen<&LocalFakeLeaderBoard::OnPurchase>();
    Listen<&LocalFakeLeaderBoard::OnLevelEnd>();
}

LocalFakeLeaderBoard::~LocalFakeLeaderBoard() = default;

void LocalFakeLeaderBoard::Start(DateTime itsEnd) {
    // Rounds stop this long before the contest does: with a span of one hour and an end at 12:00,
    // none is played after 11:00.
    end = itsEnd - TimeSpan(config.minSpanBeforeEndTicks);
    if (owner.saved().participants.empty()) Invite();
    // The log is opened again before the first Note, or "Started" would be missing from it.
    if (!owner.saved().loggerData.empty()) SetLogged(true);
    Note("Started", owner.now(), "");
    Advance();
}

void LocalFakeLeaderBoard::Stop() {
    Note("Stopped", owner.now(), "");
    // From here on Advance and Pause return at once, and OnLevelEnd no longer sets the alarm.
    end = DateTime::Min;
    alarm.Stop();
    owner.saved() = {};
    StateChangedEvent::Fire();
}

// Who is there

void LocalFakeLeaderBoard::Invite() {
    PlayerCommonStatsProvider& stats = Inject();
    FakeLeaderboardData& saved = owner.saved();
    // Must be saved before the loop below, as Group reads it to choose the habits. The fraction is
    // cut off, so 0.8 wins a day becomes 0 and counts as a newcomer.
    saved.averageWinsPerDay = int(stats.AverageWinsPerDay());
    // The rounds count from now, so the first Advance has nothing to make up.
    saved.completeLevelAttemptTime = owner.now().Ticks();
    FakeLeaderboardParticipantData& me = saved.participants.Add();
    me.isLocalPlayer = true;
    me.fixedPlace = -1;
    int place = 0;
    // The count in the config includes the player, hence one less is invented.
    for (const InventedPlayer& invented : InventPlayers(config.participantsCount - 1)) {
        FakeLeaderboardParticipantData& bot = saved.participants.Add();
        bot.name = invented.name;
        bot.avatarInfoJson = ProfileAvatarsUtils::GetJson(AvatarInfo::Local(invented.avatarId));
        bot.currentLevel = config.firstLevel;
        // A bot with a fixed place keeps the habits of that place wherever it stands. With -1 it
        // takes those of the place it holds when a round is played.
        bot.fixedPlace = Group().GetConfig(place).isFixedPlace ? place : -1;
        ++place;
    }
    StateChangedEvent::Fire();
}

/// Of a newcomer nobody knows how much he plays.
const FakeLeaderboardParticipantsGroupConfig& LocalFakeLeaderBoard::Group() const {
    // Read from the save and not from the live statistics, so the group stays the same while the
    // board lasts.
    const int usual = owner.saved().averageWinsPerDay;
    return usual > 0 ? config.GetParticipantsGroupConfig(usual) : config.GetParticipantsGroupConfig();
}

std::string LocalFakeLeaderBoard::GroupId() const { return std::to_string(Group().playerMinWinsPerDay); }

// Null when nobody is invited, as before Start or after Stop.
FakeLeaderboardParticipantData* LocalFakeLeaderBoard::Me() const {
    for (FakeLeaderboardParticipantData& each : owner.saved().participants)
        if (each.isLocalPlayer) return &each;
    return nullptr;
}

// Also 0 when there is no player's row, which CompleteLevels takes as not having begun.
int LocalFakeLeaderBoard::Score() const { return Me() ? Me()->score : 0; }

std::vector<Ranking::Row> RowsOf(const FakeLeaderboardData& board) {
    std::vector<Ranking::Row> rows;
    ProfileController& profile = Inject();
    for (const FakeLeaderboardParticipantData& each : board.participants) {
        // Until the player has points there is no ranking at all: the rows gathered so far are
        // dropped too.
        if (each.isLocalPlayer && each.score == 0) return {};
        Ranking::Row row{.id = each.name, .name = each.name, .avatar = each.avatarInfoJson, .score = each.score, .place = each.place};
        if (each.isLocalPlayer) {
            row.isMe = true;
            // Name and face come from the profile at each call, so a change there shows without
            // touching the save.
            row.name = profile.UserName();
            row.avatar = ProfileAvatarsUtils::GetJson(profile.CreateAvatarInfo());
        }
        rows.push_back(std::move(row));
    }
    return rows;
}

/// Only who shares the first place shares one: below it each has his own.
void LocalFakeLeaderBoard::RecalculateParticipants() {
    auto& all = owner.saved().participants;
    // These handles hold the participants while the list is emptied and filled again in the new
    // order.
    std::vector<Shared<FakeLeaderboardParticipantData>> order;
    for (FakeLeaderboardParticipantData& each : all) order.emplace_back(each);
    // Highest score first. On a tie the player stands before the bots, and bots with equal scores
    // keep their former order.
    std::ranges::stable_sort(order, std::greater(), [](const auto& each) { return std::pair(each->score, each->isLocalPlayer); });
    all.clear();
    for (const auto& each : order) all.Add(each);
    int place = 0;
    // Scores of 50, 50, 30 and 30 give the places 0, 0, 1 and 2.
    for (FakeLeaderboardParticipantData& each : all) each.place = each.score == all[0].score ? 0 : ++place;
    StateChangedEvent::Fire();
    OnLeaderBoardUpdated();
}

// They play

TimeSpan LocalFakeLeaderBoard::GetOnlineAttemptsInterval() const {
    // A losing streak goes before missing lives, and these before the usual interval. A limit of 0
    // or less switches off the first two. With a limit of 3, the third loss in a row changes the
    // pace.
    if (config.playerMaxLoseStreak > 0 && playerLoseStreak >= config.playerMaxLoseStreak)
        return TimeSpan(config.loseStreakAttemptsIntervalTicks);
    if (config.hasNoLiveAttemptInterval > 0 && !owner.hasLives()) return TimeSpan(config.hasNoLiveAttemptInterval);
    return TimeSpan(config.onlineAttemptsInterval);
}

/// Who wasn't called for two of their levels was asleep or closed. A clock that was set back lets them go on from there.
void LocalFakeLeaderBoard::Advance() {
    if (end == DateTime::Min) return;
    const DateTime now = owner.now();
    // Asked anew each time, because CompleteLevels moves the saved moment on.
    const auto last = [this] { return DateTime(owner.saved().completeLevelAttemptTime); };
    const TimeSpan interval = GetOnlineAttemptsInterval();
    const bool wasAway = now - last() > interval * 2;
    const TimeSpan step = wasAway ? TimeSpan(config.offlineAttemptsInterval) : interval;
    bool hasPlayed = false;
    // Bounds the loop after a very long absence: at most the last 60 days are made up.
    const DateTime till = std::min(now, end), earliest = till - TimeSpan::FromDays(60);   // longer than any tournament
    // With an interval of 10 minutes, a last round at 10:00 and now 10:15, one round is played at
    // 10:10. The 5 minutes left over aren't lost, as the next is counted from 10:10.
    for (DateTime moment = std::max(last(), earliest) + step; moment <= till; moment += step) {
        const int hour = moment.ToLocal().Hour();
        // Rounds made up after an absence happen only by day, in local time. With hours from 8 to
        // 22, one at 21:59 is played and one at 22:00 isn't.
        if (wasAway && (hour < config.dayStartHour || hour >= config.dayEndHour)) continue;
        CompleteLevels(moment);
        hasPlayed = true;
    }
    // After an absence the time left over is dropped and the count starts from now. A saved moment
    // in the future is brought back the same way, or no round would come until the clock had
    // caught up with it.
    if (wasAway || last() > now) {
        // The day scores must be cleared here: once the saved moment is today, TryToCompleteLevel
        // no longer sees that a day has passed.
        if (last().ToLocal().Date() != now.ToLocal().Date())   // nobody has played today
            for (Participant& each : owner.saved().participants) each.currentDayScore = 0;
        owner.saved().completeLevelAttemptTime = now.Ticks();
    }
    // Sorted once after all the rounds, so each bot keeps its index while they are made up.
    if (hasPlayed) RecalculateParticipants();
    if (logger) logger->Flush();
    SetAlarm();
}

void LocalFakeLeaderBoard::SetAlarm() {
    // Counted from the last round and not from now, so setting the alarm again doesn't put the
    // round off. One already overdue rings after a second, and after the end none is set.
    const TimeSpan wait = DateTime(owner.saved().completeLevelAttemptTime) + GetOnlineAttemptsInterval() - owner.now();
    if (owner.now() < end) alarm.Set(std::max(wait.TotalSeconds(), 1.0));
}

/// Everybody plays one, in the order in which they stood before.
void LocalFakeLeaderBoard::CompleteLevels(DateTime moment) {
    FakeLeaderboardData& saved = owner.saved();
    // A paused round is noted but not played. The saved moment still moves on below, so the bots
    // don't make up for the pause later.
    if (moment < DateTime(saved.pauseEndTime)) {
        Note("CancelCompleteLevel", moment, "BotsPaused");
    } else if (Score() > 0) {
        for (int i = 0; i < int(saved.participants.size()); ++i) {
            FakeLeaderboardParticipantData& bot = saved.participants[i];
            if (bot.isLocalPlayer) continue;
            int earned = 0;
            const std::string result = TryToCompleteLevel(bot, bot.fixedPlace >= 0 ? bot.fixedPlace : i, moment, earned);
            Note("TryCompleteLevel", moment, result, &bot, earned);
        }
    }
    // Written only after all bots have played, as each of them compares this moment with the last
    // round to see whether a new day has begun.
    saved.completeLevelAttemptTime = moment.Ticks();
}

// Gives the outcome as a word for the log. The score, the day's score, the level and earned change
// only on a win; every other way out comes before them.
std::string LocalFakeLeaderBoard::TryToCompleteLevel(Participant& bot, int index, DateTime moment, int& earned) {
    const FakeLeaderboardParticipantConfig& habits = Group().GetConfig(index);
    if (DateTime(owner.saved().completeLevelAttemptTime).ToLocal().Date() != moment.ToLocal().Date()) bot.currentDayScore = 0;
    if (bot.currentDayScore > habits.maxDailyScore) return "MaxDailyScore";
    // Keeps a bot from running away: with a limit of 100 and the player at 200, one that has 300
    // stops until the player gains.
    if (bot.score - Score() >= habits.maxDailyScore) return "MaxGapWithPlayer";
    Random& random = Random::Shared();
    if (random.Float() < habits.loseChance) return "Lose";

    HotelLocationInfosFacade& hotels = Inject();
    const LevelId id(config.targetRegion, config.targetLocation, bot.currentLevel);
    const LevelInfo* level = nullptr;
    for (const HotelLocationInfosProvider& line : hotels.AllProviders())
        if (line.GetLocationMainInfo(id.region, id.location)) level = line.FindAppropriateLevelInfo(id);
    // When no level is found, the score is reckoned as for a level that isn't hard and has no
    // double orders.
    const int most = config.CalcMaxAvailableScore(level && level->IsHard, level ? level->doubleOrders : 0);
    // Scores are drawn in whole units. With a unit of 5, a most of 23 and a least of 10, high is 4
    // and low is 2, so a critical win brings 20 and not 23.
    const int unit = config.levelScoreMultiplicity, high = most / unit, low = config.levelMinScore / unit;
    const bool isCritical = random.Float() < habits.maxScoreChance;
    const int won = (isCritical ? high : random.Int(low, high)) * unit;
    // A win that would pass the daily limit is refused whole, not cut down: 95 of 100 with 10 won
    // stays at 95.
    if (bot.currentDayScore + won > habits.maxDailyScore) return "MaxDailyScore";
    earned = won;
    bot.currentDayScore += won;
    bot.score += won;
    // After the last level the bots go round from firstCyclicLevel, so they never run out of
    // levels.
    bot.currentLevel = bot.currentLevel >= config.lastLevel ? config.firstCyclicLevel : bot.currentLevel + 1;
    return isCritical ? "WinCrit" : "Win";
}

// The player

/// His first points are a surprise to the others, who begin at once.
void LocalFakeLeaderBoard::SetLocalPlayerScore(int score) {
    Participant* me = Me();
    if (!me) return Log::Error("The leaderboard isn't active, call 'Start' to activate it!");
    const bool isFirst = me->score == 0 && score > 0;
    // Set before the round below, since CompleteLevels lets nobody play while the player has 0.
    me->score = score;
    if (isFirst) {
        // A pause still running would cancel the very round that answers the first points.
        owner.saved().pauseEndTime = 0;
        if (owner.now() < end) CompleteLevels(owner.now());
        SetAlarm();
    }
    RecalculateParticipants();
}

void LocalFakeLeaderBoard::OnLevelEnd(const Level_End& level) {
    playerLoseStreak = level.Win ? 0 : playerLoseStreak + 1;
    // The streak has just changed and with it perhaps the interval, so the waiting alarm is set
    // anew.
    if (end != DateTime::Min) SetAlarm();
}

void LocalFakeLeaderBoard::OnPurchase(const PurchaseFinished& purchase) {
    if (std::ranges::count(config.observableOffersToPause, purchase.OfferId)) Pause(config.pauseByOfferSpanTicks);
}

void LocalFakeLeaderBoard::Pause(std::int64_t ticks) {
    if (end == DateTime::Min || ticks <= 0) return;
    // Counted from now and put in place of an earlier pause, not added to it: two pauses of an
    // hour, 20 minutes apart, end after 80 minutes.
    owner.saved().pauseEndTime = (owner.now() + TimeSpan(ticks)).Ticks();
    Note("Paused", owner.now(), "");
    StateChangedEvent::Fire();
}

// For testers

void LocalFakeLeaderBoard::DebugSetBotScore(int index, int score) {
    auto& all = owner.saved().participants;
    if (index < 0 || index >= int(all.size()))
        return Log::Error("Couldn't set debug score for a bot, because specified index is out of range!");
    Participant& bot = all[index];
    if (bot.isLocalPlayer) return Log::Error("Couldn't set debug score for a bot, because specified player is a local player!");
    const int before = std::exchange(bot.score, std::max(score, 0));
    // Only the gain counts as today's: from 30 to 50 gives 20, from 30 to 10 gives 0. The sorting
    // that follows may move the bot to another index.
    bot.currentDayScore = std::max(bot.score - before, 0);
    RecalculateParticipants();
}

std::string LocalFakeLeaderBoard::LogFile() const { return Folders::Persistent() + "/LocalLeaderBoardLogger/" + owner.name + ".csv"; }

/// The save says only that there is one: it may come from anybody.
void LocalFakeLeaderBoard::SetLogged(bool is) {
    if (!CheaterInfoProvider::IsPossibleInBuild()) return;
    logger = is ? std::make_unique<LocalLeaderBoardLogger>(LogFile()) : nullptr;
    // The mark lets the next Start open the log again; the path is always built by LogFile and
    // never read from the save.
    owner.saved().loggerData = is ? "on" : "";
    StateChangedEvent::Fire();
}

void LocalFakeLeaderBoard::Note(std::string_view action, DateTime moment, const std::string& result, const Participant* who, int earned) {
    // Without a log nothing is put together, so callers needn't ask first.
    if (!logger) return;
    std::vector<std::pair<std::string_view, std::string>> row{{"Action", std::string(action)},
                                                              {"VirtualTime", moment.ToLocal().ToText("yyyy-MM-dd HH:mm:ss")}};
    // The group is written only beside a result, so "Started", "Stopped" and "Paused" go without
    // it.
    if (!result.empty()) row.insert(row.end(), {{"Result", result}, {"Group", GroupId()}});
    if (who)
        row.insert(row.end(), {{"ParticipantName", who->name},
                               {"ParticipantIndex", std::to_string(who->place)},
                               {"LevelId", LevelId(config.targetRegion, config.targetLocation, who->currentLevel).ToString()},
                               {"EarnedScore", std::to_string(earned)},
                               {"DailyEarnedScore", std::to_string(who->currentDayScore)},
                               {"TotalEarnedScore", std::to_string(who->score)}});
    logger->Write(row);
}

}
