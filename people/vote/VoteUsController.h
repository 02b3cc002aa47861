#pragma once
#include "engine/object/Inject.h"
#include "state/configs/AutoLiveopsDataSet.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class AnalyticsController;
class Button;
class IStateProvider;
class NetworkController;
class ProgressControllerFacade;
class Texts;
class TimeController;
struct BuildConfigsSettings;
struct Level_End;
namespace state::vote_us {
struct VoteUsState;
}

/// When players can vote for the game somewhere.
struct VoteUsScheduleSet : ScheduleDataSet {};

/// While they can, it asks a player for his vote: seldom, at a good moment, and never again once he has agreed.
class VoteUsController : public Object {
public:
    VoteUsController();

    bool IsVoteUsEventActive() const;
    bool IsVoteRequired() const;
    /// The next question comes many won levels later.
    void SetOfferedOnLevel(bool isOffered);
    /// He agrees: opens the page where he can.
    void ShowVoteUsActivity();

private:
    state::vote_us::VoteUsState& Saved() const;
    void NoticeUpdate();
    void OnLevelEnd(const Level_End& level);

    const LiveopsConfig<VoteUsScheduleSet> schedule;
    BuildConfigsSettings& build = Inject();
    ProgressControllerFacade& progress = Inject();
    IStateProvider& stateProvider = Inject();
    NetworkController& network = Inject();
    TimeController& time = Inject();
    Texts& texts = Inject();
};

class VoteUsWindow : public WindowController {
public:
    void Describe(Fields& f) override;
    std::function<void()> CreateCommand() override {
        return [this] { Reject(); };
    }

protected:
    void OnEnable() override;

private:
    void Agree();
    void Reject();

    Ref<Button> yesButton, noButton;
    VoteUsController& voteUsController = Inject();
    AnalyticsController& analytics = Inject();
};

}
