/*
 * Keeps one card for each running quest, with a bubble that lists what the quest counts.
 * QuestsView follows the island in play and draws all cards again on each change; taps travel up
 * from the counter rows through the card to the view, which opens bubbles or leads to a place. A
 * completed quest leaves the pool of cards and is shown once more on a card of its own. A handler
 * for the back key closes open bubbles first.
 */
#include "expedition/windows/QuestsView.h"
#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "core/sound/Sound.h"
#include "engine/Format.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "expedition/Expedition.h"
#include "expedition/ExpeditionStock.h"
#include "expedition/Island.h"
#include "expedition/windows/IslandPictures.h"
#include "ui/scenes/Waypoint.h"
#include "ui/tooltips/ShowableTooltipWidget.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/windows/BackButtonController.h"
#include <algorithm>
#include <numeric>

namespace velmora {

template struct Components<QuestTooltipInfo, QuestInfo, QuestsView>;

static void SetTag(Node& node, std::string tag) {
    // Cards are used again for other quests, so a waypoint that is there already just gets the new
    // tag.
    Ref<Waypoint> waypoint = node.Get<Waypoint>();
    (waypoint ? *waypoint : node.Add<Waypoint>()).SetTag(std::move(tag));
}

// What is counted

void QuestTooltipInfo::Describe(Fields& f) { f(FIELDS(lookUpButton, icon, count, check)); }
void QuestTooltipInfo::OnCreate() { Listen<&QuestTooltipInfo::LookUp>(lookUpButton->OnClick); }

void QuestTooltipInfo::Show(const Island& island, const StoryProgress& shown) {
    // Only the pointer is kept, and LookUp hands it on. The trigger must live as long as its
    // look-up button can be tapped.
    trigger = shown.trigger;
    const auto [now, target] = island.story.Shown(shown);
    icon->SetSprite(IslandPictures::OfKey(island, trigger->IconKey));
    count->SetText(Format("{0}/{1}", now, target));
    count->SetActive(true);
    lookUpButton->SetActive(!shown.isFull);
    check->SetActive(shown.isFull);
}

void QuestTooltipInfo::SetCompleted() {
    lookUpButton->SetActive(false);
    count->SetActive(false);
    check->SetActive(true);
    Tween::Punch(check, 0.4f, 0.5f, 3).Play();
}

// A card

void QuestInfo::Describe(Fields& f) { f(FIELDS(questTooltip, button, icon, bar, barFill, completed, message, counter)); }
void QuestInfo::OnCreate() { Listen<&QuestInfo::Tap>(button->OnClick); }

void QuestInfo::Show(const Island& island, const IslandStory::Running& running) {
    id = running.quest->Id;
    SetTag(*button->node, Format("Quest/{0}", id));
    SetTag(*questTooltip->node, Format("QuestTooltip/{0}", id));
    icon->SetSprite(IslandPictures::OfKey(island, running.quest->IconKey));
    message->SetTerm(running.quest->Message);
    int now = 0, target = 0;
    const auto rows = counters.SetActiveObjectsCount(*counter, int(running.counters.size()));
    for (std::size_t i = 0; i < running.counters.size(); ++i) {
        const auto [done, wanted] = island.story.Shown(running.counters[i]);
        // Each counter is capped at its own target, so that plenty of one thing can't stand in for
        // another. With 7 of 5 sticks and 0 of 5 stones the bar is at 5/10, not at 7/10.
        now += std::min(done, wanted);
        target += wanted;
        rows[i]->Show(island, running.counters[i]);
        // Only the first row gets the tag, so that it names a single button for each quest.
        if (i == 0) SetTag(*rows[i]->lookUpButton->node, Format("QuestLookUp/{0}", id));
        Listen<&QuestInfo::LookUp>(rows[i]->OnLookUp);
    }
    bar->SetActive(true);
    completed->SetActive(false);
    // A quest without counters has a target of 0; dividing by at least 1 gives an empty bar then.
    barFill->box.fill = float(now) / float(std::max(1, target));
}

void QuestInfo::SetCompleted() {
    bar->SetActive(false);
    completed->SetActive(true);
    Tween::Punch(completed, 0.3f, 0.5f, 3).Play();
    for (const Ref<QuestTooltipInfo>& row : counters.Active()) row->SetCompleted();
}

// All of them

void QuestsView::Describe(Fields& f) { f(FIELDS(tooltipShowingTime, card, completedQuest)); }

void QuestsView::OnEnable() {
    Listen<&QuestsView::Open>(expeditions.InPlay().OnIslandOpened);
    // The island may have been opened before this view was enabled, and then the callback alone
    // would come too late.
    Open();
}

void QuestsView::Open() {
    completedQuest->SetActive(false);
    island = expeditions.InPlay().TheIsland();
    if (!island) return;
    Listen<&QuestsView::Refresh>(island->OnChanged);
    Listen<&QuestsView::OnAdded>(island->story.OnQuestAdded);
    Listen<&QuestsView::OnCompleted>(island->story.OnQuestCompleted);
    Refresh();
}

void QuestsView::Refresh() {
    if (!island) return;
    const std::vector<IslandStory::Running> running = island->story.Quests();
    const auto views = cards.SetActiveObjectsCount(*card, int(running.size()));
    for (std::size_t i = 0; i < running.size(); ++i) {
        // Cards go by position. When the first of two quests ends, the second moves to the first
        // card, and a bubble left open there would suddenly explain another quest. This has to
        // come before Show, which overwrites the id.
        if (views[i]->Id() != running[i].quest->Id) views[i]->questTooltip->FastHide();
        views[i]->Show(*island, running[i]);
        Listen<&QuestsView::Toggle>(views[i]->OnTap);
        Listen<&QuestsView::LookUp>(views[i]->OnLookUp);
    }
}

void QuestsView::OnAdded(const IslandQuest* const&) { Sound::Play(AudioEvent::ExpQuestAppear); }

void QuestsView::OnCompleted(const IslandQuest* const& quest) {
    // There is only one card for goodbyes, so an earlier one that still runs is stopped before the
    // next takes the card over.
    goodbye.Stop();
    goodbye = SayGoodbye(*quest);
    Run(goodbye);
}

/// Its card stays for a moment, on a place of its own. Its reward is in the bag already.
Task<> QuestsView::SayGoodbye(IslandQuest quest) {
    IslandStory::Running last{&quest};
    // Each counter is set to its full target, so the card shows a full bar and no look-up buttons.
    for (const StoryTrigger& trigger : quest.ScoreTriggers) last.counters.push_back({&trigger, trigger.Target(), trigger.Target(), true});
    completedQuest->SetActive(true);
    // The last goodbye ended, or was stopped, somewhere in its fade, so the card is made opaque
    // again.
    completedQuest->node->alpha = 1;
    completedQuest->Show(*island, last);
    Sound::Play(AudioEvent::ExpQuestCompleted);
    // With 0 the bubble has no time limit; it is hidden by hand further down.
    completedQuest->questTooltip->Show(0);
    if (quest.Reward.amount > 0)
        flying.Collect({{ExpeditionStock::ItemOf(quest.Reward.locationResource.id), quest.Reward.amount}}, completedQuest->node);
    co_await RealSeconds(0.5);
    completedQuest->SetCompleted();
    co_await RealSeconds(1);
    completedQuest->questTooltip->Hide();
    co_await Tween::Fade(completedQuest->node, 0, 0.6f).Play().Ended();
    completedQuest->SetActive(false);
}

Ref<QuestInfo> QuestsView::Find(std::uint64_t quest) const {
    const auto found = std::ranges::find(cards.Active(), quest, [](const Ref<QuestInfo>& each) { return each->Id(); });
    return found == cards.Active().end() ? nullptr : *found;
}

bool QuestsView::IsExplaining() const {
    return std::ranges::any_of(cards.Active(), [](const Ref<QuestInfo>& each) { return each->questTooltip->IsActive(); });
}

/// The back key closes a bubble before it leads out.
class QuestsViewHandler : public BackButtonHandler {
public:
    QuestsViewHandler() : BackButtonHandler(BackKeyTurn::Opened) {}

private:
    std::function<void()> GetCommand() override {
        // An empty command leaves the back key to others. That is so where the scene has no quests
        // view, and while no bubble is open.
        if (!view || !view->IsExplaining()) return {};
        return [this] { view->HideTooltips(); };
    }
    SceneSingleton<QuestsView> view;
};
static const Installer handler("QuestsView", [](Container& c) { c.Single<QuestsViewHandler>().As<BackButtonHandler>(); });

void QuestsView::HideTooltips() {
    for (const Ref<QuestInfo>& each : cards.Active()) each->questTooltip->Hide();
}

void QuestsView::Toggle(std::uint64_t quest) {
    const Ref<QuestInfo> tapped = Find(quest);
    if (!tapped) return;
    // Has to be read before all bubbles are hidden. Otherwise the second tap on a card would open
    // its bubble again instead of closing it.
    const bool wasShown = tapped->questTooltip->IsActive();
    HideTooltips();
    if (wasShown) return;
    // During a lesson neither a touch nor the time closes the bubble. Otherwise it goes after
    // tooltipShowingTime or at the next input.
    tapped->questTooltip->SetHideOnInput(!lockAutoHide);
    tapped->questTooltip->Show(lockAutoHide ? 0 : tooltipShowingTime);
    Sound::Play(AudioEvent::ExpQuestTooltip);
}

void QuestsView::LookUp(const StoryTrigger* const& trigger) {
    // When there is nothing to show, the bubble stays open.
    if (island && LeadTo(island->WhereIs(*trigger))) HideTooltips();
}

void QuestsView::ChangeLockAutoHide(bool isLocked) {
    // A bubble opened under the lock has no time limit and doesn't react to input, so it would
    // stay after the lesson if it weren't hidden here.
    if (!isLocked) HideTooltips();
    lockAutoHide = isLocked;
}

}
