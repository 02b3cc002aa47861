/*
 * Plays an island's scripts one after the other and remembers by flags which are done. Load builds
 * a condition tree for each script, PlayNext asks them in order, and Play starts the tree of the
 * first that may run, with a lesson around it. When that tree ends, the script is flagged, unless
 * it was cut off; then it stays open and can come again. The running script shows its steps
 * through the lesson, and the targets at the end turn names into things, cells or places to point
 * at.
 */
#include "expedition/scripts/ExpeditionScripts.h"
#include "core/SceneSingleton.h"
#include "core/events/TutorialEvents.h"
#include "engine/Log.h"
#include "engine/file/File.h"
#include "engine/object/Scenes.h"
#include "engine/ui/PointerTarget.h"
#include "expedition/scripts/ExpeditionTutorialsRegistrar.h"
#include "expedition/scripts/ScriptTask.h"
#include "meta/lessons/TutorScreen.h"
#include "ui/widgets/ToastNotifications.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

void ExpeditionScript::Describe(Fields& f) {
    f(FIELDS(id, overWindows));
    f("when", when.root);
    f("variables", tree.variables);
    f("tree", tree.root);
    // The same description serves for reading and writing; the trees are checked only when they
    // have just been read.
    if (!f.IsReading()) return;
    when.Check();
    tree.Check();
}

void ExpeditionScripts::SetAllPlayed(Expedition& expedition) {
    const DataFile<ExpeditionScripts> known(expedition.SkinId());
    if (!known) return;
    for (const ExpeditionScript& script : known->scripts) expedition.SetFlag(script.id);
}

void ExpeditionScriptPlayer::OnCreate() {
    tree = &node->Add<BehaviorTree>();
    Listen<&ExpeditionScriptPlayer::OnTreeEnded>(tree->OnTreeEnded);
    Listen<Tutor_Tapped, &ExpeditionScriptPlayer::OnTappedBeside>();
}

void ExpeditionScriptPlayer::OnTappedBeside() {
    if (isAtThing && IsShowing()) toasts.Invoke("Expedition/MainWindow/FinishTheTutorial");
}

void ExpeditionScriptPlayer::Load(const std::string& name) {
    // Loading the same name again changes nothing, so a script that is running goes on.
    if (std::exchange(loaded, name) == name) return;
    // What is being played points into the list of scripts, so it has to stop before that list is
    // replaced.
    BreakOff();
    for (const Ref<BehaviorTree>& condition : conditions) condition->Remove();
    conditions.clear();
    scripts = {};
    // An island without a script file is normal: the list stays empty and PlayNext finds nothing
    // to do.
    if (!IsThere(FindDataFile(ExpeditionScripts::folder, name))) return;
    scripts = name;
    if (!scripts) return;
    for (const ExpeditionScript& script : scripts->scripts) {
        // Conditions are added in the order of the scripts, as PlayNext pairs them by index.
        conditions.push_back(&node->Add<BehaviorTree>());
        conditions.back()->SetExternalBehavior(script.when, Format("{0}, {1}, when", name, script.id));
    }
}

void ExpeditionScriptPlayer::OnUpdate() {
    if (playing && !island) return BreakOff();   // another save has come
    if (playing) lesson->LetPlayerAct(IsPlayersTurn());
}

bool ExpeditionScriptPlayer::IsAnyLeft() const {
    // With an empty list nothing is left, as all of none are played.
    return scripts && !std::ranges::all_of(scripts->scripts, [this](const auto& each) { return expeditions.InPlay().GetFlag(each.id); });
}

static bool IsMissed(BehaviorTree& when) {
    return std::ranges::any_of(when.Tasks<ScriptCondition>(), [](const Ref<ScriptCondition>& condition) {
        // The status is that of the last time the tree was asked, so this makes sense only right
        // after Ask.
        return condition->Status() == TaskStatus::Failure && condition->IsMissed();
    });
}

