/*
 * Puts a person and his line on the screen, away from what the step lights up. Show first places
 * him as asked; if something is lit, StandAside tries other anchors through Anchorize, and Covers
 * lays out the screen for each to measure the overlap. His entrance is played last, from the place
 * that was chosen.
 */
#include "meta/lessons/Talker.h"
#include "engine/animator/Animator.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "ui/people/Person.h"

namespace velmora {

static constexpr float hatRoom = 48;   // at the upper edge, as the cook's hat is taller than he

template struct Components<Talker>;

void Talker::Describe(Fields& f) { f(FIELDS(portraits, portrait, speechFrame, tapToContinue, speech)); }

void Talker::Show(TalkerData line, const std::vector<Rect>& lit) {
    SetPortrait(line.Portrait);
    Anchorize(line);
    speech->SetTerm(line.Term);
    speechFrame->SetActive(!line.Term.empty());
    tapToContinue->SetActive(line.ShowTapToContinue);
    SetActive(true);
    // Comes after the speech frame is switched on or off, as Covers counts only active parts.
    if (!lit.empty() && line.Anchor != TalkerAnchor::Hide) StandAside(std::move(line), lit);
    const Ref<Animator> animator = node->Get<Animator>();
    if (!animator) return;
    // Takes back a Hide that may still be set from the line before.
    animator->ResetTrigger("Hide");
    animator->Play("Appear");
}

void Talker::Hide() {
    if (!IsActive()) return;
    if (Ref<Animator> animator = node->Get<Animator>()) animator->SetTrigger("Hide");
}

bool Talker::AwaitsTap() const { return IsActive() && tapToContinue->IsActive(); }

// Who has no entry in portraits is heard without a picture.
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
    // BottomLeft is 6: column 0 and row 2 give the anchor {0, 1}, the lower left corner.
    node->box.anchor = {float(place % 3) / 2, float(place / 3) / 2};
    node->box.shift = line.Position + Vec2{0, place / 3 == 0 ? hatRoom : 0};
    const bool isLeft = line.Direction == TalkerDirection::Left;
    portrait->SetIndex(isLeft ? 1 : 0);
    portrait->scale.x = isLeft ? 1.f : -1.f;
}

/// He moves only where that helps much: what fills the screen is covered by anybody.
void Talker::StandAside(TalkerData line, const std::vector<Rect>& lit) {
    const int place = int(line.Anchor), column = place % 3, row = place / 3;
    float least = Covers(lit);
    TalkerData best = line;
    // First the other side, then the other row, then both, and at last the corners. From
    // BottomLeft that is BottomRight, TopLeft, TopRight.
    for (const auto& [x, y] : {std::pair{2 - column, row}, {column, 2 - row}, {2 - column, 2 - row}, {0, 2}, {2, 2}, {0, 0}, {2, 0}}) {
        if (least == 0) break;
        line.Anchor = TalkerAnchor(3 * y + x);
        // The shift was meant for the place asked for, so it isn't taken along.
        line.Position = {};
        if (x != 1) line.Direction = x == 2 ? TalkerDirection::Left : TalkerDirection::Right;
        Anchorize(line);
        // A new place must cover less than half of the best so far. With 1000 covered, 600 changes
        // nothing; 400 is taken, and the next has to be below 200.
        if (const float covered = Covers(lit); covered < least / 2) least = covered, best = line;
    }
    // The loop leaves him at the last place it tried, which needn't be the best.
    Anchorize(best);
}

/// He and what he says, in square units.
float Talker::Covers(const std::vector<Rect>& lit) const {
    Node& screen = *node->Parent();
    // Without this the rects would still be those of the anchor before.
    Layout::Arrange(screen, screen.rect);
    float covered = 0;
    for (const Rect& place : lit)
        for (const Ref<Node>& part : {portrait, speechFrame})
            if (const Rect both = part->rect.Within(place); part->IsActive() && both.w > 0 && both.h > 0) covered += both.w * both.h;
    return covered;
}

}
