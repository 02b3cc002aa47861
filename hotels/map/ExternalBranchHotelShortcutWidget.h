/*
 * Declares a lobby tile whose visibility, present mark and news mark are all read from one stored
 * state. That state is renewed by Refresh alone, so the answers are as fresh as the last refresh
 * and cost no new search.
 */
#pragma once
#include "ui/widgets/ItemsDisplayLimiter.h"

namespace velmora {

class Button;
class ExternalBranchHotelFacadeBase;
class HotelMapsContentController;
class HotelMapsOfferWindowShower;
class HotelMapsSaveProvider;
class HotelsMapDataProvider;
class Image;
class Ticker;
class WindowManager;

/// The lobby's short way to a special hotel that the player does not have yet. A new one has a star until he
/// has tapped it.
class ExternalBranchHotelShortcutWidget : public RestrictedDisplayItemBase, public IGivingTile {
public:
    // The values exclude each other. Announce hides whether the hotel can be afforded, so
    // HasPresent is false for a new hotel even when the keys suffice.
    enum class State { Invisible, Announce, Locked, ReadyToUnlock };
    void Describe(Fields& f) override;

    int DisplayPriority() const override { return displayPriority; }
    Vec2 SizeView() const override;
    bool CanDisplay() const override { return state != State::Invisible; }
    void SetDisplayState(bool isShown) override { SetActive(isShown); }
    void SetAsLastSibling() override { node->BringToFront(); }
    std::string Door() const override { return "special-hotels"; }
    bool HasPresent() override { return state == State::ReadyToUnlock; }
    bool HasNews() override { return state == State::Announce; }

protected:
    void OnCreate() override;

private:
    void ChooseHotel();
    State GetActualState() const;
    void Refresh();
    void OnButtonClicked();

    int displayPriority = 0;
    Ref<Image> hotelImage;
    Ref<Node> closeBadge, readyToBeUnlockedBadge, explanationMark, glow;
    Ref<Button> button;
    // Starts as Invisible, so the first Refresh reports a change only if there is a hotel to show.
    State state = State::Invisible;
    // Not owned. Null until the first ChooseHotel, and it belongs to the name in hotel: the two
    // are set together.
    ExternalBranchHotelFacadeBase* branch = nullptr;
    std::string hotel;   // empty: he has all

    HotelMapsContentController& content = Inject();
    HotelMapsSaveProvider& saved = Inject();
    HotelsMapDataProvider& provider = Inject();
    Ticker& ticker = Inject();
    HotelMapsOfferWindowShower& sales = Inject();
    WindowManager& windows = Inject();
};

}