/// One whose cause is gone counts as played, or those that follow it would never come.
bool ExpeditionScriptPlayer::PlayNext() {
    if (!IsRunning() || playing || !scripts || ScreenLock::IsAny() || !expeditions.InPlay().TheIsland()) return false;
    const bool isNoWindowOpen = windows.IsFree();
    for (std::size_t i = 0; i < scripts->scripts.size(); ++i) {
        const ExpeditionScript& script = scripts->scripts[i];
        // While a window is open, scripts that may not begin over one are passed by, and a later
        // one can come first.
        if (expeditions.InPlay().GetFlag(script.id) || (!isNoWindowOpen && !script.overWindows)) continue;
        if (conditions[i]->Ask() == TaskStatus::Success) {
            Play(script);
            return true;
        }
        // A condition that just doesn't hold yet leaves its script open, and the next one is
        // asked.
        if (!IsMissed(*conditions[i])) continue;
        // The tree is loaded but not started, so that SetDone finds its lasting tasks. If A is
        // played and B is missed, B is flagged here and C is asked in the same pass.
        tree->SetExternalBehavior(script.tree, Format("{0}, {1}", loaded, script.id));
        SetDone(script, false);
    }
    return false;
}

void ExpeditionScriptPlayer::Play(const ExpeditionScript& script) {
    playing = &script;
    // Both may still be set from the script before.
    isFree = wasCutOff = false;
    island = expeditions.InPlay().TheIsland();
    registrar.RegisterActiveTutorial(script.id, true);
    lesson = std::make_unique<Lesson>(script.id);
    tree->SetExternalBehavior(script.tree, Format("{0}, {1}", loaded, script.id));
    // Starting comes last, because the end of the tree needs the script, the island and the lesson
    // to be set.
    tree->Start();
}

/// Whoever was stopped hadn't come to an end.
void ExpeditionScriptPlayer::OnTreeEnded() {
    // From here on the player no longer counts as playing, while the reference still serves for
    // the flag and the registrar.
    const ExpeditionScript& ended = *std::exchange(playing, nullptr);
    const std::vector<TreeTask*> tasks = tree->Tasks();
    // The first task is the root, so its status is the result of the whole tree. A tree without
    // tasks counts as failed and is thus flagged, not tried for ever.
    const TaskStatus result = tasks.empty() ? TaskStatus::Failure : tasks[0]->Status();
    // A root that is still running or inactive was stopped from outside. The same goes for any
    // result once the island is gone, as the flag would land in another save.
    wasCutOff = !island || result == TaskStatus::Running || result == TaskStatus::Inactive;
    if (!wasCutOff) {
        const bool wasPlayed = result == TaskStatus::Success;
        if (!wasPlayed) Log::Warning("The script {0} could not go on", ended.id);
        SetDone(ended, wasPlayed);
        lesson->End();
    }
    lesson = nullptr;
    registrar.UnregisterActiveTutorial(ended.id);
}

void ExpeditionScriptPlayer::SetDone(const ExpeditionScript& script, bool wasPlayed) {
    // A script that failed or was missed still has to leave its lasting effects, or later ones
    // would build on something that never happened. If it failed midway, some of these tasks may
    // have run already, so they must bear being done twice.
    if (!wasPlayed)
        for (const Ref<LastingTask>& lasting : tree->Tasks<LastingTask>()) lasting->Do();
    expeditions.InPlay().SetFlag(script.id);
}

void ExpeditionScriptPlayer::BreakOff() {
    // Only the tree is stopped here; the lesson and the registration are cleared in OnTreeEnded.
    if (playing) tree->Stop();
}

bool ExpeditionScriptPlayer::IsPlayersTurn() {
    return isFree || std::ranges::any_of(tree->Tasks<WaitForPlayer>(), [](const Ref<WaitForPlayer>& wait) { return wait->IsHisTurn(); });
}

void ExpeditionScriptPlayer::Show(LessonStep step, const std::vector<TalkerData>& says) { showing = ShowStep(std::move(step), says, 0); }

