#include "level/people/BaseCharacter.h"
#include "engine/record/Fields.h"

namespace velmora {

void BaseCharacter::Describe(Fields& f) { f(FIELDS(bubblePin, withoutAnimator)); }
std::string BaseCharacter::Name() const { return node->name; }
void BaseCharacter::OnCreate() {}
void BaseCharacter::OnEnable() {}

}
