#pragma once
#include "core/SceneSingleton.h"
#include "people/unions/UnionRecords.h"
#include "ui/lobby/IDonatedLives.h"
#include "ui/lobby/LivesWidget.h"
#include "ui/widgets/ToastNotifications.h"

namespace velmora {

class INetworkInfoProvider;
class NameText;
class PlayerFace;
class ScrollList;
class ShowableTooltipWidget;
class TimeController;
class Toggle;
class UnionController;

/// A life that somebody in the union has given. The player ticks those that he takes.
class UnionDonatedLifeItemWidget : public Component {
public:
    void Describe(Fields& f) override;
    void Show(const PendingAssist& given, bool isTicked);

    CallbackList<std::string> OnSelected;   // its id

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void Tap() { OnSelected(shown.ID); }
    void Tick();

    PendingAssist shown;
    Ref<PlayerFace> avatar;
    Ref<NameText> username;
    Ref<Text> lifetime;
    Ref<Toggle> toggle;
    Texts& texts = Inject();
    TimeController& time = Inject();
};

/// A bag of hearts below the lobby's lives.
class UnionDonatedLifeWindow : public Component {
public:
    void Describe(Fields& f) override;
    void EnableView(bool isShown);

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void Refresh();
    void HandleItemSelect(const std::string& id);
    void UpdateAcceptButtonState();
    void AcceptButtonHandler();
    Task<> TakeAssistAsync(std::vector<std::string> ids);
    bool CanTake() const { return !livesInfo.IsMaxLives() && livesInfo.InfiniteLivesTimer() <= TimeSpan(); }

    std::vector<PendingAssist> given;     // those that end first stand first
    std::vector<std::string> assistIDs;   // the ticked ones
    bool isTaking = false;
    LivesControllerAdapter livesInfo;
    Ref<Button> acceptButton;
    Ref<Text> acceptText, hint;
    Ref<ScrollList> list;
    Ref<UnionDonatedLifeItemWidget> item;
    LivesController& lives = Inject();
    ToastNotificationsModel& toasts = Inject();
    UnionController& unions = Inject();
};

/// Stands beside the lobby's lives, and knows whether somebody has given some.
class UnionDonatedLifeSummonerWidget : public Component, public IDonatedLives {
public:
    void Describe(Fields& f) override;
    bool HasSome() override;
    bool TryShowOnLevelStart() override;

protected:
    void OnEnable() override;

private:
    bool Available();
    void Refresh();

    Ref<UnionDonatedLifeWindow> view;
    Ref<Node> mark;
    INetworkInfoProvider& network = Inject();
    UnionController& unions = Inject();
};

}
