#pragma once
#include "engine/object/Component.h"
#include "engine/task/Task.h"
#include "headquarters/Headquarters.h"

namespace velmora {

class BarkBubble;
class StaffUnitView;
class TimeController;

/// Lily and Mr Dowel, who live in the house. They go to what is ready and to what is new; else each has a day of his own. Whoever is tapped
/// says something. It stands beside the things, which are nodes called as they are.
class HouseStaff : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    struct Deed {
        std::string thing, what;
        float seconds = 0;
        AudioEvent sound = AudioEvent::Unknown;
    };
    Task<> Live(Ref<StaffUnitView> unit, Deed (HouseStaff::*next)());
    Deed NextOfLily();
    Deed NextOfDowel();
    std::string AnyThing(std::string_view type = "HQ_Decor") const;   // behind no shutters
    bool IsEvening() const;
    void OnPurchased(const ShopPurchaseArgs& purchase) { newest = purchase.ItemId; }
    void OnLilyTapped() { Say(lily, "Lily"); }
    void OnDowelTapped() { Say(dowel, "Dowel"); }
    void Say(const Ref<StaffUnitView>& unit, std::string_view who);

    Ref<StaffUnitView> lily, dowel;
    Ref<BarkBubble> speech;
    std::vector<float> floors;   // on which they walk, in units of the house
    float stairs = 0;
    std::string newest;   // look, which Mr Dowel has to build
    int said = 0;
    Headquarters& house = Inject();
    TimeController& time = Inject();
};

}
