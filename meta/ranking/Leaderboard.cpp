/*
 * Shows ranked rows in a scroll list, while the player's own row is a separate copy that floats
 * above it. Rows come in through ShowRows, which ranks them if needed and resets all movement.
 * Where the own row stands is held in `slot`, a list index that may be fractional; the shifts of
 * the others, the place numbers and the own position follow from it. Glide and Rise choose a start
 * and an end, and Travel animates `slot` between them. New rows and new journeys raise `travel`,
 * and a journey that no longer finds its own number there gives up.
 */
#include "meta/ranking/Leaderboard.h"
#include "core/sound/Sound.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Templates.h"
#include "meta/ranking/LeaderboardRow.h"
#include <algorithm>
#include <cmath>

namespace velmora {

template struct Components<Leaderboard>;

static constexpr float secondsBefore = 0.25f, secondsOfGlide = 1, secondsOfJoy = 1, secondsOfClosing = 0.3f;
static constexpr int placesWithBadges = 3;

void Leaderboard::Describe(Fields& f) { f(FIELDS(list, row, confetti)); }

void Leaderboard::Show(std::vector<Ranking::Row> newRows) {
    if (isStaged) real = std::move(newRows);
    else ShowRows(std::move(newRows));
}

void Leaderboard::BeginStage(std::vector<Ranking::Row> invented) {
    // A stage begun during another one keeps the real rows already put aside; copying `rows` then
    // would save invented ones.
    if (!isStaged) real = rows;
    isStaged = wantsLook = true;
    ShowRows(std::move(invented));
}

void Leaderboard::EndStage() {
    isStaged = false;
    wantsLook = true;
    ShowRows(std::exchange(real, {}));
}

void Leaderboard::ShowRows(std::vector<Ranking::Row> newRows) {
    // A single row without a place is enough to have all of them ranked anew.
    const bool isPlaced = std::ranges::all_of(newRows, [](const Ranking::Row& one) { return one.place >= 0; });
    rows = isPlaced ? std::move(newRows) : Ranked(std::move(newRows));
    me = IndexOfMe(rows);
    slot = float(me);
    hole = 0;
    ++travel;
    list->Show<LeaderboardRow>(int(rows.size()), *row, [this](LeaderboardRow& copy, int index) { Fill(copy, index); });
    // Made once, when the player is first among the rows; later lists without him only hide it.
    if (me >= 0 && !own) {
        own = &Templates::Copy(*row, *list->node->FindNode("Items"));
        own->node->box.isFloating = true;
        own->node->box.anchor = {IsOnItsSide() ? 0 : 0.5f, 0};
        own->node->box.order = 1;
    }
    PutOthers();   // whoever was on his way
    if (!own) return;
    own->SetActive(me >= 0);
    if (me < 0) return;
    Fill(*own, me);
    PutOwn();
}

/// The own place in the list stays empty, for the own row stands above it.
void Leaderboard::Fill(LeaderboardRow& copy, int index) {
    const Ranking::Row& shown = rows[std::size_t(index)];
    // True for the list's own copy at `me`, not for the floating row, which passes through here
    // too. `own` may still be null, for ShowRows hands Fill to the list before it makes that row.
    const bool isOwnRoom = index == me && !(own && &copy == &*own);
    copy.SetActive(!isOwnRoom);
    if (isOwnRoom) return;
    copy.node->alpha = 1;
    copy.Show(shown, goal);
    copy.ShowScore(shown.score, HeightOf(float(shown.score)));
    // Has to come before ShowLeague, which reads the place that the row remembers.
    copy.ShowPlace(shown.place);
    copy.ShowGap(HasGapBefore(index));
    const CashData* prize = PrizeOf(shown.place, prizes);
    // The bracket is the index of the first key that is not below the place: with last places 0, 2
    // and 9, place 1 falls to key 2, which is bracket 1.
    copy.ShowPrize(prize, int(std::distance(prizes.begin(), prizes.lower_bound(shown.place))), prizeHint);
    copy.ShowLeague(ladder);
    copy.SetTappable(!OnTap.IsEmpty());
    Listen<&Leaderboard::TellTap>(copy.OnTap);
}

bool Leaderboard::HasGapBefore(int index) const {
    // Equal places are no gap: 2 after 2 or 3 after 2 is close, 7 after 2 is not.
    return index > 0 && rows[std::size_t(index)].place > rows[std::size_t(index - 1)].place + 1;
}

/// From 0 for the least score to 1 for the best.
float Leaderboard::HeightOf(float score) const {
    // Needs at least one row, and the best first. When all scores are equal there is no range to
    // divide by, and everybody gets 1.
    const float best = float(rows.front().score), least = float(rows.back().score);
    return best > least ? std::clamp((score - least) / (best - least), 0.f, 1.f) : 1;
}

void Leaderboard::TellTap(const Ref<LeaderboardRow>& tapped) {
    // A copy is handed out, so that it outlives `rows` being replaced if a listener shows other
    // ones.
    if (const auto* found = FindBy(rows, tapped->Id(), &Ranking::Row::id)) OnTap(Ranking::Row(*found));
}

Ref<LeaderboardRow> Leaderboard::RowAt(int index) const {
    if (index == me) return own;
    const Ref<Node> item = list->ItemAt(index);
    return item ? item->Get<LeaderboardRow>() : Ref<LeaderboardRow>();
}

// Where everybody stands

/// The place without the own row above him: he who is passed goes one down, unless both are equal.
int Leaderboard::PlaceWithoutMe(int index) const {
    // `own` is a place here and hides the member. If it is 4 and nobody shares it, place 6 becomes
    // 5 and place 3 stays; if another one has 4 too, that place remains taken and nobody moves.
    const int own = rows[std::size_t(me)].place, place = rows[std::size_t(index)].place;
    return place - (place > own && std::ranges::count(rows, own, &Ranking::Row::place) == 1);
}

/// Behind all who are better; for -1 behind everybody.
float Leaderboard::SlotOf(int place) const {
    int better = 0;
    // With places 0 to 6 and the own one at 4, SlotOf(1) counts only place 0 and gives 1, while
    // SlotOf(-1) counts the six others and gives 6, the last index.
    for (int index = 0; index < int(rows.size()); ++index) better += index != me && (place < 0 || PlaceWithoutMe(index) < place);
    return float(better);
}

/// How far another one stands from his place in the list, in rows.
float Leaderboard::ShiftOf(int index) const {
    if (hole > 0) return index >= holeAt ? hole : 0;
    if (isOver || me < 0) return 0;
    // `among` is the index without the own row; whoever is at or behind the slot stands one
    // further. With `me` at 4, the row at index 2 has shift 0 while the slot is 3 or more, 0.5 at
    // slot 2.5, and 1 from slot 2 on.
    const float among = float(index < me ? index : index - 1);
    return among + std::clamp(among - slot + 1, 0.f, 1.f) - float(index);
}

void Leaderboard::PutOthers() {
    if (rows.empty()) return;
    const float step = list->StartOf(1) - list->StartOf(0);
    for (int index = 0; index < int(rows.size()); ++index) {
        const Ref<LeaderboardRow> other = index == me ? Ref<LeaderboardRow>() : RowAt(index);
        if (!other) continue;
        const float shift = ShiftOf(index);
        other->node->position = Along(shift * step);
        // `rows` holds the final places. If the own one ends at 1, whoever has place 2 reads 1
        // until he is passed, and then 2.
        if (!isOver) other->ShowPlace(float(index) + shift < slot ? PlaceWithoutMe(index) : rows[std::size_t(index)].place);
    }
}

/// He takes the place of whoever is next.
int Leaderboard::PlaceOnTheWay() const {
    int last = -1;
    for (int index = 0; index < int(rows.size()); ++index) {
        if (index == me) continue;
        last = PlaceWithoutMe(index);
        // In a flight over the others each stands at his own index; otherwise those behind `me`
        // have moved up by one. Behind the last of them the own row gets one place more than his.
        if (float(index < me || isOver ? index : index - 1) >= slot) return last;
    }
    return last + 1;
}

bool Leaderboard::IsOnItsSide() const { return list->node->box.flow == Flow::Row; }
Vec2 Leaderboard::Along(float way) const { return IsOnItsSide() ? Vec2{way, 0} : Vec2{0, way}; }

/// At its slot, or at the edge behind which that lies.
void Leaderboard::PutOwn() {
    const Node& all = *list->node;
    const int before = int(slot);
    const float start = list->StartOf(before), next = list->StartOf(before + 1);
    // The visible length without the padding and one row. With length 500, padding 20, rows of 100
    // and a gap of 10 that is 500 - 40 - 100 = 360, so at scroll 200 the row stays between 200 and
    // 560.
    const float room = list->Length() - 2 * (IsOnItsSide() ? all.box.pad.x : all.box.pad.y) - (next - start - all.box.gap);
    const float place = std::clamp(std::lerp(start, next, slot - float(before)), list->Scrolled(), list->Scrolled() + std::max(0.f, room));
    own->node->box.shift = Along(place);
    FadeBeneath(place, next - start);
}

/// Nobody looks out from under the own row.
void Leaderboard::FadeBeneath(float place, float step) {
    for (int index = 0; index < int(rows.size()); ++index)
        if (const Ref<LeaderboardRow> other = index == me ? Ref<LeaderboardRow>() : RowAt(index)) {
            // Distance in rows: up to half a row away one is invisible, at 0.75 half visible, from
            // a whole row on fully. The lower bound of 1 keeps a list without sizes from dividing
            // by zero.
            const float away = std::abs(list->StartOf(index) + ShiftOf(index) * step - place) / std::max(step, 1.f);
            other->node->alpha = isOver ? 1 : std::clamp(2 * away - 1, 0.f, 1.f);
        }
}

/// Whether the list has the size that its rows want.
bool Leaderboard::IsLaidOut() const {
    const float range = IsOnItsSide() ? list->node->scrollRange.x : list->node->scrollRange.y;
    // The start of the row after the last, less one gap, is where the last row ends.
    return list->Length() + range >= list->StartOf(int(rows.size())) - list->node->box.gap;
}

void Leaderboard::OnLateUpdate() {
    if (rows.empty()) return;
    if (wantsLook && IsLaidOut()) {
        wantsLook = false;
        const int ghost = IndexOfGhost(rows);
        list->ScrollTo(ghost >= 0 ? ghost : me < 0 || looksAtFirst || HasGapBefore(me) ? 0 : me);
    }
    // Done in every frame, for Travel changes only `slot` and the scrolling, and the player may
    // scroll as well; the own row itself is moved here.
    if (me >= 0) PutOwn();
}

// What moves

Task<> Leaderboard::Glide(int fromPlace, int toPlace, int fromScore) {
    if (me < 0) co_return;
    const int score = rows[std::size_t(me)].score;
    if (fromScore < 0) fromScore = score;
    const float from = SlotOf(fromPlace), to = SlotOf(toPlace);
    wantsLook = false;
    if (from == to && fromScore == score) co_return;
    slot = from;
    PutOthers();
    co_await Travel(to, fromScore, score);
}

Task<> Leaderboard::Rise() {
    const int ghost = IndexOfGhost(rows), left = me;
    if (me < 0 || ghost < 0) co_return;
    {
        isOver = true;
        // Lowers the flag on both ways out of this block, so the others make room again even when
        // new rows cut the flight short.
        AtEnd landed([this] { isOver = false; });
        if (!co_await Travel(float(ghost), rows[std::size_t(me)].score, rows[std::size_t(ghost)].score)) co_return;
    }

    std::vector<Ranking::Row> risen = rows;
    risen[std::size_t(left)].score = risen[std::size_t(ghost)].score;
    risen.erase(risen.begin() + ghost);
    ShowRows(Ranked(std::move(risen)));
    // The own row now has the ghost's index, and only those behind its old one have moved up. With
    // the ghost at 2 and the own row at 6, the former row 7 is now 6; `hole` starts at 1 to show
    // it where it was, and closes to 0.
    holeAt = left;
    co_await Tween::Value(1, 0, secondsOfClosing, [this](float now) { hole = now, PutOthers(); }).For(this).Play().Ended();
}

/// The list goes along, so that the own row stays in its middle. False when other rows have come meanwhile.
Task<bool> Leaderboard::Travel(float to, int fromScore, int toScore) {
    const float from = slot;
    const int request = ++travel;
    own->ShowRise(to < from);
    confetti->SetActive(false);
    AtEnd arrived([this, request] {
        if (request == travel && own) own->ShowRise(false);
    });
    list->Scrolled() = list->ScrollOf(int(from));
    co_await RealSeconds(secondsBefore);
    if (request != travel) co_return false;
    // Asked for after the pause, as the list may have got its size only meanwhile.
    const float first = list->ScrollOf(int(from)), last = list->ScrollOf(int(to));
    Sound::Play(to > from ? AudioEvent::PlaceLost : AudioEvent::SvLeaderboardFuel);
    auto step = [this, request, from, to, first, last, fromScore, toScore](float share) {
        // A newer journey doesn't stop this tween, so its steps must leave `slot` alone.
        if (request != travel) return;
        slot = std::lerp(from, to, share);
        list->Scrolled() = std::lerp(first, last, share);
        PutOthers();
        own->ShowPlace(PlaceOnTheWay());
        const float score = std::lerp(float(fromScore), float(toScore), share);
        own->ShowScore(int(score), HeightOf(score));
    };
    co_await Tween::Value(0, 1, secondsOfGlide, step).Ease(Ease::InOutCubic).For(this).Play().Ended();
    // Only a way up is celebrated; a fall, or a score that counts up on the spot, ends here.
    if (request != travel || to >= from) co_return request == travel;
    Sound::Play(AudioEvent::SvLeaderboardApplause);
    confetti->SetActive(PlaceOnTheWay() < placesWithBadges);
    Tween::Punch(own->node, 0.06f, 0.5f).Play();
    co_await RealSeconds(secondsOfJoy);
    co_return request == travel;
}

/// In a window's first frame the list doesn't know its length yet, so its aim is asked for on the way.
Task<> Leaderboard::ScrollTo(int index) {
    wantsLook = false;
    const float from = list->Scrolled();
    if (from == list->ScrollOf(index)) co_return;
    const auto step = [this, from, index](float share) {
        // Fewer rows may have come since the start, and then there is nothing left to aim at.
        if (index < int(rows.size())) list->Scrolled() = std::lerp(from, list->ScrollOf(index), share);
    };
    looking.Replace(Tween::Value(0, 1, secondsOfGlide, step).For(this));
    co_await looking.Ended();
}

}
