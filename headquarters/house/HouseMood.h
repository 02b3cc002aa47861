#pragma once
#include "engine/object/Component.h"
#include "engine/task/Task.h"
#include <optional>

namespace velmora {

class Headquarters;
class TimeController;

/// The house itself: it blinks, blushes at a compliment, and has its lamps on from eight in the evening.
class HouseMood : public Component {
public:
    void Describe(Fields& f) override;
    bool IsEvening() const;
    void Hold(std::optional<bool> evening);   // for testers
    void Blush();
    /// What follows from the things that the player has.
    void Refresh();

protected:
    void OnEnable() override;

private:
    Task<> Blink();
    Task<> WatchClock();
    void SetLight();
    void PlaceCompliment();

    Ref<Node> house, blink, lights, jar, slide, compliment;
    std::vector<Ref<Node>> lit;   // all that is seen in the light of the lamps
    std::optional<bool> held;
    bool isEvening = false;
    Headquarters& owner = Inject();
    TimeController& time = Inject();
};

}
