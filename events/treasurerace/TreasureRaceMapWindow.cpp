/*
 * Draws the chart of a sprint and replays on it what happened since the player last looked. The
 * window's Setup gives out rewards, OnEnable shows the chart at the levels last seen, and CatchUp
 * plays the rest round by round, each moving a ship by at most one level. The view turns levels
 * into distances along a route and ships into berths. The replay rests on the gap between a
 * racer's shownLevel and level.
 */
#include "events/treasurerace/TreasureRaceMapWindow.h"
#include "core/EventManager.h"
#include "core/events/StateEvents.h"
#include "core/sound/Sound.h"
#include "engine/draw/Canvas.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "people/profile/AvatarViewController.h"
#include "ui/items/TooltipUtils.h"
#include "ui/widgets/Confetti.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/InterfaceBlocker.h"
#include "ui/windows/WindowClass.h"
#include <cmath>

namespace velmora {

static const WindowClass<TreasureRaceMapWindow> mapWindow;
template struct Components<TreasureRaceAvatar, TreasureRaceMapPoint, TreasureRaceMapView>;

static constexpr float ShipScale = 0.86f;
// The player's ship is sorted first and so takes the middle.
static constexpr Vec2 AroundAPoint[] = {
    {0, 0}, {-105, -54}, {105, -54}, {-54, -102}, {54, -102}};   // where ships lie that are there together

// A ship

static const Color sails[] = {
    {255, 250, 232}, {92, 190, 255}, {255, 110, 104}, {112, 222, 130}};   // by SprintColorType; the first is for all others

void TreasureRaceAvatar::Describe(Fields& f) { f(FIELDS(avatar, sail, own)); }

void TreasureRaceAvatar::SetPlayer(int racerId) {
    const bool isPlayer = racerId == Race::PlayerId;
    avatar->SetAvatar(race.AvatarOf(racerId));
    // SailColor stays between None and Green, so it fits the four colours.
    sail->SetInk(sails[isPlayer ? int(race.SailColor()) : 0]);
    own->SetActive(isPlayer);
}

// A point

void TreasureRaceMapPoint::Describe(Fields& f) { f(FIELDS(present, rewardsTooltip)); }

// Null clears the point. Position and opacity are set back because PlayGetReward leaves the
// present moved and faded, and the points are used again.
void TreasureRaceMapPoint::SetReward(const RacePresent* shown) {
    present->SetActive(shown);
    present->position = {};
    present->alpha = 1;
    if (shown && shown->reward) rewardsTooltip->Set(*shown->reward);
}

void TreasureRaceMapPoint::ShowReward() { rewardsTooltip->ShowTooltip(); }

Task<> TreasureRaceMapPoint::PlayGetReward() {
    Sound::Play(AudioEvent::ChestlootFly);
    co_await Tween::Jump(present, {0, -90}, 60, 1, 0.5f).Play().Ended();
    co_await Tween::Fade(present, 0, 0.25f).Play().Ended();
    present->SetActive(false);
}

// The chart

void TreasureRaceMapView::Describe(Fields& f) { f(FIELDS(way, piers, point, places, ship)); }

// With a finish of 10, level 4 lies at four tenths of the route. Show must have set route and
// finish before.
float TreasureRaceMapView::DistanceOf(int level) const { return route.Length() * float(level) / float(finish); }

void TreasureRaceMapView::Show(const Race& race) {
    std::vector<Vec2> through;
    // The coordinates lie in one flat list, x then y; a last one without a partner is left out.
    for (std::size_t i = 0; i + 1 < way.size(); i += 2) through.push_back({way[i], way[i + 1]});
    route = Way(through);
    finish = race.Finish();
    // A present waits until its finder's ship is shown at that level. With level 6 but shownLevel
    // 4, a find at 5 is still on the chart, to be taken in the replay.
    const auto waits = [&](const RacePresent& present, int level) {
        return std::ranges::none_of(race.Racers(),
                                    [&](const Racer& racer) { return racer.id == present.racerId && racer.shownLevel >= level; });
    };
    const auto marks = points.SetActiveObjectsCount(*point, finish - 1);
    // Start and finish have no mark here, so level 1 uses index 0 and a finish of 10 gives 9
    // marks. The scale is set back since PlayFirstShow shrinks the marks to nothing.
    for (int level = 1; level < finish; ++level) {
        marks[level - 1]->node->position = route.At(DistanceOf(level));
        marks[level - 1]->node->scale = {1, 1};
        marks[level - 1]->SetReward(nullptr);
    }
    for (const RacePresent& present : race.PresentsOnTheWay())
        if (waits(present, present.at)) marks[present.at - 1]->SetReward(&present);
    for (const RacePresent& prize : race.Prizes()) {
        // For a prize, at counts the piers from 1 and is not a level; whether it waits is
        // therefore asked for the finish.
        places[prize.at - 1]->node->position = PierOf(prize.at);
        places[prize.at - 1]->SetReward(waits(prize, finish) ? &prize : nullptr);
    }

    const std::vector<Racer>& racers = race.Racers();
    // Berths come in the order of the racers, and ships keeps that order too, so one index serves
    // them all, also later in SailOn.
    const std::vector<Berth> berths = FindBerths(race, false);
    const auto copies = avatars.SetActiveObjectsCount(*ship, int(racers.size()));
    ships.clear();
    for (std::size_t i = 0; i < racers.size(); ++i) {
        copies[i]->SetPlayer(racers[i].id);
        copies[i]->node->scale = {ShipScale, ShipScale};
        Put(ships.emplace_back(racers[i].id, copies[i]), berths[i]);
    }
}

/// The player lies in front of who is at the same point.
std::vector<TreasureRaceMapView::Berth> TreasureRaceMapView::FindBerths(const Race& race, bool isNext) const {
    const std::vector<Racer>& racers = race.Racers();
    // The next round is at most one level on: shown 3 of 5 gives 4, shown 5 of 5 stays 5.
    const auto levelOf = [&](const Racer& racer) { return racer.shownLevel + (isNext && racer.shownLevel < racer.level); };
    std::vector<const Racer*> ranking = race.Ranking();
    std::ranges::stable_partition(ranking, &Racer::IsPlayer);
    std::vector<Berth> berths(racers.size());
    for (const Racer* racer : ranking) {
        // The ranking must point into the same vector of racers, as the difference of pointers is
        // taken for the racer's index.
        Berth& berth = berths[std::size_t(racer - racers.data())];
        const int level = levelOf(*racer);
        berth.distance = DistanceOf(level);
        if (level == finish) {
            const auto prize = std::ranges::find_if(race.Prizes(), [&](const RacePresent& one) { return one.racerId == racer->id; });
            // Kept as an offset from the route's end, since the distance already leads there.
            if (prize != race.Prizes().end()) berth.aside = PierOf(prize->at) + Vec2{0, 69} - route.At(route.Length());
            continue;
        }
        std::vector<const Racer*> there;
        std::ranges::copy_if(ranking, std::back_inserter(there), [&](const Racer* other) { return levelOf(*other) == level; });
        // A sixth ship at one point gets index 5, which wraps round to the first place.
        berth.aside = AroundAPoint[std::size_t(std::ranges::find(there, racer) - there.begin()) % std::size(AroundAPoint)];
    }
    return berths;
}

void TreasureRaceMapView::Put(Ship& moved, Berth berth) {
    moved.at = berth;
    Node& shown = *moved.view->node;
    shown.position = berth.On(route);
    shown.box.order = shown.position.y + 1000;   // what is nearer is before the rest
    // OnDraw changes the colour of the dashes here, so the red line follows the player's ship.
    if (moved.racerId == Race::PlayerId) sailed = berth.distance;
}

TweenEnd TreasureRaceMapView::SailOn(const Race& race) {
    const std::vector<Berth> to = FindBerths(race, true);
    std::vector<Berth> from;
    // The starting berths are copied because Put overwrites them in each step.
    for (const Ship& one : ships) from.push_back(one.at);
    return Tween::Value(0, 1, 1.1f,
                        [this, from, to](float share) {
                            for (std::size_t i = 0; i < ships.size(); ++i) {
                                Put(ships[i], {std::lerp(from[i].distance, to[i].distance, share),
                                               from[i].aside + (to[i].aside - from[i].aside) * share});
                                // Ships that stay put do not rock. For the rest the sine makes two
                                // full swings of 7 either way and is back at about 0 when share
                                // reaches 1.
                                const bool isUnderWay = from[i].distance != to[i].distance;
                                ships[i].view->node->turn = isUnderWay ? std::sin(share * 12.566f) * 7 : 0;
                            }
                        })
        .For(this)
        .Ease(Ease::InOutSine)
        .Play()
        .Ended();
}

Task<> TreasureRaceMapView::PlayGetReward(int at, bool isPrize) {
    return (isPrize ? places[at - 1] : points.Active()[at - 1])->PlayGetReward();
}

Task<> TreasureRaceMapView::PlayFirstShow() {
    // Line and marks vanish first. Then the line grows level by level and a mark pops up as it is
    // reached, while the line already goes on. The last stretch has no such mark and opens the
    // tooltip of the first pier instead.
    drawn = 0;
    for (const Ref<TreasureRaceMapPoint>& mark : points.Active()) mark->node->scale = {};
    for (int level = 1; level <= finish; ++level) {
        co_await Tween::To(this, drawn, float(level) / float(finish), 0.3f).Play().Ended();
        if (level == finish) co_return places[0]->ShowReward();
        Sound::Play(AudioEvent::FloretProgressbar);
        Tween::Scale(points.Active()[level - 1]->node, 1, 0.35f).Ease(Ease::OutBack).Play();
    }
}

void TreasureRaceMapView::OnDraw(Canvas& canvas) {
    const Vec2 middle = node->rect.Centre();
    // Dashes stand 33 apart and end 20 short of the drawn part: on a route of 400, half drawn,
    // they lie at 40, 73, 106, 139 and 172.
    for (float at = 40; at < route.Length() * drawn - 20; at += 33) {
        const Vec2 dash = middle + route.At(at);
        const Color ink = at < sailed ? Color{206, 52, 46} : Color{122, 74, 36, 190};
        canvas.Push({}, {1, 1}, route.TurnAt(at), dash, 1);
        canvas.Shape({dash.x - 10, dash.y - 4, 20, 8}, 4, ink, ink);
        canvas.Pop();
    }
}

// The window

void TreasureRaceMapWindow::Describe(Fields& f) {
    RedirectToPlayWindow::Describe(f);
    f(FIELDS(titleText, infoText, timer, map, continueButton, confetti));
}

/// What he has found is his from now on, whatever becomes of the window.
void TreasureRaceMapWindow::Setup() {
    const std::optional<Race> sprint = race.Sprint();
    if (!sprint) throw std::runtime_error("No ships are on their way just now");
    race.GiveOutRewards();
    titleText->SetTerm("TreasureRace/Map/Title", {{"amount", race.SerialSprintNumber()}});
    infoText->SetTerm("TreasureRace/Map/Info", {{"amount", sprint->Finish()}});
}

void TreasureRaceMapWindow::OnEnable() {
    RedirectToPlayWindow::OnEnable();
    Listen<&TreasureRaceMapWindow::OnContinue>(continueButton->OnClick);
    Listen<&TreasureRaceMapWindow::OnEnded>(race.OnSprintEnd);
    Listen<&TreasureRaceMapWindow::OnEnded>(race.OnTimeOver);   // the lobby tells how it ended
    Listen<&TreasureRaceMapWindow::OnEnded>(race.OnEventEnded);
    confetti->SetActive(false);
    // Both kinds of button stay hidden until CatchUp has shown everything.
    SetWindowState(velmora::SprintState::None);
    timer->CountDown([this] { return race.EventEndTimeSpan(); });
    const std::optional<Race> sprint = race.Sprint();
    if (!sprint) return;
    map->Show(*sprint);
    Run(CatchUp());
}

void TreasureRaceMapWindow::SetWindowState(velmora::SprintState state) {
    // InProcess offers play while there is time, Lose offers continue, and any other state
    // neither.
    for (const Ref<Button>& play : agreeButtons) play->SetActive(state == velmora::SprintState::InProcess && !race.IsTimeOver());
    continueButton->SetActive(state == velmora::SprintState::Lose);
}

/// Round by round; how many that are is known before.
Task<> TreasureRaceMapWindow::CatchUp() {
    const int rounds = race.Sprint()->WayToShow();
    if (!seen.Data().isMapFirstAnimShowed) {
        // Noted before it plays, so closing the window midway does not bring it again.
        seen.Set(&TreasureRacePersistentData::isMapFirstAnimShowed, true);
        InterfaceBlocker blocker;
        co_await Until([this] { return IsShown(); });
        co_await map->PlayFirstShow();
    }
    // The sprint can vanish while a round or an award is awaited, so it is asked for anew before
    // each round.
    for (int round = 0; round < rounds && race.Sprint(); ++round) {
        const CashData found = co_await SailOn();
        if (!found.IsEmpty())
            co_await awards.GivingOutAwardAsync(
                {.CashData = found, .OkButtonLocalizeKey = "Captions/Take", .NeedSkipChest = true, .AnalyticsSource = "treasure_race"});
        // The next round starts from shownLevel, so without this mark it would repeat the same
        // step.
        if (std::optional<Race> sprint = race.Sprint()) sprint->MarkSeen();
        StateChangedEvent::Fire();
    }
    const velmora::SprintState state = race.SprintState();
    SetWindowState(state);
    // A win leaves no button to go on with, so the window closes by itself.
    if (state == velmora::SprintState::Win) Hide();
}

/// One round. Tells what the player has found in it.
Task<CashData> TreasureRaceMapWindow::SailOn() {
    InterfaceBlocker blocker;
    co_await Until([this] { return IsShown(); });
    co_await RealSeconds(0.3f);
    CashData found;
    std::vector<std::pair<int, bool>> taken;   // where, and whether on the island
    if (const std::optional<Race> sprint = race.Sprint())
        for (const Racer& racer : sprint->Racers()) {
            // Shown 3 with level 5 makes next 4, so a present at 4 with this racer's id is taken
            // now. Shown 5 with level 5 makes next 6, and the racer is passed over.
            const int next = racer.shownLevel + 1;
            const bool isFinish = next == sprint->Finish();
            for (const RacePresent& present : isFinish ? sprint->Prizes() : sprint->PresentsOnTheWay()) {
                // At the finish the id alone decides, as at is a pier there and not a level.
                if (next > racer.level || present.racerId != racer.id || (!isFinish && present.at != next)) continue;
                taken.emplace_back(present.at, isFinish);
                if (!racer.IsPlayer()) present.isReceived = true;   // nothing to pay
                else if (present.reward) found.Add(*present.reward);
            }
        }
    {
        auto sailing = Sound::Loop(AudioEvent::WCAddLobbyScore, this);
        co_await map->SailOn(*race.Sprint());
    }
    // Taken one after another once the ships have arrived, so that no present goes before its
    // finder is there.
    for (const auto& [at, isPrize] : taken) co_await map->PlayGetReward(at, isPrize);
    if (!found.IsEmpty()) {
        confetti->SetActive(true);
        Sound::Play(AudioEvent::Confetti);
    }
    co_return found;
}

}
