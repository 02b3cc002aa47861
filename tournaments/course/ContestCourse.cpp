/*
 * Turns points into places on a road and moves the vehicles between them. Show lays out presents
 * and racers and fixes the scale; DriveTo and Finish then give those racers new targets, so they
 * need a Show before them. Both hand over to Drive, whose single tween calls DriveOn with the
 * seconds passed, and DriveOn places each vehicle by its own share of the way. The player's own
 * vehicle also opens the presents it passes, and the view follows it until the drive is over.
 */
#include "tournaments/course/ContestCourse.h"
#include "core/sound/Sound.h"
#include "engine/Format.h"
#include "engine/animator/Animator.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/RichTextHelper.h"
#include "engine/ui/Text.h"
#include "tournaments/course/ContestRoad.h"
#include "ui/items/TooltipUtils.h"
#include "ui/people/PlayerFace.h"
#include <cmath>

namespace velmora {

template struct Components<ContestVehicle, ContestPresent, ContestCourse>;

static constexpr Color paints[ContestCourse::paintCount] = {{255, 84, 72},   {70, 170, 255},  {122, 214, 84}, {255, 196, 48},
                                                            {190, 120, 255}, {255, 146, 200}, {64, 214, 204}, {255, 152, 66},
                                                            {236, 240, 248}, {128, 140, 172}};
static constexpr float secondsBetweenPuffs = 0.05f, lean = 0.75f;

// A vehicle

void ContestVehicle::Describe(Fields& f) { f(FIELDS(body, face, nameTooltip, own, engine)); }

void ContestVehicle::Show(const Ranking::Row& racer, Color paint) {
    body->SetInk(paint);
    face->ShowPlayer(racer.avatar, racer.name, racer.isMe);
    nameTooltip->Init("Contests/Course/Racer", {{"name", RemoveRichText(racer.name)}, {"amount", racer.score}});
    own->SetActive(racer.isMe);
}

void ContestVehicle::SetMoving(bool isMoving) { engine->SetBool("IsMoving", isMoving); }

// A present

void ContestPresent::Describe(Fields& f) { f(FIELDS(hint, scoreText, reward)); }

void ContestPresent::Show(int score, const CashData& goods) {
    scoreText->SetText(Format("{0}", score));
    Texts& texts = Inject();
    reward->Set(goods, hint.empty() ? "" : texts.Get(hint));
    // Open leaves the goods moved and faded, and pooled presents are used again, so both are put
    // back.
    reward->node->position = {};
    reward->node->alpha = 1;
}

Task<> ContestPresent::Open() {
    Sound::Play(AudioEvent::ChestlootFly);
    co_await Tween::Jump(reward->node, {0, -150}, 60, 1, 0.5f).Play().Ended();
    co_await Tween::Fade(reward->node, 0, 0.25f).Play().Ended();
    SetActive(false);
}

// The course

void ContestCourse::Describe(Fields& f) { f(FIELDS(seconds, lanes, laneWidth, length, sound, prizeHint, road, vehicle, present)); }

// The share of the way between the road's Start and Top: with most at 200, 50 points stand a
// quarter along. More points than most stay at Top; the rest of the route is left for Finish.
float ContestCourse::DistanceOf(int score) const {
    return std::lerp(road->Start(), road->Top(), std::clamp(float(score) / float(most), 0.f, 1.f));
}

void ContestCourse::Show(const std::vector<Ranking::Row>& rows, const std::vector<Present>& goods, int newMost,
                         const std::vector<int>& colors) {
    // A drive still running would call DriveOn on the new racers, whose targets and times are not
    // set, and throw them back to distance 0.
    drive.Kill();
    // At least 1, as DistanceOf divides by it, and before the first point all scores can be zero.
    most = std::max(newMost, 1);
    const auto marks = presents.SetActiveObjectsCount(*present, int(goods.size()));
    waiting.clear();
    for (std::size_t i = 0; i < goods.size(); ++i) {
        // Beside the road, half its width from the middle: 4 lanes of 51 give 102.
        marks[i]->node->box.shift = road->Route().At(DistanceOf(goods[i].score)) - Vec2{0, lanes * laneWidth / 2};
        marks[i]->node->box.order = marks[i]->node->box.shift.y;
        marks[i]->Show(goods[i].score, goods[i].reward);
        waiting.emplace_back(goods[i].score, marks[i]);
    }

    const std::vector<Berth> berths = FindBerths(rows);
    const auto copies = vehicles.SetActiveObjectsCount(*vehicle, int(rows.size()));
    racers.clear();
    for (std::size_t i = 0; i < rows.size(); ++i) {
        copies[i]->Show(rows[i], paints[colors[i] % paintCount]);
        copies[i]->SetMoving(false);
        Put(racers.emplace_back(Racer{rows[i].id, rows[i].isMe, copies[i]}), berths[i]);
    }
    isFollowing = true;
}

/// Nobody drives through another: whoever finds no free lane beside the others waits behind them, as on the grid at the start.
std::vector<ContestCourse::Berth> ContestCourse::FindBerths(const std::vector<Ranking::Row>& rows) const {
    std::vector<std::size_t> order(rows.size());
    for (std::size_t i = 0; i < order.size(); ++i) order[i] = i;
    // The leaders choose their lanes first. With equal points the player goes before the others,
    // and the rest keep the order of the rows.
    std::ranges::stable_sort(order, [&](std::size_t a, std::size_t b) {
        return rows[a].score != rows[b].score ? rows[a].score > rows[b].score : rows[a].isMe > rows[b].isMe;
    });
    std::vector<Berth> berths(rows.size());
    std::vector<float> free(std::size_t(lanes), road->Route().Length());   // how far one can go in each
    std::size_t lane = free.size() / 2;
    for (const std::size_t racer : order) {
        const float wanted = DistanceOf(rows[racer].score);
        std::size_t best = lane;
        for (std::size_t i = 0; i < free.size(); ++i) {
            const std::size_t other = (lane + i) % free.size();
            // The lane that lets him get furthest, but no further than his points allow. As only a
            // better one replaces the first, equal lanes are filled in turn.
            if (std::min(free[other], wanted) > std::min(free[best], wanted)) best = other;
        }
        // Lanes are counted from the middle of the road: of four, the first is -1.5 and the last
        // 1.5.
        berths[racer] = {std::min(free[best], wanted), float(best) - (lanes - 1) / 2};
        // Whoever takes this lane next has to stay a vehicle's length behind. If five racers want
        // distance 400 on four lanes, with a length of 150, four stand at 400 in lanes 2, 3, 0 and
        // 1, and the fifth at 250 in lane 2.
        free[best] = berths[racer].distance - length;
        lane = (best + 1) % free.size();
    }
    return berths;
}

void ContestCourse::Put(Racer& racer, Berth berth) {
    racer.at = berth;
    Node& shown = *racer.view->node;
    shown.box.shift = road->Route().At(berth.distance) + Vec2{0, berth.lane * laneWidth};
    shown.turn = road->Route().TurnAt(berth.distance) * lean;
    shown.box.order = shown.box.shift.y;   // what is nearer is before the rest
}

/// Each takes his own time.
TweenEnd ContestCourse::Drive() {
    float longest = 0;
    for (Racer& racer : racers) {
        racer.from = racer.at;
        racer.view->SetMoving(racer.to.distance != racer.from.distance);
        longest = std::max(longest, racer.seconds);
    }
    isFollowing = true;
    // Linear, and as long as the slowest needs, so that the tween's value is simply the seconds
    // since the start.
    drive.Replace(Tween::Value(0, longest, longest, [this](float now) { DriveOn(now); }).Ease(Ease::Linear).For(this));
    return drive.Ended();
}

void ContestCourse::DriveOn(float now) {
    for (Racer& racer : racers) {
        // Who stays where he is may have no time set, and must not reach the division below.
        if (racer.from.distance == racer.to.distance && racer.from.lane == racer.to.lane) continue;
        // The change of lane is done in the first third of the drive, the distance takes all of
        // it.
        const float share = std::min(now / racer.seconds, 1.f), aside = std::min(share * 3, 1.f);
        Put(racer, {std::lerp(racer.from.distance, racer.to.distance, share), std::lerp(racer.from.lane, racer.to.lane, aside)});
        if (share < 1) Raise(racer, now);
        else racer.view->SetMoving(false);
        if (racer.isMe) OpenPassed(racer.at.distance);
    }
}

// Opened presents leave the list, so none opens twice. The extra 1 makes up for rounding when he
// stops exactly at one.
void ContestCourse::OpenPassed(float distance) {
    std::erase_if(waiting, [&](const auto& one) {
        if (DistanceOf(one.first) > distance + 1) return false;
        one.second->Open();
        return true;
    });
}

Task<> ContestCourse::DriveTo(std::vector<Ranking::Row> rows) {
    std::vector<Ranking::Row> same;   // in the order in which they stand here
    for (const Racer& racer : racers)
        for (const Ranking::Row& row : rows)
            if (row.id == racer.id) same.push_back(row);
    // If one of the racers here has no row, nobody moves: berths and racers are matched by index.
    if (same.size() != racers.size()) co_return;
    const std::vector<Berth> berths = FindBerths(same);
    for (std::size_t i = 0; i < racers.size(); ++i) {
        racers[i].to = berths[i];
        racers[i].seconds = seconds;
    }
    auto driving = Sound::Loop(sound, this);
    co_await Drive();
}

Task<> ContestCourse::Finish() {
    // Otherwise his own way to the finish would open presents he has no points for.
    waiting.clear();   // what he has not reached stays where it is
    for (Racer& racer : racers) {
        const auto before = std::ranges::count_if(racers, [&](const Racer& other) { return other.at.distance > racer.at.distance; });
        racer.to = {road->Route().Length(), racer.at.lane};
        // Each racer ahead adds 6% of the usual time. With 4 seconds the leader needs 2.8 and the
        // next one 3.04, so they cross the line in order although all end at the same distance.
        racer.seconds = seconds * (0.7f + 0.06f * float(before));
    }
    auto driving = Sound::Loop(sound, this);
    co_await Drive();
}

// What moves with them

void ContestCourse::Raise(const Racer& racer, float now) {
    // Lets one frame through in each 0.05 seconds, whatever the frame rate. The lane shifts the
    // moment a little, so that vehicles side by side don't puff together.
    if (std::fmod(now + racer.at.lane * 0.011f, secondsBetweenPuffs) > Clock::UnscaledDelta()) return;
    // From degrees to radians.
    const float turn = road->Route().TurnAt(racer.at.distance) / 57.29578f;
    road->Raise(racer.view->node->box.shift - Vec2{std::cos(turn), std::sin(turn)} * (0.4f * length));
}

/// A little behind the middle, so that he sees where he is going.
void ContestCourse::OnLateUpdate() {
    if (!isFollowing || node->scrollRange.x <= 0) return;   // not laid out yet
    const auto me = std::ranges::find_if(racers, &Racer::isMe);
    const float x = me != racers.end() ? me->view->node->box.shift.x : road->Route().At(road->Start()).x;
    const float land = node->rect.w + node->scrollRange.x;
    // Positions on the road count from the middle of the land, the scroll from its left edge,
    // hence half the land is added.
    node->scroll.x = std::clamp(land / 2 + x - node->rect.w * 0.6f, 0.f, node->scrollRange.x);
    // Without a drive the view is set once and then left alone, until the next Show or drive.
    if (!drive.IsActive()) isFollowing = false;
}

}
