/*
 * Shows the wishes of the house as rows, lets the player collect them with or without a film, and
 * places the buttons that open the window. UpdateView throws the rows away and builds new ones
 * from the controller, so nothing that must last may be kept in a row. A click on a row's reward
 * leads to Claim, which pays at once or opens the panel, and both ways to collect end in
 * ShowReward. While shownRewards is above zero the list is not rebuilt, so a row can finish its
 * animation.
 */
#include "headquarters/wishes/HQDailyQuestWindow.h"
#include "core/events/PurchaseEvents.h"
#include "core/events/SceneEvents.h"
#include "core/events/SettingsEvents.h"
#include "core/sound/Sound.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "headquarters/Headquarters.h"
#include "headquarters/house/HouseWindows.h"
#include "headquarters/house/PrestigeBarWidgetView.h"
#include "headquarters/wishes/DailyQuestController.h"
#include "meta/quests/QuestTaskDescriptionText.h"
#include "ui/items/SimpleRewardWidget.h"
#include "ui/tooltips/TooltipSummoner.h"
#include "ui/widgets/AnimatedProgressBar.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

template struct Components<DailyQuestTaskItem, DailyQuestClaimRewardPanel, HQDailyQuestWindow, DailyQuestHQLobbyWidget,
                           LobbyDailyQuestWidget, DailyQuestHQWidgetPreloader, LobbyDailyQuestWidgetPreloader>;
static const WindowClass<HQDailyQuestWindow> wishesWindow;

// A wish

void DailyQuestDifficultyStyle::Describe(Fields& f) { f(FIELDS(difficulty, background, progressBar, info)); }

void DailyQuestTaskItem::Describe(Fields& f) {
    f(FIELDS(difficultyStyles, infoBtn, infoMark, checkMark));
    f(FIELDS(icon, questTaskDescriptionText, progress, progressBarView, claimRewardButton, goToQuestTargetButton, reward));
}

void DailyQuestTaskItem::OnEnable() {
    Listen<&DailyQuestTaskItem::TellClaim>(claimRewardButton->OnClick);
    Listen<&DailyQuestTaskItem::TellGo>(goToQuestTargetButton->OnClick);
}

void DailyQuestTaskItem::Wear(QuestDifficulty difficulty) {
    // Without any styles the row keeps the looks of its template. A difficulty that is not listed
    // takes the first style.
    if (difficultyStyles.empty()) return;
    auto style = std::ranges::find(difficultyStyles, difficulty, &DailyQuestDifficultyStyle::difficulty);
    if (style == difficultyStyles.end()) style = difficultyStyles.begin();
    node->box.skin = style->background;
    progressBarView->node->box.skin = style->progressBar;
    infoBtn->Init(style->info);
}

/// Its bar grows from where the player saw it last.
void DailyQuestTaskItem::Initialize(const QuestRuntime& quest) {
    questId = quest.Id();
    node->name = questId;
    Wear(quest.SourceData().difficulty);
    icon->SetSprite(wishes.content.GetIcon(quest.SourceData().iconId));
    questTaskDescriptionText->UpdateView(quest.SourceData());
    reward->SetReward(wishes.QuestFacade.GetQuestReward(quest.SourceData()));
    const bool isDone = quest.CanClaimReward();
    claimRewardButton->SetActive(isDone);
    progress->SetActive(!isDone);
    goToQuestTargetButton->SetActive(!isDone && wishes.QuestHasTransition(quest.SourceData()));
    const ConditionAmount amount = wishes.QuestFacade.GetQuestProgress(questId);
    const int before = wishes.GetOldQuestProgress(questId), now = int(amount.current);
    // With 2 seen before, 5 now and a target of 10, the bar starts at 2 and grows to 5. If the
    // stored value is higher, say 7 against 5, it starts at 5 and does not move. The target counts
    // as at least 1, so the bar never gets a length of zero.
    progressBarView->Init(float(std::min(before, now)), std::max(1.f, float(amount.target)));
    if (now > before) progressBarView->InitAsync(float(now), std::max(1.f, float(amount.target)), 0.6f);
    // This must come after the old value was read, or the two would be equal and the bar would
    // never grow. A rebuild right afterwards shows the bar already at its new place.
    wishes.SetQuestProgress(questId, now);
}

// The picture's fade is not awaited and runs beside the check mark. The rest goes one after
// another, about 0.4 + 0.35 + 0.2 = 0.95 seconds, and ShowReward waits for all of it before the
// list may be rebuilt.
Task<> DailyQuestTaskItem::PlayClaimed() {
    claimRewardButton->SetActive(false);
    infoMark->SetActive(false);
    icon->node->alpha = 0.35f;
    checkMark->SetActive(true);
    checkMark->scale = {2.4f, 2.4f};
    Tween::Fade(reward->node, 0, 0.3f).Play();   // it flies
    co_await Tween::Scale(checkMark, 1, 0.4f).Ease(Ease::OutBounce).Play().Ended();
    co_await RealSeconds(0.35);
    co_await Tween::Fade(node, 0, 0.2f).Play().Ended();
}

