/*
 * Lets expedition scripts open windows, wait for them, close them and work in the craft window.
 * The craft window is looked up again whenever a task needs it, since the player may close it
 * between two updates. The waits stay Running until the window manager reports what they want, and
 * only the wait for a window to appear has a deadline. The craft tasks share one OnUpdate that
 * hands the open window to Do.
 */
#include "core/events/WindowEvents.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "engine/time/Clock.h"
#include "expedition/ExpeditionStock.h"
#include "expedition/scripts/ScriptTask.h"
#include "expedition/windows/ExpeditionCraftWindow.h"
#include "expedition/windows/ExpeditionDialogsWindow.h"
#include "state/wallet/WalletController.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

constexpr double longestWindowWait = 10;   // seconds in which the player could open it

struct WindowTask : ScriptTask {
    Lazy<WindowManager> windows = Inject();
};

/// {"ShowExpeditionWindow": {"WindowType": "ExpeditionDialogsWindow", "DialogId": 3}}, or a window that needs nothing.
class ShowExpeditionWindow : public WindowTask {
    struct ExpeditionWindowInfo {
        // The type is qualified because the field has the same name and would otherwise hide it
        // inside the struct.
        velmora::WindowType WindowType;
        std::uint64_t DialogId = 0;
        void Describe(Fields& f) { f(FIELDS(WindowType, DialogId)); }
    };
    void Describe(Fields& f) override { f(FIELDS(WindowInfo)); }
    TaskStatus OnUpdate() override {
        if (windows->IsWindowOpened(WindowInfo.WindowType)) return TaskStatus::Success;
        if (WindowInfo.WindowType != windowType<ExpeditionDialogsWindow>) {
            windows->ShowWindow(WindowInfo.WindowType, "expedition");
            return TaskStatus::Success;
        }
        // Looked up among the dialogs of the island in play; an id that isn't there throws instead
        // of opening a window without a dialog.
        const auto* dialog = FindBy(OnIsland().data.dialogDates, WindowInfo.DialogId, &IslandDialog::Id);
        if (!dialog) throw std::runtime_error(Format("there is no dialog {0}", WindowInfo.DialogId));
        windows->ShowWindow<ExpeditionDialogsWindow>("expedition", *dialog);
        return TaskStatus::Success;
    }
    ExpeditionWindowInfo WindowInfo;
};

class WaitForWindow : public WaitForPlayer {
protected:
    void Describe(Fields& f) override { f(FIELDS(WindowType)); }
    velmora::WindowType WindowType;
    Lazy<WindowManager> windows = Inject();
};

/// Gives up when the player does something else.
class WaitWindowShown : public WaitForWindow {
    void OnStart() override { Extend(); }
    void Extend() { end = Clock::RealNow() + longestWindowWait; }
    TaskStatus OnUpdate() override {
        // Asked before the deadline, so a window that appears at the last moment still counts as
        // Success.
        if (windows->IsWindowOpenedAndShown(WindowType)) return TaskStatus::Success;
        // Only idle time counts. If the wait starts at 100 the end is 110, but a lesson still
        // showing at 130 moves it to 140. Scene() is tested first as there may be none.
        if (Player().IsShowing() || windows->IsBusy() || (Scene() && Scene()->IsBusy())) Extend();
        return Clock::RealNow() > end ? TaskStatus::Failure : TaskStatus::Running;
    }
    double end = 0;
};

class WaitWindowHide : public WaitForWindow {
    TaskStatus OnUpdate() override {
        // A window still loading may not count as open yet, and the wait mustn't end before it has
        // come. The question names no type, so another window that is loading holds the script up
        // too.
        const bool isOnItsWay = windows->HasWindowLoadingInCoroutine();
        return windows->IsWindowOpened(WindowType) || isOnItsWay ? TaskStatus::Running : TaskStatus::Success;
    }
};

class WaitUntilNoOpeningWindows : public WaitForPlayer {
    TaskStatus OnUpdate() override { return windows->IsFree() ? TaskStatus::Success : TaskStatus::Running; }
    Lazy<WindowManager> windows = Inject();
};

class HideCurrentWindow : public WindowTask {
    void OnStart() override {
        if (const Ref<WindowController> top = windows->CurrentWindow()) top->Hide();
    }
};

// Where things are made

