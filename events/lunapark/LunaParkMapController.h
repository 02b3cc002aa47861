#pragma once
#include "engine/asset/DataFile.h"
#include "engine/draw/Way.h"
#include "engine/object/Component.h"
#include "engine/tween/Tween.h"
#include "events/lunapark/LunaParkPersistentData.h"

namespace velmora {

class LunaParkModel;
class Text;
class TournamentPresentBubbleSummoner;

/// What stands along a stretch of the road, and how the road winds through it.
struct LunaParkStretch {
    std::string view;         // a template
    float width = 0;          // of it
    std::vector<float> way;   // x, y, x, y, ..., from the middle of its left edge; from there it leads on to the next stretch
    void Describe(Fields& f) { f(FIELDS(view, width, way)); }
};

/// How the park looks, by the event's skin: one stretch for each milestone, then the end.
struct LunaParkLook {
    static constexpr std::string_view folder = "parks";
    std::vector<LunaParkStretch> stretches;
    LunaParkStretch end;
    void Describe(Fields& f) { f(FIELDS(stretches, end)); }
};

/// The road itself, from light to light.
class LunaParkRoad : public Component {
public:
    void Lay(Way newWay);
    const Way& Course() const { return way; }

private:
    void OnDraw(Canvas& canvas) override;

    Way way;
    std::vector<std::vector<Vec2>> pieces;   // as wide as can be painted at once
};

/// A place on the road: the won levels that lead there from its gate, and what waits.
class PinUI : public Component {
public:
    void Describe(Fields& f) override;
    void SetModel(int mark);
    void UpdateBoxReward();
    Task<> AnimReceiveRewardsAsync();

private:
    Ref<Text> pinText;
    Ref<Node> rewardContainer, reached;
    Ref<TournamentPresentBubbleSummoner> tooltip;
    int mark = 0;
    LunaParkModel& park = Inject();
};

/// The player's car: the simple one, or the better one in its place.
class RoadCar : public Component {
public:
    void Describe(Fields& f) override;
    void Show(bool isPaid);
    void MoveTo(const Way& way, float distance);
    void PlayMoveUpOrBackAnimations(bool isUp);
    void SetIdleAnimation();
    Task<> PlayBrakeAnimation();
    Task<> PlaySwitchToPaidCarAnimation();

private:
    Ref<Node> simple, paid;
};

/// The park, as wide as the road is long. It scrolls with the finger, and with the car.
class LunaParkMapController : public Component {
public:
    void Describe(Fields& f) override;
    /// Places it anew, with the car at this pin, or between two.
    void Show(float place);
    bool IsShown() const { return !places.empty(); }
    /// A tap anywhere hurries it.
    Task<> MoveCarAsync(float place);
    /// The better car comes in the other one's place, once before the player's eyes.
    Task<> UpdateCarView();
    Task<> PlayCarStopRollbackAnimation();
    PinUI& GetPinUI(int mark) const { return *pins[mark]; }

protected:
    void OnCreate() override;

private:
    void OnLateUpdate() override;
    void OnPointer(Vec2) { moving.Complete(); }
    void LayRoad();
    void PlacePins();
    float DistanceOf(float place) const;
    float ScrollTo(float distance) const;
    void PlaceCar(float distance);

    Ref<Node> park, scenery;   // that scrolls, and what stands in it
    Ref<Node> distant;         // moves less
    Ref<LunaParkRoad> road;
    Ref<PinUI> commonPin, startPin, lastPin, finalPin;   // samples
    Ref<RoadCar> car;

    std::vector<float> seams;    // where each stretch begins on the road, and where the last one ends
    std::vector<float> places;   // of the pins
    std::vector<Ref<PinUI>> pins;
    float carAt = 0;
    bool isUnseen = true;
    Tween moving;
    DataFile<LunaParkLook> look{"LunaPark"};
    LunaParkModel& model = Inject();
    LunaParkPersistentDataProvider& seen = Inject();
};

}
