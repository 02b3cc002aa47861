/*
 * Holds the steps that an island's scripts are built from: speech and arrows, the camera, walking,
 * locks, flags and the interface. A step gets its fields through Describe, then works in OnStart,
 * OnUpdate or Do. Steps that point or speak end at once, so a script waits with steps of its own,
 * such as CheckTutorScreenVisible or WaitCharacterAnyAction. What must not outlast the script,
 * such as locked things or a hidden interface, is put back in OnTreeEnd.
 */
#include "core/SceneSingleton.h"
#include "engine/Log.h"
#include "engine/time/Clock.h"
#include "expedition/scene/UIButtonsManager.h"
#include "expedition/scripts/ExpeditionArrowController.h"
#include "expedition/scripts/ScriptTask.h"
#include "expedition/windows/QuestsView.h"
#include "ui/scenes/Waypoint.h"

namespace velmora {

namespace {

// The two belong to different clocks: longestMove is added to Clock::RealNow(), tapBecomesWork to
// Clock::Now().
constexpr double longestMove = 15, tapBecomesWork = 1;   // seconds

// A condition that doesn't hold yet gives Running and not Failure, so a step that returns this
// keeps waiting.
TaskStatus DoneWhen(bool isDone) { return isDone ? TaskStatus::Success : TaskStatus::Running; }

// What somebody says, and what he points at

/// Points at something on the screen, or only speaks: {"PlayTutorScreen": "Quest/12", "ShowFinger": true, "TalkersData": [...]}.
/// It doesn't wait for the answer.
class PlayTutorScreen : public ScriptTask {
    void Describe(Fields& f) override { f(FIELDS(TutorObject, SelectionSize, FadeBackground, ShowFinger, TalkersData)); }
    TaskStatus OnUpdate() override {
        LessonStep step{.tap = ShowFinger ? LessonTap::OnIt : LessonTap::Anywhere, .isDark = FadeBackground};
        // The comma keeps the order: the list needs its one entry before at[0] can get its hole.
        // Without a TutorObject the list stays as it is and SelectionSize has no effect.
        if (TutorObject) step.at = {TutorObject.Place(Scene())}, step.at[0].hole = SelectionSize;
        Player().Show(std::move(step), TalkersData);
        return TaskStatus::Success;
    }
    ScriptTarget TutorObject;
    Size SelectionSize;   // none: as large as the thing
    bool FadeBackground = true, ShowFinger = false;
    std::vector<TalkerData> TalkersData;
};

class CheckTutorScreenVisible : public ScriptTask {
    void Describe(Fields& f) override { f(FIELDS(IsShown)); }
    // Waits in either direction: by default until the tutor's screen is gone, which is how a
    // script waits for the answer to PlayTutorScreen; with IsShown true until it is there.
    TaskStatus OnUpdate() override { return DoneWhen(Player().IsShowing() == IsShown); }
    bool IsShown = false;
};

class HideTutorScreen : public ScriptTask {
    void OnStart() override { Player().HideTutor(); }
};

/// Between {"TutorScreenLock": false} and {"TutorScreenLock": true} the player does what he likes.
class TutorScreenLock : public ScriptTask {
    void Describe(Fields& f) override { f(FIELDS(Enable)); }
    // Turned round on purpose: a lock that is enabled means a player who isn't free.
    void OnStart() override { Player().SetFree(!Enable); }
    bool Enable = true;
};

/// Points at a thing of the island, and doesn't wait. One that is gone already is left out.
class ShowArrow : public ScriptTask {
    void Describe(Fields& f) override { f(FIELDS(ObjectWaypointKey, NeedLockUI, NeedBlockOtherObjects, TalkersData)); }
    TaskStatus OnUpdate() override {
        const Thing* thing = ObjectWaypointKey.FindThing(OnIsland());
        if (!thing) return TaskStatus::Success;
        // The two ways use different fields. PointAt gets the talkers but not
        // NeedBlockOtherObjects; the arrows get NeedBlockOtherObjects, and TalkersData is left
        // unused.
        if (NeedLockUI) Player().PointAt(*thing, TalkersData);
        else pointing = arrows->Point({thing}, {.NeedBlockOtherObjects = NeedBlockOtherObjects});
        return TaskStatus::Success;
    }
    void OnTreeEnd() override {
        if (!pointing.IsDone()) arrows->HideAllArrows();
    }
    ScriptTarget ObjectWaypointKey;
    bool NeedLockUI = false, NeedBlockOtherObjects = false;
    std::vector<TalkerData> TalkersData;
    // Kept after the step has succeeded, so that OnTreeEnd can tell whether the arrow is still
    // waiting when the script ends.
    Task<const Thing*> pointing;
    Lazy<ExpeditionArrowController> arrows = Inject();
};

// The camera

ENUM(FollowTypeEnum, Instant, Jump, Follow);

// Turns the camera to a thing or, where no thing is found, to a cell, and runs until the move has
// ended or 15 real seconds have passed. A target that is neither is only logged.
class AnimatedCameraFocus : public ScriptTask {
public:
    void Describe(Fields& f) override { f(FIELDS(FollowType, ObjectWaypointKey, TargetZoom, Duration)); }

protected:
    void OnStart() override {
        // Drops the move of an earlier run, so that a repeated step doesn't judge itself by it
        // when OnStart returns early.
        moving = {};
        const Ref<IslandScene> scene = Scene();
        if (!scene) return;
        const Thing* thing = ObjectWaypointKey.FindThing(OnIsland());
        // Instant overrides Duration with 0. Jump and Follow are treated alike here: both take
        // Duration seconds.
        const float seconds = FollowType == FollowTypeEnum::Instant ? 0 : Duration;
        if (thing) moving = scene->LookAt(*thing, seconds, TargetZoom);
        else if (const std::optional<Cell> place = PlaceOnIsland()) moving = scene->LookAt(scene->PlaceOf(*place), seconds, TargetZoom);
        else Log::Error("Script: there is no {0} to look at", ObjectWaypointKey.Name());
        end = Clock::RealNow() + longestMove;
    }
    // The limit ends the wait, not the move. With a Duration of 20 the script goes on after 15
    // seconds, while nothing here stops the camera.
    TaskStatus OnUpdate() override { return DoneWhen(moving.IsDone() || Clock::RealNow() > end); }
    std::optional<Cell> PlaceOnIsland() const {
        // This one name isn't looked up as a target: the cell comes from where she stands on the
        // island now.
        const bool isHerself = ObjectWaypointKey.Name() == "RiruzoCharacter";
        return isHerself ? OnIsland().Stands() : ObjectWaypointKey.FindCell(OnIsland());
    }