struct CraftTask : WindowTask {
    void Describe(Fields& f) override { f(FIELDS(CraftProductId)); }
    TaskStatus OnUpdate() override {
        const Ref<ExpeditionCraftWindow> window = windows->CurrentWindow<ExpeditionCraftWindow>();
        // Do gets a reference, so it can rely on the window being there; when the craft window
        // isn't the current one, the task fails.
        return window && Do(*window) ? TaskStatus::Success : TaskStatus::Failure;
    }
    virtual bool Do(ExpeditionCraftWindow& window) = 0;
    Var<std::string> CraftProductId;
};

struct CheckAvailableRecipe : CraftTask {
    bool Do(ExpeditionCraftWindow& window) override { return bool(window.TryGetRecipeCardView(*CraftProductId)); }
};

struct SelectCraftProductCard : CraftTask {
    bool Do(ExpeditionCraftWindow& window) override { return window.TrySelectRecipeCardView(*CraftProductId); }
};

/// The house pays what is lacking for one.
struct AddRequiredCraftResources : CraftTask {
    // The window goes unused here, yet it must be current, as CraftTask fails before calling Do
    // otherwise. An unknown recipe fails; when nothing is lacking, the wallet is left alone and
    // the task succeeds.
    bool Do(ExpeditionCraftWindow&) override {
        const Island& island = OnIsland();
        const auto* recipe = FindBy(island.data.craftData, *CraftProductId, &CraftData::CraftId);
        if (!recipe) return false;
        const CashData lacking = stock->Missing(island.PriceOf(*recipe));
        if (!lacking.IsEmpty()) wallet->Payroll(lacking, {"expedition_tutorial"});
        return true;
    }
    Lazy<ExpeditionStock> stock = Inject();
    Lazy<WalletController> wallet = Inject();
};

/// Points at how many of one are being made, and then shows what a tap there does.
class ShowCraftProductCardQueue : public ScriptTask {
    void Describe(Fields& f) override { f(FIELDS(CraftProductId, TalkersData)); }
    Ref<CraftRecipeItemView> Card() const {
        const Ref<ExpeditionCraftWindow> window = windows->CurrentWindow<ExpeditionCraftWindow>();
        return window ? window->TryGetRecipeCardView(*CraftProductId) : Ref<CraftRecipeItemView>();
    }
    void OnStart() override {
        const Ref<CraftRecipeItemView> card = Card();
        // Decided afresh at each start, so that a second run doesn't go by the first. If there is
        // no card or its counter is hidden, nothing is pointed at and OnUpdate fails.
        isShown = card && card->QueueCounter().IsActive();
        if (isShown) Player().Show({.at = {Ref(&card->QueueCounter())}, .tap = LessonTap::Anywhere}, TalkersData);
    }
    TaskStatus OnUpdate() override {
        if (isShown && Player().IsShowing()) return TaskStatus::Running;
        // The card is fetched again after the lesson, as the window may have closed while it was
        // showing.
        const Ref<CraftRecipeItemView> card = Card();
        if (!isShown || !card) return TaskStatus::Failure;
        card->ShowQueueTooltip();
        return TaskStatus::Success;
    }
    Var<std::string> CraftProductId;
    std::vector<TalkerData> TalkersData;
    bool isShown = false;
    Lazy<WindowManager> windows = Inject();
};

/// What is being made can be hurried for nothing, until the script ends at the latest.
class CraftWindowSetSpeedUpState : public ScriptTask {
    void Describe(Fields& f) override { f(FIELDS(Enable)); }
    void OnStart() override { OnIsland().isHurryFree = Enable; }
    void OnTreeEnd() override {
        // By the end of the tree the island may be gone, so it is tested here, unlike in OnStart,
        // which needs one.
        if (const Ref<Island> island = Here().TheIsland()) island->isHurryFree = false;
    }
    bool Enable = false;
};

const bool areWindowTasksKnown = (TreeTasks::Add<ShowExpeditionWindow, WaitWindowShown, WaitWindowHide, WaitUntilNoOpeningWindows,
                                                 HideCurrentWindow, CheckAvailableRecipe, SelectCraftProductCard, AddRequiredCraftResources,
                                                 ShowCraftProductCardQueue, CraftWindowSetSpeedUpState>(),
                                  true);

}

}
