#pragma once
#include "engine/time/DateTime.h"
#include "ui/place/FurnishedPlaceView.h"
#include "ui/scenes/CommonStarter.h"

namespace velmora {

class BundleSceneManager;
class PrettyTimer;

/// A scene without levels, in which the player spends what an event has brought him: a holiday's hall, a dodo's way to the larder. It
/// stands as long as its event, and leads back to the hotel from which he came.
class EventRoom : public CommonStarter {
public:
    void Describe(Fields& f) override;   // its parts: `view` and `timer`

protected:
    virtual FurnishedPlace& Place() = 0;
    /// No: he is led home, as soon as nothing plays any more.
    virtual bool IsOpen() const = 0;
    virtual TimeSpan Left() const = 0;
    /// Before he sees it.
    virtual void Prepare() {}
    /// As FurnishedPlaceView::Stay asks it: what was bought and not shown yet, what somebody has to say, a lesson.
    virtual Task<bool> PlayNext() = 0;

    void OnStart() override;
    void OnUpdate() override;

    Ref<FurnishedPlaceView> view;
    Ref<PrettyTimer> timer;

private:
    Task<> Stay();
    Task<bool> Play();

    bool isPlaying = false;
    BundleSceneManager& hotels = Inject();
};

}
