/*
 * Fills a window that lists leagues as floors, and another that takes the player from his previous
 * league to the next one like a lift. For the second, Setup stores both leagues, picks the texts
 * and closes the doors at the old one; Ride relies on that and has to come after it. The emblem
 * changes only through Arrive.
 */
#include "meta/ranking/LeagueWindows.h"
#include "core/sound/Sound.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "ui/widgets/Variant.h"

namespace velmora {

template struct Components<LeagueFloor>;

static std::string NameTerm(League league) { return "Leagues/" + std::string(NameOf(league)); }

void LeagueFloor::Describe(Fields& f) { f(FIELDS(look, emblem, nameText, detailsText)); }

void LeagueFloor::Show(League league, bool isOwn, std::string details) {
    look->Show(isOwn ? "Me" : "Other");
    emblem->Show(league, isOwn);
    nameText->SetTerm(NameTerm(league));
    detailsText->SetActive(!details.empty());
    detailsText->SetText(std::move(details));
}

void LeaguesWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(hintText, floor));
}

void LeaguesWindow::ShowLeagues(const std::vector<League>& leagues, League own) {
    const auto copies = floors.SetActiveObjectsCount(*floor, int(leagues.size()));
    for (std::size_t i = 0; i < leagues.size(); ++i) {
        // Counted from the back, so that the highest league comes first: of three, copy 0 gets
        // index 2.
        const League league = leagues[leagues.size() - 1 - i];
        copies[i]->Show(league, league == own, DetailsOf(league));
    }
}

void ChangeLeagueWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(doorWidth, degrees, title, description, nameText, emblem, leftDoor, rightDoor, hand, leagueFX));
}

void ChangeLeagueWindow::Setup(League previous, League next) {
    from = previous;
    to = next;
    // Staying in Brilliant is told apart from other stays, for it has its own body text. All
    // comparisons here take a greater enum value for a higher league.
    const bool isPerfect = from == to && to == League::Brilliant;
    title->SetTerm(to > from                ? "Tournament/NewLeagueWindow/TitleUp"
                   : to < from || isPerfect ? "Tournament/NewLeagueWindow/TitleDown"
                                            : "Tournament/NewLeagueWindow/TitleStay");
    description->SetTerm(to > from   ? "Tournament/NewLeagueWindow/BodyUp"
                         : to < from ? "Tournament/NewLeagueWindow/BodyDown"
                         : isPerfect ? "Tournament/NewLeagueWindow/BodyPerfection"
                                     : "Tournament/NewLeagueWindow/BodyStay");
    Arrive(from, false);
    // The angle counts from Silver, where it is 0; a league whose value is one greater stands at
    // one `degrees`. Ride uses the same formula for its end, and the two must stay alike.
    hand->turn = degrees * float(int(from) - int(League::Silver));
    leftDoor->position = rightDoor->position = {0, 0};
}

void ChangeLeagueWindow::Arrive(League at, bool isNew) {
    emblem->Show(at);
    nameText->SetTerm(NameTerm(at));
    leagueFX->SetActive(isNew);
}

/// Whoever stays sees the doors open on his own floor.
Task<> ChangeLeagueWindow::Ride() {
    if (from != to) {
        co_await MoveDoors(doorWidth);
        co_await RealSeconds(0.5);
        // Shut again before the hand turns.
        co_await MoveDoors(0);
        co_await Tween::Turn(hand, degrees * float(int(to) - int(League::Silver)), 0.8f).Ease(Ease::InOutQuad).Play().Ended();
    }
    // The emblem changes while the doors are shut. The effect belongs to a rise or a stay, not to
    // a fall.
    Arrive(to, to >= from);
    Sound::Play(to < from ? AudioEvent::SomethingTaken : AudioEvent::Chests);
    co_await MoveDoors(doorWidth);
    if (to > from) Sound::Play(AudioEvent::LPEventFinish);
}

Task<> ChangeLeagueWindow::MoveDoors(float apart) {
    // Not awaited: both doors take equally long, so waiting for the right one covers the left one
    // too.
    Tween::Move(leftDoor, {-apart, 0}, 0.45f).Ease(Ease::InOutQuad).Play();
    co_await Tween::Move(rightDoor, {apart, 0}, 0.45f).Ease(Ease::InOutQuad).Play().Ended();
}

}
