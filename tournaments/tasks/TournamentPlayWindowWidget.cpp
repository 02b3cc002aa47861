/*
 * Shows the running task of race or regatta in the window before a level. For each contest a
 * LevelWidget offers a look to that window on condition that there is a task, and the view of that
 * look fills in icon, description and bar when it is enabled. Both read the same task controller
 * but never call each other.
 */
#include "core/Installer.h"
#include "core/Of.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "meta/quests/QuestTaskDescriptionText.h"
#include "tournaments/tasks/TournamentQuestController.h"
#include "tournaments/tasks/TournamentTaskIcon.h"
#include "ui/external/LevelWidget.h"
#include "ui/widgets/AnimatedProgressBar.h"
#include <algorithm>

namespace velmora {

namespace {

/// The task that runs, beside the level that may bring it further.
class TournamentPlayWindowWidgetBase : public ExternalWidgetView {
public:
    void Describe(Fields& f) override { f(FIELDS(questIconImage, questProgressBarView, descriptionText)); }

protected:
    explicit TournamentPlayWindowWidgetBase(TournamentQuestController& tasks) : tasks(tasks) {}

private:
    void OnEnable() override {
        const QuestRuntime* running = tasks.GetActiveQuest();
        // The view can be enabled without a task, for instance if it ended after the controller
        // was asked; it then leaves its parts as they are.
        if (!running) return;
        const QuestData& task = running->SourceData();
        const auto [target, done] = tasks.GetQuestProgress(task);
        questIconImage->Show(task);
        descriptionText->UpdateView(task);
        // The pair gives the target first, while the bar wants the progress first. A target of 0
        // becomes 1.
        questProgressBarView->Init(float(done), float(std::max(target, 1)));
    }

    TournamentQuestController& tasks;
    Ref<TournamentTaskIcon> questIconImage;
    Ref<AnimatedProgressBar> questProgressBarView;
    Ref<QuestTaskDescriptionText> descriptionText;
};

struct RacePlayWindowWidget : Of<RaceTournamentQuestController, TournamentPlayWindowWidgetBase> {};
struct RegataPlayWindowWidget : Of<RegataTournamentQuestController, TournamentPlayWindowWidgetBase> {};

/// Shows where there is a task that can still be finished.
struct TournamentPlayWindowWidgetController : LevelWidget {
    // The condition gives 1 for an active contest with a running task and 0 otherwise. It is a
    // function and not a value, so the answer follows the tasks. It keeps a reference to them, so
    // they must outlive this widget.
    TournamentPlayWindowWidgetController(TournamentQuestController& tasks, const char* look)
        : LevelWidget("Regata", {{WidgetPlace::PlayWindow, look, [&tasks] { return int(tasks.IsActivate() && tasks.GetActiveQuest()); }}}) {
    }
};
// A string literal can't be a template argument, but a named array with static storage can, so the
// looks stand here.
constexpr char raceLook[] = "RacePlayWindowWidget", regattaLook[] = "RegataPlayWindowWidget";

const Installer tournamentPlayWindowWidgetInstaller("TournamentPlayWindowWidgetInstaller", [](Container& c) {
    // The names in the looks above are those of these two types, so a renamed view needs its look
    // changed too.
    ComponentTypes::Add<RacePlayWindowWidget, RegataPlayWindowWidget>();
    c.Single<Of<RaceTournamentQuestController, TournamentPlayWindowWidgetController, raceLook>>().As<IExternalWidget>();
    c.Single<Of<RegataTournamentQuestController, TournamentPlayWindowWidgetController, regattaLook>>().As<IExternalWidget>();
});
}

}
