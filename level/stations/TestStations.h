#pragma once
#include "level/people/Servant.h"
#include "level/stations/Interactable.h"
#include "ui/lobby/ILevelSession.h"
#include "ui/widgets/WidgetsFixture.h"

namespace velmora {

/// In a test: a level that is played, without guests. Its stations are written as templates.
struct TestStations : WidgetsFixture {
    struct Level : Component, ILevelSession {
        void Prepare(bool) override {}
        void StartScene() override {}
        void Reset() override {}
        bool IsPlaying() const override { return isPlaying; }
        bool isPlaying = true;
    };

    /// By its components: `Add<ItemHeap>(R"("ItemHeap": {"itemType": "juice"})")`.
    template <class T> T& Add(const std::string& components, const std::string& children = "") {
        return *Make(R"({"name": "it", "flow": "Free", "components": {)" + components + R"(}, "children": [)" + children + "]}")
                    .template Get<T>();
    }
    Servant& AddServant(const std::string& role) {
        return *Make(R"({"template": "hotels/servant", "data": {"home": "", "role": ")" + role + "\"}}").Get<Servant>();
    }
    /// As staff do it, from start to end; it is stopped when it takes too long.
    TaskStatus Serve(Interactable& station, Servant& by, double seconds = 10) {
        TaskStatus status = TaskStatus::Failure;
        if (station.CanStart(&by, &Interactable::HintBuffer).IsReadyToStart) {
            station.StartBy(by);
            const double end = Clock::Now() + seconds;
            while ((status = station.UpdateBy(by)) == TaskStatus::Running && Clock::Now() < end) Frame();
        }
        station.EndBy(by, status);
        return status;
    }
    static std::string Carried(const Servant& servant) {
        std::string all;
        for (const ItemType& type : servant.CarriedItemTypes()) all += (all.empty() ? "" : " ") + type.key;
        return all;
    }
    /// Of the last refusal.
    static std::string Hints() {
        std::string all;
        for (const HintParams& each : Interactable::HintBuffer) all += (all.empty() ? "" : " ") + each.Hint;
        return all;
    }

    Level& level = scenes.Stage().Add<Level>();
};

}
