/*
 * Takes stations that serve a line through two guests, once for each release mode, and checks when
 * the next start is possible. Each case goes from an empty line through start, end and release to
 * a reset.
 */
#include "level/stations/RoutineStation.h"
#include "level/hud/TestStage.h"
#include "level/people/Servant.h"

namespace velmora {

namespace {

struct ServedLines : TestStage {
    /// At the end of that line, with a wish.
    Guest& AddTo(GuestQueue& line) {
        Guest& guest = AddGuest({0, 0});
        AddOrder(guest, "pictures/items/juice", {10, 10, 10});
        line.Enqueue(guest.node);
        return guest;
    }
    Servant& bellboy =
        *Make(R"({"template": "hotels/servant", "data": {"role": "Bellboy", "home": ""}})").Get<Servant>();
};

}

TEST_F(ServedLines, AreServedOneAfterTheOther) {
    const struct {
        const char* component;
        bool isFreeAtOnce, isFreeAfterwards;   // for the next one, before the first has gone
    } cases[] = {
        {R"("RoutineStation": {"servantRole": "Bellboy", "queue": "#it", "autoRelease": "None"})", false, false},
        {R"("RoutineStation": {"servantRole": "Bellboy", "queue": "#it", "autoRelease": "AtStart"})", true, true},
        {R"("RoutineStation": {"servantRole": "Bellboy", "queue": "#it", "autoRelease": "AtFinish"})", false, true},
        {R"("ScratchStation": {"servantRole": "Bellboy"})", false, false},
        {R"("ScratchStation": {"servantRole": "Bellboy", "autoRelease": true})", false, true},
    };
    for (const auto& [component, isFreeAtOnce, isFreeAfterwards] : cases) {
        SCOPED_TRACE(component);
        // The node is called "it", so "#it" in the cases means its own queue. The ScratchStation
        // cases name none and rely on OnStart to find it.
        Node& place = Make(R"({"name": "it", "components": {"GuestQueue": {}, )" + std::string(component) + "}}");
        Interactable& station = *place.Get<Interactable>();
        GuestQueue& line = *place.Get<GuestQueue>();
        auto isFree = [&] { return station.CanStart(&bellboy, nullptr).IsReadyToStart; };
        EXPECT_FALSE(isFree());
        Guest& first = AddTo(line);
        AddTo(line);
        EXPECT_TRUE(isFree());
        // The modes differ in the answers between these calls: AtFinish is held after StartBy and
        // free after EndBy.
        station.StartBy(bellboy);
        EXPECT_EQ(isFree(), isFreeAtOnce);
        station.EndBy(bellboy, TaskStatus::Success);
        EXPECT_EQ(isFree(), isFreeAfterwards);
        // The two stations declare Release separately, so the type has to be found out first.
        if (auto* routine = dynamic_cast<RoutineStation*>(&station)) routine->Release(first.node);
        else dynamic_cast<ScratchStation&>(station).Release(first.node);
        EXPECT_TRUE(isFree());
        EXPECT_FALSE(line.Contains(first.node));
        // Started once more, so that the modes that hold a guest have one when the reset comes.
        // The guest added after it gives the station somebody to serve.
        station.StartBy(bellboy);
        EventManager::Fire(Level_Reset{});
        AddTo(line);
        EXPECT_TRUE(isFree()) << "nobody holds it in the next level";
    }
}

}
