/*
 * Draws what a stake tournament shows outside its own windows: a ladder of lamps for the
 * multipliers, cards in the windows around a level, and a mark on doubled rewards. All of them
 * read the StakeTournament they were given. The ladder remembers the last index it showed in the
 * tournament's seen data and moves from there to the current one. A card picks its numbers by its
 * StakeMoment, and the level widget pairs each window with a template and a callback to
 * StakeCard::Stake.
 */
#include "tournaments/stake/StakeViews.h"
#include "core/sound/Sound.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "tournaments/stake/StakeTournament.h"
#include <algorithm>

namespace velmora {

template struct Components<StakeStep>;

static constexpr float secondsBefore = 0.5f, secondsForStep = 0.25f;

// The ladder

void StakeStep::Describe(Fields& f) { f(FIELDS(lit, dark, text)); }

void StakeStep::Show(bool isLit, std::string says) {
    text->SetText(std::move(says));
    SetLit(isLit);
}

void StakeStep::SetLit(bool isLit) {
    lit->SetActive(isLit);
    dark->SetActive(!isLit);
}

void StakeLadder::Describe(Fields& f) { f(FIELDS(step, multiplier, badge)); }

void StakeLadder::OnEnable() {
    Listen<&StakeLadder::Refresh>(stake.DataUpdated);
    // The old state is drawn first, so that Refresh finds a difference and plays the way from
    // there. Without a stored value it is -1, where no lamp is lit.
    shown = stake.Seen().LastShownMultIndex.GetLastValue(stake.Id(), -1);
    Show(shown);
    Refresh();
}

void StakeLadder::Refresh() {
    // One Follow at a time: a change that comes while it moves is left to the Refresh at its end.
    if (!isMoving && stake.CurrentMultiplierIndex() != shown) Run(Follow());
}

void StakeLadder::Show(int index) {
    const auto& multipliers = stake.Multipliers();
    const auto lamps = steps.SetActiveObjectsCount(*step, int(multipliers.size()));
    for (int i = 0; i < int(lamps.size()); ++i) {
        // Only a lamp where the multiplier changes gets a label: of 1, 1, 2, 2, 3 the third and
        // the fifth. The first one has no neighbour to compare with and is labelled only above 1.
        const bool isNews = i > 0 ? multipliers[i] != multipliers[i - 1] : multipliers[i] > 1;
        lamps[i]->Show(index >= i, isNews ? Format("{0}{1}", stake.kind.sign, multipliers[i]) : "");
    }
    const int now = stake.MultiplierAt(index);
    badge->SetActive(now > 0);
    multiplier->SetText(Format("{0}{1}", stake.kind.sign, now));
}

/// Up one lamp after the other; down all at once.
Task<> StakeLadder::Follow() {
    isMoving = true;
    co_await RealSeconds(secondsBefore);
    // Read after the wait, so a change during that half second is still part of this move.
    const int to = stake.CurrentMultiplierIndex(), last = int(steps.Active().size()) - 1;
    if (to < shown) {
        Sound::Play(AudioEvent::SomethingTaken);
        Show(to);
        co_await Tween::Shake(node, {9, 0}, 0.4f).Play().Ended();
    }
    // From -1 to 2 it lights lamps 0, 1 and 2. After a fall the start lies behind the end, and
    // nothing is lit here.
    for (int i = std::clamp(shown + 1, 0, last); i <= std::min(to, last); ++i) {
        const Ref<StakeStep> lamp = steps.Active()[std::size_t(i)];
        lamp->SetLit(true);
        Sound::Play(AudioEvent::BPAddScore);
        co_await Tween::Punch(lamp->node, 0.3f, secondsForStep).Play().Ended();
    }
    // Has to be compared before shown is overwritten.
    const bool isMore = stake.MultiplierAt(to) > stake.MultiplierAt(shown);
    shown = to;
    Show(shown);
    if (isMore) co_await Tween::Punch(badge, 0.25f, 0.4f).Play().Ended();
    // Stored only when the motion is over; until then the seen data keeps the old index.
    stake.Seen().LastShownMultIndex.SetValue(stake.Id(), shown);
    stake.SaveSeen();
    isMoving = false;
    Refresh();
}

// Around a level

int StakeCard::Stake(const StakeTournament& stake, StakeMoment moment) {
    const LevelOfStake& level = stake.Level();
    switch (moment) {
        case StakeMoment::NextLevel:
        case StakeMoment::DeclinedLevel: return stake.IsAtStake();
        case StakeMoment::WonLevel: return stake.IsRunning() && stake.IsQualified() && level.counts && level.isWon;
        case StakeMoment::LostLevel:
            // The sum mixes points with a multiplier, so it is no amount to display: 30 before, 5
            // from the level and times 2 give 37. It is above 0 as soon as one of them is.
            return stake.IsAtStake() && level.counts && !level.isWon ? level.before + stake.LevelCount() + level.multiplier : 0;
    }
    return 0;
}

void StakeCard::Describe(Fields& f) {
    f(FIELDS(moment, counter, levelCounter, levelFactor, multiplier, place, levelPart, multiplierPart, toTheBoard, advice, placeTerm,
             tooFewTerm, emptyTerm));
}

/// Before a level the board may open above it, where the player sends all that he has.
void StakeCard::OnEnable() {
    if (IsNext()) Listen<&StakeCard::Refresh>(stake.DataUpdated);
    Refresh();
}

void StakeCard::Refresh() {
    const LevelOfStake& level = stake.Level();
    // Before a level the live values count, afterwards those noted for the level. DeclinedLevel is
    // both next and loss: live values, but with a minus.
    const int collected = IsNext() ? stake.Count() : level.before;
    const int brought = IsNext() ? stake.NextLevelCount() : stake.LevelCount();
    const int times = IsNext() ? stake.CurrentMultiplier() : level.multiplier;
    // The count of the next level already contains this factor, so it is divided out again below:
    // 20 with factor 2 reads "+10" and "x2". The factor must therefore not be 0.
    const int factor = moment == StakeMoment::NextLevel ? stake.NextLevelFactor() : 1;
    // With nothing collected before, a lost 8 moves into the main counter as "-8", and the level's
    // own part is hidden.
    const bool isAllOfLevel = IsLoss() && collected == 0;   // nobody loses nothing
    counter->SetText(Format("{0}{1}", IsLoss() ? "-" : "", isAllOfLevel ? brought : collected));
    levelCounter->SetText(Format("{0}{1}", IsLoss() ? "-" : "+", brought / factor));
    levelFactor->SetText(Format("x{0}", factor));
    levelFactor->SetActive(factor > 1);
    levelPart->SetActive(brought > 0 && !isAllOfLevel);
    const std::string_view sign = IsLoss() && stake.kind.sign == "+" ? "-" : stake.kind.sign;   // what was added is taken away
    multiplier->SetText(Format("{0}{1}", sign, times));
    // A ladder inside the card already shows the multiplier.
    multiplierPart->SetActive(times > 0 && !node->Find<StakeLadder>());
    ShowChoice();
}

/// To send now, or to dare one more level.
void StakeCard::ShowChoice() {
    const int now = stake.LeaderboardPlace(), then = stake.ReachablePlace();
    if (!placeTerm.empty()) place->SetTerm(placeTerm, {{"X", now == then ? Format("{0}", now) : Format("{0} » {1}", now, then)}});
    // Sending needs more than the score on the board: with a score of 40, a count up to 40 asks
    // for 41.
    if (!tooFewTerm.empty() && stake.Count() <= stake.Score()) advice->SetTerm(tooFewTerm, {{"X", stake.Score() + 1}});
    // A count of 0 can meet the condition above too, so this one comes later and replaces its
    // text.
    if (!emptyTerm.empty() && stake.Count() == 0) advice->SetTerm(emptyTerm);   // he has nothing to lose
    toTheBoard->SetActive(stake.CanSend());
}

Task<> StakeCard::PlayShowAnim() {
    const LevelOfStake& level = stake.Level();
    // Silent when nothing collected before the level has been lost.
    if (moment == StakeMoment::LostLevel && stake.Count() < level.before) Sound::Play(AudioEvent::SomethingTaken);
    if (moment != StakeMoment::WonLevel || level.brought == 0) co_return;
    Sound::Play(AudioEvent::SvLeaderboardTouchFuel);
    Tween::Punch(node, 0.06f, 0.5f).Play();
    const auto show = [this](float now) { counter->SetText(Format("{0}", int(now))); };
    // Starts at the number Refresh has put there, so the counter doesn't jump: 30 before and 12
    // brought run from 30 to 42.
    co_await Tween::Value(float(level.before), float(level.before + level.brought), 0.9f, show).For(this).Play().Ended();
}

void StakeSuperHardReward::Describe(Fields& f) { f(FIELDS(image)); }
void StakeSuperHardReward::OnEnable() { image->SetActive(IsDoubled()); }
bool StakeSuperHardReward::IsDoubled() const { return stake.IsAtStake(); }

static std::vector<LevelWidgetRow> RowsOf(StakeTournament& stake, const std::string& folder) {
    std::vector<LevelWidgetRow> rows;
    // Three windows share LostLevel and differ only in their template. The callbacks keep a
    // reference to the tournament, which has to outlive the rows.
    for (const auto& [place, moment, look] : {std::tuple(WidgetPlace::PlayWindow, StakeMoment::NextLevel, "/PlayWidget"),
                                              {WidgetPlace::WinWindow, StakeMoment::WonLevel, "/WinWidget"},
                                              {WidgetPlace::SecondChanceWindow, StakeMoment::LostLevel, "/SecondChanceWidget"},
                                              {WidgetPlace::LevelExitWindow, StakeMoment::LostLevel, "/ExitWidget"},
                                              {WidgetPlace::RetryLevelWindow, StakeMoment::LostLevel, "/LostWidget"},
                                              {WidgetPlace::SuperHardLevelDeclineWindow, StakeMoment::DeclinedLevel, "/DeclineWidget"}})
        rows.push_back({place, folder + look, [&stake, moment] { return StakeCard::Stake(stake, moment); }});
    return rows;
}

StakeLevelWidget::StakeLevelWidget(StakeTournament& stake, std::string_view type, const std::string& folder)
    : LevelWidget(type, RowsOf(stake, folder)) {}
}
