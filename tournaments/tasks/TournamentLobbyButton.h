#pragma once
#include "tournaments/contest/Contest.h"
#include "ui/lobby/LobbyButton.h"

namespace velmora {

class AnimatedProgressBar;
class PrettyTimer;
class TournamentQuestController;
class TournamentTaskIcon;
class Variant;

/// A contest's tile in the lobby: the task that runs with its bar, or else its vehicle and the time that is left.
///
/// It stands as the player saw it last. What has happened since plays when the lobby gives it its turn: the bar fills, then the task is
/// done or lost. How it ended stays marked until the player has looked at his tasks.
class TournamentLobbyButtonWidgetBase : public LobbyButton {
public:
    void Describe(Fields& f) override;
    bool HasPresent() override;

    bool HasChanged() const { return Now() != Shown(); }
    void PlayChange() { Run(change = ChangeState()); }
    bool IsChanging() const { return !change.IsDone(); }

protected:
    explicit TournamentLobbyButtonWidgetBase(TournamentQuestController& tasks);
    void OnEnable() override;
    virtual Task<> ShowInfoWindow() = 0;
    virtual Task<> ShowMainWindow(ContestTab tab) = 0;

private:
    /// As it is saved.
    enum class State { NoActivate, Announcement, Active, ActiveQuest, RatingPreview };
    struct Look {
        State state{};
        std::string questId;   // of the task that runs
        int progress = 0;
        bool operator==(const Look&) const = default;
    };
    State CalcState() const;
    Look Now() const;
    Look Shown() const;
    void Refresh();
    void Draw();
    bool HasDot() override;
    Task<> Answer() override;
    Task<> ChangeState();
    Task<> PlayTask(std::string taskId);

    TournamentQuestController& tasks;
    Ref<Node> vehicle, taskCard;
    Ref<TournamentTaskIcon> taskIcon;
    Ref<AnimatedProgressBar> progressBar;
    Ref<PrettyTimer> timer;
    Ref<Variant> mark;    // in the corner, how the last task ended
    Ref<Variant> stamp;   // over the task, as it ends
    Task<> change;
};

}
