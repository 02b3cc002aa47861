/*
 * Builds the park's road from the skin's stretches, sets the pins on it and moves the car along
 * it. The first Show lays the road and places the pins; later ones refresh them. A place is a pin
 * number with a fraction, DistanceOf turns it into a distance along the road, and PlaceCar moves
 * car and scroll together from that distance. MoveCarAsync animates the same value, and a press
 * completes the running tween.
 */
#include "events/lunapark/LunaParkMapController.h"
#include "core/sound/Sound.h"
#include "engine/AtEnd.h"
#include "engine/animator/Animator.h"
#include "engine/draw/Canvas.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "events/lunapark/LunaParkModel.h"
#include "ui/items/TooltipUtils.h"
#include <algorithm>
#include <cmath>

namespace velmora {

template struct Components<LunaParkRoad, PinUI, RoadCar, LunaParkMapController>;

// Shares of a stretch's length: on one from 1000 to 2000 the first pin stands at 1100 and the last
// at 1860.
static constexpr float FirstPin = 0.1f, LastPin = 0.86f;   // on their stretch
static constexpr float FinalPin = 0.46f;
static constexpr float Speed = 420;              // of the car, after it has set off
static constexpr float Piece = 480, Step = 12;   // of the road
static constexpr float Depth = 0.7f;             // how far the distance moves with the park

// The road

void LunaParkRoad::Lay(Way newWay) {
    // Pieces are added without clearing old ones, so a road is laid once. Show sees to that by
    // laying it only while there are no places.
    way = std::move(newWay);
    for (float from = 0; from < way.Length(); from += Piece) {
        std::vector<Vec2>& piece = pieces.emplace_back();
        // The first piece holds points from 0 to 492 while the second begins at 480, so the lines
        // overlap and leave no gap.
        for (float at = from; at <= from + Piece + Step; at += Step) piece.push_back(way.At(at));   // one over the next
    }
}

void LunaParkRoad::OnDraw(Canvas& canvas) {
    const Vec2 origin{node->rect.x, node->rect.y};
    const auto pave = [&](float width, Color color, float below = 0) {
        for (const std::vector<Vec2>& piece : pieces) canvas.Line(origin + Vec2{0, below}, piece, width, color);
    };
    // Painted from the bottom up: a shadow 15 lower, the border, then the surface. Widths of 114
    // and 96 leave a border of 9 on either side.
    pave(114, {90, 50, 110}, 15);
    pave(114, {255, 226, 160});
    pave(96, {216, 128, 132});
    const auto lay = [&](float step, std::string_view picture, Vec2 size, Vec2 aside) {
        for (float at = 0; at <= way.Length(); at += step) {
            const Vec2 middle = origin + way.At(at) + aside;
            canvas.Sprite({middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y}, picture);
        }
    };
    lay(96, "pictures/lunapark/dash", {42, 9}, {0, 3});
    lay(72, "pictures/lunapark/bulb", {48, 48}, {0, -51});
    // Shifted by 36, half of the step of 72, so the lower bulbs stand between the upper ones.
    lay(72, "pictures/lunapark/bulb", {48, 48}, {36, 51});
}

// Its pins

void PinUI::Describe(Fields& f) { f(FIELDS(pinText, rewardContainer, reached, tooltip)); }

void PinUI::SetModel(int itsMark) {
    mark = itsMark;
    // The gate is the first mark of the same milestone. For mark 5 with number 2 it is mark 3;
    // with targets 14 and 10 the pin shows 4, and the gate itself shows 0.
    const int gate = park.Marks()[mark - park.PinInMilestone(mark)].target;
    pinText->SetText(std::to_string(park.Marks()[mark].target - gate));
    tooltip->Set(park.Marks()[mark].reward);
    UpdateBoxReward();
}

void PinUI::UpdateBoxReward() {
    if (mark > park.RoadEnd()) return;   // the park has closed meanwhile
    rewardContainer->SetActive(!park.Marks()[mark].reward.IsEmpty() && !park.IsReceived(mark));
    reached->SetActive(park.IsReached(mark));
}

Task<> PinUI::AnimReceiveRewardsAsync() {
    co_await Tween::Jump(rewardContainer, {}, 120, 2, 0.9f).Play().Ended();
    // The box stays visible through its jump and is hidden after it, as the mark has been received
    // by then.
    UpdateBoxReward();
}

// The car

void RoadCar::Describe(Fields& f) { f(FIELDS(simple, paid)); }

void RoadCar::Show(bool isPaid) {
    simple->SetActive(!isPaid);
    paid->SetActive(isPaid);
}

void RoadCar::MoveTo(const Way& way, float distance) {
    node->position = way.At(distance);
    // The car takes 0.6 of the road's turn, so it leans less than the road bends: 0.5 becomes 0.3.
    node->turn = way.TurnAt(distance) * 0.6f;
}

void RoadCar::PlayMoveUpOrBackAnimations(bool isUp) {
    // Both cars get both flags, so the hidden one is in step when it is shown, and the opposite
    // direction is switched off.
    for (const Ref<Node>& shown : {simple, paid}) {
        shown->Get<Animator>()->SetBool("MoveUp", isUp);
        shown->Get<Animator>()->SetBool("MoveBack", !isUp);
    }
}

void RoadCar::SetIdleAnimation() {
    for (const Ref<Node>& shown : {simple, paid})
        for (const char* move : {"MoveUp", "MoveBack"}) shown->Get<Animator>()->SetBool(move, false);
}

/// The simple one can't.
Task<> RoadCar::PlayBrakeAnimation() {
    if (!paid->IsActive()) co_return;
    Sound::Play(AudioEvent::ChestLanding);
    co_await Animator::PlayToEnd(paid->Get<Animator>(), "Brake");
}

Task<> RoadCar::PlaySwitchToPaidCarAnimation() {
    // The simple car has to finish leaving first, because Show(true) hides it, and the paid one
    // must be active before it arrives.
    co_await Animator::PlayToEnd(simple->Get<Animator>(), "Leave");
    Show(true);
    Sound::Play(AudioEvent::StarGaining);
    co_await Animator::PlayToEnd(paid->Get<Animator>(), "Arrive");
}

// The park

void LunaParkMapController::Describe(Fields& f) { f(FIELDS(park, scenery, distant, road, commonPin, startPin, lastPin, finalPin, car)); }

void LunaParkMapController::OnCreate() {
    Pointer& pointer = Inject();
    Listen<&LunaParkMapController::OnPointer>(pointer.OnDown);
    // The samples serve as patterns for PlacePins, which activates its copies.
    for (const Ref<PinUI>& sample : {commonPin, startPin, lastPin, finalPin}) sample->SetActive(false);
}

// The model must have marks, as LayRoad reads the last one; the lobby window returns early without
// them.
void LunaParkMapController::Show(float place) {
    if (!IsShown()) {
        LayRoad();
        PlacePins();
    }
    for (const Ref<PinUI>& shown : pins) shown->UpdateBoxReward();
    // Until the exchange has been played, the simple car stays, even with the bonus active, so
    // that UpdateCarView can replace it before the player's eyes.
    car->Show(model.IsBonusActivated() && seen.Data().isShowedAnimChangeCar);
    // The scroll range may still be 0 here, which would hold the scroll at 0. OnLateUpdate places
    // the car again once the range is known.
    isUnseen = true;
    PlaceCar(DistanceOf(place));
}

void LunaParkMapController::LayRoad() {
    if (!model.SkinId().empty()) look = DataFile<LunaParkLook>(model.SkinId());
    std::vector<Vec2> through;
    std::vector<int> begins;
    float left = 0;
    for (int i = 0, count = model.Marks().back().milestone; i <= count; ++i) {
        // Milestones beyond the skin's stretches begin again with the first: with 3 stretches, 5
        // milestones take 0, 1, 2, 0, 1. The last round, where i equals count, takes the end.
        const LunaParkStretch& stretch = i < count ? look->stretches[i % look->stretches.size()] : look->end;
        Templates::Make(stretch.view, *scenery);
        // Keeps the index of the stretch's first point, as distances can be measured only once the
        // whole way is joined.
        begins.push_back(int(through.size()));
        // Numbers are read in pairs and x is moved by the widths before it: with left at 900, the
        // pair 0, 300 becomes 900, 300. An odd number at the end is ignored.
        for (std::size_t at = 0; at + 1 < stretch.way.size(); at += 2) through.push_back({left + stretch.way[at], stretch.way[at + 1]});
        left += stretch.width;
    }
    road->Lay(Way(through));
    for (int first : begins) seams.push_back(road->Course().DistanceOf(first));
    // The closing seam gives the end stretch a far side too: 5 milestones make 6 stretches and 7
    // seams, so milestone + 1 stays in range.
    seams.push_back(road->Course().Length());
}

/// At equal distances from gate to gate.
void LunaParkMapController::PlacePins() {
    for (int mark = 0; mark <= model.RoadEnd(); ++mark) {
        const int milestone = model.Marks()[mark].milestone, number = model.PinInMilestone(mark);
        const int last = model.LastPin(mark);
        const bool isEnd = mark == model.RoadEnd();
        // Of pins 0 to 4, pin 2 lies halfway between 0.1 and 0.86, at 0.48; between seams 1000 and
        // 2000 that is 1480.
        const float share = isEnd ? FinalPin : std::lerp(FirstPin, LastPin, float(number) / float(model.PinInMilestone(last)));
        places.push_back(std::lerp(seams[milestone], seams[milestone + 1], share));
        PinUI& pin = Templates::Copy(isEnd ? *finalPin : number == 0 ? *startPin : mark == last ? *lastPin : *commonPin, *road->node);
        pin.node->position = road->Course().At(places.back());
        pin.SetModel(mark);
        pin.SetActive(true);
        // One entry for each mark, in order, so a mark is also the index into pins and places.
        // GetPinUI and DistanceOf rely on it.
        pins.push_back(&pin);
    }
}

float LunaParkMapController::DistanceOf(float place) const {
    // The place must not be negative, as it becomes an index. For 3.25, with pins 3 and 4 at 1000
    // and 1200, the result is 1050. At the last pin, next is that pin itself.
    const std::size_t pin = std::size_t(place), next = std::min(pin + 1, places.size() - 1);
    return std::lerp(places[pin], places[next], place - float(pin));
}

/// The car left of the middle: one looks ahead.
float LunaParkMapController::ScrollTo(float distance) const {
    // With the car at x 1000 and a view 800 wide the scroll is 640. Near either end the clamp
    // holds the park still while the car drives on.
    return std::clamp(road->Course().At(distance).x - park->rect.w * 0.45f, 0.f, park->scrollRange.x);
}

void LunaParkMapController::PlaceCar(float distance) {
    // carAt is what the next move starts from, so the car is moved through here and not by its
    // node alone.
    carAt = distance;
    car->MoveTo(road->Course(), carAt);
    park->scroll.x = ScrollTo(carAt);
}

void LunaParkMapController::OnLateUpdate() {
    if (isUnseen && park->scrollRange.x > 0) {   // everything has its place
        isUnseen = false;
        PlaceCar(carAt);
    }
    distant->position.x = park->scroll.x * Depth;
}

Task<> LunaParkMapController::MoveCarAsync(float place) {
    const float goal = DistanceOf(place), way = goal - carAt;
    if (way == 0) co_return;
    const float far = std::abs(ScrollTo(carAt) - park->scroll.x);   // the player may have pushed it away
    // The view returns to the car first: 1000 away takes 0.5, and from 1600 on it takes 0.8. Held
    // in moving, so a press can complete it, as it can the drive below.
    moving = Tween::To(this, park->scroll.x, ScrollTo(carAt), std::min(far / 2000, 0.8f)).Ease(Ease::InOutSine).Play();
    co_await moving.Ended();
    // Set up before the loop starts, so the sound ends and the car stands still however the
    // coroutine is left. The car is tested because it may be gone by then.
    AtEnd stands([this] {
        Sound::StopLoop(this);
        if (car) car->SetIdleAnimation();
    });
    if (way < 0) Sound::Play(AudioEvent::SomethingTaken);
    Sound::StartLoop(AudioEvent::LPCarMove, this);
    car->PlayMoveUpOrBackAnimations(way > 0);
    // A base of 0.8 plus the way at Speed: 840 takes 2.8, in either direction.
    moving = Tween::Value(carAt, goal, 0.8f + std::abs(way) / Speed, [this](float now) { PlaceCar(now); })
                 .For(this)
                 .Ease(Ease::InOutSine)
                 .Play();
    co_await moving.Ended();
    // The fraction is dropped, so arriving at 4.6 refreshes pin 4.
    GetPinUI(int(place)).UpdateBoxReward();
    if (int(place) == model.RoadEnd()) Sound::Play(AudioEvent::LPEventFinish);
}

Task<> LunaParkMapController::UpdateCarView() {
    if (!model.IsBonusActivated() || seen.Data().isShowedAnimChangeCar) co_return;
    co_await car->PlaySwitchToPaidCarAnimation();
    // Stored after the animation, so an exchange that was cut short is due again.
    seen.Set(&LunaParkPersistentData::isShowedAnimChangeCar, true);
}

Task<> LunaParkMapController::PlayCarStopRollbackAnimation() { return car->PlayBrakeAnimation(); }

}
