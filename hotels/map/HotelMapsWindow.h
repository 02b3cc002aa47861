#pragma once
#include "engine/draw/Size.h"
#include "hotels/map/HotelMapsScreen.h"
#include "hotels/map/HotelMapsTab.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class ProgressControllerFacade;

/// The map: a road with the player's hotels beside it, those that he has and those to come.
/// Each line of special hotels has a tab of its own.
class HotelMapsWindow : public WindowController {
public:
    /// `onIntentionalClose`: after the player closed it without going anywhere.
    /// It opens where the player is, or at that branch.
    void Setup(std::function<void()> onIntentionalClose = {}, std::string branch = "");
    void Describe(Fields& f) override;
    std::function<void()> CreateCommand() override;

    Ref<HotelMapsScreenBase> GetActiveScreen() const { return CurrentTab()->HotelMapsScreen(); }
    /// None while the branch has nothing to show.
    Ref<HotelMapsTab> FindTab(std::string_view branch) const;
    void Switch(std::string_view branch);
    void OnTabClicked(const HotelMapsTab& tab);
    /// What is to be seen of a hotel; nothing when it is far away.
    Ref<Node> FindHotel(std::string_view hotel) const;
    /// Nothing moves by itself just now.
    bool CanInteract() const { return IsShown() && !GetActiveScreen()->IsAnimating(); }

protected:
    void OnEnable() override;

private:
    Task<> Teach();
    void TryClose() { Run(Close()); }
    Task<> Close();
    const Ref<HotelMapsTab>& CurrentTab() const;

    std::function<void()> onIntentionalClose;
    std::vector<Ref<HotelMapsTab>> tabs;
    std::string currentTabId = "Core";
    Ref<HotelMapsBonusKeysCounter> keyCounter;
    Ref<Button> closeButton;
    HotelsMapDataProvider& provider = Inject();
    ProgressControllerFacade& progress = Inject();
};

/// The land that the road leads through, as far as one can see; beyond the last hotel it lies in clouds.
class HotelsMapRoad : public Component {
public:
    void Describe(Fields& f) override;

private:
    void OnDraw(Canvas& canvas) override;

    std::vector<std::string> pictures;   // each goes on where the one before ends
    std::string beyond;
    Size size;   // of each
};

}
