/*
 * Shows event hotels in the lobby and leads the player out of one that has closed. A place finds
 * its hotel by line and loads the tile while there is something to tell; the tile enters the hotel
 * or explains why it cannot. For a player inside, a lobby step leaves the closed house, and a
 * question asked at the start of a level refuses to begin one there.
 */
#include "core/Installer.h"
#include "core/time/Ticker.h"
#include "engine/animator/Animator.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "hotels/events/EventHotel.h"
#include "meta/schedule/LiveEvent.h"
#include "state/progress/HotelBranch.h"
#include "ui/activities/LobbyStep.h"
#include "ui/lobby/EventLobby.h"
#include "ui/lobby/LevelStarter.h"
#include "ui/lobby/LobbyButton.h"
#include "ui/tooltips/TooltipSummoner.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/widgets/WidgetPreloaderBase.h"

namespace velmora {
namespace {

/// The house closes, and the player is in it.
struct LeaveEventHotelActivity : LobbyStep {
    bool IsWanted() const override { return EventHotel::Here() && !EventHotel::Here()->IsOpen(); }
    Task<> Show() override {
        EventHotel::Here()->Leave();
        // Leave only asks for the way out; the step lasts a frame longer, so it does not end in
        // the very moment of asking.
        co_await NextFrame();
    }
};
const LobbySteps<LeaveEventHotelActivity> steps;

/// It may have closed while the play window was open.
struct NoLevelInClosedHotel : Object, ILevelStartQuestion {
    // In an ordinary hotel Here() is null and the level may start.
    Task<bool> Ask() override { co_return !EventHotel::Here() || EventHotel::Here()->IsOpen(); }
};
const Installer installer("EventHotels", [](Container& c) { c.Single<NoLevelInClosedHotel>().As<ILevelStartQuestion>(); });

/// The hotel's tile in the lobby: who lives there looks out. It says when the house opens, how long it stands, and that it has closed.
class EventHotelTile : public LobbyButton {
public:
    void Describe(Fields& f) override {
        LobbyButton::Describe(f);
        f(FIELDS(line, soonText, window, timer, closed));
    }

private:
    void OnCreate() override {
        // Found before the base is created, because HasPresent dereferences it. The place loads a
        // tile only for a line that has a hotel.
        hotel = EventHotel::Find(line);
        LobbyButton::OnCreate();
    }
    Task<> Answer() override {
        // An open house is entered. Before it opens, a tap shows the rules; the tooltip answers if
        // there are none, or if the phase is another one.
        if (hotel->IsOpen()) hotel->Enter();
        else if (hotel->Phase() != GameEventPhase::Announce || !hotel->ShowRules()) node->Get<TooltipSummoner>()->ShowTooltip();
        co_return;
    }
    // Does more than answer: each call also brings the window, timer, closed sign and tooltip up
    // to date with the phase.
    bool HasPresent() override {
        const GameEventPhase phase = hotel->Phase();
        const bool isOpen = phase == GameEventPhase::Event;
        window->Get<Animator>()->SetBool("IsOpen", isOpen);
        // This and the next line rely on the order of GameEventPhase, where what follows Event
        // means closed. Exactly one of the two nodes is shown.
        closed->SetActive(phase > GameEventPhase::Event);
        timer->SetActive(phase <= GameEventPhase::Event);
        // Both times come from the hotel's own clock, so a shift made by testers does not distort
        // the difference. Five hours before the opening it shows five hours.
        timer->Set(hotel->Dates().NextAfter(hotel->Now()) - hotel->Now());
        node->Get<TooltipSummoner>()->ForceUpdateText(phase > GameEventPhase::Event ? "EventHotel/Tile/Again" : soonText);
        return isOpen && hotel->HasPresents();
    }

    std::string line, soonText;   // what it says before it opens
    Ref<Node> window, closed;
    Ref<PrettyTimer> timer;
    EventHotel* hotel = nullptr;
};

/// Its place: `{"EventHotelTilePlace": {"line": "July4"}}` shows widgets/eventhotels/July4.
class EventHotelTilePlace : public WidgetPreloaderBase {
public:
    void Describe(Fields& f) override { f(FIELDS(line)); }

private:
    void OnEnable() override {
        hotel = EventHotel::Find(line);
        // Phases pass with time alone, without any event, so the place looks again every second in
        // the lobby.
        Listen<&EventHotelTilePlace::CheckWidgetLoad>(ticker.OnOneSecondTickOnlyLobby);
        CheckWidgetLoad();
    }
    /// Once it has closed, only who was there is told so.
    bool IsFeatureActive() const override {
        using enum GameEventPhase;
        // A line without a hotel shows nothing, which also keeps the tile from being made without
        // one.
        if (!hotel) return false;
        const GameEventPhase phase = hotel->Phase();
        // The phase follows the calendar and IsOpen the live event, so an opened house needs both.
        // Idle shows nothing.
        return phase == Announce || (phase == Event && hotel->IsOpen()) || (phase == Finish && hotel->WasVisited());
    }
    Node& CreateInstance() override { return Templates::Make("widgets/eventhotels/" + line, *node); }

    std::string line;
    EventHotel* hotel = nullptr;
    Ticker& ticker = Inject();
};

class LeaveEventHotelButton : public Button {
    void OnCreate() override { Listen<&LeaveEventHotelButton::Leave>(OnClick); }
    // Goes straight to the lobby's way out, so one button serves every event hotel.
    void Leave() { way.ExitToCore(); }
    EventLobby& way = Inject();
};

}
template struct Components<EventHotelTile, EventHotelTilePlace, LeaveEventHotelButton>;
}
