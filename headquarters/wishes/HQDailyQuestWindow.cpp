#include "headquarters/wishes/HQDailyQuestWindow.h"
#include "core/sound/Sound.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "events/quests/QuestTaskDescriptionText.h"
#include "headquarters/house/HouseWindows.h"
#include "headquarters/house/PrestigeBarWidgetView.h"
#include "headquarters/wishes/DailyQuestController.h"
#include "ui/items/SimpleRewardWidget.h"
#include "ui/widgets/AnimatedProgressBar.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

template struct Components<DailyQuestTaskItem, DailyQuestClaimRewardPanel, HQDailyQuestWindow, DailyQuestHQLobbyWidget,
                           DailyQuestHQWidgetPreloader>;
static const WindowClass<HQDailyQuestWindow> wishesWindow;

// A wish

void DailyQuestTaskItem::Describe(Fields& f) {
    f(FIELDS(icon, questTaskDescriptionText, progress, progressBarView, claimRewardButton, goToQuestTargetButton, reward));
}

void DailyQuestTaskItem::OnEnable() {
    Listen<&DailyQuestTaskItem::TellClaim>(claimRewardButton->OnClick);
    Listen<&DailyQuestTaskItem::TellGo>(goToQuestTargetButton->OnClick);
}

/// Its bar grows from where the player saw it last.
void DailyQuestTaskItem::Initialize(const QuestRuntime& quest) {
    questId = quest.Id();
    node->name = questId;
    icon->SetSprite(wishes.content.GetIcon(quest.SourceData().iconId));
    questTaskDescriptionText->UpdateView(quest.SourceData());
    reward->SetReward(wishes.QuestFacade.GetQuestReward(quest.SourceData()));
    const bool isDone = quest.CanClaimReward();
    claimRewardButton->SetActive(isDone);
    progress->SetActive(!isDone);
    goToQuestTargetButton->SetActive(!isDone && wishes.QuestHasTransition(quest.SourceData()));
    const ConditionAmount amount = wishes.QuestFacade.GetQuestProgress(questId);
    const int before = wishes.GetOldQuestProgress(questId), now = int(amount.current);
    progressBarView->Init(float(std::min(before, now)), std::max(1.f, float(amount.target)));
    if (now > before) progressBarView->InitAsync(float(now), std::max(1.f, float(amount.target)), 0.6f);
    wishes.SetQuestProgress(questId, now);
}

Ref<Node> DailyQuestTaskItem::RewardPicture() const { return reward->node; }

// A film for more

void DailyQuestClaimRewardPanel::Describe(Fields& f) { f(FIELDS(claimFreeButton, claimAdsButton, closeButton, freeReward, adsReward)); }

void DailyQuestClaimRewardPanel::Show(const CashData& free, const CashData& withFilm) {
    freeReward->SetReward(free);
    adsReward->SetReward(withFilm);
    Refresh();
    SetActive(true);
}

void DailyQuestClaimRewardPanel::Refresh() { claimAdsButton->SetInteractable(wishes.IsAvailableAdsReward()); }

// All wishes

void HQDailyQuestWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(questListRoot, noQuestsPanel, questItem, claimRewardPanel, infoBtn, prestigeBarWidget));
}

void HQDailyQuestWindow::OnCreate() { questItem->SetActive(false); }

void HQDailyQuestWindow::OnEnable() {
    WindowController::OnEnable();
    Listen<&HQDailyQuestWindow::Explain>(infoBtn->OnClick);
    Listen<&HQDailyQuestWindow::ClaimFree>(claimRewardPanel->claimFreeButton->OnClick);
    Listen<&HQDailyQuestWindow::ClaimWithAds>(claimRewardPanel->claimAdsButton->OnClick);
    Listen<&HQDailyQuestWindow::ClosePanel>(claimRewardPanel->closeButton->OnClick);
    Listen<&HQDailyQuestWindow::UpdateView>(wishes.OnRefresh);
    Listen<&HQDailyQuestWindow::UpdatePrestige>(house.OnChanged);
    ClosePanel();
    wishes.QuestFacade.CheckAllQuestsCondition();
    UpdateView();
}

void HQDailyQuestWindow::Explain() { windows.ShowWindow<HeadquartersPrestigeInfoWindow>("daily_quests"); }

void HQDailyQuestWindow::UpdatePrestige() { prestigeBarWidget->UpdateProgress(); }

/// What is granted stands first, then the easy ones.
void HQDailyQuestWindow::UpdateView() {
    std::vector<QuestRuntime*> quests = wishes.GetVisibleQuests();
    std::ranges::stable_sort(quests, {},
                             [](const QuestRuntime* quest) { return std::pair(!quest->CanClaimReward(), quest->SourceData().difficulty); });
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
    claimed = item->QuestId();
    const DailyQuest* quest = wishes.config.Find(claimed);
    if (!quest || quest->adReward.IsEmpty() || !wishes.IsAvailableAdsReward()) return ClaimFree();
    const CashData free = wishes.QuestFacade.GetQuestReward(*quest);
    CashData withFilm = free;
    withFilm.Add(quest->adReward);
    claimRewardPanel->Show(free, withFilm);
}

void HQDailyQuestWindow::ClaimFree() {
    const std::string id = claimed;
    const DailyQuest* quest = wishes.config.Find(id);
    ClosePanel();
    if (!quest) return;
    const CashData reward = wishes.QuestFacade.GetQuestReward(*quest);
    ShowReward(id, reward);
    wishes.ClaimQuestReward(id);
}

void HQDailyQuestWindow::ClaimWithAds() { WatchFilm(claimed); }

Task<> HQDailyQuestWindow::WatchFilm(std::string questId) {
    if (co_await wishes.ClaimQuestRewardWithAds(questId)) ClosePanel();
    else claimRewardPanel->Refresh();   // he may still take it without
}

void HQDailyQuestWindow::ShowReward(const std::string& questId, const CashData& reward) {
    Sound::Play(AudioEvent::SomethingTaken);
    for (const Ref<DailyQuestTaskItem>& item : items)
        if (item->QuestId() == questId) flying.Collect(reward, item->RewardPicture());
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
bool DailyQuestHQLobbyWidget::HasNews() { return wishes.HasUnclaimedReward(); }

void DailyQuestHQWidgetPreloader::OnEnable() {
    Listen<&DailyQuestHQWidgetPreloader::Refresh>(wishes.OnRefresh);
    Refresh();
}

void DailyQuestHQWidgetPreloader::Refresh() {
    if (wishes.IsEnabled() && !widget) widget = Templates::MakeView<DailyQuestHQLobbyWidget>(*node).node;
    if (widget) widget->SetActive(wishes.IsEnabled());
}

}
