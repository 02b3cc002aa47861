#include "meta/lessons/Talker.h"
#include "engine/animator/Animator.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "ui/people/Person.h"

namespace velmora {

template struct Components<Talker>;

void Talker::Describe(Fields& f) { f(FIELDS(portraits, portrait, speechFrame, tapToContinue, speech)); }

void Talker::Show(const TalkerData& line) {
    SetPortrait(line.Portrait);
    Anchorize(line);
    speech->SetTerm(line.Term);
    speechFrame->SetActive(!line.Term.empty());
    tapToContinue->SetActive(line.ShowTapToContinue);
    SetActive(true);
    const Ref<Animator> animator = node->Get<Animator>();
    if (!animator) return;
    animator->ResetTrigger("Hide");
    animator->Play("Appear");
}

void Talker::Hide() {
    if (!IsActive()) return;
    if (Ref<Animator> animator = node->Get<Animator>()) animator->SetTrigger("Hide");
}

bool Talker::AwaitsTap() const { return IsActive() && tapToContinue->IsActive(); }

void Talker::SetPortrait(TalkerPortrait who) {
    const std::string* look = portraits.Find(who);
    portrait->SetActive(look);
    if (look) portrait->Find<Person>()->SetLook({*look});
}

/// Who looks to the left stands at the right of what he says.
void Talker::Anchorize(const TalkerData& line) {
    SetActive(line.Anchor != TalkerAnchor::Hide);
    const int place = int(line.Anchor);
    node->box.isFloating = true;
    node->box.anchor = {float(place % 3) / 2, float(place / 3) / 2};
    node->box.shift = line.Position;
    const bool isLeft = line.Direction == TalkerDirection::Left;
    portrait->SetIndex(isLeft ? 1 : 0);
    portrait->scale.x = isLeft ? 1.f : -1.f;
}

}
