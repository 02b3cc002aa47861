/*
 * Holds the yes-or-no questions that scripts ask about flags, the story, the wallet, the island
 * and the open window. Describe takes the fields from the script, and Holds compares the present
 * state with them without changing it. Many have a bool for the wanted answer, so a script can ask
 * for the opposite too. Questions about one thing go through ThingCondition, which finds the thing
 * first. Two conditions also override IsMissed, to tell that their things are finished and the
 * moment has passed.
 */
#include "expedition/ExpeditionStock.h"
#include "expedition/scripts/ExpeditionArrowController.h"
#include "expedition/scripts/ExpeditionTutorialsRegistrar.h"
#include "expedition/scripts/ScriptTask.h"
#include "state/wallet/WalletController.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

// Flags, quests, dialogs

struct AnyTutorialInProgress : ScriptCondition {
    void Describe(Fields& f) override { f(FIELDS(InProgress)); }
    // InProgress is false by default, so without the field this holds while no script is
    // registered.
    bool Holds() override { return registrar->IsActiveAnyTutorial() == InProgress; }
    bool InProgress = false;
    Lazy<ExpeditionTutorialsRegistrar> registrar = Inject();
};

struct CheckFlagState : ScriptCondition {
    void Describe(Fields& f) override { f(FIELDS(FlagId, IsCompleted)); }
    bool Holds() override { return Here().GetFlag(FlagId) == IsCompleted; }
    std::string FlagId;
    bool IsCompleted = false;
};

/// The same for a script that has been played.
struct CheckTutorState : ScriptCondition {
    void Describe(Fields& f) override { f(FIELDS(TutorialId, TutorialCompleted)); }
    bool Holds() override { return Here().GetFlag(TutorialId) == TutorialCompleted; }
    std::string TutorialId;
    bool TutorialCompleted = false;
};

struct CheckQuestCompleted : ScriptCondition {
    void Describe(Fields& f) override { f(FIELDS(QuestId)); }
    bool Holds() override { return OnIsland().story.IsQuestCompleted(QuestId); }
    std::uint64_t QuestId = 0;
};

struct CheckQuestStarted : ScriptCondition {
    void Describe(Fields& f) override { f(FIELDS(QuestId)); }
    bool Holds() override { return OnIsland().story.IsQuestStarted(QuestId); }
    std::uint64_t QuestId = 0;
};

struct CheckDialogState : ScriptCondition {
    void Describe(Fields& f) override { f(FIELDS(DialogId, DialogCompleted)); }
    bool Holds() override { return OnIsland().story.IsDialogCompleted(DialogId) == DialogCompleted; }
    std::uint64_t DialogId = 0;
    bool DialogCompleted = false;
};

struct IsDialogExists : ScriptCondition {
    void Describe(Fields& f) override { f(FIELDS(DialogId)); }
    // Asks the island's data and not its story, so a dialog counts whether or not it has been
    // completed.
    bool Holds() override { return std::ranges::count(OnIsland().data.dialogDates, DialogId, &IslandDialog::Id) > 0; }
    std::uint64_t DialogId = 0;
};

/// A task of the event has points that nobody has taken.
struct CheckCompendiumQuestAvailable : ScriptCondition {
    void Describe(Fields& f) override { f(FIELDS(QuestId, IsAnyQuest)); }
    bool Holds() override {
        return std::ranges::any_of(OnIsland().story.Tasks(), [this](const auto& each) {
            // IsAnyQuest makes QuestId unimportant. A task without a step doesn't count, even when
            // the id is the right one.
            return each.step && each.HasPoints() && (IsAnyQuest || each.task->Id == QuestId);
        });
    }
    std::uint64_t QuestId = 0;
    bool IsAnyQuest = false;
};

// What he has

ENUM(EnergyComparisonType, FullEquality, Larger, Less);

