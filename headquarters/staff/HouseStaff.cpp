/*
 * Gives two people of the house their endless days. Each has a Live loop of his own, which asks a
 * Next method for a deed, walks to the thing, works there, rests and asks again. Purchases and
 * finished things are therefore noticed only when the next deed is chosen. Taps do not touch the
 * loops: they go straight to Say.
 */
#include "headquarters/staff/HouseStaff.h"
#include "core/sound/Sound.h"
#include "core/time/TimeController.h"
#include "engine/Format.h"
#include "engine/Random.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/TouchEventTrigger.h"
#include "headquarters/staff/StaffUnitView.h"
#include "level/hud/BarkController.h"

namespace velmora {

template struct Components<HouseStaff>;

void HouseStaff::Describe(Fields& f) { f(FIELDS(lily, dowel, speech, floors, stairs)); }

void HouseStaff::OnEnable() {
    Listen<&HouseStaff::OnPurchased>(house.PurchaseCompleted);
    Listen<&HouseStaff::OnLilyTapped>(lily->touch->PointerClickEvent);
    Listen<&HouseStaff::OnDowelTapped>(dowel->touch->PointerClickEvent);
    Run(Live(lily, &HouseStaff::NextOfLily));
    Run(Live(dowel, &HouseStaff::NextOfDowel));
}

Task<> HouseStaff::Live(Ref<StaffUnitView> unit, Deed (HouseStaff::*next)()) {
    co_await NextFrame();   // everything has its place by then
    while (true) {
        const Deed deed = (this->*next)();
        if (const Ref<Node> thing = node->Parent()->FindNode(deed.thing)) {
            const Rect seen = thing->rect, place{seen.x - node->rect.x, seen.y - node->rect.y, seen.w, seen.h};
            // With a thing at x 100, 50 wide, the centre is 125. Someone at 300 walks to its right
            // edge, 150, and faces left; someone at 20 walks to 100 and faces right.
            const bool isRight = unit->Spot().x > place.Centre().x;   // beside it, where he comes from
            co_await unit->MoveTo({isRight ? place.x + place.w : place.x, place.y + place.h}, floors, stairs);
            unit->Face(!isRight);
        }
        Sound::Play(deed.sound);
        co_await unit->Work(deed.what, deed.seconds);
        co_await Seconds(Random::Shared().Float(1, 4));
    }
}

bool HouseStaff::IsEvening() const {
    const int hour = time.DateTimeNow().Hour();
    // The span runs over midnight, hence the "or": 23 and 5 are evening, 6 is not.
    return hour >= 20 || hour < 6;
}

std::string HouseStaff::AnyThing(std::string_view type) const {
    std::vector<std::string> all;
    for (const DecorData& decor : house.data.decors)
        if (decor.id.starts_with(type) && house.IsReachable(decor)) all.push_back(decor.id);
    return all.empty() ? "" : all[Random::Shared().Int(0, int(all.size()))];
}

/// She looks after what is ready, else she dusts. In the evening she puts out the lamps.
HouseStaff::Deed HouseStaff::NextOfLily() {
    // The first ready one in the order of decors wins, in the evening too.
    for (const DecorData& decor : house.data.decors)
        if (house.IsReachable(decor) && house.GeneratorState(decor) == DecorGeneratorStateType::Complete) return {decor.id, "Attract", 6};
    if (IsEvening()) return {AnyThing(), "Face", 12};
    return {AnyThing(), "Operating", 5};
}

/// What was bought last wants to be built. After that he reads how.
HouseStaff::Deed HouseStaff::NextOfDowel() {
    // Taking newest out leaves it empty, so a purchase is built once. Of two purchases made before
    // he chooses again, only the later is built.
    if (const DecorData* decor = house.data.FindDecor(std::exchange(newest, ""))) return {decor->id, "Operating", 8, AudioEvent::HouseBuilds};
    if (IsEvening()) return {"HQ_Decor_Sofa", "Newspaper", 30};
    return {AnyThing(), Random::Shared().Int(0, 3) == 0 ? "Newspaper" : "Operating", 7};
}

/// One line after the other. In the evening both whisper.
void HouseStaff::Say(const Ref<StaffUnitView>& unit, std::string_view who) {
    const bool isLate = IsEvening() && said % 2 == 1;
    const int lines = isLate ? 4 : 6;
    speech->Play(unit->node, {.term = Format("HQ/Life/{0}/{1}", isLate ? "Evening" : who, said++ % lines + 1), .seconds = 4});
}

}
