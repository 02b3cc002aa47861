/*
 * Shows how many rockets the player owns and spends one on a press. The flight itself is not
 * started here: RocketBooster answers the Booster_Spent event.
 */
#include "level/boosters/RocketButton.h"
#include "core/events/WalletEvents.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "level/boosters/RocketBooster.h"
#include "state/wallet/BoostersController.h"
#include "ui/lobby/ILevelSession.h"

namespace velmora {

static const bool isKnown = (ComponentTypes::Add<RocketButton>(), true);

void RocketButton::Describe(Fields& f) { f(FIELDS(button, counter)); }

void RocketButton::OnEnable() {
    Listen<&RocketButton::OnPress>(button->OnClick);
    Listen<Booster_CountChange, &RocketButton::Refresh>();
    Refresh();
}

void RocketButton::Refresh() {
    const int count = boosters.GetBoosterCount(BoosterName::Rocket);
    button->SetActive(count > 0);
    counter->SetText(Format("{0}", count));
}

void RocketButton::OnPress() {
    // CanUse is asked before spending, because RocketBooster ignores Booster_Spent while it flies
    // and the rocket would be used up without effect.
    if (level && level->IsPlaying() && rocket && rocket->CanUse()) boosters.TrySpendBooster(BoosterName::Rocket);
}

}
