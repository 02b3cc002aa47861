#pragma once
#include "ui/widgets/PooledObjectsCollection.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class SimpleRewardWidget;
class SubscribeToGroupController;
class Text;

/// A card on the notice board: one group, what joining it brings, and a button for each of the two steps.
class SubscribeToGroupPanel : public Component {
public:
    static constexpr PartLook look = PartLook::Widget;
    void Describe(Fields& f) override;
    void Show(const std::string& id);
    CallbackList<std::string> OnSubscribe, OnGetReward;

protected:
    void OnCreate() override;

private:
    void ClickedSubscribe() { OnSubscribe(id); }
    void ClickedGetReward() { OnGetReward(id); }

    std::string id;
    Ref<Text> nameText, aboutText, rewardText;
    Ref<Button> buttonSubscribe, buttonGetReward;
    SubscribeToGroupController& groups = Inject();
};

/// The notice board. What is left on it is given in the lobby.
class SubscribeToGroupWindow : public WindowController {
public:
    void Setup() { UpdateView(); }
    void Describe(Fields& f) override;

private:
    void UpdateView();
    void OnClickSubscribe(const std::string& id);
    void OnClickGetReward(const std::string& id);

    Ref<SubscribeToGroupPanel> sample;
    PooledObjectsCollection<SubscribeToGroupPanel> panels;
    SubscribeToGroupController& groups = Inject();
};

}
