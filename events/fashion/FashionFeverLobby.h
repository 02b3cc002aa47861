#pragma once
#include "events/fashion/FashionFeverDailyQuestsModel.h"
#include "ui/lobby/LobbyButton.h"

namespace velmora {

class FashionFeverShopStateController;
class FashionFeverUIPersistentDataProvider;
class GivingOutAwardsController;
class RewardedMilestonesProgressBarView;
class Text;
class WindowManager;

/// The story of the critic whom nobody has ever seen: a scene as each house opens, and one at its chest.
class FashionFeverStory : public Object {
public:
    FashionFeverStory() { Listen<&FashionFeverStory::BeginEvent>(event.OnEventStarted); }

    /// Which scene is due where the player is; empty: none.
    std::string Opening() const;
    Task<> TellOpening();
    Task<> TellChest(int hotel);

private:
    void BeginEvent();
    std::string Scene(int hotel, std::string_view part) const;

    FashionFeverModel& event = Inject();
    FashionFeverUIPersistentDataProvider& seen = Inject();
    Lazy<WindowManager> windows = Inject();
};

/// In the event's lobby: likes fill a bar with three chests. What was won since the last look is played, and each chest opens on the way.
class FashionFeverChestWidgetView : public Component {
public:
    void Describe(Fields& f) override;
    bool HasNews() const;
    Task<> Play();

protected:
    void OnEnable() override;

private:
    /// As the player saw it last, but before the first chest that waits.
    int LastSeen() const;
    void Refresh();
    Task<> GiveChest(int chest);

    Ref<RewardedMilestonesProgressBarView> bar;
    FashionFeverModel& event = Inject();
    FashionFeverStory& story = Inject();
    FashionFeverUIPersistentDataProvider& seen = Inject();
    GivingOutAwardsController& awards = Inject();
    WindowManager& windows = Inject();
};

/// Leads to the tasks; it is marked while a reward waits.
class FashionFeverDailyQuestsWidget : public LobbyButton {
public:
    void Describe(Fields& f) override;

private:
    Task<> Answer() override;
    bool HasPresent() override;

    Ref<Node> doubled;   // today all tasks pay more
    FashionFeverModel& event = Inject();
    FashionFeverDailyQuestsModel& tasks = Inject();
    WindowManager& windows = Inject();
};

/// Leads to the shop; it is marked when the player can pay something that he hasn't seen there.
class FashionFeverEventShopWidget : public LobbyButton {
public:
    void Describe(Fields& f) override;

private:
    Task<> Answer() override;
    bool HasPresent() override;

    Ref<Node> newGoods;
    FashionFeverShopStateController& shop = Inject();
    WindowManager& windows = Inject();
};

}
