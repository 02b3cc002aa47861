/*
 * Puts a guest to bed and gets him out again. LetIn keeps him and his former parent, which LetOut
 * needs to bring him back.
 */
#include "level/people/Bed.h"
#include "engine/animator/Animator.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "level/people/Guest.h"
#include "level/people/PersonWalker.h"

namespace velmora {

template struct Components<Bed>;

static constexpr Vec2 toThePillow{34, -30}, bubbleOverTheBlanket{-58, 118};   // as seen by one who looks to the right
static constexpr float climbTime = 0.25f;

void Bed::Describe(Fields& f) { f(FIELDS(place, blanket)); }

/// His node stays before the bed, on the floor; only what is seen of him climbs.
static void Climb(Guest& guest, Vec2 body, Vec2 bubble) {
    for (Node* part : guest.node->Children()) {
        const Vec2 to = part == &*guest.bubblePin ? bubble : body;
        // A climb that still runs would pull the part elsewhere. Inactive guests get their
        // position at once, without a tween.
        Tweens::Kill(*part);
        if (guest.node->IsActive()) Tween::Move(part, to, climbTime).Scaled().Play();
        else part->position = to;
    }
}

void Bed::LetIn(Guest& tired) {
    guest = &tired;
    // Must be read before the move below changes his parent.
    outside = tired.node->Parent();
    Layout::Move(*tired.node, *place);
    if (Ref<PersonWalker> walker = tired.Walker()) walker->Face(false);
    if (Ref<Animator> animator = tired.Animator()) animator->SetBool("SitDown", true);
    Climb(tired, toThePillow, bubbleOverTheBlanket);
    blanket->SetActive(true);
}

void Bed::LetOut() {
    // Emptied first, so a second call finds nobody and does nothing.
    const Ref<Guest> rested = std::exchange(guest, {});
    if (!rested) return;
    blanket->SetActive(false);
    if (Ref<Animator> animator = rested->Animator()) animator->SetBool("SitDown", false);
    // Zero brings body and bubbles back to where his node stands.
    Climb(*rested, {}, {});
    if (outside && rested->node->IsActive()) Layout::Move(*rested->node, *outside);
}

}
