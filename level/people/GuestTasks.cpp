#include "core/EventManager.h"
#include "core/events/HotelPlayEvents.h"
#include "core/utils/ObjectPool.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Layout.h"
#include "engine/value/GlobalVariables.h"
#include "level/early/EarlyLevelCompletionFacade.h"
#include "level/orders/MoveInOrder.h"
#include "level/orders/Patience.h"
#include "level/people/CharacterMarker.h"
#include "level/people/Guest.h"
#include "level/people/GuestAsset.h"
#include "level/people/PersonWalker.h"
#include "level/people/SceneObject.h"
#include "level/people/Servant.h"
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
        guest.node->alpha = 1;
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

/// {"SpawnGuest": ["$OrderDeck"], "position": "guest-spawn"}. With a guest's name somebody comes of whom the director knows nothing:
/// {"SpawnGuest": [], "guestAsset": "FilmStar", "externalBehavior": "Visitor"}.
class SpawnGuest : public SpawnTask {
    void Describe(Fields& f) override {
        SpawnTask::Describe(f);
        f(FIELDS(position, externalBehavior, guestAsset, pool, suite, addMarkers));
    }
    void OnStart() override {
        isBlocked = LevelGuestSpawnGate::ShouldBlockNewGuests();
        if (isBlocked) return;
        const Ref<LevelDirector> director = LevelDirector::Instance();
        guest = !guestAsset->empty() ? MakeGuest() : GuestOf(director ? director->PopNextDirectedGuest() : Ref<Node>());
    }
    Ref<Guest> MakeGuest() {
        const Ref<Node> people = pool.Find();
        const Ref<GuestAssetBase> chosen = guests->Get(*guestAsset);
        if (!people || !chosen) throw std::runtime_error("nobody comes: there is no pool of guests, or no " + *guestAsset);
        const Ref<Node> made = chosen->SpawnGuest({}, *people->Get<ObjectPool>());
        return made ? made->Get<Guest>() : Ref<Guest>();
    }
    TaskStatus OnUpdate() override {
        if (isBlocked) return TaskStatus::Success;
        if (!guest) return TaskStatus::Running;
        if (const std::string& tree = externalBehavior; !tree.empty()) guest->LogicBehavior->SetExternalBehavior(tree);
        Spawn(*guest);
        const Ref<Node> place = position.Find();
        if (Ref<PersonWalker> walker = guest->Walker(); walker && place) walker->WarpTo(*place);
        if (*suite) guest->ForceMoveIn(*suite);
        if (!addMarkers.empty()) {
            CharacterMarker& marker = guest->node->Add<CharacterMarker>();
            marker.marks = addMarkers;
            marker.autoRemoveSelf = true;
        }
        guest->node->alpha = 0;   // the door opens for him
        Tween::Fade(guest->node, 1, 0.25f).Scaled().Play();
        EventManager::Fire(Game_SpawnGuest{guest, guestAsset->empty()});
        return TaskStatus::Success;
    }
    SceneObject position{"guest-spawn"};
    std::string externalBehavior;   // instead of his own
    Var<std::string> guestAsset;
    SceneObject pool{"guest-pool"};
    Var<Ref<Node>> suite;   // he lives there
    std::vector<CharacterMark> addMarkers;
    Ref<Guest> guest;
    bool isBlocked = false;
    Lazy<GuestsAssetsList> guests = Inject();
};

/// One who is in his room already.
class SpawnInitialGuest : public SpawnTask {
    void OnStart() override {
        const Ref<LevelDirector> director = LevelDirector::Instance();
        guest = GuestOf(director ? director->PopNextInitialGuest() : Ref<Node>());
    }
    /// He needs a place on the screen before he can lie down.
    TaskStatus OnUpdate() override {
        if (!guest) return TaskStatus::Running;
        const Ref<PersonWalker> walker = guest->Walker();
        const bool hasRoom = walker && guest->Suite();
        if (!guest->node->IsActive()) {
            Spawn(*guest);
            if (hasRoom) walker->WarpTo(*guest->Suite()->node);
            return TaskStatus::Running;
        }
        if (hasRoom) guest->Suite()->OnDestinationReached(*walker);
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

/// He waits so many seconds longer in each mood, whatever he wants: {"AddPatience": "$Patience"}. His room adds its own.
class AddPatience : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(seconds)); }
    TaskStatus OnUpdate() override {
        if (!Get<Patience>()) Own().Add<Patience>();   // that of the room
        if (!added) added = &Own().Add<Patience>();
        added->patience = {*seconds, *seconds, *seconds};
        return TaskStatus::Success;
    }
    Var<float> seconds;
    Ref<Patience> added;
};

