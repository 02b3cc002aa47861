#include "core/events/WindowEvents.h"
#include "engine/object/Scenes.h"
#include "engine/tree/TreeTask.h"
#include "ui/tooltips/TooltipSummoner.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

/// {"FindTooltip": "Bonuses/Info", "parent": "$panel", "result": "$found"} looks there, or in the whole game, for what says this.
class FindTooltip : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(tooltip, parent, result)); }
    TaskStatus OnUpdate() override {
        Node& where = *parent ? **parent : scenes->Stage();
        for (const Ref<TooltipSummoner>& summoner : where.FindAll<TooltipSummoner>(bool(*parent)))
            if (summoner->LocaleKey() == *tooltip) {
                *result = summoner->node;
                break;
            }
        return TaskStatus::Success;
    }
    Var<std::string> tooltip;
    Var<Ref<Node>> parent, result;
    Lazy<Scenes> scenes = Inject();
};

/// For a window and what becomes of it.
class WindowTask : public TreeTask {
protected:
    /// Ends with success from the moment when such a window is in that state.
    void Accept(const Ref<WindowController>& found) {
        if (found) *window = found->node;
        isComplete = isComplete || found;
    }
    TaskStatus OnUpdate() override { return isComplete ? TaskStatus::Success : TaskStatus::Running; }

    WindowType windowType;
    Var<Ref<Node>> window;
    bool isComplete = false;
    Lazy<WindowManager> windows = Inject();
};

/// {"ShowWindow": "JournalWindow"} opens it, unless `dontCall` says that somebody else will, and waits until one shows.
class ShowWindow : public WindowTask {
    void Describe(Fields& f) override { f(FIELDS(windowType, dontCall, window)); }
    void OnStart() override {
        isComplete = !windowType;
        Accept(windows->TryGetOpenedWindow(windowType));
        Listen<&ShowWindow::OnWindow>();
        if (!dontCall) windows->ShowWindow(windowType);
    }
    void OnWindow(const Window_Show& e) {
        if (e.Window->Kind() == windowType) Accept(e.Window);
    }
    bool dontCall = false;
};

/// {"WaitWindowState": "Hidden", "windowType": "JournalWindow"}
class WaitWindowState : public WindowTask {
    void Describe(Fields& f) override { f(FIELDS(windowState, windowType, window)); }
    void OnStart() override {
        isComplete = !windowType;
        const Ref<WindowController> open = windows->TryGetOpenedWindow(windowType);
        if (open && open->State() == windowState) Accept(open);
        Listen<&WaitWindowState::OnState>();
    }
    void OnState(const Window_StateChange& e) {
        if (e.Window->Kind() == windowType && e.Window->State() == windowState) Accept(e.Window);
    }
    WindowState windowState = WindowState::Shown;
};

const bool scenarioTasksAreKnown = (TreeTasks::Add<FindTooltip, ShowWindow, WaitWindowState>(), true);
}

}
