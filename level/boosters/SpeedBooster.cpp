/*
 * Raises a walker's speed while the component is enabled and puts it back afterwards. Servants get
 * their speeds by role from the speed controller; for others the component's own two values count.
 */
#include "level/boosters/SpeedBooster.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "level/people/CharacterSpeedController.h"
#include "level/people/PersonWalker.h"
#include "level/people/Servant.h"

namespace velmora {

template struct Components<SpeedBooster>;

void SpeedBooster::Describe(Fields& f) { f(FIELDS(fx, heelsFx, boostedSpeed)); }

void SpeedBooster::OnEnable() {
    if (!pw) pw = node->Get<PersonWalker>();
    // Must be read before SetSpeed, or the boosted speed would be kept as the normal one.
    normalSpeed = pw->Speed();
    pw->SetSpeed(GetBoostedSpeed());
    if (fx) fx->SetActive(true);
}

void SpeedBooster::OnDisable() {
    if (pw) pw->SetSpeed(GetNormalSpeed());
    if (fx) fx->SetActive(false);
    ActivateHeels(false);
}

void SpeedBooster::OnUpdate() { ActivateHeels(pw->IsWalking()); }

void SpeedBooster::ActivateHeels(bool active) {
    if (heelsFx) heelsFx->SetActive(active);
}

float SpeedBooster::GetBoostedSpeed() const {
    const Ref<Servant> servant = node->Get<Servant>();
    // A role without a boosted speed of its own falls back to the field, 16 unless the scene sets
    // another.
    return servant ? speedController->TryGetServantBoostedSpeed(servant->role).value_or(boostedSpeed) : boostedSpeed;
}

float SpeedBooster::GetNormalSpeed() const {
    const Ref<Servant> servant = node->Get<Servant>();
    return servant ? speedController->TryGetServantDefaultSpeed(servant->role).value_or(normalSpeed) : normalSpeed;
}

}
