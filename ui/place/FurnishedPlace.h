#pragma once
#include "core/sound/AudioEvent.h"
#include "engine/object/Callbacks.h"
#include "state/wallet/CashData.h"

namespace velmora {

/// A thing in a furnished place, as it is now.
struct PlacedThing {
    std::string id;                  // its node is called so
    std::string look;                // the one that stands there; none: nothing yet
    std::vector<std::string> next;   // what it can become now, for the price. Of several looks the player chooses one
    CashData price;
    std::string icon;       // hangs over it: what would be done, or what waits there. None: only the price, if there is one
    std::string iconText;   // beside it: how much waits
    bool isQuiet = false;   // the icon only tells what a tap opens
};

/// A place that the player furnishes: a holiday's hall, the rooms of a hotel, a house of his own. These are its rules; they know no
/// scene and keep nothing beside the save. A FurnishedPlaceView shows them:
///
///     class Rooms : public FurnishedPlace { ... };
///     view->Show(rooms);
///     co_await view->Stay([this] { return PlayNext(); });
class FurnishedPlace {
public:
    virtual ~FurnishedPlace() = default;
    virtual std::vector<PlacedThing> Things() const = 0;
    virtual std::string Picture(const std::string& thing, const std::string& look) const = 0;
    /// What is heard when it appears: an event, and which of its clips.
    virtual std::pair<AudioEvent, int> SoundOf([[maybe_unused]] const std::string& look) const { return {AudioEvent::ChestOpened, 0}; }
    /// Pays for it and saves it. False, and nothing has happened: it can't be paid, or isn't for sale now.
    virtual bool Buy(const std::string& thing, const std::string& look) = 0;

    /// A look, a price, or what waits over a thing. Also after another save was taken over.
    CallbackList<> OnChanged;
};

}
