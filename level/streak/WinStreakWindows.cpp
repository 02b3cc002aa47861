/*
 * Drives the four windows of a win streak: the offer, the track of the running streak, the sale of
 * more time and the ending. Their setups read the streak controller and fill labels, pictures and
 * cups; the button handlers change the controller first and hide the window after that. The track
 * window keeps one node for each level in stops, built by LayTrack and indexed by PlayShow as
 * level minus startLevel, so both must go by the same config. What the player has already seen is
 * recorded in Leave, and the next opening compares against it.
 */
#include "level/streak/WinStreakWindows.h"
#include "core/sound/Sound.h"
#include "engine/animator/Animator.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "messages/MilestoneConfig.h"
#include "state/progress/LevelIdUtils.h"
#include "state/wallet/SavedRewards.h"
#include "ui/IBankUIProvider.h"
#include "ui/items/SimpleRewardWidget.h"
#include "ui/people/Person.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/widgets/ScrollHelper.h"
#include "ui/windows/WindowClass.h"
#include <algorithm>

namespace velmora {

static const WindowClass<WinStreakStartWindow> startWindow;
static const WindowClass<WinStreakWindow> mainWindow;
static const WindowClass<WinStreakProlongWindow> prolongWindow;
static const WindowClass<WinStreakEndWindow> endWindow;
template struct Components<MilestoneItem>;

// PlaceOf multiplies by this width and PlayShow divides by it again, so a run of 372 units counts
// as two levels.
static constexpr float levelWidth = 186;   // of the track
// runSpeed only feeds the animator; the real pace comes from secondsForALevel, so change them
// together or the legs no longer fit the ground.
static constexpr float runSpeed = 3.4f, secondsForALevel = 0.8f;

// The brackets make each sum start from a std::string, as two plain character pointers can't be
// added. Terms go by eventSubtype, while backgrounds go by eventType.
static std::string Term(const char* name, const WinStreakConfig& shown) { return "WinStreak/" + (name + ("/" + shown.eventSubtype)); }

static std::string Background(const WinStreakConfig& shown) {
    const DataFile<WinStreakContent> content(shown.eventType);
    return content ? content->windowBgSprite : "";
}

// Its beginning

void WinStreakStartWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(messageLabel, constMessageLabel, backgroundImage, bellboy, tray, reward, timer, okButton));
}

// Shows the streak that could be started, as none is running yet. Without one the texts, cups and
// reward stay as they were.
void WinStreakStartWindow::Setup() {
    bellboy->node->Get<Animator>()->SetInt("Items", 2);   // he holds up the tray
    const Shared<WinStreakConfig> offered = streak.AvailableToStartStreakConfig();
    if (!offered) return;
    messageLabel->SetTerm(Term("StartScreenUnique", *offered));
    // endLevel is not part of the streak itself: from 5 to 9 there are 4 levels to win, and the
    // tray gets the same 4.
    constMessageLabel->SetTerm("WinStreak/StartScreenConst", {{"LEVELS", offered->endLevel - offered->startLevel}});
    backgroundImage->SetSprite(Background(*offered));
    tray->SetCups(offered->endLevel - offered->startLevel);
    timer->Set(TimeSpan::FromMinutes(offered->timeMinutes));
    reward->SetReward(offered->winReward ? streak.InThisHotel(ConvertToRewardData(*offered->winReward)) : CashData());
}

void WinStreakStartWindow::OnEnable() { Listen<&WinStreakStartWindow::Begin>(okButton->OnClick); }

void WinStreakStartWindow::Begin() {
    streak.StartStreak();
    Hide();
}

// Its way

void MilestoneItem::Describe(Fields& f) { f(FIELDS(levelLabel, ordersLabel, checkRoot)); }

void MilestoneItem::Set(int level, int ordersCount, bool checkEnabled) {
    // Levels count from zero inside, so level 5 reads as 6.
    levelLabel->SetTerm("WinStreak/MilestoneLevel", {{"LEVEL", level + 1}});
    ordersLabel->SetText(std::to_string(ordersCount));
    checkRoot->SetActive(checkEnabled);
}

void MilestoneItem::ShowCheckboxAnim() {
    checkRoot->SetActive(true);
    Sound::Play(AudioEvent::WinStarCounter);
    Tween::Punch(checkRoot, 0.5f, 0.4f).Play();
}

void WinStreakWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(messageLabel, constMessageLabel, bgImage, scrollRect, track, milestoneItem, levelPoint, reachedPoint, rewardItem, runner,
             bellboy, tray, timer, okButton));
}

void WinStreakWindow::Setup() {
    // The list is emptied before its nodes are destroyed, so a second Setup doesn't lay a new
    // track on top of the old one.
    for (const Ref<Node>& stop : std::exchange(stops, {})) stop->Destroy();
    const WinStreakConfig* shown = streak.ActiveStreakConfig();
    runner->SetActive(shown);
    if (!shown) return;
    bellboy->node->Get<Animator>()->SetInt("Items", 2);
    bellboy->node->scale.x = -1;   // he runs to the right
    messageLabel->SetTerm(Term("MainScreenUnique", *shown));
    constMessageLabel->SetTerm("WinStreak/MainScreenConst");
    bgImage->SetSprite(Background(*shown));
    tray->SetCups(streak.WonLevels());
    LayTrack(*shown);
    const LevelId now = streak.CurrentLevel(), last = streak.ShownLevel();
    // The bellboy runs only from an earlier level of the same hotel; otherwise he stands at the
    // current one from the start. With startLevel 5, last seen 3 and now 6, he starts at 5, which
    // is x 0, and has 186 to run.
    const bool isKnown = LevelIdUtils::HotelOf(last) == LevelIdUtils::HotelOf(now) && last < now;
    runner->position.x = PlaceOf(isKnown ? std::max(last.level, shown->startLevel) : now.level);
}

/// A milestone lights up before the player's eyes: its golden guests come from now on.
void WinStreakWindow::LayTrack(const WinStreakConfig& shown) {
    // The last level whose milestone is already checked. On a new level it is one less, so that
    // the check of the current one is left for PlayShow to bring in.
    const int now = streak.CurrentLevel().level, seen = streak.ShownLevel() == streak.CurrentLevel() ? now : now - 1;
    for (int level = shown.startLevel; level < shown.endLevel; ++level) {
        const bool isMilestone = level == shown.startLevel || WinStreakConfigUtils::IsMilestoneLevel(shown, level);
        // A milestone keeps its own look whether reached or not; other levels before the current
        // one get the reached point, the current and later ones the plain point.
        Node& stop = Templates::Copy(isMilestone ? *milestoneItem->node : level < now ? *reachedPoint : *levelPoint, *track);
        if (isMilestone) stop.Get<MilestoneItem>()->Set(level, WinStreakConfigUtils::GetOrdersCount(shown, level), level <= seen);
        stop.SetActive(true);
        stops.push_back(&stop);
    }
    // These come after the copies, and the runner last, so that he passes in front of the stops
    // and the reward.
    rewardItem->BringToFront();
    runner->BringToFront();
}

// Levels past the end are held at the cup: from 5 to 9, level 7 lies at 372 and level 12 at 744.
// There is no such limit below startLevel, so Setup raises the level itself.
float WinStreakWindow::PlaceOf(int level) const {
    const WinStreakConfig* shown = streak.ActiveStreakConfig();
    return shown ? levelWidth * float(std::min(level, shown->endLevel) - shown->startLevel) : 0;
}

void WinStreakWindow::OnEnable() {
    Listen<&WinStreakWindow::Leave>(okButton->OnClick);
    timer->CountDown([this] { return streak.StreakTimeLeft(); });
}

/// The cup stands below the bellboy's words.
static Task<> TalkBeforeTheRace(const WinStreakConfig& race) {
    const std::string lines = "WinStreak/StartDialogue/" + race.eventType + "/";
    return Talk({{lines + "Bellboy/", TalkerPortrait::Riruzo, TalkerAnchor::Right, {0, -250}},
                 {lines + "Hostess/", TalkerPortrait::Elizabeth, TalkerAnchor::Left, {0, -130}}});
}

