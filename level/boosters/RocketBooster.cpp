/*
 * Renews the orders of guests who are ready to be served when a rocket is spent, and shows the
 * flight. The effect is static and reaches all guests, while the visual runs on each enlisted
 * rocket that is not flying yet.
 */
#include "level/boosters/RocketBooster.h"
#include "core/events/WalletEvents.h"
#include "engine/record/Fields.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/ui/ComponentTypes.h"
#include "level/people/Guest.h"

namespace velmora {

template struct Components<RocketBooster>;

void RocketBooster::Describe(Fields& f) { f(FIELDS(booster, onRocket)); }

void RocketBooster::OnEnable() {
    Enlisted<RocketBooster>::Join(*this);
    Listen<&RocketBooster::OnBoosterSpent>();
}

bool RocketBooster::CanUse() const { return !booster->IsActiveSelf(); }

void RocketBooster::OnBoosterSpent(const Booster_Spent& event) {
    // With two rockets enlisted, the first one's Use shows both as flying, so the second finds
    // CanUse false and the guests are renewed once.
    if (event.BoosterName == BoosterName::Rocket && CanUse()) Use();
}

void RocketBooster::Use() {
    for (Guest* guest : std::vector(Guest::AllGuests())) Use(*guest);
    PlayVisualOnlyForAll();
}

void RocketBooster::Use(Guest& guest) {
    if (!guest.Order() || guest.Order()->State() != Order_State::SERVABLE) return;
    guest.Order()->Renew();
    // Such a guest still has his order renewed; he only misses the emote and the new sitting time.
    if (guest.IgnoreRocket) return;
    guest.PlayEmote(Emote::Happy);
    if (guest.RoutineBehavior) guest.RoutineBehavior->Send("reset-auto-sitting", GuestAutoSittingTime);
}

void RocketBooster::PlayVisualOnlyForAll() {
    for (RocketBooster* rocket : std::vector(Enlisted<RocketBooster>::All())) {
        if (!rocket->CanUse()) continue;
        rocket->booster->SetActive(true);
        Invoke(rocket->onRocket, *rocket->node);
    }
}

}