struct CheckEnergyAmount : ScriptCondition {
    void Describe(Fields& f) override { f(FIELDS(ComparisonType, EnergyValue)); }
    bool Holds() override {
        const int energy = wallet->GetItemCount(ItemIds::ExpeditionEnergy);
        // Both comparisons are strict. With an EnergyValue of 10, Larger holds from 11, Less up to
        // 9, and FullEquality at 10 alone.
        if (ComparisonType == EnergyComparisonType::Larger) return energy > EnergyValue;
        return ComparisonType == EnergyComparisonType::Less ? energy < EnergyValue : energy == EnergyValue;
    }
    EnergyComparisonType ComparisonType{};
    int EnergyValue = 0;
    Lazy<WalletController> wallet = Inject();
};

struct CheckAvailabilityResources : ScriptCondition {
    void Describe(Fields& f) override { f(FIELDS(LocationResource, IsAvailability)); }
    // IsAvailability false asks for having none at all: a single one is enough to make that fail.
    bool Holds() override { return (wallet->GetItemCount(ExpeditionStock::ItemOf(LocationResource)) > 0) == IsAvailability; }
    std::string LocationResource;
    bool IsAvailability = false;
    Lazy<WalletController> wallet = Inject();
};

// The island

struct CheckIsActiveCurrentLocation : ScriptCondition {
    bool Holds() override { return bool(Scene()); }
};

struct CheckRegionAvailable : ScriptCondition {
    void Describe(Fields& f) override { f(FIELDS(RegionId)); }
    bool Holds() override { return OnIsland().IsRegionOpen(RegionId); }
    std::string RegionId;
};

// True when each thing of that name is finished: with two of three done it is still false. A name
// that the map doesn't have counts as gone too, as all_of holds for an empty list.
bool IsGone(const Island& island, const std::string& name) {
    return std::ranges::all_of(island.map.Named(name), [&](const Thing* thing) { return island.IsFinished(*thing); });
}

/// All of them stand there, and can be tapped.
struct CheckAvailableMapObjects : ScriptCondition {
    void Describe(Fields& f) override { f(FIELDS(Objects)); }
    bool Holds() override {
        // An empty list has to be turned down first, since all_of alone would say yes to it.
        return !Objects.empty() && std::ranges::all_of(Objects, [this](const std::string& name) { return IsThere(name); });
    }
    bool IsThere(const std::string& name) const {
        const Island& island = OnIsland();
        const Thing* thing = ScriptTarget(name).FindThing(island);
        const Deed deed = thing ? island.DeedFor(*thing) : Deed::Nothing;
        // A thing with Deed::NoWay passes here, whereas CheckIsInteractableMapObject turns it
        // down. A thing that isn't found is treated as Deed::Nothing.
        return deed != Deed::Nothing && deed != Deed::UnderClouds;
    }
    bool IsMissed() override {
        // One name that is gone is enough, because Holds needs them all.
        return std::ranges::any_of(Objects, [this](const std::string& name) { return IsGone(OnIsland(), name); });
    }
    std::vector<std::string> Objects;
};

/// Those about one thing.
struct ThingCondition : ScriptCondition {
    // Final, so that the search stays in one place and HoldsFor gets a thing that exists. A
    // missing thing gives no, also where a condition asks for the opposite, such as IsInteractable
    // false.
    bool Holds() final {
        const Thing* thing = Target.FindThing(OnIsland());
        return thing && HoldsFor(OnIsland(), *thing);
    }
    virtual bool HoldsFor(const Island& island, const Thing& thing) = 0;
    // Not described here, because the scripts call it "TutorObject" in some conditions and
    // "MapObject" in others. Each derived condition has to bind it in its own Describe.
    ScriptTarget Target;
};

struct CanUpgradeMapObject : ThingCondition {
    void Describe(Fields& f) override { f("TutorObject", Target); }
    bool HoldsFor(const Island& island, const Thing& thing) override {
        const Deed deed = island.DeedFor(thing);
        // The price is asked only where there is work or an upgrade to pay for; other deeds end
        // the question before the wallet is read.
        return (deed == Deed::Work || deed == Deed::Upgrade) && wallet->CanAfford(island.PriceOf(thing));
    }
    bool IsMissed() override { return IsGone(OnIsland(), Target.Name()); }
    Lazy<WalletController> wallet = Inject();
};

