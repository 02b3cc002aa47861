/*
 * Plays two lessons about guests whom one can call, one as a step in the lobby and one on a
 * logbook's road of presents. They follow each other through flags in GuestBoosterController: the
 * lobby lesson waits for LevelTutorId and sets CoreTutorId, the road lesson waits for CoreTutorId
 * and sets ExpeditionTutorId. A flag is set after the last step was seen, so a lesson that was cut
 * short can come again.
 */
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "expedition/logbook/ExpeditionBattlePassModel.h"
#include "expedition/logbook/GuestBoosterExpeditionTutorial.h"
#include "level/boosters/BoosterShop.h"
#include "level/boosters/GuestBoosterController.h"
#include "meta/lessons/Lesson.h"
#include "meta/rewards/PassRoadView.h"
#include "ui/activities/LobbyStep.h"
#include "ui/scenes/Waypoint.h"

namespace velmora {

static const Installer guestBoosterExpeditionTutorial("GuestBoosterExpeditionTutorial",
                                                      [](Container& c) { c.Single<GuestBoosterExpeditionTutorial>(); });

/// Himself, or pieces of his invitation.
bool GuestBoosterExpeditionTutorial::BringsGuest(const CashData& reward) const {
    // Boosters and tokens are both lists of items with a key, so one test serves for the guest
    // himself and for pieces of his invitation.
    const auto isGuest = [this](const auto& item) { return guests.IsGuestBooster(item.key); };
    const auto boosters = reward.Boosters(), tokens = reward.Tokens();
    return std::ranges::any_of(boosters, isGuest) || std::ranges::any_of(tokens, isGuest);
}

Task<> GuestBoosterExpeditionTutorial::Play(const ExpeditionBattlePassModel& logbook, Ref<PassRoadView> road) {
    constexpr const char* id = GuestBoosterController::ExpeditionTutorId;
    if (!guests.IsActive() || guests.IsTutorShown(id) || !guests.IsTutorShown(GuestBoosterController::CoreTutorId)) co_return;
    // Marks are searched from the start of the road, the free line before the paid one, and the
    // first hit ends the method. A guest on the paid line of mark 3 therefore wins over one on the
    // free line of mark 4.
    for (int mark = 0; mark < logbook.LineCount(); ++mark)
        for (PassLine line : {PassLine::Free, PassLine::Paid}) {
            if (!BringsGuest(logbook.Mark(mark)[line].reward)) continue;
            Lesson lesson(id);
            co_await road->ScrollTo(mark, 1).Ended();
            // The window may be closed while the road scrolls, and then there is nothing left to
            // point at. The flag stays unset.
            if (!road) co_return;
            const bool isSeen = co_await lesson.Step({.says = "Tutorials/GuestBooster/Feature/BP/Hostess_1",
                                                      .at = {road->RewardAt(mark, line)->node},
                                                      .who = TalkerPortrait::Elizabeth,
                                                      .stands = line == PassLine::Free ? TalkerAnchor::TopLeft : TalkerAnchor::BottomLeft,
                                                      .tap = LessonTap::Anywhere});
            if (!isSeen) co_return;
            guests.SetTutorShown(id);
            co_return lesson.End();
        }
}

namespace {

/// Tells in the lobby where such guests can be had.
class GuestBoosterCoreTutorialActivity : public LobbyStep {
    static constexpr const char *island = "ExpeditionLobbyButton", *preview = "ExpeditionTeaserWidget";

    bool IsWanted() const override {
        // One of the two waypoints must be in the lobby, because Show() needs something to point
        // at.
        return guests.IsActive() && guests.IsTutorShown(GuestBoosterController::LevelTutorId) &&
               !guests.IsTutorShown(GuestBoosterController::CoreTutorId) &&
               !(Waypoint::GetAll(island).empty() && Waypoint::GetAll(preview).empty());
    }
    Task<> Show() override {
        const bool isOpen = !Waypoint::GetAll(island).empty();
        // The prefix is completed with "Hostess_1" and "Hostess_2", so both steps speak about the
        // same state of the island, as it was when the lesson began.
        const std::string says = isOpen ? "Tutorials/GuestBooster/Feature/Exp_Active/" : "Tutorials/GuestBooster/Feature/No_Exp_Open/";
        Lesson lesson(GuestBoosterController::CoreTutorId);
        if (!co_await lesson.Step({.says = says + "Hostess_1",
                                   .at = {isOpen ? island : preview},
                                   .who = TalkerPortrait::Elizabeth,
                                   .tap = LessonTap::Anywhere}))
            co_return;
        // Without the shop the lesson has one step and still counts as shown. If this second step
        // is broken off, the first one is repeated next time too.
        if (shop.IsFeatureEnabled() && !co_await lesson.Step({.says = says + "Hostess_2",
                                                              .at = {"JournalSummoner"},
                                                              .who = TalkerPortrait::Elizabeth,
                                                              .stands = TalkerAnchor::BottomRight,
                                                              .tap = LessonTap::Anywhere}))
            co_return;
        guests.SetTutorShown(GuestBoosterController::CoreTutorId);
        lesson.End();
    }

    GuestBoosterController& guests = Inject();
    BoosterShopEnabledDataProvider& shop = Inject();
};

const LobbySteps<GuestBoosterCoreTutorialActivity> guestBoosterSteps;

}

}
