#pragma once
#include "core/SceneSingleton.h"
#include "events/race/RaceEvent.h"
#include "events/race/RaceNews.h"
#include "meta/schedule/LiveEventActivities.h"
#include "meta/schedule/LiveEventWidgetPreloader.h"
#include "ui/activities/LobbyVisit.h"
#include "ui/lobby/LobbyButton.h"

namespace velmora {

class PrettyTimer;
class ShowableTooltipWidget;
class Text;

/// A race's tile in the lobby: the player's place, and the time that is left. After a level it counts on, and says in a sentence what has
/// happened meanwhile.
class RaceLobbyWidget : public LobbyButton {
public:
    explicit RaceLobbyWidget(RaceEvent& race) : race(race) {}
    void Describe(Fields& f) override;
    bool CanShowAnimationSequence();
    Task<> ShowAnimationSequence();

protected:
    /// Where it is kept how the race was shown here last.
    virtual RaceSeen LastShown() = 0;
    virtual void NoteShown(RaceSeen seen) = 0;
    virtual std::string TermOf(RaceNews news) const = 0;
    bool HasPresent() override;

private:
    void ShowPlace(int place);

    RaceEvent& race;
    Ref<Node> place;   // behind its number
    Ref<Text> placeText, newsText;
    Ref<PrettyTimer> timer;
    Ref<Node> scoreIncome;   // flies up when he has gone on
    Ref<ShowableTooltipWidget> tooltip;
};

/// Its place there.
template <class Event, class Tile> struct RaceWidgetPreloader : LiveEventWidgetPreloader<Event, Tile> {
    bool IsFeatureActive() const override { return this->event.IsOpen(); }
};

/// Lets it play what the player has not seen yet.
template <class Race, class Tile> class ShowRaceLobbyWidget : public LiveEventActivity {
    LiveEvent& Event() const override { return *race; }
    bool IsDue() const override { return tile && tile->CanShowAnimationSequence(); }
    Task<> Show() override { return tile->ShowAnimationSequence(); }

    Lazy<Race> race = Inject();
    SceneSingleton<Tile> tile;
};

/// What the lobby does once a sprint is decided, or the whole event is over: the player sees how it ended, and gets what is his. How it
/// goes on tells the tile.
class RaceResultActivity : public LiveEventActivity {
protected:
    RaceEvent& Event() const override = 0;
    bool IsDue() const override;
    Task<> Show() override;
    /// The race, which plays on and pays.
    virtual Task<> ShowWindow() = 0;
    virtual Task<> ShowLoss() { return {}; }
    virtual Task<> ShowEnd() = 0;
};

}