    FollowTypeEnum FollowType = FollowTypeEnum::Jump;
    ScriptTarget ObjectWaypointKey;
    float TargetZoom = 0, Duration = 1;
    Task<> moving;
    double end = 0;
};

// Leaves FollowType and Duration out of its fields, so a script can't undo the Instant that the
// constructor sets, and the move gets 0 seconds.
class InstantCameraFocus : public AnimatedCameraFocus {
public:
    void Describe(Fields& f) override { f(FIELDS(ObjectWaypointKey, TargetZoom)); }
    InstantCameraFocus() { FollowType = FollowTypeEnum::Instant; }
};

// Who digs

/// Also where there is no way it goes on.
class CharacterMoveToPoint : public ScriptTask {
    void Describe(Fields& f) override { f(FIELDS(TutorObject, WaitEndMove)); }
    void OnStart() override {
        const std::optional<Cell> there = TutorObject.FindCell(OnIsland());
        going = there && Scene() ? Scene()->Go(*there) : Task<bool>();
        end = Clock::RealNow() + longestMove;
    }
    // Without WaitEndMove the first update ends the step, though OnStart has sent her off. With
    // it, the walk's bool result isn't read: a walk that ended without arriving, or one that takes
    // more than 15 seconds, is a Success too.
    TaskStatus OnUpdate() override { return DoneWhen(!WaitEndMove || going.IsDone() || Clock::RealNow() > end); }
    ScriptTarget TutorObject;
    bool WaitEndMove = true;
    Task<bool> going;
    double end = 0;
};
// Gives the same step a second name for the scripts; fields and behaviour are inherited.
class CharacterMoveToObject : public CharacterMoveToPoint {};

/// {"WaitCharacterAnyAction": true}: until the player has tapped what he was shown, and she goes there; false: until she has done it.
class WaitCharacterAnyAction : public WaitForPlayer {
    void Describe(Fields& f) override { f(FIELDS(IsAnyActionsExist)); }
    // Only waiting for work to begin is up to the player. While she finishes it, he has nothing to
    // do.
    bool IsHisTurn() const override { return IsActive() && IsAnyActionsExist; }
    void OnStart() override { idleSince = Clock::Now(); }
    TaskStatus OnUpdate() override {
        const bool isBusy = Scene() && Scene()->IsBusy();
        // The idle time counts from the last update at which a screen or an arrow was shown, so a
        // player who takes long to tap doesn't use it up.
        if (Player().IsShowing() || arrows->IsShowArrows()) idleSince = Clock::Now();
        // The second half catches work too short to be seen. If the arrow goes at 10.0 and she is
        // never found busy, a wait for true still ends just after 11.0. A wait for false doesn't
        // need it, as not being busy ends it already.
        return DoneWhen(isBusy == IsAnyActionsExist || (!isBusy && Clock::Now() > idleSince + tapBecomesWork));
    }
    bool IsAnyActionsExist = false;
    double idleSince = 0;
    Lazy<ExpeditionArrowController> arrows = Inject();
};

// Things

class SelectMapObject : public ScriptTask {
    void Describe(Fields& f) override { f(FIELDS(TutorObject)); }
    TaskStatus OnUpdate() override {
        const Thing* thing = TutorObject.FindThing(OnIsland());
        // A missing thing or scene is passed over: the step succeeds without selecting, and the
        // script goes on.
        if (thing && Scene()) Scene()->Select(*thing);
        return TaskStatus::Success;
    }
    ScriptTarget TutorObject;
};

/// Until it has its next look. Fails when nobody works there.
class WaitDestructionObject : public ScriptTask {
    void Describe(Fields& f) override { f(FIELDS(TutorObject)); }
    void OnStart() override {
        thing = TutorObject.FindThing(OnIsland());
        // The look at the start is what later updates compare with, so a change made before this
        // step doesn't count.
        look = thing ? OnIsland().Look(*thing) : "";
    }
    TaskStatus OnUpdate() override {
        if (!thing) return TaskStatus::Failure;
        // Asked before IsBusy: when the look has changed and she has stopped by the same update,
        // that is a Success. The other order would report a Failure for finished work.
        if (OnIsland().Look(*thing) != look) return TaskStatus::Success;
        return Scene() && Scene()->IsBusy() ? TaskStatus::Running : TaskStatus::Failure;
    }
    ScriptTarget TutorObject;
    // Borrowed from the island and kept from OnStart through the updates, so the thing must stay
    // where it is in memory while the step runs.
    const Thing* thing = nullptr;
    std::string look;
};

ENUM(MapObjectsLockType, AllObjects, SingleObject);

/// Which things can be tapped, until the script ends at the latest.
class LockMapObjects : public ScriptTask {
    void Describe(Fields& f) override { f(FIELDS(LockType, IsLock, IgnoreSingleMapObjectKeys, IgnoreMultipleMapObjectKeys, LockObject)); }
    TaskStatus OnUpdate() override {
        const IslandMap& map = OnIsland().map;
        // SingleObject reads only LockObject and fails when that isn't found. Otherwise the two
        // Ignore lists count, and names that aren't found are left out of them.
        if (LockType == MapObjectsLockType::SingleObject) {
            const Thing* thing = LockObject.FindThing(OnIsland());
            if (thing) arrows->ChangeMapObjectBlockedState(*thing, IsLock);
            return thing ? TaskStatus::Success : TaskStatus::Failure;
        }
        std::vector<const Thing*> free;
        for (const std::string& name : IgnoreSingleMapObjectKeys)
            if (const Thing* thing = ScriptTarget(name).FindThing(OnIsland())) free.push_back(thing);
        // A name in this list frees all things that Named gives for it, one in the list before
        // only the thing that ScriptTarget finds. With three bushes of one name that is three
        // against one.
        for (const std::string& name : IgnoreMultipleMapObjectKeys) std::ranges::copy(map.Named(name), std::back_inserter(free));
        arrows->SetLockMapObjectsState(IsLock, std::move(free));
        return TaskStatus::Success;
    }
    void OnTreeEnd() override { arrows->UnlockAll(); }
    MapObjectsLockType LockType{};
    bool IsLock = false;
    std::vector<std::string> IgnoreSingleMapObjectKeys, IgnoreMultipleMapObjectKeys;
    ScriptTarget LockObject;
    Lazy<ExpeditionArrowController> arrows = Inject();
};

// The story

class SetFlagValue : public LastingTask {
    void Describe(Fields& f) override { f(FIELDS(FlagId, Value)); }
    void Do() override { Here().SetFlag(FlagId, Value); }
    std::string FlagId;
    bool Value = false;
};

/// The flag's name is put together: {"SetParamsFlagValue": ["Seen_", "$quest"], "Value": true}.
class SetParamsFlagValue : public LastingTask {
    void Describe(Fields& f) override { f(FIELDS(Parameters, Value)); }
    void Do() override {
        std::string flag;
        // The parts are read when the step runs, so a variable gives its value of that moment:
        // "Seen_" and a $quest that holds "12" make the flag "Seen_12".
        for (const Var<std::string>& part : Parameters) flag += *part;
        if (flag.empty()) throw std::runtime_error("[SetParamsFlagValue] FlagId is empty");
        Here().SetFlag(flag, Value);
    }
    std::vector<Var<std::string>> Parameters;
    bool Value = false;
};

// A played script is a flag under its own id, in the same place that SetFlagValue writes to.
// CheckTutorState reads it back, so a script and a flag must not share a name.
class SetTutorCompleted : public LastingTask {
    void Describe(Fields& f) override { f(FIELDS(TutorId)); }
    void Do() override { Here().SetFlag(TutorId); }
    std::string TutorId;
};

class EndDialog : public LastingTask {
    void Describe(Fields& f) override { f(FIELDS(DialogId)); }
    void Do() override {
        // The check keeps a repeated step from ending the same dialog twice.
        if (!OnIsland().story.IsDialogCompleted(DialogId)) OnIsland().story.EndDialog(DialogId);
    }
    std::uint64_t DialogId = 0;
};

class WaitQuestCompleted : public WaitForPlayer {
    void Describe(Fields& f) override { f(FIELDS(QuestId)); }
    TaskStatus OnUpdate() override { return DoneWhen(OnIsland().story.IsQuestCompleted(QuestId)); }
    std::uint64_t QuestId = 0;
};

class WaitAnyActiveQuest : public WaitForPlayer {
    // A quest that is there already ends the wait at the first update.
    TaskStatus OnUpdate() override { return DoneWhen(!OnIsland().story.Quests().empty()); }
};

// The screen

/// {"SetVisibleUI": false}: only the island, until the script ends at the latest.
class SetVisibleUI : public ScriptTask {
    void Describe(Fields& f) override { f(FIELDS(IsVisible)); }
    void OnStart() override { Show(IsVisible); }
    void OnTreeEnd() override {
        // Only a step that hid the interface shows it again; one with IsVisible true has nothing
        // to undo.
        if (!IsVisible) Show(true);
    }
    void Show(bool isShown) {
        if (Scene()) Scene()->SetInterfaceShown(isShown);
    }
    bool IsVisible = true;
};

/// The bubbles of the quests stay, until the script ends at the latest.
class SetLockAutoHideQuestTooltip : public ScriptTask {
    void Describe(Fields& f) override { f(FIELDS(IsLock)); }
    void OnStart() override { Lock(IsLock); }
    void OnTreeEnd() override {
        if (IsLock) Lock(false);
    }
    static void Lock(bool isLocked) {
        // The views are looked up anew for locking and for unlocking, so none has to be kept while
        // the script runs. Nodes without a QuestsView are passed over.
        for (const Ref<Node>& view : Waypoint::GetAll("QuestsView"))
            if (const Ref<QuestsView> quests = view->Find<QuestsView>()) quests->ChangeLockAutoHide(isLocked);
    }
    bool IsLock = false;
};

/// What hangs over the thing that was tapped stays, until the script ends at the latest.
class LockAutoHideUpgradeButton : public ScriptTask {
    void Describe(Fields& f) override { f(FIELDS(IsLock)); }
    void OnStart() override { Lock(IsLock); }
    void OnTreeEnd() override {
        if (IsLock) Lock(false);
    }
    void Lock(bool isLocked) {
        if (buttons) buttons->SetLockAutoHideButton(isLocked);
    }
    bool IsLock = false;
    SceneSingleton<UIButtonsManager> buttons;
};

/// The energy bar leads to no shop.
class LockEnergyBarButton : public ScriptTask {
    void Describe(Fields& f) override { f(FIELDS(IsLock)); }
    TaskStatus OnUpdate() override {
        const Ref<Node> button = Waypoint::Get("EnergyBarButton");
        if (!button) return TaskStatus::Failure;
        button->isInteractable = !IsLock;
        return TaskStatus::Success;
    }
    void OnTreeEnd() override {
        // Frees each bar found at the end, whatever IsLock was, as the button may be a different
        // one from the one that was locked.
        for (const Ref<Node>& button : Waypoint::GetAll("EnergyBarButton")) button->isInteractable = true;
    }
    bool IsLock = false;
};

// The call to Add is what matters: it runs when the constant is initialized, and the comma then
// gives true. A new step has to be put in this list as well, or this file doesn't make it known to
// the scripts.
const bool areActionsKnown =
    (TreeTasks::Add<PlayTutorScreen, CheckTutorScreenVisible, HideTutorScreen, TutorScreenLock, ShowArrow, AnimatedCameraFocus,
                    InstantCameraFocus, CharacterMoveToPoint, CharacterMoveToObject, WaitCharacterAnyAction, SelectMapObject,
                    WaitDestructionObject, LockMapObjects, SetFlagValue, SetParamsFlagValue, SetTutorCompleted, EndDialog,
                    WaitQuestCompleted, WaitAnyActiveQuest, SetVisibleUI, SetLockAutoHideQuestTooltip, LockEnergyBarButton, LockAutoHideUpgradeButton>(),
     true);

}

}
