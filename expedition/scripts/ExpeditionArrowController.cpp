/*
 * Points arrows at things of the island and restricts which things can be tapped. Point puts up
 * the arrows and waits until one of its things is tapped, time runs out, or the arrows or the
 * scene are gone. A running number ties each call to its arrows: whoever raises it ends the wait
 * of the call before. Changes to the locks go through Tell, which hands the scene the list of
 * things that are free.
 */
#include "expedition/scripts/ExpeditionArrowController.h"
#include "core/Installer.h"
#include "engine/AtEnd.h"
#include "engine/object/Container.h"
#include "engine/object/Owned.h"
#include "engine/ui/Templates.h"
#include "expedition/Island.h"
#include "expedition/scene/IslandScene.h"

namespace velmora {

static const Installer arrowsInstaller("ExpeditionArrowController", [](Container& c) { c.Single<ExpeditionArrowController>(); });

namespace {

struct ArrowEars : Object {
    explicit ArrowEars(IslandScene& scene) { Listen<&ArrowEars::OnTapped>(scene.OnTapped); }
    void OnTapped(const Thing* thing) { last = thing; }
    const Thing* last = nullptr;
};

}

Task<const Thing*> ExpeditionArrowController::Point(std::vector<const Thing*> at, ShowArrowArgs args) {
    // The number rises before anything is checked, so even a call that finds nothing to point at
    // ends the one before.
    const int mine = ++request;
    const Ref<IslandScene> scene = stage.Scene();
    if (!scene) co_return nullptr;
    std::vector<Ref<Node>> arrows;
    for (const Thing* thing : at)
        if (const Ref<Node> there = scene->NodeOf(*thing)) arrows.push_back(&Templates::Make("widgets/IslandArrow", *there));
    if (arrows.empty()) co_return nullptr;

    isShown = true;
    if (args.NeedBlockOtherObjects) SetLockMapObjectsState(true, at);
    AtEnd hidden([&] {
        for (const Ref<Node>& arrow : arrows)
            if (arrow) arrow->Destroy();
        if (mine != request) return;
        isShown = false;
        if (args.NeedBlockOtherObjects) SetLockMapObjectsState(false);
    });
    const Owned<ArrowEars> taps = Make<ArrowEars>(*scene);
    const double end = Clock::Now() + args.AutoHideTimer;
    // Before the first tap this is null, which isn't among the things. A tap elsewhere replaces
    // the last one and the wait goes on.
    const auto isTapped = [&] { return std::ranges::count(at, taps->last) > 0; };
    co_await Until([&] {
        // With the default of -1 the end already lies in the past, so the sign has to be tested
        // too.
        const bool isLate = args.AutoHideTimer >= 0 && Clock::Now() >= end;
        return mine != request || !scene || isTapped() || isLate || std::ranges::none_of(arrows, &Ref<Node>::operator bool);
    });
    // A tap counts even if time ran out in the same frame.
    co_return isTapped() ? taps->last : nullptr;
}

void ExpeditionArrowController::SetLockMapObjectsState(bool locked, std::vector<const Thing*> but) {
    isLocked = locked;
    // Each call replaces the exceptions; locking without a list leaves nothing free.
    allowed = {but.begin(), but.end()};
    Tell();
}

void ExpeditionArrowController::ChangeMapObjectBlockedState(const Thing& thing, bool isBlocked) {
    if (isBlocked) blocked.insert(&thing);
    else blocked.erase(&thing);
    Tell();
}

bool ExpeditionArrowController::IsLockSelectableMapObject(const Thing& thing) const {
    // A thing blocked by itself stays locked even if it is among the exceptions.
    return blocked.contains(&thing) || (isLocked && !allowed.contains(&thing));
}

void ExpeditionArrowController::UnlockAll() {
    // This must come before the lock is lifted below, as that call tells the scene what is still
    // blocked.
    blocked.clear();
    HideAllArrows();
    SetLockMapObjectsState(false);
}

void ExpeditionArrowController::Tell() {
    const Ref<IslandScene> scene = stage.Scene();
    if (!scene) return;
    if (!isLocked && blocked.empty()) return scene->Allow({});
    std::vector<const Thing*> free{nullptr};   // so that none is not all
    // Of three things with one blocked, the list holds the null and the other two.
    for (const Thing& thing : scene->TheIsland().map.Things())
        if (!IsLockSelectableMapObject(thing)) free.push_back(&thing);
    scene->Allow(std::move(free));
}

}
