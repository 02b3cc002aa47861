#pragma once
#include "engine/tree/TreeTask.h"
#include "expedition/Expedition.h"
#include "expedition/Island.h"
#include "expedition/scene/IslandScene.h"
#include "expedition/scripts/ExpeditionScripts.h"

namespace velmora {

/// What a script means by a name: a thing or a free cell of the island, who digs there, something on the screen; or what a variable holds.
class ScriptTarget {
public:
    ScriptTarget(std::string name = "") : name(std::move(name)) {}
    void DescribeValue(Fields& f);
    explicit operator bool() const { return variable || !name.empty(); }

    const std::string& Name() const;
    /// The first that isn't gone.
    const Thing* FindThing(const Island& island) const;
    /// Where one stands there.
    std::optional<Cell> FindCell(const Island& island) const;
    /// None while it can't be seen.
    LessonPlace Place(const Ref<IslandScene>& scene) const;

private:
    AnyVar variable;
    std::string name;
};

/// A step of an expedition's script. The names of its fields are those of the files.
class ScriptTask : public TreeTask {
protected:
    Expedition& Here() const { return expeditions->InPlay(); }
    Island& OnIsland() const { return *Here().TheIsland(); }
    Ref<IslandScene> Scene() const { return stage->Scene(); }
    ExpeditionScriptPlayer& Player() const { return *Get<ExpeditionScriptPlayer>(); }

    Lazy<Expeditions> expeditions = Inject();
    Lazy<IslandStage> stage = Inject();
};

/// A question that is answered at once.
class ScriptCondition : public ScriptTask {
public:
    /// It can never hold any more, as the player was quicker.
    virtual bool IsMissed() { return false; }

protected:
    virtual bool Holds() = 0;

private:
    TaskStatus OnUpdate() final { return Holds() ? TaskStatus::Success : TaskStatus::Failure; }
};

/// Whatever it is that the player has to do now, all is free for him.
class WaitForPlayer : public ScriptTask {
public:
    virtual bool IsHisTurn() const { return IsActive(); }
};

/// What must hold after its script, also where that was left out or went wrong.
class LastingTask : public ScriptTask {
public:
    virtual void Do() = 0;

private:
    TaskStatus OnUpdate() final {
        Do();
        return TaskStatus::Success;
    }
};

}
