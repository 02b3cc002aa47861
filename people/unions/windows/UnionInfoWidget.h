#pragma once
#include "people/unions/windows/UnionEntrance.h"

namespace velmora {

class AnalyticsController;
class Button;
class ShowableTooltipWidget;
class Text;
class Toggle;
class UnionItemWidget;

/// The sign over the club house's door. Behind its bell button lie the house rules: who wants to come in, who invites the player, and
/// the way out.
class UnionInfoWidget : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void UpdateData();
    void OnInfoButton();
    void OnInvitesToggle();
    void OnJoinInRequests();
    void OnMyInvites();
    void OnEdit();
    void OnLeave();

    Ref<Node> noUnionPanel, unionMemberPanel, notifIcon;
    Ref<UnionItemWidget> sign, details;
    Ref<Button> infoButton;
    Ref<ShowableTooltipWidget> unionManagementTooltipWidget;
    Ref<Toggle> getInvitesToggle;
    Ref<Button> joinInRequestsButton, myInvitesButton, editUnionInfoButton, leaveUnionButton;
    Ref<Text> joinInRequestsAmountText, myInvitesAmountText;
    UnionEntrance entrance;
    ServerPress press;
    AnalyticsController& analytics = Inject();
    UnionController& unions = Inject();
    WindowManager& windows = Inject();
};

}
