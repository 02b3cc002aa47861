#pragma once
#include "engine/draw/Geometry.h"
#include "engine/object/Callbacks.h"
#include "engine/task/Task.h"
#include "expedition/IslandMap.h"
#include "ui/scenes/CommonStarter.h"

namespace velmora {

class Island;
class Node;

/// The island that is on the screen. Windows, quests and scripts ask it to show something:
///
///     if (Ref<IslandScene> scene = stage.Scene()) co_await scene->LookAt(*thing);
///
/// All places are the scene's own units, from the island's upper left corner.
class IslandScene : public CommonStarter {
public:
    virtual Island& TheIsland() const = 0;
    virtual bool IsLost() const { return false; }   // there is no such island any more, and the scene closes

    // Where things are
    virtual Ref<Node> NodeOf(const Thing& thing) const = 0;   // none: it is gone
    virtual Ref<Node> Character() const = 0;
    virtual Vec2 PlaceOf(Cell cell) const = 0;   // where somebody stands in it
    /// The picture of one of its looks.
    virtual std::string PictureOf(const Thing& thing, const std::string& look) const = 0;

    // The camera
    /// `height` is half of what one sees, in hundreds: 6 is the usual view, 10 is far away; 0 leaves it as it is.
    virtual Task<> LookAt(Vec2 place, float seconds = 1, float height = 0) = 0;
    virtual Task<> LookAt(const Thing& thing, float seconds = 1, float height = 0) = 0;
    /// It nods, and has a line around it for a moment.
    virtual void PointOut(const Thing& thing) = 0;

    // The one who digs
    virtual Task<bool> Go(Cell cell) = 0;   // false: something else came between
    virtual bool IsBusy() const = 0;        // she walks or works

    // Taps
    /// As a tap on it does.
    virtual void Use(const Thing& thing) = 0;
    /// What its next look costs hangs over it for a while.
    virtual void Select(const Thing& thing) = 0;
    /// Only these can be tapped; none: all. A null stands for nothing.
    virtual void Allow(std::vector<const Thing*> only) = 0;
    virtual void SetInterfaceShown(bool isShown) = 0;
    CallbackList<const Thing*> OnTapped;
};

/// Knows the island's scene while one is open.
class IslandStage : public Object {
public:
    Ref<IslandScene> Scene() const { return scene && !scene->IsLost() ? scene : Ref<IslandScene>(); }
    void SetScene(Ref<IslandScene> shown) { scene = shown; }

private:
    Ref<IslandScene> scene;
};

}
