#pragma once
#include "ui/external/ExternalWidgets.h"
#include "ui/lobby/LobbyButton.h"

namespace velmora {

class EventLobby;
class Image;
class PrettyTimer;
class Text;
class WorldCruiseFacade;
class WorldCruiseLevelScore;
class WorldCruisePersistentDataProvider;

/// The cruise's tile in the hotel's lobby: the time left, and how many presents wait on board. A press leads there.
class WorldCruiseLobbyWidget : public LobbyButton {
public:
    void Describe(Fields& f) override;
    /// Levels have brought more than was counted up here.
    bool HasNewScore() const;
    Task<> AnimateScore();

private:
    Task<> Answer() override;
    bool HasPresent() override;
    void NoteScore();

    Ref<PrettyTimer> timerText;
    Ref<Text> counterText, scoreText;
    Ref<Node> currencyIncome;   // flies up with the new points
    Ref<Image> point;
    WorldCruiseFacade& cruise = Inject();
    WorldCruisePersistentDataProvider& seen = Inject();
    EventLobby& eventLobby = Inject();
};

/// Around a level: what it brings, has brought, or would have.
class WorldCruiseWidgetController : public Object, public IExternalWidget {
public:
    std::string_view WidgetType() const override { return "WorldCruise"; }
    bool CheckCanBeShowed(WidgetPlace place) override;
    std::string GetTemplate(WidgetPlace place) override;

private:
    WorldCruiseFacade& cruise = Inject();
    WorldCruiseLevelScore& score = Inject();
};

/// The card in those windows.
class WorldCruiseLevelWidget : public ExternalWidgetView {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    Ref<Image> point;
    Ref<Text> counter;
    bool isNext = false;   // before a level
    std::string format = "{0}";
    WorldCruiseFacade& cruise = Inject();
    WorldCruiseLevelScore& score = Inject();
};

/// Lets a point fly up from each guest who was served quickly.
class WorldCruiseLocationScoreObjWidget : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void OnPoint(Ref<Node> guest);
    Task<> Fly(Ref<Node> place);

    Ref<Image> sample;
    WorldCruiseFacade& cruise = Inject();
    WorldCruiseLevelScore& score = Inject();
};

}
