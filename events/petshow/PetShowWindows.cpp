/*
 * Shows the pet show in its windows: the choice of a runner, the race on the meadow, the podium
 * between two races and the end. The enter window hands the marked pet to the controller and then
 * opens the main window. There the lanes start from what the player saw last, the pets run to
 * their present levels, and the prizes are given out. NoteShown is called between running and
 * prizes, so that the same run is not played twice. The controller owns the race; the windows
 * fetch it anew after waiting, as it may have ended meanwhile.
 */
#include "events/petshow/PetShowWindows.h"
#include "core/events/StateEvents.h"
#include "core/sound/Sound.h"
#include "engine/AtEnd.h"
#include "engine/Random.h"
#include "engine/animator/Animator.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollList.h"
#include "meta/rewards/EventGifts.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "people/pets/PetView.h"
#include "people/profile/AvatarViewController.h"
#include "people/wardrobe/WardrobeWindow.h"
#include "ui/items/TooltipUtils.h"
#include "ui/widgets/Confetti.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/InterfaceBlocker.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<PetShowEnterWindow> enter;
static const WindowClass<PetShowMainWindow> mainWindow;
static const WindowClass<PetShowNextSprintWindow> nextSprint;
static const WindowClass<PetShowEndWindow> end;
static const WindowClass<PetShowRulesWindow> rules;
template struct Components<PetShowAvatar, PetShowPlayerProgressView, PetShowFinishRewardView, PetButtonView>;

static constexpr float usualSpeed = 260, longestRun = 3.5f;   // canvas units a second; seconds
// With a finish at level 10 the winner comes to stand at 11.6, past the line.
static constexpr float besidePrize = 1.16f;                   // as a share of the way to the finish

// Who takes part

void PetShowAvatar::Describe(Fields& f) { f(FIELDS(avatar, playerNameText, pet)); }

void PetShowAvatar::SetPlayer(const Racer& racer) {
    // Name, face and pet come from one lookup, so the lanes and the podium show a racer alike.
    const PetShowRunner runner = show.RunnerOf(racer);
    avatar->SetAvatar(runner.avatarId);
    playerNameText->SetText(runner.name);
    pet->Show(runner.petId);
}

// A lane

void PetShowPlayerProgressView::Describe(Fields& f) {
    PetShowAvatar::Describe(f);
    f(FIELDS(track, runner, dust, own, finishRewardHolder, levelProgressText, post));
}

void PetShowPlayerProgressView::Init(const Racer& racer, int itsFinish) {
    SetPlayer(racer);
    playerId = racer.id;
    // Has to be set before PlaceOf is used, which divides by it.
    finish = itsFinish;
    const PetData* kind = pets.Find(show.RunnerOf(racer).petId);
    // A pet that isn't found runs at the plain speed.
    speed = kind ? kind->speed : 1;
    own->SetActive(racer.IsPlayer());
    pet->node->scale = {-1, 1};   // they are drawn looking to the left
    // Start and finish get no post: a race of five levels has the posts 1 to 4.
    const auto steps = posts.SetActiveObjectsCount(*post, finish - 1);
    for (int step = 1; step < finish; ++step) {
        steps[step - 1]->SetText(std::to_string(step));
        steps[step - 1]->node->position = {PlaceOf(float(step)), 0};
    }
    // Not the present level but the one he saw last; MovePlayerToLevel makes up the difference.
    Put(float(racer.shownLevel));
}

// Measured from the middle of the track: on one 800 wide with four levels, level 0 lies at -400,
// level 2 at 0 and level 4 at 400. Levels past the finish land beyond the right end.
float PetShowPlayerProgressView::PlaceOf(float level) const { return (level / float(finish) - 0.5f) * track->box.size.x; }

