#pragma once
#include "engine/asset/Texts.h"
#include "ui/windows/AgreeWindowBase.h"

namespace velmora {

class GrowthView;
class PrettyTimer;
class ProgressControllerFacade;
class TrackEvent;

Task<> GoToNewestHotel();
/// To the next level, in the newest hotel if the player isn't in the right one.
Task<> GoAndPlay(bool isInRightHotel);

/// Announces something, and leads on to the next level of the newest hotel.
class RedirectToPlayWindow : public AgreeWindowBase {
public:
    /// Where the button leads, for its words: HOTELNAME and HOTELLEVEL.
    static TextParameters NextLevel();

protected:
    void OnAgreeButtonClick() override;
    /// Whether the next level of the hotel where the player is will do.
    virtual bool CanPlayHere() const;
    /// Closes it when that has come true, and no other window stands above it.
    Task<> CloseWhen(std::function<bool()> isOver);

    ProgressControllerFacade& progress = Inject();
};

/// The same for a live event: what grows there grows before the player's eyes, as far as he has come, or at first as it may be one day.
class TrackEventWindow : public RedirectToPlayWindow {
public:
    explicit TrackEventWindow(TrackEvent& event) : event(event) {}
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    Task<> Grow();

    TrackEvent& event;
    Ref<GrowthView> growth;
    Ref<PrettyTimer> timer;
};

}
