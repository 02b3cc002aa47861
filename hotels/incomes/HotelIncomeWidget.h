#pragma once
#include "engine/object/Component.h"
#include "state/progress/LocationInfo.h"
#include "ui/widgets/ItemsDisplayLimiter.h"
#include <optional>

namespace velmora {

class Button;
class HotelLocationInfosFacade;
class IncomesController;
class PoppingResourceController;
class PrettyTimer;
class ProgressControllerFacade;
class ResourceFlyingController;
class Text;
struct Income_TimerChange;

/// What a hotel earns by itself: a button while its coins wait to be collected, and else the time until then.
class HotelIncomeWidget : public Component, public IGivingTile {
public:
    void Describe(Fields& f) override;
    bool HasPresent() override;
    /// Another one than that where the player is.
    void SetHotel(LevelId level);

protected:
    void OnEnable() override;

private:
    LocationInfoRef Hotel() const;
    void Refresh();
    void OnIncomeTimer(const Income_TimerChange& event);
    void GetIncome();

    Ref<Button> incomeButton;
    Ref<Text> incomeText;
    Ref<Node> timerBack;
    Ref<PrettyTimer> timer;
    std::optional<LevelId> chosen;

    IncomesController& incomes = Inject();
    ProgressControllerFacade& progress = Inject();
    HotelLocationInfosFacade& hotels = Inject();
    ResourceFlyingController& resources = Inject();
    PoppingResourceController& popping = Inject();
};

}