void PetShowPlayerProgressView::Put(float level) {
    at = level;
    runner->position = {PlaceOf(level), 0};
    dust->SetActive(false);
    // The fraction is cut off and the count stops at the finish: 1.9 of 4 reads 1/4, and 4.64
    // reads 4/4.
    levelProgressText->SetText(Format("{0}/{1}", std::min(int(level), finish), finish));
}

Task<> PetShowPlayerProgressView::MovePlayerToLevel(int level) {
    // Pets run forward only. A winner who already stands beside his prize is past the finish level
    // and stays there.
    if (float(level) > at) co_await RunTo(float(level));
}

Task<> PetShowPlayerProgressView::PlayGetRewardAnim() {
    co_await RunTo(float(finish) * besidePrize);
    pet->PlayTapAnim();
}

Task<> PetShowPlayerProgressView::RunTo(float level) {
    // A track 1040 wide with four levels has 260 units to a level. At speed 1 one level takes a
    // second; all four would take 4 and are held to 3.5.
    const float seconds = std::min((PlaceOf(level) - PlaceOf(at)) / (usualSpeed * speed), longestRun);
    pet->PlayRunAnim();
    // Put turns the dust off, so it is turned on again after each step.
    Tween running = Tween::Value(at, level, seconds, [this](float now) { Put(now), dust->SetActive(true); }).For(this).Ease(Ease::Linear);
    co_await running.Play().Ended();
    // Ends exactly on the level and lets the dust settle.
    Put(level);
    pet->PlayIdleAnim();
}

// A prize

void PetShowFinishRewardView::Describe(Fields& f) { f(FIELDS(rewardsTooltip, present)); }

void PetShowFinishRewardView::SetModel(const RacePresent& prize) {
    present->SetActive(!prize.isReceived);
    // The tooltip needs a reward to tell of, while the present itself stands there until it is
    // received.
    rewardsTooltip->SetActive(!prize.isReceived && prize.reward);
    if (prize.reward) rewardsTooltip->Set(*prize.reward);
}

// The race

void PetShowMainWindow::Describe(Fields& f) {
    RedirectToPlayWindow::Describe(f);
    f(FIELDS(titleText, infoText, timer, lane, rewardViews, crowd, confetti));
}

void PetShowMainWindow::Setup() {
    const std::optional<Race> race = show.Sprint();
    // The window can't be built without a race, so callers have to make sure that one is there.
    if (!race) throw std::runtime_error("No pets race just now");
    titleText->SetTerm("PetShow/Main/Title", {{"amount", show.SerialSprintNumber()}});
    infoText->SetTerm("PetShow/Main/Info", {{"amount", race->Finish()}});
}

/// The player's lane is the nearest.
void PetShowMainWindow::OnEnable() {
    RedirectToPlayWindow::OnEnable();
    // Each of these closes by force, which passes over whatever an ordinary closing would do.
    Listen<&PetShowMainWindow::OnEnded>(show.OnSprintEnd);
    Listen<&PetShowMainWindow::OnEnded>(show.OnTimeOver);   // the lobby tells how it ended
    Listen<&PetShowMainWindow::OnEnded>(show.OnEventEnded);
    const std::optional<Race> race = show.Sprint();
    if (!race) return;
    const std::vector<Racer>& racers = race->Racers();
    const auto copies = lanes.SetActiveObjectsCount(*lane, int(racers.size()));
    // Shifted by one: of five racers the lanes take 1, 2, 3, 4 and then 0, so that the first racer
    // gets the last lane.
    for (std::size_t i = 0; i < racers.size(); ++i) copies[i]->Init(racers[(i + 1) % racers.size()], race->Finish());
    for (const RacePresent& prize : race->Prizes()) {
        // Places count from 1, the views from 0.
        rewardViews[prize.at - 1]->SetModel(prize);
        // Comes after Init, which would otherwise put him back on the track. Whoever has his prize
        // stands beside it at once.
        if (prize.isReached && prize.isReceived) LaneOf(prize.racerId)->Put(float(race->Finish()) * besidePrize);
    }
    // Looks for the lanes by racer, so they must have been set up before.
    ReplaceRewards(true);
    confetti->SetActive(false);
    SetWindowState(race->State());
    timer->CountDown([this] { return show.EventEndTimeSpan(); });
    // Comes last, as it moves the lanes and prizes that were placed above.
    Run(Follow());
}

