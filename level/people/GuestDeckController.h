#pragma once
#include "level/people/GuestAsset.h"
#include "state/objectives/CharacterConfigSettings.h"
#include <deque>

namespace velmora {

class GuestDeck;
class ICharacterDataProvider;

/// Chooses all guests of a level before it begins, so that there are as many fast, normal and slow ones as it wants.
class GuestDeckController : public Object {
public:
    void BuildGuestDecks(GuestAssetBase& asset, const GuestCounts& counts);
    /// None, and an error in the log, when there are no more.
    Ref<GuestAsset> TryGetNextInitialGuest() { return TakeNext(initialGuestDeck, "InitialGuestDeck"); }
    Ref<GuestAsset> TryGetNextDirectedGuest(bool hasLuggage) {
        return hasLuggage ? TakeNext(luggageGuestDeck, "LuggageGuestDeck") : TakeNext(defaultGuestDeck, "DefaultGuestDeck");
    }

private:
    using Queue = std::deque<Ref<GuestAsset>>;
    using Required = std::map<GuestSpeedGroup, int>;

    static Ref<GuestAsset> TakeNext(Queue& queue, std::string_view name);
    Queue DefaultBuild(GuestDeck& deck, int count);
    /// Takes no guest of a group that has enough of them as long as another lacks some.
    Queue BuildBySpeedGroups(GuestDeck& deck, bool hasLuggage, int count, Required& required);

    ICharacterDataProvider& characters = Inject();
    Queue initialGuestDeck, luggageGuestDeck, defaultGuestDeck;
};

}