struct IsMaxStageMapObject : ThingCondition {
    void Describe(Fields& f) override { f("MapObject", Target); }
    bool HoldsFor(const Island& island, const Thing& thing) override { return island.IsFinished(thing); }
};

struct CheckCurrentStageMapObject : ThingCondition {
    void Describe(Fields& f) override { f("MapObject", Target), f(FIELDS(TargetStage)); }
    bool HoldsFor(const Island& island, const Thing& thing) override {
        // Stages count from 0 and the range is checked before the list is read. A thing with three
        // looks has the stages 0 to 2; 3 or -1 gives no.
        return TargetStage >= 0 && TargetStage < int(thing.looks.size()) && island.Look(thing) == thing.looks[TargetStage];
    }
    int TargetStage = 0;
};

struct CheckIsInteractableMapObject : ThingCondition {
    void Describe(Fields& f) override { f("TutorObject", Target), f(FIELDS(IsInteractable)); }
    bool HoldsFor(const Island& island, const Thing& thing) override {
        const Deed deed = island.DeedFor(thing);
        // Three deeds mean that a tap does nothing useful: nothing to do, under clouds, or no way
        // there. The brackets matter, as the whole answer is compared with IsInteractable.
        return (deed != Deed::Nothing && deed != Deed::UnderClouds && deed != Deed::NoWay) == IsInteractable;
    }
    bool IsInteractable = true;
};

struct CheckLockSelectableMapObject : ThingCondition {
    void Describe(Fields& f) override { f("MapObject", Target), f(FIELDS(IsLock)); }
    bool HoldsFor(const Island&, const Thing& thing) override { return arrows->IsLockSelectableMapObject(thing) == IsLock; }
    bool IsLock = false;
    Lazy<ExpeditionArrowController> arrows = Inject();
};

struct CheckAvailableRecipeInTargetConverter : ThingCondition {
    void Describe(Fields& f) override { f("TutorObject", Target), f(FIELDS(CraftId)); }
    bool HoldsFor(const Island& island, const Thing& thing) override {
        // Only a station is asked for its recipes; with another thing the answer is no.
        return thing.Does(ThingType::station) && std::ranges::count(island.Recipes(thing), CraftId, &CraftData::CraftId) > 0;
    }
    std::string CraftId;
};

struct CheckCharacterAnyActions : ScriptCondition {
    void Describe(Fields& f) override { f(FIELDS(IsAnyActionsExist)); }
    // Without a scene she counts as not busy, so IsAnyActionsExist false holds then.
    bool Holds() override { return (Scene() && Scene()->IsBusy()) == IsAnyActionsExist; }
    bool IsAnyActionsExist = false;
};

// Windows

/// Without a type: none is open.
struct CheckCurrentWindow : ScriptCondition {
    void Describe(Fields& f) override { f(FIELDS(WindowType)); }
    bool Holds() override {
        const Ref<WindowController> top = windows->CurrentWindow();
        // An open window must be of the wanted kind. With none open, only an empty WindowType
        // gives yes.
        return top ? top->Kind() == WindowType : !WindowType;
    }
    // The field has the same name as its type, so the type needs its namespace in front.
    velmora::WindowType WindowType;
    Lazy<WindowManager> windows = Inject();
};

// Makes the conditions known when the constant is initialized. ThingCondition isn't in the list,
// as it is only a base and can't be created itself.
const bool areConditionsKnown =
    (TreeTasks::Add<AnyTutorialInProgress, CheckFlagState, CheckTutorState, CheckQuestCompleted, CheckQuestStarted, CheckDialogState,
                    IsDialogExists, CheckCompendiumQuestAvailable, CheckEnergyAmount, CheckAvailabilityResources,
                    CheckIsActiveCurrentLocation, CheckRegionAvailable, CheckAvailableMapObjects, CanUpgradeMapObject, IsMaxStageMapObject,
                    CheckCurrentStageMapObject, CheckIsInteractableMapObject, CheckLockSelectableMapObject,
                    CheckAvailableRecipeInTargetConverter, CheckCharacterAnyActions, CheckCurrentWindow>(),
     true);

}

}