void ExpeditionScriptPlayer::PointAt(const Thing& thing, const std::vector<TalkerData>& says) {
    if (const Ref<IslandScene> scene = stage.Scene()) showing = ShowStep({.at = {scene->NodeOf(thing)}}, says, thing.id);
}

/// What hears the tap may stand inside of what has the name.
static LessonPlace ButtonIn(const LessonPlace& place) {
    const Ref<Node> named = place.Find();
    // A place that hears taps itself, or has nothing inside that does, is kept as it is.
    const Ref<PointerTarget> button = named && !named->Get<PointerTarget>() ? named->Find<PointerTarget>(false) : Ref<PointerTarget>();
    return button ? LessonPlace(dynamic_cast<Component&>(*button).node, place.hole) : place;
}

Task<> ExpeditionScriptPlayer::ShowStep(LessonStep step, std::vector<TalkerData> says, std::uint64_t thing) {
    if (!says.empty()) {
        // Only the first talker's line is shown in a step; further ones are ignored.
        step.says = says[0].Term;
        step.who = says[0].Portrait;
        step.stands = says[0].Anchor;
    }
    if (!thing && step.tap == LessonTap::OnIt && !step.at.empty()) step.at[0] = ButtonIn(step.at[0]);
    // This must be taken before the step is moved into the lesson below.
    const Ref<Node> pointedAt = thing ? step.at[0].node : Ref<Node>();
    isAtThing = bool(pointedAt);
    // The tap is passed on to the scene only if the step was completed on a thing whose node has
    // no pointer target of its own.
    if (!co_await lesson->Step(std::move(step)) || !pointedAt || pointedAt->Get<PointerTarget>()) co_return;
    if (const Ref<IslandScene> scene = stage.Scene()) scene->Use(*scene->TheIsland().map.Find(thing));
}

void ExpeditionScriptPlayer::HideTutor() {
    SceneSingleton<TutorScreen> screen;
    if (screen && screen->IsShown()) screen->HideTutor();
}

// What scripts mean

void ScriptTarget::DescribeValue(Fields& f) {
    if (NamesVariable(f)) variable.DescribeValue(f);
    else f.Value(name);
}

const std::string& ScriptTarget::Name() const {
    static const std::string none;
    if (!variable) return name;
    // A variable of another kind gives an empty name. The static string is there because a
    // reference is returned.
    return &variable->Kind() == &KindOf<std::string>() ? variable->As<std::string>() : none;
}

const Thing* ScriptTarget::FindThing(const Island& island) const {
    const std::vector<const Thing*> meant = island.map.Named(Name());
    const auto isThere = [&](const Thing* thing) { return !island.Look(*thing).empty(); };
    // Several things may share a name; the first that has a look at present is meant.
    const auto found = std::ranges::find_if(meant, isThere);
    return found == meant.end() ? nullptr : *found;
}

std::optional<Cell> ScriptTarget::FindCell(const Island& island) const {
    if (const Thing* thing = FindThing(island)) {
        const std::vector<Cell> path = island.Ways().PathTo(*thing);
        // If the thing is there but no path leads to it, there is no cell; places of the same name
        // are tried only when no such thing is found.
        return path.empty() ? std::nullopt : std::optional(path.back());
    }
    const std::vector<Cell> places = island.map.Places(Name());
    return places.empty() ? std::nullopt : std::optional(places.front());
}

LessonPlace ScriptTarget::Place(const Ref<IslandScene>& scene) const {
    if (variable && Name().empty()) return variable->As<Ref<Node>>();
    // A thing of the island goes before anything else of that name; without a scene or such a
    // thing, the name itself serves as the place.
    const Thing* thing = scene ? FindThing(scene->TheIsland()) : nullptr;
    return thing ? LessonPlace(scene->NodeOf(*thing)) : LessonPlace(Name().c_str());
}

}