Ref<Node> DailyQuestTaskItem::RewardPicture() const { return reward->node; }

// A film for more

void DailyQuestClaimRewardPanel::Describe(Fields& f) { f(FIELDS(claimFreeButton, claimAdsButton, closeButton, freeReward, adsReward)); }

void DailyQuestClaimRewardPanel::Show(const CashData& free, const CashData& withFilm) {
    freeReward->SetReward(free);
    adsReward->SetReward(withFilm);
    SetActive(true);
}

void DailyQuestClaimRewardPanel::OnEnable() {
    Listen<Ads_AvailabilityChanged, &DailyQuestClaimRewardPanel::Refresh>();
    Listen<Network_ConnectionStatusChanged, &DailyQuestClaimRewardPanel::Refresh>();
    // The events tell only of later changes, so the button is set once for how things stand now.
    Refresh();
}

void DailyQuestClaimRewardPanel::Refresh() { claimAdsButton->SetInteractable(wishes.IsAvailableAdsReward()); }

// All wishes

void HQDailyQuestWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(questListRoot, noQuestsPanel, questItem, claimRewardPanel, infoBtn, prestigeBarWidget));
}

// This item is the template that UpdateView copies. It stays hidden, and each copy is switched on
// by itself.
void HQDailyQuestWindow::OnCreate() { questItem->SetActive(false); }

void HQDailyQuestWindow::OnEnable() {
    WindowController::OnEnable();
    Listen<&HQDailyQuestWindow::Explain>(infoBtn->OnClick);
    Listen<&HQDailyQuestWindow::ClaimFree>(claimRewardPanel->claimFreeButton->OnClick);
    Listen<&HQDailyQuestWindow::ClaimWithAds>(claimRewardPanel->claimAdsButton->OnClick);
    Listen<&HQDailyQuestWindow::ClosePanel>(claimRewardPanel->closeButton->OnClick);
    Listen<&HQDailyQuestWindow::UpdateView>(wishes.OnRefresh);
    Listen<&HQDailyQuestWindow::UpdatePrestige>(house.OnChanged);
    // Opening starts with no wish chosen and no reward on show. The count must be 0 before
    // UpdateView below, which would otherwise return without building a row.
    ClosePanel();
    shownRewards = 0;
    wishes.QuestFacade.CheckAllQuestsCondition();
    UpdateView();
}

void HQDailyQuestWindow::Explain() { windows.ShowWindow<HeadquartersPrestigeInfoWindow>("daily_quests"); }

void HQDailyQuestWindow::UpdatePrestige() { prestigeBarWidget->UpdateProgress(); }

/// What is granted stands first, then the easy ones.
void HQDailyQuestWindow::UpdateView() {
    // A call that comes now is dropped, not kept for later. Whoever lowers the count has to see to
    // it that the list is built again.
    if (shownRewards > 0) return;
    std::vector<QuestRuntime*> quests = wishes.GetVisibleQuests();
    // False sorts before true, hence the negation: a granted wish with (false, 2) stands before a
    // running one with (true, 0). Equal ones keep the controller's order.
    std::ranges::stable_sort(quests, {},
                             [](const QuestRuntime* quest) { return std::pair(!quest->CanClaimReward(), quest->SourceData().difficulty); });
    // The list is emptied before the nodes are destroyed, so items never holds a destroyed row.
    for (const Ref<DailyQuestTaskItem>& old : std::exchange(items, {})) old->node->Destroy();
    for (const QuestRuntime* quest : quests) {
        items.emplace_back(&Templates::Copy(*questItem, *questListRoot));
        items.back()->Initialize(*quest);
        items.back()->SetActive(true);
        Listen<&HQDailyQuestWindow::Claim>(items.back()->OnClaimRewardClicked);
        Listen<&HQDailyQuestWindow::Go>(items.back()->OnGoToQuestTargetClicked);
    }
    noQuestsPanel->SetActive(items.empty());
}

void HQDailyQuestWindow::Claim(const Ref<DailyQuestTaskItem>& item) {
    // Set before anything else, because ClaimFree and the panel's buttons learn from it which wish
    // is meant.
    claimed = item->QuestId();
    const DailyQuest* quest = wishes.config.Find(claimed);
    // The panel opens only when there is a choice: the wish is in the config, has something extra
    // for a film, and a film can be had.
    if (!quest || quest->adReward.IsEmpty() || !wishes.IsAvailableAdsReward()) return ClaimFree();
    const CashData free = wishes.QuestFacade.GetQuestReward(*quest);
    // The film's reward comes on top of the free one: 50 coins free and 30 for the film are shown
    // as 50 and 80.
    CashData withFilm = free;
    withFilm.Add(quest->adReward);
    claimRewardPanel->Show(free, withFilm);
}

