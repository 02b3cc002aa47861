#pragma once
#include "engine/draw/Size.h"
#include "hotels/map/HotelMapsScreen.h"
#include "ui/windows/WindowController.h"

namespace velmora {

/// The map: a road with the player's hotels beside it, those that he has and those to come.
class HotelMapsWindow : public WindowController {
public:
    /// `onIntentionalClose`: after the player closed it without going anywhere.
    void Setup(std::function<void()> onIntentionalClose = {});
    void Describe(Fields& f) override;
    std::function<void()> CreateCommand() override;

    Ref<HotelMapsScreenBase> GetActiveScreen() const { return &*core; }
    /// What is to be seen of a hotel; nothing when it is far away.
    Ref<Node> FindHotel(std::string_view hotel) const;
    /// Nothing moves by itself just now.
    bool CanInteract() const { return IsShown() && !core->IsAnimating(); }

protected:
    void OnEnable() override;

private:
    void TryClose();

    std::function<void()> onIntentionalClose;
    Ref<LinearHotelMapsScreen> core;
    Ref<Button> closeButton;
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
