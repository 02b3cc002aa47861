#pragma once
#include "engine/task/Task.h"
#include "engine/tree/BehaviorTree.h"
#include "meta/lessons/Lesson.h"

namespace velmora {

class Expedition;
class ExpeditionTutorialsRegistrar;
class Expeditions;
class Island;
class IslandStage;
class Scenes;
class ToastNotificationsModel;
class WindowManager;
struct Thing;

/// A scene of the story, or a lesson. It is played once, as soon as its `when` holds.
struct ExpeditionScript {
    std::string id;   // also the flag that remembers it
    ExternalBehaviorTree when, tree;
    bool overWindows = false;   // it may begin while one is open
    void Describe(Fields& f);
};

/// assets/islands/scripts/SKIN.json: a list of them. The first that hasn't been played and may be comes next.
struct ExpeditionScripts {
    static constexpr std::string_view folder = "islands/scripts";
    std::vector<ExpeditionScript> scripts;
    void Describe(Fields& f) { f(FIELDS(scripts)); }
    /// For tests and testers: the player knows them all.
    static void SetAllPlayed(Expedition& expedition);
};

/// Plays them in the scene in which it stands. While one runs the player can do only what it asks for, but in its waits for him all is
/// free. One that is cut off, with its scene or because another save has come, leaves nothing behind, and comes again.
class ExpeditionScriptPlayer : public Component {
public:
    bool IsPlaying() const { return playing; }

    // For what a script does
    void Show(LessonStep step, const std::vector<TalkerData>& says);
    void PointAt(const Thing& thing, const std::vector<TalkerData>& says);   // a tap on it does what it always does
    bool IsShowing() const { return !showing.IsDone(); }
    void HideTutor();
    void SetFree(bool free) { isFree = free; }

protected:
    void OnCreate() override;
    void OnDisable() override { BreakOff(); }
    void OnUpdate() override;

    void Load(const std::string& name);
    /// False: none may run now.
    bool PlayNext();
    bool WasCutOff() const { return wasCutOff; }
    bool IsAnyLeft() const;

private:
    void BreakOff();
    void Play(const ExpeditionScript& script);
    void OnTreeEnded();
    void OnTappedBeside();
    void SetDone(const ExpeditionScript& script, bool wasPlayed);
    bool IsPlayersTurn();
    Task<> ShowStep(LessonStep step, std::vector<TalkerData> says, std::uint64_t thing);   // 0: none of the island

    std::string loaded;
    DataFile<ExpeditionScripts> scripts;
    std::vector<Ref<BehaviorTree>> conditions;   // of each script
    Ref<BehaviorTree> tree;                      // of the one that is played
    const ExpeditionScript* playing = nullptr;
    Ref<Island> island;
    std::unique_ptr<Lesson> lesson;
    Task<> showing;
    bool isFree = false, wasCutOff = false, isAtThing = false;
    Expeditions& expeditions = Inject();
    ExpeditionTutorialsRegistrar& registrar = Inject();
    IslandStage& stage = Inject();
    ToastNotificationsModel& toasts = Inject();
    WindowManager& windows = Inject();
};

}
