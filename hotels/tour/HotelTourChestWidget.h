#pragma once
#include "ui/lobby/LobbyButton.h"
#include "ui/widgets/WidgetPreloaderBase.h"

namespace velmora {

class HotelTourFacade;
class RewardedMilestonesProgressBarView;
class Text;
class WindowManager;

/// How far the player is on the tour of this hotel, and the next free presents. A press opens the road.
class HotelTourChestWidgetView : public LobbyButton {
public:
    void Describe(Fields& f) override;
    /// More levels are won than the bar knows of.
    bool CanShowBarAnim();
    /// Lets it grow.
    Task<> Open();

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    Task<> Answer() override;
    bool HasPresent() override;
    void OnHotel();
    void UpdateView();
    void OfferTicket();

    Ref<Text> waiting;   // so many presents
    Ref<RewardedMilestonesProgressBarView> bar;
    Ref<Node> car;
    Ref<Button> ticketButton;   // in its place when the road is over
    HotelTourFacade& tours = Inject();
    WindowManager& windows = Inject();
};

/// Its place in the lobby, where the chests of a chapter stand in other hotels.
class HotelTourChestWidgetPreloader : public WidgetPreloaderBase {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    bool IsFeatureActive() const override;
    std::string CurrentSkinId() const override;
    Node& CreateInstance() override;
    void Refresh();

    Ref<Node> chapterChest;
    HotelTourFacade& tours = Inject();
};

}