/// While they run the back key leads nowhere either.
std::function<void()> PetShowMainWindow::CreateCommand() {
    if (isAtRest) return RedirectToPlayWindow::CreateCommand();
    return [] {};
}

Ref<PetShowPlayerProgressView> PetShowMainWindow::LaneOf(int playerId) const {
    const auto all = lanes.Active();
    // The id must belong to a racer who has an active lane.
    return *std::ranges::find_if(all, [&](const auto& one) { return one->PlayerId() == playerId; });
}

void PetShowMainWindow::SetWindowState(velmora::SprintState state) {
    // Playing on helps only while the race runs and the show still has time.
    for (const Ref<Button>& play : agreeButtons) play->SetActive(state == velmora::SprintState::InProcess && !show.IsTimeOver());
}

void PetShowMainWindow::ReplaceRewards(bool isFast) {
    const std::optional<Race> race = show.Sprint();
    if (!race) return;
    // The ranking as the player last saw it. Before NoteShown the prizes hang where he left them;
    // afterwards they go to the new holders.
    const std::vector<const Racer*> ranking = race->ShownRanking();
    for (std::size_t place = 0; place < rewardViews.size() && place < ranking.size(); ++place) {
        Node& prize = *rewardViews[place]->node;
        Node& holder = LaneOf(ranking[place]->id)->FinishRewardHolder();
        if (isFast) prize.SetParent(holder), prize.position = {};
        else if (prize.Parent() != &holder) {
            // The prize changes its parent first and then glides to the middle of the new holder.
            // One that already hangs in the right lane isn't touched.
            Layout::Move(prize, holder);
            Tween::Move(&prize, {0, 0}, 0.6f).Ease(Ease::InOutCubic).Play();
        }
    }
}

Task<> PetShowMainWindow::Follow() {
    if (show.Sprint()->HasNews()) {
        // Lives until the end of this block, so the player can't tap while the pets run but can
        // again when the award window comes.
        InterfaceBlocker blocker;
        isAtRest = false;
        // Gives the back key its use again however this block is left.
        AtEnd rests([this] { isAtRest = true; });
        co_await Until([this] { return IsShown(); });
        co_await RealSeconds(0.5f);
        co_await MovePlayers();
        co_await GiveOutPrizes();
    }
    // Asked even without news, so a prize that wasn't paid out earlier is made up for now. The
    // payment waits until the run has been shown.
    if (const CashData won = show.GiveOutRewards(); !won.IsEmpty())
        co_await awards.GivingOutAwardAsync({.CashData = won,
                                             .TitleLocalizeKey = "Pets/WindowReward/Title",
                                             .OkButtonLocalizeKey = "Captions/Take",
                                             .NeedSkipChest = true,
                                             .AnalyticsSource = "pet_tournament"});
    // A race that is over has nothing more to show here.
    if (show.SprintState() != velmora::SprintState::InProcess) Hide();
}

/// All together, each as fast as it can.
Task<> PetShowMainWindow::MovePlayers() {
    std::vector<Task<>> runs;
    const std::optional<Race> race = show.Sprint();
    if (!race) co_return;
    auto running = Sound::Loop(AudioEvent::Steps, this);
    // Each run sets off as it is called, and the loop below merely waits for them: runs of 1, 2
    // and 3.5 seconds take 3.5 in all.
    for (const Racer& racer : race->Racers()) runs.push_back(LaneOf(racer.id)->MovePlayerToLevel(racer.level));
    for (const Task<>& run : runs) co_await run;
    // Has to come before ReplaceRewards, which goes by the shown order that is updated here.
    show.NoteShown();
    ReplaceRewards(false);
    co_await RealSeconds(0.8f);
}

