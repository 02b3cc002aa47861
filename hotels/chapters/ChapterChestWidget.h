#pragma once
#include "core/SceneSingleton.h"
#include "engine/object/Component.h"
#include "state/progress/LevelId.h"
#include "ui/activities/LobbyStep.h"
#include <optional>

namespace velmora {

class ActivitiesController;
class CashData;
class ChapterChestController;
class GivingOutAwardsController;
class HotelLocationInfosFacade;
class ProgressControllerFacade;
class RewardedMilestonesProgressBarView;
class Text;
class TooltipSummoner;
struct ActivityBlockers;

/// How far the player is in the chapter, and the chests along its levels.
class ChapterChestWidget : public Component {
public:
    void Describe(Fields& f) override;
    /// A level was won, and the bar does not know it yet.
    bool CanShowBarAnim();
    Task<> Play();

protected:
    void OnEnable() override;

private:
    bool NoteWin();   // once for each
    void UpdateWidget();
    void SetupBar(LevelId level);
    Task<> Open(CashData present);

    Ref<Text> chapterLabel;
    Ref<Node> chapterCheck;   // the story is over
    Ref<TooltipSummoner> chapterTooltip;
    Ref<RewardedMilestonesProgressBarView> bar;
    std::optional<LevelId> justWon;

    ProgressControllerFacade& progress = Inject();
    HotelLocationInfosFacade& hotels = Inject();
    ChapterChestController& chests = Inject();
    GivingOutAwardsController& awards = Inject();
    ActivitiesController& activities = Inject();
    ActivityBlockers& blockers = Inject();
    WindowManager& windows = Inject();
};

/// After a win the bar grows, and a chest that it reaches opens.
class ShowChestReward : public LobbyStep {
public:
    bool IsWanted() const override { return widget && widget->IsActive() && widget->CanShowBarAnim(); }
    Task<> Show() override { return widget->Play(); }

private:
    SceneSingleton<ChapterChestWidget> widget;
};

}
