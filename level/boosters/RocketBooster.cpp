#include "level/boosters/RocketBooster.h"
#include "core/events/WalletEvents.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "level/orders/IOrder.h"
#include "level/people/Guest.h"

namespace velmora {

static const bool isKnown = (ComponentTypes::Add<RocketBooster>(), true);

static constexpr Vec2 from{-1000, 400}, to{1000, -700};
static constexpr float flightTime = 1.4f;

void RocketBooster::Describe(Fields& f) { f(FIELDS(booster)); }
void RocketBooster::OnEnable() { Listen<&RocketBooster::OnBoosterSpent>(); }
bool RocketBooster::CanUse() const { return !booster->IsActiveSelf(); }

void RocketBooster::OnBoosterSpent(const Booster_Spent& event) {
    if (event.BoosterName == BoosterName::Rocket && CanUse()) Use();
}

void RocketBooster::Use() {
    for (Guest* guest : std::vector(Guest::AllGuests())) Use(*guest);
    booster->SetActive(true);
    booster->position = from;
    Tween::Move(booster, to, flightTime).Scaled().OnComplete([rocket = booster] { rocket->SetActive(false); }).Play();
}

void RocketBooster::Use(Guest& guest) {
    if (!guest.Order() || guest.Order()->State() != Order_State::SERVABLE) return;
    guest.Order()->Renew();
    guest.PlayEmote(Emote::Happy);
}

}