Task<> PetShowMainWindow::GiveOutPrizes() {
    for (std::size_t place = 0; place < rewardViews.size(); ++place) {
        // Fetched again for each place, since the animations below take time in which the race may
        // end.
        const std::optional<Race> race = show.Sprint();
        if (!race) co_return;
        const RacePresent& prize = race->Prizes()[place];
        if (!prize.IsPending()) continue;
        // The player's own prize stays pending here; Follow has it paid out after the animations.
        const bool isOwn = prize.racerId == race->Player().id;
        const Ref<PetShowPlayerProgressView> winner = LaneOf(prize.racerId);
        // Marked before the animation, so that a window closed halfway doesn't play it again.
        if (!isOwn) prize.isReceived = true;   // it was his; there is nothing to pay
        co_await winner->PlayGetRewardAnim();
        Sound::Play(isOwn ? AudioEvent::Confetti : AudioEvent::SvLeaderboardApplause);
        confetti->SetActive(isOwn);
        Cheer();
        co_await Tween::Punch(rewardViews[place]->node, 0.25f, 0.9f).Play().Ended();
        if (isOwn) co_await RealSeconds(0.8f);
    }
    StateChangedEvent::Fire();
}

void PetShowMainWindow::Cheer() {
    Sound::Play(AudioEvent::KidGlad);
    // Chance leaves some guests out, so that the crowd doesn't move as one.
    for (const Ref<Animator>& guest : crowd->FindAll<Animator>())
        if (Random::Shared().Int(0, 3) > 0) guest->SetTrigger("Happy");
}

// Who shall run?

void PetButtonView::Describe(Fields& f) { f(FIELDS(pet, petNameText, petButton, selectIndicator, paidIndicator)); }

void PetButtonView::OnCreate() {
    Listen<&PetButtonView::OnPetClicked>(petButton->OnClick);
}

void PetButtonView::SetPet(const PetData& shown, bool isSelected) {
    // The id is stored here for the click, which passes it on to the window.
    petButton->node->name = id = shown.id;
    pet->Show(id);
    petNameText->SetTerm(Pets::GetNameTerm(id));
    selectIndicator->SetActive(isSelected);
    paidIndicator->SetActive(!pets.Has(id));
}

void PetButtonView::OnPetClicked() {
    pet->PlayTapAnim();
    // The button decides nothing itself and needs the enter window somewhere above it.
    node->FindAbove<PetShowEnterWindow>()->OnPetItemViewItemClicked(id);
}

void PetShowEnterWindow::Describe(Fields& f) {
    AgreeWindowBase::Describe(f);
    f(FIELDS(titleText, infoText, petList, petButton));
}

void PetShowEnterWindow::Setup() {
    if (!show.CanChoosePet()) throw std::runtime_error("No race of pets can begin just now");
    // Set before ShowPets, which marks it in the list.
    selected = show.SuggestedPet();
    titleText->SetTerm("PetShow/Enter/Title", {{"amount", show.NextSprintNumber()}});
    infoText->SetTerm("PetShow/Enter/Info", {{"amount", show.NextLevelCount()}});
    ShowPets();
    petList->ScrollTo(int(std::ranges::find(shown, selected, [](const PetData* pet) { return pet->id; }) - shown.begin()));
}

void PetShowEnterWindow::OnEnable() {
    AgreeWindowBase::OnEnable();
    // A pet that he gets while the window is open thus appears in the list at once.
    Listen<&PetShowEnterWindow::ShowPets>(pets.OnChanged);
}

