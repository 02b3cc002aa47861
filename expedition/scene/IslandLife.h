#pragma once
#include "engine/object/Component.h"
#include "engine/task/Task.h"
#include "expedition/IslandMap.h"

namespace velmora {

class Island;
class IslandThings;
class IslandWalker;

/// Somebody who lives on the island, from a time on: beside a thing, or always near the one who digs.
struct Resident {
    std::string look, near, since, until;   // the last two are things or zones; once they are finished he comes, and goes
    std::string was;                        // this thing, until it was finished
    bool follows = false;
    float size = 150;
    void Describe(Fields& f) { f(FIELDS(look, near, since, until, was, follows, size)); }
};

/// What moves by itself: palms in the wind, a crab, and people who stroll about.
class IslandLife : public Component {
public:
    void Describe(Fields& f) override;
    void Show(Ref<Island> shown);
    /// Who has come, and who has gone.
    void Refresh();

private:
    void OnUpdate() override;
    bool IsHere(const Resident& resident) const;
    Cell HomeOf(const Resident& resident) const;
    Task<> Live(std::size_t number, Ref<IslandWalker> walker);

    std::vector<Resident> residents;
    Ref<IslandThings> things;
    Ref<IslandWalker> character;
    Ref<Island> island;
    std::map<std::size_t, Ref<IslandWalker>> present;   // by the resident's number
};

}
