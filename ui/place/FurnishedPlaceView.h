#pragma once
#include "engine/task/Task.h"
#include "engine/ui/OptionalParts.h"
#include "ui/place/FurnishedPlace.h"
#include "ui/place/LookChoice.h"
#include "ui/place/PlaceBubble.h"
#include "ui/place/PlaceGlow.h"
#include <functional>

namespace velmora {

class WalletController;
class WindowManager;

/// A furnished place in a scene. Its things are nodes below `things`, called as they are; a child "bubble" marks where something may hang
/// over one, else that is its middle. A tap on a price buys, or first shows the looks to choose from where the scene has a `choice`.
class FurnishedPlaceView : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;

    /// All looks as they are now. What hangs over the things follows from then on; a new look waits for ShowChanges, as a window may be
    /// above it.
    void Show(FurnishedPlace& place);
    void SetBubblesShown(bool areShown);
    bool HasChanges() const;
    /// Each new look comes with a burst, one after another.
    Task<> ShowChanges();

    /// Until the player leaves. Shows what has changed, then plays what else there is: `playNext` says false when there was nothing, and
    /// is asked again after the next change. What still plays as he leaves is stopped.
    Task<> Stay(std::function<Task<bool>()> playNext);
    bool IsStaying() const { return isStaying; }
    void Leave() { isStaying = false; }   // the exit and the back key do it, too

    Ref<Node> NodeOf(const std::string& thing) const;
    Ref<PlaceBubble> BubbleOf(const std::string& thing) const;   // none: nothing hangs there
    Ref<LookChoice> choice;
    bool IsChoosing() const { return choice && choice->IsActive(); }
    void EndChoice();

    // All tell which thing
    CallbackList<std::string> OnTapped;   // what hangs there is no price
    CallbackList<std::string> OnCannotPay;
    CallbackList<std::string> OnBought;

protected:
    void OnEnable() override;

private:
    void Refresh();
    void SetLook(const std::string& thing, const std::string& look);
    void OnBubbleTapped(const std::string& thing);
    void TryOn(const std::string& look);
    void BuyChosen();
    void Buy(const std::string& thing, const std::string& look);
    Task<> Burst(std::string thing, std::string look);

    Ref<Node> things;    // none: all below its own node
    Ref<Node> bubbles;   // the layer in which they hang
    Ref<PlaceGlow> glow;
    Ref<Button> exitButton;
    FurnishedPlace* place = nullptr;
    OrderedMap<std::string, std::string> shown;   // thing and look
    std::vector<Ref<PlaceBubble>> hanging;
    bool isStaying = false, hasNews = false;
    WalletController& wallet = Inject();
    WindowManager& windows = Inject();
};

}
