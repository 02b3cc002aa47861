/*
 * Feeds the lobby's plate either from hearts or from the event's own lives. The choice is made
 * once, each time the plate is enabled, and both the base class and the tap follow it. The adapter
 * turns wallet and buff events into the one update signal that the plate listens to.
 */
#include "ui/lobby/LivesWidget.h"
#include "core/events/WalletEvents.h"
#include "core/utils/TweenExtension.h"
#include "engine/animator/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "messages/BuffName.h"
#include "state/wallet/ItemIds.h"
#include "state/wallet/LivesController.h"
#include "ui/lobby/AdditionalWindow.h"
#include "ui/lobby/IOwnLives.h"
#include "ui/tooltips/TooltipSummoner.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

template struct Components<LivesWidget>;

LivesControllerAdapter::LivesControllerAdapter() {
    Listen<Lives_CountChange, &LivesControllerAdapter::OnLivesChange>();
    Listen<&LivesControllerAdapter::OnBuffTimerChange>();
}

int LivesControllerAdapter::LivesCount() const { return lives.Lives(); }
bool LivesControllerAdapter::IsMaxLives() const { return lives.IsMaxLives(); }
TimeSpan LivesControllerAdapter::LiveRestoreTimer() const { return lives.LiveTimer(); }

void LivesControllerAdapter::OnBuffTimerChange(const Buff_TimerChange& event) {
    if (event.Name != BuffName::Immortality) return;
    // A buff that has ended sets the time to zero, which the plate reads as lives that do run out.
    immortality = event.IsAvailable ? event.Timer : TimeSpan();
    OnDataUpdated();
}

const ILivesWidgetInfoProvider& LivesWidget::InfoProvider() const {
    if (own) return *own;
    return lives;
}

void LivesWidget::OnEnable() {
    // Must come before the base's OnEnable, which already subscribes to InfoProvider and draws
    // from it.
    own = IOwnLives::Here();
    if (own) icon->box.sprite = own->Picture();
    LivesWidgetBase::OnEnable();
    Listen<&LivesWidget::OnClick>(button->OnClick);
}

void LivesWidget::OnClick() {
    if (!own && donated && donated->TryShowOnLevelStart()) return;
    // With hearts, one left shows the tooltip and none opens the window; an event decides for
    // itself.
    if (own ? !own->IsWorthBuying() : lives.LivesCount() > 0) return Tooltip()->ShowTooltip();
    windows.ShowWindow<AdditionalWindow>("lobby");
}

void LivesWidget::Remind() { node->Get<Animator>()->Play("shake"); }

bool LivesWidget::Takes(std::string_view itemId) const { return ItemIds::TryGetBuffName(itemId) == BuffName::Immortality; }
void LivesWidget::Release(int) { pulse.Replace(DoFastPulseScale(node)); }

}
