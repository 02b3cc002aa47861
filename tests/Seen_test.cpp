/*
 * Compares what is drawn with what answers a tap. A look collects the pictures and people of the
 * stage from bottom to top, goes over a grid of points, takes the topmost thing seen at each and
 * asks the pointer who would be hit there. The counts gather per station over many looks while a
 * player works through levels and changes the scene. In the end a station seen often enough must
 * have answered at a minimum share of its points.
 */
#include "engine/Random.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Pictures.h"
#include "level/people/Guest.h"
#include "level/stations/Interactable.h"
#include "state/progress/LocationDataProvider.h"
#include "state/wallet/WalletController.h"
#include "tests/Player.h"
#include "tests/StartedGame.h"
#include "ui/people/Person.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

// The node is a bare pointer, which is enough because a list of these lives only within one look,
// during which no frame runs.
struct Shown {
    const Node* node;
    Transform where;
    Rect place;
    std::string picture;   // none: a person

    bool IsSeenAt(Vec2 at) const {
        // The point is taken back into the node's own coordinates, so the rectangle and the
        // picture can be used unturned and unscaled.
        at = where.Back(at);
        // A person has no picture here and counts as seen in the whole rectangle.
        if (!place.Contains(at) || picture.empty()) return place.Contains(at);
        static std::map<std::string, Painting> paintings;
        // Each picture is painted once, at about an eighth of the size of the first thing that
        // shows it. Positions are scaled by proportion, so other sizes can use the same painting:
        // 80 into a width of 160 is pixel 10 of 21.
        Painting& painted = paintings[picture];
        if (painted.pixels.empty()) painted = Pictures::Paint(picture, int(place.w / 8) + 1, int(place.h / 8) + 1);
        const auto x = std::size_t((at.x - place.x) / place.w * float(painted.width)), y = std::size_t((at.y - place.y) / place.h * float(painted.height));
        // The top byte is the opacity. Up to 100 of 255 the pixel counts as see-through, and
        // whatever lies beneath is what is seen.
        return painted.pixels.at(y * std::size_t(painted.width) + x) >> 24 > 100;
    }
};

/// From the lowest to the topmost.
void Collect(const Node& node, const Transform& above, std::vector<Shown>& all) {
    // A hidden or faint node takes its whole branch with it, whatever its children say.
    if (!node.IsActiveSelf() || node.alpha < 0.3f) return;
    const Transform where = above * TransformOf(node);
    if (Pictures::IsPicture(node.box.sprite)) all.push_back({&node, where, BoxContent(node.box, node.content).sprite, node.box.sprite});
    // Shrunk by 20 on each side, so that the empty border around a person does not count as the
    // person.
    if (node.Get<Person>()) all.push_back({&node, where, node.rect.Grown(-20), ""});
    for (const Node* child : ChildrenAsDrawn(node)) Collect(*child, where, all);
}

}

struct Things : StartedGame, testing::WithParamInterface<const char*> {
    /// The station that is meant by who taps what is seen there.
    static Ref<Interactable> StationOf(const Node& seen) {
        // A guest stands for the station that his order needs, but only while it can be served;
        // otherwise there is no station and the point is not counted.
        const Ref<Guest> guest = seen.FindAbove<Guest>();
        if (!guest) return seen.FindAbove<Interactable>();
        const Ref<IOrder> order = guest->Order();
        return order && !order->IsLocked() && order->State() == Order_State::SERVABLE ? order->Interactable() : nullptr;
    }
    void Look() {
        std::vector<Shown> all;
        Collect(scenes.Stage(), {}, all);
        // The first row is moved at random, so that repeated looks do not test the same heights.
        // Rows and columns are 24 apart.
        for (float y = Random::Shared().Float(0, 24); y < 1080; y += 24)
            for (float x = 12; x < 1920; x += 24) {
                // The list runs from the lowest up, so the search goes backwards to meet the
                // topmost first.
                const auto top = std::find_if(all.rbegin(), all.rend(), [&](const Shown& one) { return one.IsSeenAt({x, y}); });
                const Ref<Interactable> station = top == all.rend() ? nullptr : StationOf(*top->node);
                if (!station || !station->IsRunning() || !station->node->isInteractable) continue;
                const Ref<PointerTarget> target = Pointer::TargetAt(scenes.Stage(), {x, y});
                const auto* answer = target ? dynamic_cast<Component*>(&*target) : nullptr;
                // The answer may come from the station itself or from something that stands for
                // it, such as another guest who waits for it.
                const bool isSame = answer && (answer->node == station->node || StationOf(*answer->node) == station);
                // Guests get an entry of their own beside the station's, since a lower share is
                // asked of them. A new entry begins with two zeros.
                auto& [points, own] = seen[(top->node->FindAbove<Guest>() ? "who waits at " : "") + station->node->Path()];
                ++points, own += isSame;
            }
    }
    std::map<std::string, std::pair<int, int>> seen;
};

TEST_P(Things, AnswerWhereTheyAreSeen) {
    Random::Shared() = Random(7);
    frame = 1 / 30.0;
    const std::string hotel = GetParam(), branch = game.Get<LocationDataProvider>().TryGetLocationProgressBranch(hotel);
    const LocationMainInfo& place = game.Get<LocationDataProvider>().TryGetLocationInfo(hotel, branch)->Main;
    if (branch != "Core") game.Get<WalletController>().Payroll({{hotel, 1}}, {"test"});
    ProgressControllerFacade& progress = game.Get<ProgressControllerFacade>();
    progress.SwitchProgressStrategy(branch);
    progress.CurrentProgress().DebugSetLevel({place.RegionIndex, place.LocationIndex, 20});
    game.Get<WindowManager>().HideAllWindows();
    Frames(1);
    LoadScene(hotel);
    Player player;
    // Slower than his usual 0.2, so what is ready stays longer on the screen to be looked at.
    player.reaction = 0.8f;
    Task<> playing = player.Play(3);
    SceneSingleton<ILevelSession> level;
    for (int i = 0; i < 100; ++i) {
        Frames(3);
        // A lesson's lock or an open window takes the taps meant for the stage, so such moments
        // are left out.
        if (level && level->IsPlaying() && !ScreenLock::IsAny() && !game.Get<WindowManager>().CurrentWindow()) Look();
    }
    playing.Stop();
    EXPECT_GE(seen.size(), 12u);
    for (const auto& [name, points] : seen) {
        const double least = name.starts_with("who waits") ? 0.4 : 0.6;   // bubbles cover guests, and some jut out over their station
        // Fewer than 20 points say too little. Of 50 points a station must answer 30, and waiting
        // guests 20.
        if (points.first >= 20) EXPECT_GE(points.second, least * points.first) << name << " of " << points.first;
    }
}
INSTANTIATE_TEST_SUITE_P(Hotels, Things,
                         testing::Values("OldNewYork", "Regrata", "Alpenglow", "LanternLagoon", "CoralPalace", "Stardust", "MapleManor"),
                         [](const auto& hotel) { return std::string(hotel.param); });

}
