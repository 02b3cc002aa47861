/*
 * Joins the journal's progress bar with the flying stars: as a component it shows and animates the
 * hotel's progress, as a flying resource target it gives the stars a place to go.
 */
#pragma once
#include "engine/object/Component.h"
#include "engine/tween/Tween.h"
#include "ui/widgets/IFlyingResourceTarget.h"

namespace velmora {

class Button;
class GivingOutAwardsController;
class HotelAccessFacade;
class HotelAccessSaveProvider;
class HotelMapsContentController;
class Image;
class LocationDataProvider;
class Text;
class TournamentPresentBubbleSummoner;
class WindowManager;

/// The journal's road of stars: each upgrade fills it, and at its end the next hotel opens or a present waits. What the player
/// has not seen yet grows before his eyes.
class HotelAccessJournalWidget : public Component, public IFlyingResourceTarget {
public:
    void Describe(Fields& f) override;

    bool Takes(std::string_view itemId) const override { return itemId == "HotelAccessStar"; }
    Vec2 Position() const override;
    // Arriving stars change nothing here; the bar follows DataChanged.
    void Release(int amount) override {}

protected:
    void OnEnable() override;

private:
    void Refresh();
    Task<> UpdateView();
    void Show(int progress, int stars);
    float FillOf(int progress) const;
    Task<> Grow(int from, int to);
    Task<> UnlockNextHotel(std::string next);
    Task<> GiveReward();
    void OnInfoButton();

    HotelAccessFacade& access = Inject();
    HotelAccessSaveProvider& saved = Inject();
    HotelMapsContentController& map = Inject();
    LocationDataProvider& locations = Inject();
    GivingOutAwardsController& awards = Inject();
    WindowManager& windows = Inject();

    Ref<Node> root, nextHotelRoot, giftBoxRoot;
    Ref<Image> progressBar, currentHotelIcon, nextHotelIcon;
    Ref<Text> counterText;
    Ref<TournamentPresentBubbleSummoner> giftBoxTooltip;
    Ref<Button> infoWindowButton;
    std::vector<Ref<Node>> milestoneViews;
    std::string hotel;
    // UpdateView fills it before its first Show, since FillOf takes an empty list for a full bar.
    std::vector<int> targets;
    // Kept, like filling, so that Refresh can stop what is under way.
    AnyTask updating;
    Tween filling;
};

}
