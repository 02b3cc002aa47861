/*
 * Plays a lesson of four lines about the guests one can call: the first points at three boosters
 * together, the others at one each. IsAvailable offers it while the feature is active, the lesson
 * is not marked as shown and at least one configured booster is available. Play waits for the
 * stage, holds the orders frozen while it speaks, and marks the lesson only when it was seen.
 */
#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "engine/AtEnd.h"
#include "engine/object/Container.h"
#include "level/boosters/GuestBoosterController.h"
#include "level/hud/StageUI.h"
#include "level/orders/FrozenOrders.h"
#include "level/tutorial/LevelTutorialController.h"
#include "meta/lessons/Lesson.h"
#include "state/configs/ApplicationConfig.h"
#include "state/wallet/BoostersController.h"
#include "state/wallet/BoostersDataSet.h"
#include <algorithm>

namespace velmora {

/// Introduces the guests whom one can call, all of them and then each.
class GuestBoosterLevelTutorial : public Object, public ILevelTutorial {
public:
    bool IsAvailable() override {
        return guests.IsActive() && !guests.IsTutorShown(GuestBoosterController::LevelTutorId) &&
               std::ranges::any_of(config.DataSet().GuestBoosterDataList(),
                                   [this](const GuestBoosterData& each) { return boosters.IsBoosterAvailable(each.boosterName); });
    }
    bool InProgress() const override { return isSpeaking; }
    Task<> Play() override {
        // Show looks for its nodes through stage, so the stage must be there before the steps are
        // built. InProgress stays false during this wait.
        co_await Until([this] { return stage && stage->IsActive() && !ScreenLock::IsAny(); });
        isSpeaking = true;
        // Resets the flag on every way out, the early co_return included; otherwise InProgress
        // would stay true for good.
        AtEnd silent([this] { isSpeaking = false; });
        FrozenOrders patient(GuestBoosterController::LevelTutorId);
        Lesson lesson(GuestBoosterController::LevelTutorId);
        using enum BoosterName;
        const bool isSeen = co_await lesson.Play({Show("Hostess_1", {GuestDoubleIncome, GuestJokerSuite, GuestGoldenOrder}),
                                                  Show("Hostess_2", {GuestDoubleIncome}), Show("Hostess_3", {GuestJokerSuite}),
                                                  Show("Hostess_4", {GuestGoldenOrder})});
        // Leaving here keeps the flag unset, so IsAvailable can offer the lesson again.
        if (!isSeen) co_return;
        guests.SetTutorShown(GuestBoosterController::LevelTutorId);
        lesson.End();
    }

private:
    LessonStep Show(const std::string& line, std::initializer_list<BoosterName> wanted) const {
        LessonStep step{.says = "Tutorials/GuestBooster/Feature/Open/" + line,
                        .who = TalkerPortrait::Elizabeth,
                        .stands = TalkerAnchor::BottomRight,
                        .tap = LessonTap::Anywhere,
                        .mayBeMissing = wanted.size() == 1};   // he may not have that one yet
        // The nodes are found by the booster's text, the name StageBoosterButton gives itself in
        // SetupButton; the two must stay alike.
        for (BoosterName booster : wanted) step.at.emplace_back(stage->node->FindNode(ToText(booster)));
        return step;
    }

    GuestBoosterController& guests = Inject();
    BoostersController& boosters = Inject();
    ApplicationConfig<BoostersDataSet>& config = Inject();
    SceneSingleton<StageUI> stage;
    bool isSpeaking = false;
};

static const Installer guestBoosterLevelTutorialInstaller("GuestBoosterLevelTutorial",
                                                          [](Container& c) { c.Single<GuestBoosterLevelTutorial>().As<ILevelTutorial>(); });
}
