/*
 * Runs the lobby button that opens the journal, and shows the time left of the instant delivery
 * buff with it. It is also a target for flying stars: it gives the button's centre on the screen
 * as their destination and punches the button in Release.
 */
#include "level/upgrades/JournalSummoner.h"
#include "core/events/WalletEvents.h"
#include "core/time/Ticker.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "level/upgrades/JournalWindow.h"
#include "state/wallet/BuffController.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

template struct Components<JournalSummoner>;

void JournalSummoner::Describe(Fields& f) { f(FIELDS(id, button, widgetTimer)); }

void JournalSummoner::OnEnable() {
    Listen<&JournalSummoner::Summon>(button->OnClick);
    Listen<&JournalSummoner::UpdateWidgetTimer>(ticker.OnOneSecondTickUnscaled);
    // Shows a newly set buff at once, without waiting for the next tick.
    Listen<Buff_HadSet, &JournalSummoner::UpdateWidgetTimer>();
    // Without this call the timer would not be brought up to date until the first tick or event.
    UpdateWidgetTimer();
}

void JournalSummoner::UpdateWidgetTimer() {
    widgetTimer->SetActive(buffs.IsBuffEffective(BuffName::InstantDelivery));
    widgetTimer->Set(buffs.BuffTimer(BuffName::InstantDelivery));
}

Vec2 JournalSummoner::Position() const { return Layout::OnScreen(*button->node).Centre(); }

void JournalSummoner::Release(int) { Tween::Punch(button->node, 0.15f, 0.4f).Play(); }

void JournalSummoner::Summon() { windows.ShowWindow<JournalWindow>("lobby", id); }

}
