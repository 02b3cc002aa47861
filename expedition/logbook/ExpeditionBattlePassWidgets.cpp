/*
 * Keeps what stands outside the logbook's window in step with it: nodes that come and go with the
 * logbook, the button that opens it, and the list of what was left when its time ran out. The
 * first two listen for changes and work out their state anew each time. The list is put together
 * once, when it is enabled.
 */
#include "expedition/logbook/ExpeditionBattlePassWidgets.h"
#include "core/EventManager.h"
#include "core/events/WindowEvents.h"
#include "core/sound/Sound.h"
#include "engine/Format.h"
#include "engine/animator/Animator.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "expedition/Island.h"
#include "expedition/logbook/ExpeditionBattlePassController.h"
#include "expedition/logbook/ExpeditionBattlePassWindow.h"
#include "expedition/logbook/INextIsland.h"
#include "meta/lessons/ScreenLock.h"
#include "ui/items/SimpleRewardWidget.h"
#include "ui/tooltips/TooltipSummoner.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

template struct Components<ExpeditionBattlePassObjectActivitySwitcher, ExpeditionBattlePassLobbyButtonWidget,
                           ExpeditionBattlePassUnclaimedRewardsWidget>;

// Whether there is one

void ExpeditionBattlePassObjectActivitySwitcher::Describe(Fields& f) { f(FIELDS(inverted, target)); }

void ExpeditionBattlePassObjectActivitySwitcher::OnEnable() {
    // Both logbooks are heard, not just the one in play, so a change in either brings the node up
    // to date.
    Listen<&ExpeditionBattlePassObjectActivitySwitcher::UpdateState>(logbooks.main.OnPassChanged);
    Listen<&ExpeditionBattlePassObjectActivitySwitcher::UpdateState>(logbooks.temporary.OnPassChanged);
    UpdateState();
}

void ExpeditionBattlePassObjectActivitySwitcher::UpdateState() { target->SetActive(logbooks.IsActive() != inverted); }

// The button

void ExpeditionBattlePassLobbyButtonWidget::Describe(Fields& f) {
    LobbyButton::Describe(f);
    f(FIELDS(animator, counterText, chestNotification, availableNextLocationTooltip));
}

void ExpeditionBattlePassLobbyButtonWidget::OnEnable() {
    ExpeditionBattlePassModel& logbook = logbooks.InPlay();
    Listen<&ExpeditionBattlePassLobbyButtonWidget::OnChanged>(logbook.OnPassChanged);
    if (const Ref<Island> island = logbook.expedition.TheIsland())
        Listen<&ExpeditionBattlePassLobbyButtonWidget::OnChanged>(island->OnChanged);
    // A tooltip is held back while a window is open, so the closing of one is the moment to try
    // again.
    Listen<Window_Hide, &ExpeditionBattlePassLobbyButtonWidget::ShowTooltip>();
    LobbyButton::OnEnable();
    ShowTooltip();
}

Task<> ExpeditionBattlePassLobbyButtonWidget::Answer() {
    Sound::Play(AudioEvent::EBPTap);
    // The check is needed: the window's Setup throws when no logbook is active.
    if (logbooks.IsActive()) co_await windows.ShowWindowCoroutine<ExpeditionBattlePassWindow>("expedition", ExpeditionBattlePassTab::Auto);
}

bool ExpeditionBattlePassLobbyButtonWidget::HasPresent() {
    const ExpeditionBattlePassModel& logbook = logbooks.InPlay();
    // Two marks ready and one task to collect show as 3. The same sum drives the animation and the
    // answer.
    const int presents = logbook.Count(PassState::Ready), tasks = logbook.quests.CountToCollect();
    counterText->SetText(Format("{0}", presents + tasks));
    // Indices start at 0, so the last mark reached is one less than their number. With 10 marks
    // before the chest, 11 reached means index 10, the first round of the chest; with 10 reached
    // there is no round yet. This comparison stands before State, which therefore never gets -1.
    chestNotification->SetActive(logbook.HasChest() && logbook.HasTicket() && logbook.ReachedMarks() > logbook.LineCount() &&
                                 logbook.State(logbook.ReachedMarks() - 1, PassLine::Paid) == PassState::Ready);
    animator->SetBool("Active", presents + tasks > 0);
    return presents + tasks > 0;
}

void ExpeditionBattlePassLobbyButtonWidget::ShowTooltip() {
    if (&logbooks.InPlay() != &logbooks.main) return;   // only its road leads on
    if (!windows.IsFree() || ScreenLock::IsAny()) return;
    for (const INextIsland& way : next)
        if (const std::optional<NextIsland> island = way.Next(); island && island->isOpen) availableNextLocationTooltip->ShowTooltip();
}

// At the end

void ExpeditionBattlePassUnclaimedRewardsWidget::Describe(Fields& f) { f(FIELDS(goods, group)); }

void ExpeditionBattlePassUnclaimedRewardsWidget::OnEnable() {
    CashData waits;
    // A logbook whose time still runs adds nothing, even if presents are ready in it.
    for (ExpeditionBattlePassModel* logbook : {&logbooks.main, &logbooks.temporary})
        if (logbook->IsActive() && logbook->expedition.IsTimeOver()) waits.Add(logbook->CombinedUnclaimedReward());
    group->SetActive(!waits.IsEmpty());
    goods->SetReward(waits);
}

}
