#include "core/EventManager.h"
#include "core/events/HotelPlayEvents.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/tree/BehaviorTree.h"
#include "level/orders/MoveInOrder.h"
#include "level/people/Guest.h"
#include "level/people/PersonWalker.h"
#include "level/people/SceneObject.h"
#include "level/session/LevelDirector.h"
#include "level/stations/ReceptionDesk.h"
#include "level/stations/Suite.h"

namespace velmora {

namespace {

/// Lets in a guest who was made before the level began.
class SpawnTask : public TreeTask {
protected:
    void Describe(Fields& f) override { f(FIELDS(variables, result)); }
    /// He knows what the tree knows of these.
    void Spawn(Guest& guest) {
        for (const AnyVar& passed : variables) {
            if (!guest.LogicBehavior->Has(passed.Name())) guest.LogicBehavior->Install(passed.Name(), passed->Kind().make());
            guest.LogicBehavior->Share(passed.Name())->Assign(*passed);
        }
        guest.node->SetActive(true);
        guest.LogicBehavior->Start();
        *result = guest.node;
    }
    /// Waits for ever when all have come: it is the director who ends.
    static Ref<Guest> GuestOf(const Ref<Node>& next) {
        if (!next) Log::Info("All guests of this level have come");
        return next ? next->Get<Guest>() : Ref<Guest>();
    }

private:
    std::vector<AnyVar> variables;
    Var<Ref<Node>> result;
};

/// {"SpawnGuest": ["$OrderDeck"], "position": "guest-spawn"}
class SpawnGuest : public SpawnTask {
    void Describe(Fields& f) override {
        SpawnTask::Describe(f);
        f(FIELDS(position, externalBehavior));
    }
    void OnStart() override {
        const Ref<LevelDirector> director = LevelDirector::Instance();
        guest = GuestOf(director ? director->PopNextDirectedGuest() : Ref<Node>());
    }
    TaskStatus OnUpdate() override {
        if (!guest) return TaskStatus::Running;
        if (const std::string& tree = externalBehavior; !tree.empty()) guest->LogicBehavior->SetExternalBehavior(tree);
        Spawn(*guest);
        const Ref<Node> place = position.Find();
        if (Ref<PersonWalker> walker = guest->Walker(); walker && place) walker->WarpTo(*place);
        EventManager::Fire(Game_SpawnGuest{guest, true});
        return TaskStatus::Success;
    }
    SceneObject position{"guest-spawn"};
    std::string externalBehavior;   // instead of his own
    Ref<Guest> guest;
};

/// One who is in his room already.
class SpawnInitialGuest : public SpawnTask {
    void OnStart() override {
        const Ref<LevelDirector> director = LevelDirector::Instance();
        guest = GuestOf(director ? director->PopNextInitialGuest() : Ref<Node>());
    }
    TaskStatus OnUpdate() override {
        if (!guest) return TaskStatus::Running;
        Spawn(*guest);
        if (Ref<PersonWalker> walker = guest->Walker(); walker && guest->Suite()) {
            walker->WarpTo(*guest->Suite()->node);
            guest->Suite()->OnDestinationReached(*walker);
        }
        guest->Arrive();
        return TaskStatus::Success;
    }
    Ref<Guest> guest;
};

/// Takes any free room of these kinds without asking; without one he gets angry.
class InstantMoveIn : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(suitable)); }
    TaskStatus OnUpdate() override {
        const Ref<Guest> guest = Get<Guest>();
        if (!guest) return TaskStatus::Failure;
        std::vector<Suite*> free = Suite::EnabledSuites();
        std::erase_if(free, [&](const Suite* suite) {
            return suite->Owner() || (!suitable.empty() && std::ranges::find(suitable, suite->type) == suitable.end());
        });
        if (guest->Suite() || free.empty()) guest->PlayEmote(Emote::Angry);
        else guest->SetSuite(Random::Shared().ElementOf(free));
        return TaskStatus::Success;
    }
    std::vector<SuiteType> suitable;
};

/// Tells that the guest now stands before the reception, and wants a room.
class SendGuestReachedReceptionSeat : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(station)); }
    TaskStatus OnUpdate() override {
        const Ref<Guest> guest = Get<Guest>();
        const Ref<IOrder> order = guest ? guest->Order() : Ref<IOrder>();
        const auto* wanted = order ? dynamic_cast<const MoveInOrder*>(&*order) : nullptr;
        if (wanted && !wanted->IsMoveOut() && *station && (*station)->Get<ReceptionDesk>())
            EventManager::Fire(Game_GuestReachedReceptionSeat{guest});
        return TaskStatus::Success;
    }
    Var<Ref<Node>> station;
};

class SendGuestLeaveFromReception : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(moveOut)); }
    TaskStatus OnUpdate() override {
        EventManager::Fire(Game_GuestLeaveFromReception{*moveOut});
        return TaskStatus::Success;
    }
    Var<bool> moveOut;
};

const bool areKnown =
    (TreeTasks::Add<SpawnGuest, SpawnInitialGuest, InstantMoveIn, SendGuestReachedReceptionSeat, SendGuestLeaveFromReception>(), true);

}

}
