#pragma once
#include "events/petshow/PetShowController.h"
#include "meta/track/RedirectToPlayWindow.h"
#include "ui/widgets/PooledObjectsCollection.h"
#include "ui/windows/TournamentInfoWindow.h"

namespace velmora {

class AvatarViewController;
class Confetti;
class EventGifts;
class GivingOutAwardsController;
class PetView;
class ScrollList;
class SimpleRewardWidget;
class TournamentPresentBubbleSummoner;
class WindowManager;
struct PetData;

/// One who takes part: his face, his name and his pet.
class PetShowAvatar : public Component {
public:
    void Describe(Fields& f) override;
    void SetPlayer(const Racer& racer);

protected:
    Ref<PetView> pet;

    PetShowController& show = Inject();

private:
    Ref<AvatarViewController> avatar;
    Ref<Text> playerNameText;
};

/// His lane on the meadow. The pet runs there as fast as its kind does.
class PetShowPlayerProgressView : public PetShowAvatar {
public:
    void Describe(Fields& f) override;
    void Init(const Racer& racer, int finish);
    int PlayerId() const { return playerId; }
    Node& FinishRewardHolder() const { return *finishRewardHolder; }

    void Put(float level);   // beyond the finish: beside the prize
    Task<> MovePlayerToLevel(int level);
    /// Through the finish, to the prize.
    Task<> PlayGetRewardAnim();

private:
    float PlaceOf(float level) const;   // on the track, from its middle
    Task<> RunTo(float level);

    Ref<Node> track, runner, dust, own, finishRewardHolder;
    Ref<Text> levelProgressText, post;
    PooledObjectsCollection<Text> posts;
    int playerId = 0, finish = 1;
    float at = 0, speed = 1;
    Pets& pets = Inject();
};

/// What waits for one of the first three, in the lane of whoever holds that place.
class PetShowFinishRewardView : public Component {
public:
    void Describe(Fields& f) override;
    void SetModel(const RacePresent& prize);

private:
    Ref<TournamentPresentBubbleSummoner> rewardsTooltip;
    Ref<Node> present;
};

/// The race on its meadow, with a public behind the fence. It goes on from where the player saw it last; whoever comes to the finish gets
/// his prize.
class PetShowMainWindow : public RedirectToPlayWindow {
public:
    void Describe(Fields& f) override;
    void Setup();
    std::function<void()> CreateCommand() override;

protected:
    void OnEnable() override;

private:
    Task<> Follow();
    Task<> MovePlayers();
    Task<> GiveOutPrizes();
    void ReplaceRewards(bool isFast);
    void Cheer();
    void SetWindowState(velmora::SprintState state);
    void OnEnded() { Hide(true); }
    Ref<PetShowPlayerProgressView> LaneOf(int playerId) const;

    Ref<Text> titleText, infoText;
    Ref<PrettyTimer> timer;
    Ref<PetShowPlayerProgressView> lane;
    std::vector<Ref<PetShowFinishRewardView>> rewardViews;   // gold, silver, bronze
    Ref<Node> crowd;
    Ref<Confetti> confetti;
    PooledObjectsCollection<PetShowPlayerProgressView> lanes;
    bool isAtRest = true;
    PetShowController& show = Inject();
    GivingOutAwardsController& awards = Inject();
};

/// A pet that may run, on its drum.
class PetButtonView : public Component {
public:
    void Describe(Fields& f) override;
    void SetPet(const PetData& shown, bool isSelected);

protected:
    void OnCreate() override;

private:
    void OnPetClicked();

    std::string id;
    Ref<PetView> pet;
    Ref<Text> petNameText;
    Ref<Button> petButton;
    Ref<Node> selectIndicator, paidIndicator;
    Pets& pets = Inject();
};

/// Who shall run? However the player closes it, the marked pet does.
class PetShowEnterWindow : public AgreeWindowBase {
public:
    void Describe(Fields& f) override;
    void Setup();
    using AgreeWindowBase::Hide;
    void Hide(bool force = false) override;
    /// Marks it. One that isn't his yet waits in the garden of pets.
    void OnPetItemViewItemClicked(const std::string& pet);

protected:
    void OnEnable() override;
    void OnAgreeButtonClick() override;

private:
    void ShowPets();

    Ref<Text> titleText, infoText;
    Ref<ScrollList> petList;
    Ref<PetButtonView> petButton;
    std::vector<const PetData*> shown;
    std::string selected, companion;   // who shall run, and who comes along in the hotel
    PetShowController& show = Inject();
    EventGifts& gifts = Inject();
    Pets& pets = Inject();
    WindowManager& windows = Inject();
};

/// Between two races: the first three on their podium, and when it goes on.
class PetShowNextSprintWindow : public AgreeWindowBase {
public:
    void Describe(Fields& f) override;
    void Setup();

private:
    void OnEnable() override;

    Ref<Text> titleText, infoText;
    std::vector<Ref<PetShowAvatar>> avatarViews;   // by their places
    PetShowController& show = Inject();
};

/// The show is over until the next time.
class PetShowEndWindow : public AgreeWindowBase {
public:
    void Describe(Fields& f) override;
    void Setup();

private:
    Ref<PetView> pet;
    Ref<Text> infoText;
    PetShowController& show = Inject();
};

class PetShowRulesWindow : public TournamentInfoWindow {
public:
    void Setup() { TournamentInfoWindow::Setup("PetShow"); }
};

}
