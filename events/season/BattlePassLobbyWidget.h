#pragma once
#include "ui/lobby/LobbyButton.h"
#include "ui/widgets/IFlyingResourceTarget.h"

namespace velmora {

class ActivitiesController;
class Animator;
class BattlePassModel;
class BattlePassPersistentDataProvider;
class CharacterCommentsController;
class Image;
class PrettyTimer;
class Text;
class TimeController;
class TooltipSummoner;
class WindowManager;
struct Level_End;

/// When the tile may say by itself that presents wait: once after the start, then after levels, but not after each.
class BattlePassInvitation : public Object {
public:
    BattlePassInvitation();
    bool IsWanted() const;
    void OnShown() { isArmed = false, wasShown = true; }

private:
    void OnLevelEnd(const Level_End& event);

    BattlePassModel& season = Inject();
    BattlePassPersistentDataProvider& seen = Inject();
    TimeController& time = Inject();
    DateTime lastVictory, lastLoss;   // of this run
    bool isArmed = false, wasShown = false;
};

/// The season's tile: its emblem, the time left, and how many presents wait. Points that the player has won are counted up here.
class BattlePassLobbyWidget : public LobbyButton, public IFlyingResourceTarget {
public:
    void Describe(Fields& f) override;
    /// Shows what has come since the last time. A press hurries it.
    Task<> AnimateScore();

    bool Takes(std::string_view itemId) const override;
    Vec2 Position() const override;
    using LobbyButton::Release;
    void Release(int amount) override;

protected:
    void OnEnable() override;

private:
    Task<> Answer() override;
    bool HasPresent() override;
    void OnChanged() { RefreshDot(); }
    Task<> Invite();
    void NoteScore();

    Ref<Image> emblem;
    Ref<PrettyTimer> timer;
    Ref<Text> pendingRewardsCountText, scoreText;
    Ref<Node> currencyIncome;   // flies up with the new points
    Ref<Node> effectAvailableRewards;
    Ref<TooltipSummoner> tooltip;

    BattlePassModel& season = Inject();
    BattlePassPersistentDataProvider& seen = Inject();
    BattlePassInvitation& invitation = Inject();
    ActivitiesController& activities = Inject();
    CharacterCommentsController& staff = Inject();
    WindowManager& windows = Inject();
};

}
