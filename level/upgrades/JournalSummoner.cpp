#include "level/upgrades/JournalSummoner.h"
#include "core/events/WalletEvents.h"
#include "core/time/Ticker.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "level/upgrades/JournalWindow.h"
#include "state/wallet/BuffController.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const bool isKnown = (ComponentTypes::Add<JournalSummoner>(), true);

void JournalSummoner::Describe(Fields& f) { f(FIELDS(id, button, widgetTimer)); }

void JournalSummoner::OnEnable() {
    Listen<&JournalSummoner::Summon>(button->OnClick);
    Listen<&JournalSummoner::UpdateWidgetTimer>(ticker.OnOneSecondTickUnscaled);
    Listen<Buff_HadSet, &JournalSummoner::UpdateWidgetTimer>();
    UpdateWidgetTimer();
}

void JournalSummoner::UpdateWidgetTimer() {
    widgetTimer->SetActive(buffs.IsBuffEffective(BuffName::InstantDelivery));
    widgetTimer->Set(buffs.BuffTimer(BuffName::InstantDelivery));
}

void JournalSummoner::Summon() { windows.ShowWindow<JournalWindow>("lobby", id); }

}