// Talk, run and check follow one another, each awaited before the next. OnDisable stops the task
// and the talk, which is why both are kept in members.
Task<> WinStreakWindow::PlayShow() {
    const WinStreakConfig* shown = streak.ActiveStreakConfig();
    if (!shown) co_return;
    // Once the last level is won, index equals the size of stops, hence the checks before each
    // access.
    const int now = streak.CurrentLevel().level, index = now - shown->startLevel;
    const bool isNew = streak.ShownLevel() != streak.CurrentLevel();
    if (isNew && index == 0) co_await (talk = TalkBeforeTheRace(*shown));
    // Not awaited, so the track scrolls while the bellboy runs.
    if (index < int(stops.size())) ScrollHelper::CentredOnChildByTime(*scrollRect, *stops[index], 0.5f).Play();
    if (const float way = PlaceOf(now) - runner->position.x; way > 1) {
        const Ref<Animator> legs = bellboy->node->Get<Animator>();
        auto running = Sound::Loop(AudioEvent::Steps, this);
        legs->SetFloat("Speed", runSpeed);
        // The time grows with the distance: two levels take 1.6 seconds.
        co_await Tween::Move(runner, {PlaceOf(now), 0}, secondsForALevel * way / levelWidth).Ease(Ease::InOutSine).Play().Ended();
        legs->SetFloat("Speed", 0);
    }
    // Plain points have no MilestoneItem, so nothing lights up there.
    if (isNew && index < int(stops.size()))
        if (const Ref<MilestoneItem> milestone = stops[index]->Get<MilestoneItem>()) milestone->ShowCheckboxAnim();
}

// After this the shown level is the current one, so the next opening has no talk, no run and the
// milestone already checked.
void WinStreakWindow::Leave() {
    streak.SetShownLevel();
    Hide();
}

// More time

void WinStreakProlongWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(OkButton, GiveUpButton, PriceText, TimeText, Back, rewardImage, reward, tray));
}

void WinStreakProlongWindow::Setup() {
    const WinStreakConfig* shown = streak.ActiveStreakConfig();
    TimeText->SetTerm("WinStreak/ProlongationMessage", {{"TIME", streak.ProlongTime()}});
    PriceText->SetText(std::to_string(streak.Price().GetCrystals()));
    tray->SetCups(streak.WonLevels());
    // Time, price and cups come from the controller alone; the reward and pictures need the
    // config.
    if (!shown) return;
    reward->SetReward(shown->winReward ? streak.InThisHotel(ConvertToRewardData(*shown->winReward)) : CashData());
    const DataFile<WinStreakContent> content(shown->eventType);
    if (!content) return;
    Back->SetSprite(content->windowBgSprite);
    rewardImage->SetSprite(content->rewardSpriteSmall);
}

void WinStreakProlongWindow::OnEnable() {
    Listen<&WinStreakProlongWindow::Prolong>(OkButton->OnClick);
    Listen<&WinStreakProlongWindow::CancelProlongation>(GiveUpButton->OnClick);
}

void WinStreakProlongWindow::Prolong() {
    // The window stays open behind the bank, so the player can press again once he has enough.
    if (!streak.HasCrystalsForProlong()) return IBankUIProvider::ShowBank("winstreak_prolong");
    streak.ProlongStreak();
    Hide();
}

// The window's own command leads here too, so closing it that way counts as giving up.
void WinStreakProlongWindow::CancelProlongation() {
    streak.CancelStreakProlongation();
    Hide();
}

// Its end

void WinStreakEndWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(endTypeTitleLabel, messageLabel, bgImage, winIcon, loseIcon, rewardLightParent, okButton));
}

// Works from its arguments only, so an ended streak can be shown without being the active one.
// With no config the texts fall back to Sports and the background is left alone.
void WinStreakEndWindow::Fill(StreakState state, const WinStreakConfig* ended) {
    const bool isWin = state == StreakState::Win;
    const std::string how(ToText(state)), type = ended ? ended->eventType : "Sports";
    endTypeTitleLabel->SetTerm(isWin ? "WinStreak/StreakEndedTitle" : "WinStreak/StreakEndedTitleLoseAndTimeOver");
    messageLabel->SetTerm("WinStreak/EndMessage" + how + "/" + type);
    // Only the prefix is stored; HandleWindowShown starts the talk from it, so Fill has to come
    // before the window is shown.
    dialogue = "WinStreak/" + how + "Dialogue/" + type + "/";
    winIcon->SetActive(isWin);
    loseIcon->SetActive(!isWin);
    rewardLightParent->SetActive(isWin);
    ShowSounds = isWin ? AudioEvent::LPEventFinish : AudioEvent::SomethingTaken;
    if (ended) bgImage->SetSprite(Background(*ended));
}

void WinStreakEndWindow::OnEnable() { Listen<&WinStreakEndWindow::Close>(okButton->OnClick); }

}