void PetShowEnterWindow::ShowPets() {
    // The old companion is kept for the comparison. If it was the cat and is now the dog, the dog
    // gets marked; if it is the same, the player's own mark stays.
    const std::string before = std::exchange(companion, pets.Current());
    // A mark on a pet that he doesn't have falls back to the suggestion.
    if (!companion.empty() && companion != before) selected = companion;   // who has just moved in shall run
    else if (!pets.Has(selected)) selected = show.SuggestedPet();
    shown = pets.OnOffer();
    // Leaves out pets he doesn't have yet for which the gifts report a state of their own.
    std::erase_if(shown, [this](const PetData* pet) { return !pets.Has(pet->id) && gifts.StateOf(pet->id) != GiveOutAsAwardState::None; });
    // His own come first, as false sorts before true, and the order within both groups is kept:
    // dog, cat, fox with only the cat his become cat, dog, fox.
    std::ranges::stable_sort(shown, {}, [this](const PetData* pet) { return !pets.Has(pet->id); });
    petList->Show<PetButtonView>(int(shown.size()), *petButton, [this](PetButtonView& copy, int index) {
        // Reads the list and the mark when a button is filled, so a Refresh is enough to move the
        // mark.
        copy.SetPet(*shown[std::size_t(index)], shown[std::size_t(index)]->id == selected);
    });
}

void PetShowEnterWindow::OnPetItemViewItemClicked(const std::string& pet) {
    // The mark stays where it was while he looks at the pet in the wardrobe.
    if (!pets.Has(pet)) return windows.ShowWindow<WardrobeWindow>("pet_show", pet);
    selected = pet;
    petList->Refresh();
}

/// Who has no pet yet finds one in the garden.
void PetShowEnterWindow::OnAgreeButtonClick() {
    if (selected.empty()) windows.ShowWindow<WardrobeWindow>("pet_show", std::string());
    else AgreeWindowBase::OnAgreeButtonClick();
}

void PetShowEnterWindow::Hide(bool force) {
    // The choice is saved before the window goes, since the main window needs a race to open.
    // Closing by force starts nothing, and neither does a pet that SelectPet refuses.
    const bool begins = !force && show.SelectPet(selected);
    AgreeWindowBase::Hide(force);
    if (begins) windows.ShowWindow<PetShowMainWindow>("pet_show");
}

// Between two races

void PetShowNextSprintWindow::Describe(Fields& f) {
    AgreeWindowBase::Describe(f);
    f(FIELDS(titleText, infoText, avatarViews));
}

void PetShowNextSprintWindow::Setup() {
    // The race is usually closed by now, so LastSprint is asked rather than Sprint.
    const std::optional<Race> race = show.LastSprint();
    if (!race) throw std::runtime_error("No pets have raced yet");
    const std::vector<const Racer*> ranking = race->Ranking();
    for (std::size_t place = 0; place < avatarViews.size(); ++place) {
        // With two racers and three places the third stays hidden.
        avatarViews[place]->SetActive(place < ranking.size());
        if (place < ranking.size()) avatarViews[place]->SetPlayer(*ranking[place]);
    }
    titleText->SetTerm("PetShow/NewSprintWindow/Title", {{"amount", show.SerialSprintNumber() + 1}});
    infoText->SetTerm(
        race->State() == velmora::SprintState::Win ? "PetShow/NewSprintWindow/DescriptionWin" : "PetShow/NewSprintWindow/DescriptionLose",
        RedirectToPlayWindow::NextLevel());
}

void PetShowNextSprintWindow::OnEnable() {
    AgreeWindowBase::OnEnable();
    // Once the time is over no next race will come that this window could announce.
    Listen<&PetShowNextSprintWindow::ForceHide>(show.OnTimeOver);
}

// The end

void PetShowEndWindow::Describe(Fields& f) {
    AgreeWindowBase::Describe(f);
    f(FIELDS(pet, infoText));
}

void PetShowEndWindow::Setup() {
    pet->Show(show.SuggestedPet());
    // The number of wins also picks the text: none gets the plain farewell, one or more the
    // praise.
    infoText->SetTerm(show.SprintWinCount() > 0 ? "PetShow/End/Won" : "PetShow/End/Text", {{"amount", show.SprintWinCount()}});
}

}