/// What the tree of the level's director knows: {"GetDirectorValue": "GuestInterval", "storeValue": "$interval"}.
class GetDirectorValue : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(targetValue, storeValue)); }
    void OnStart() override {
        const Ref<LevelDirector> director = LevelDirector::Instance();
        const std::shared_ptr<Variable> value = director ? director->Behavior()->Share(*targetValue) : nullptr;
        if (!value) throw std::runtime_error("no director knows " + *targetValue);
        storeValue->Assign(*value);
    }
    Var<std::string> targetValue;
    AnyVar storeValue;
};

class SendGuestLeaveFromReception : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(moveOut)); }
    TaskStatus OnUpdate() override {
        EventManager::Fire(Game_GuestLeaveFromReception{*moveOut});
        return TaskStatus::Success;
    }
    Var<bool> moveOut;
};

/// Everybody in the house hears it in all his trees: {"SendEventToAllGuests": "fire-alarm", "arguments": ["$floor"]}.
class SendEventToAllGuests : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(eventName, arguments)); }
    TaskStatus OnUpdate() override {
        std::vector<Variable*> with;
        for (const AnyVar& each : arguments) with.push_back(&*each);
        for (const Guest* guest : std::vector(Guest::EnabledGuests()))
            for (const Ref<BehaviorTree>& tree : guest->node->FindAll<BehaviorTree>()) tree->Deliver(*eventName, with);
        return TaskStatus::Success;
    }
    Var<std::string> eventName;
    std::vector<AnyVar> arguments;
};

/// One of the staff behaves as a guest: {"ConvertToGuest": "Bellboy", "behavior": "Tired"}. He is himself again the next time, or when
/// the tree ends.
class ConvertToGuest : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(servant, behavior)); }
    TaskStatus OnUpdate() override {
        const Ref<Node> who = GlobalVariables::Get(ToText(servant), KindOf<Ref<Node>>())->As<Ref<Node>>();
        worker = who ? who->Get<Servant>() : Ref<Servant>();
        if (!worker) return TaskStatus::Failure;
        who->Get<Guest>() ? ConvertBack() : Convert();
        return TaskStatus::Success;
    }
    void OnTreeEnd() override {
        if (worker && worker->node->Get<Guest>()) ConvertBack();
    }
    void Convert() {
        StopTrees();
        worker->SetEnabled(false);
        Guest& guest = worker->node->Add<Guest>();
        guest.ignoresGuestCounter = true;
        guest.bubblePin = worker->bubblePin;
        guest.itemSlot = worker->node->FindNode("itemSlot");
        worker->LogicBehavior->SetExternalBehavior(behavior);
        worker->LogicBehavior->Start();
    }
    void ConvertBack() {
        StopTrees();
        const Ref<Guest> guest = worker->node->Get<Guest>();
        guest->SetEnabled(false);   // he gives back the tree of his work
        guest->Remove();
        worker->SetEnabled(true);
        worker->LogicBehavior->Start();
    }
    void StopTrees() {
        worker->LogicBehavior->Stop();
        worker->RoutineBehavior->Stop();
    }
    Ref<Servant> worker;
    ServantRole servant = ServantRole::Bellboy;
    BehaviorFile behavior;
};

/// He rides in a car from now on: {"SitToCar": "$cars", "car": "$taxi"} takes one out of a pool. Its tree "Logic" knows him as "guest".
class SitToCar : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(carsPool, car)); }
    TaskStatus OnUpdate() override {
        if (*carsPool) {
            *car = &(*carsPool)->Get<ObjectPool>()->Get();
            for (Node* part : (*car)->Children()) part->SetActive(false);
            (*car)->SetActive(true);
            (*car)->position = Own().position;
        }
        if (!*car) return TaskStatus::Failure;
        if (const Ref<BehaviorTree> logic = BehaviorTree::Find(**car, "Logic")) logic->Set("guest", Own());
        Own().SetParent(**car);
        Own().position = {};
        return TaskStatus::Success;
    }
    Var<Ref<Node>> carsPool, car;
};

/// {"ExitFromCar": "$taxi", "returnToPool": true}
class ExitFromCar : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(car, returnToPool)); }
    TaskStatus OnUpdate() override {
        if (!*car || !(*car)->Parent()) return TaskStatus::Failure;
        Layout::Move(Own(), *(*car)->Parent());
        if (returnToPool) ReturnToPool(*std::exchange(*car, {}));
        return TaskStatus::Success;
    }
    Var<Ref<Node>> car;
    bool returnToPool = false;
};

const bool guestTasksAreKnown =
    (TreeTasks::Add<SpawnGuest, SpawnInitialGuest, InstantMoveIn, SendGuestReachedReceptionSeat, SendGuestLeaveFromReception,
                    GetDirectorValue, AddPatience, SendEventToAllGuests, ConvertToGuest, SitToCar, ExitFromCar>(),
     true);
}

}
