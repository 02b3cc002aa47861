/*
 * Connects a character with its trees, animator and walker. The trees are found by name at
 * creation, the other two when first needed.
 */
#include "level/people/BaseCharacter.h"
#include "core/events/LevelEvents.h"
#include "engine/animator/Animator.h"
#include "engine/record/Fields.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/value/Operations.h"
#include "level/people/PersonWalker.h"

namespace velmora {

// Registers the method as an operation while the program starts, before any character exists.
static const bool baseCharacterAreKnown = (Operations::Add<&BaseCharacter::SendBehaviorEvent>(), true);

void BaseCharacter::Describe(Fields& f) { f(FIELDS(bubblePin, withoutAnimator)); }
std::string BaseCharacter::Name() const { return node->name; }

void BaseCharacter::OnCreate() {
    LogicBehavior = BehaviorTree::Find(*node, "Logic");
    RoutineBehavior = BehaviorTree::Find(*node, "Routine");
    Listen<Level_Reset, &BaseCharacter::Reset>();
}

Ref<velmora::Animator> BaseCharacter::Animator() {
    // Only a find is remembered; after a failed search the next call looks again.
    if (!animator && !withoutAnimator) animator = node->Find<velmora::Animator>();
    return animator;
}

Ref<PersonWalker> BaseCharacter::Walker() {
    if (!walker) walker = node->Get<PersonWalker>();
    return walker;
}

void BaseCharacter::PlayEmote(std::string_view emotion) {
    // Without an animator the emote is dropped silently.
    if (Ref<velmora::Animator> moved = Animator()) moved->SetTrigger(emotion);
}

void BaseCharacter::PlayEmote(Emote emote) { PlayEmote(ToText(emote)); }

void BaseCharacter::SendBehaviorEvent(const std::string& id) {
    // Either tree may be missing. The routine hears the event before the logic does.
    if (RoutineBehavior) RoutineBehavior->Send(id);
    if (LogicBehavior) LogicBehavior->Send(id);
}

}
