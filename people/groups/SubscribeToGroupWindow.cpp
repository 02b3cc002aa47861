/*
 * Fills the board with one card for each network the controller offers, and takes the cards'
 * clicks back to it. A click passes from the button through the card's own callback list, which
 * adds the card's id, so the window learns which network is meant. Nothing is paid here: a click
 * for the reward just hides the window.
 */
#include "people/groups/SubscribeToGroupWindow.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "people/groups/SubscribeToGroupController.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<SubscribeToGroupWindow> window;

void SubscribeToGroupPanel::Describe(Fields& f) { f(FIELDS(nameText, aboutText, rewardText, buttonSubscribe, buttonGetReward)); }

void SubscribeToGroupPanel::OnCreate() {
    Listen<&SubscribeToGroupPanel::ClickedSubscribe>(buttonSubscribe->OnClick);
    Listen<&SubscribeToGroupPanel::ClickedGetReward>(buttonGetReward->OnClick);
}

void SubscribeToGroupPanel::Show(const std::string& network) {
    id = network;
    nameText->SetTerm(Format("Groups/{0}/Name", id));
    aboutText->SetTerm(Format("Groups/{0}/About", id));
    rewardText->SetText(Format("+{0}", groups.RewardOf(id).GetCrystals()));
    // One button shows at a time. RewardOf gives the sum in either case, so the card names the
    // reward before it can be had.
    const bool hasJoined = groups.IsRewardAvailable(id);
    buttonSubscribe->SetActive(!hasJoined);
    buttonGetReward->SetActive(hasJoined);
}

void SubscribeToGroupWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(sample));
}

void SubscribeToGroupWindow::UpdateView() {
    const std::vector<std::string> offered = groups.GetActiveSocialNetwork();
    const auto shown = panels.SetActiveObjectsCount(*sample, int(offered.size()));
    for (std::size_t i = 0; i < offered.size(); ++i) {
        shown[i]->Show(offered[i]);
        Listen<&SubscribeToGroupWindow::OnClickSubscribe>(shown[i]->OnSubscribe);
        Listen<&SubscribeToGroupWindow::OnClickGetReward>(shown[i]->OnGetReward);
    }
}

void SubscribeToGroupWindow::OnClickSubscribe(const std::string& id) {
    groups.Subscribe(id);
    // The cards are filled anew because subscribing may change which networks are offered and
    // which button each shows.
    UpdateView();
}

/// The lobby hands it out as soon as the board is out of the way.
void SubscribeToGroupWindow::OnClickGetReward(const std::string&) { Hide(); }

}
