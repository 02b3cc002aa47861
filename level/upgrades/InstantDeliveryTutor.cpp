/*
 * Teaches the player about the instant delivery buff, in one of two places. InstantDeliveryTutor
 * starts its lesson when a displayed reward contains the buff's item; InstantDeliveryLobbyTutor
 * does so as a lobby step while the buff is running and the journal's waypoint exists. Both check
 * and set the same passed flag in BuffController, so finishing either lesson keeps both from
 * starting again.
 */
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "meta/rewards/RewardLesson.h"
#include "state/wallet/BranchedItems.h"
#include "state/wallet/BuffController.h"
#include "ui/activities/LobbyStep.h"
#include "ui/scenes/Waypoint.h"
#include <algorithm>

namespace velmora {

namespace {

/// What it means when upgrades arrive at once.
class InstantDeliveryTutor : public RewardLesson {
public:
    void CustomizeRewards(std::vector<RewardDisplayingModel>& rewards) override {
        for (RewardDisplayingModel& reward : rewards)
            if (!reward.IsLockedRewards) CustomizeFreeReward(reward.CashData);
    }
    void CustomizeFreeReward(CashData& reward) override {
        // The passed flag is set only when the lesson ends, so the running task is what keeps a
        // second matching reward from starting it twice.
        if (CanShowTutor(reward) && teaching.IsDone()) teaching = Teach();
    }

private:
    bool CanShowTutor(const CashData& reward) const {
        const bool isThere = std::ranges::any_of(reward.Items(), [this](const auto& entry) {
            const auto& [id, seconds] = entry;
            // An entry of 0 seconds does not count, and the id is reduced to its unbranched name
            // before it is compared.
            return seconds > 0 && GetDeCodedOrDefaultItemInfo(id, "Core").deBranchedItemName == item;
        });
        return isThere && !buffs.IsTutorPassed(BuffController::InstantDeliveryTutorId) && buffs.IsBuffAvailable(BuffName::InstantDelivery);
    }
    Task<> Teach() {
        const std::vector<LessonStep> steps{{.says = "Tutorials/InstantDelivery/Hostess_1", .at = {"item"}},
                                            {.says = "Tutorials/InstantDelivery/Hostess_2"}};
        // An explanation that is broken off leaves the flag unset, so a later reward can start it
        // again.
        if (co_await Explain(item, BuffController::InstantDeliveryTutorId, steps))
            buffs.SetTutorPassed(BuffController::InstantDeliveryTutorId);
    }

    const std::string item = ItemIds::BuffItemIds().Get(BuffName::InstantDelivery);
    Task<> teaching;
    BuffController& buffs = Inject();
};

/// To who got it without a window: at the journal, where its time runs.
class InstantDeliveryLobbyTutor : public LobbyStep {
    static constexpr const char* journal = "JournalSummoner";

    bool IsWanted() const override {
        return buffs.IsBuffEffective(BuffName::InstantDelivery) && !buffs.IsTutorPassed(BuffController::InstantDeliveryTutorId) &&
               !Waypoint::GetAll(journal).empty();
    }
    Task<> Show() override {
        Lesson lesson(BuffController::InstantDeliveryTutorId);
        const auto says = [](const char* line) { return LessonStep{.says = line, .at = {journal}, .tap = LessonTap::Anywhere}; };
        // Leaving here skips the flag, so the step stays wanted while the buff runs.
        if (!co_await lesson.Play({says("Tutorials/InstantDelivery/Hostess_1"), says("Tutorials/InstantDelivery/Hostess_2")})) co_return;
        buffs.SetTutorPassed(BuffController::InstantDeliveryTutorId);
        lesson.End();
    }
    BuffController& buffs = Inject();
};

const LobbySteps<InstantDeliveryLobbyTutor> steps;
const Installer instantDeliveryTutorInstaller("InstantDeliveryTutor",
                                              [](Container& c) { c.Single<InstantDeliveryTutor>().As<IRewardDisplayCustomizer>(); });
}

}
