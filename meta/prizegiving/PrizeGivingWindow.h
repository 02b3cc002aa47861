#pragma once
#include "meta/prizegiving/PrizeGiving.h"
#include "ui/widgets/BalanceWidgetRetainedStorage.h"
#include "ui/widgets/PooledObjectsCollection.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class Image;
class ResourceFlyingController;
class SimpleRewardWidget;
class Text;
class Variant;

/// One contest: the higher its pedestal, the better the place.
class PrizePedestal : public Component {
public:
    void Describe(Fields& f) override;
    void Show(const ContestOutcome& outcome);
    Task<> Rise();
    /// What stands there flies to where the player keeps it.
    void GiveAway();

protected:
    void OnEnable() override;

private:
    void Tell();

    std::vector<Ref<Variant>> look;   // by the place
    Ref<Image> picture;
    std::vector<Ref<Text>> placeTexts;
    Ref<Text> nameText, leagueText;
    Ref<LeagueEmblem> league;
    Ref<Node> arrowUp, arrowDown, noPrize;
    Ref<SimpleRewardWidget> prize;
    Ref<Button> finishButton;   // shows it
    CashData won;
    std::function<Task<>()> tell;
    Task<> telling;   // goes on while other windows cover this one
    ResourceFlyingController& flying = Inject();
};

/// How last night's contests have ended.
class PrizeGivingWindow : public WindowController {
public:
    void Setup(std::vector<ContestOutcome> outcomes);
    void Describe(Fields& f) override;
    void Hide(bool force = false) override;
    std::function<void()> CreateCommand() override;

protected:
    void OnEnable() override;
    void HandleWindowShown() override;

private:
    Task<> RiseInTurn();
    void Take();
    Task<> TakeAndLeave();

    Ref<PrizePedestal> pedestal;   // the sample
    PooledObjectsCollection<PrizePedestal> pedestals;
    Ref<Button> takeButton;
    Ref<Text> takeText;
    Ref<Node> confetti;
    HeldBack prizes;   // from the plates, until they fly there
    bool isOnPodium = false, hasRisen = false, isTaken = false;
};

}