void HQDailyQuestWindow::ClaimFree() {
    // Copied first, since ClosePanel clears the member.
    const std::string id = claimed;
    ClosePanel();
    const QuestRuntime* quest = wishes.QuestFacade.TryGetQuest(id);
    if (!quest || !quest->CanClaimReward()) return UpdateView();
    // The show starts before the claim, so shownRewards already holds the list still if the claim
    // raises OnRefresh. The other way round the row could be gone before it is ticked off.
    Run(ShowReward(id, wishes.QuestFacade.GetQuestReward(quest->SourceData())));
    wishes.ClaimQuestReward(id);
}

void HQDailyQuestWindow::ClaimWithAds() { WatchFilm(claimed); }

// The id is taken by value, because the chosen wish may change or be cleared while the film runs.
Task<> HQDailyQuestWindow::WatchFilm(std::string questId) {
    const DailyQuest* quest = wishes.config.Find(questId);
    if (!quest) co_return;
    // Reckoned before the wait, so that what flies later is what the panel offered.
    CashData reward = wishes.QuestFacade.GetQuestReward(*quest);
    reward.Add(quest->adReward);
    ++shownRewards;   // the wish still stands there when it is paid
    const bool isPaid = co_await wishes.ClaimQuestRewardWithAds(questId);
    // The window may have been opened again meanwhile, which sets the count to 0. The limit then
    // keeps it at 0 instead of -1.
    shownRewards = std::max(0, shownRewards - 1);
    if (!isPaid) {   // he may still take it without
        claimRewardPanel->Refresh();
        co_return UpdateView();
    }
    // If another wish was chosen during the film, its panel stays open.
    if (claimed == questId) ClosePanel();
    if (IsActive()) Run(ShowReward(questId, reward));
}

Task<> HQDailyQuestWindow::ShowReward(std::string questId, CashData reward) {
    ++shownRewards;
    Sound::Play(AudioEvent::ChestlootFly);
    // The loop walks over a copy, since items may be rebuilt while it waits for the animation.
    for (const Ref<DailyQuestTaskItem>& item : std::vector(items)) {
        if (item->QuestId() != questId) continue;
        flying.Collect(reward, item->RewardPicture());
        co_await item->PlayClaimed();
    }
    // With two rewards on show the first to end lowers the count from 2 to 1, and its UpdateView
    // does nothing. The last one rebuilds the list.
    shownRewards = std::max(0, shownRewards - 1);
    UpdateView();
    BeginReading();   // they have moved up: "Go" stands where he saw "Collect"
}

void HQDailyQuestWindow::ClosePanel() {
    claimed.clear();
    claimRewardPanel->SetActive(false);
}

void HQDailyQuestWindow::Go(const Ref<DailyQuestTaskItem>& item) {
    if (const DailyQuest* quest = wishes.config.Find(item->QuestId())) wishes.TransitionToQuestTarget(*quest);
}

// The way to them

Task<> DailyQuestHQLobbyWidget::Answer() { return windows.ShowWindowCoroutine<HQDailyQuestWindow>("headquarters"); }
bool DailyQuestHQLobbyWidget::HasDot() { return wishes.HasUnclaimedReward(); }

void DailyQuestHQWidgetPreloader::OnEnable() {
    Listen<&DailyQuestHQWidgetPreloader::Refresh>(wishes.OnRefresh);
    Refresh();
}

bool DailyQuestHQWidgetPreloader::IsWanted() const { return wishes.IsEnabled(); }
Node& DailyQuestHQWidgetPreloader::MakeWidget() { return *Templates::MakeView<DailyQuestHQLobbyWidget>(*node).node; }

// The widget is made when it is first wanted and afterwards only shown or hidden. IsWanted and
// MakeWidget are virtual, so the lobby's place shares these steps.
void DailyQuestHQWidgetPreloader::Refresh() {
    if (IsWanted() && !widget) widget = &MakeWidget();
    if (widget) widget->SetActive(IsWanted());
}

void LobbyDailyQuestWidgetPreloader::OnEnable() {
    DailyQuestHQWidgetPreloader::OnEnable();
    // Here IsWanted also depends on a scenario of the house, so the place asks again when the main
    // menu comes or goes, not only when the wishes change.
    Listen<MainMenuController_ActiveChanged, &LobbyDailyQuestWidgetPreloader::Refresh>();
}

bool LobbyDailyQuestWidgetPreloader::IsWanted() const {
    return DailyQuestHQWidgetPreloader::IsWanted() && house.IsScenarioCompleted("HQ_StartTutor_HQPart");
}
Node& LobbyDailyQuestWidgetPreloader::MakeWidget() { return *Templates::MakeView<LobbyDailyQuestWidget>(*node).node; }

}
