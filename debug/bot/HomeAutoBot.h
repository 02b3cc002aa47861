#pragma once
#include "core/SceneSingleton.h"
#include "debug/bot/AtticAutoBot.h"
#include "debug/bot/BotJournal.h"
#include "debug/bot/Errand.h"
#include "engine/object/Inject.h"
#include "engine/object/Scenes.h"
#include "hotels/decor/HotelDecors.h"

namespace velmora {

class DailyQuestController;
class FurnishedPlaceView;
class Headquarters;
class HolidaysManager;
class HotelDesign;
class JournalWindow;
class WindowController;
struct HQShopItem;

bool TapWaypoint(Scenes& scenes, std::string_view tag);

/// Spends what the levels bring for the rooms of a hotel, for the player's house, for the hall of a holiday, and for what
/// flies over the roofs.
class HomeAutoBot {
public:
    HomeAutoBot(BotJournal& journal, AtticAutoBot& attic) : journal(journal), attic(attic) {}

    /// Once after some levels, when there is something to do.
    bool WantsToGo(int levels) const;
    bool GoThere(int levels);
    void Furnish(FurnishedPlaceView& place);
    /// One of the house's windows.
    bool Answer(WindowController& window);

    bool WantsDecor() const;
    bool BuyDecor(WindowController& journalWindow);

private:
    const HQShopItem* WantedThing() const;
    bool HasWork() const;
    bool FurnishOne(FurnishedPlaceView& place);
    bool BuyThing(WindowController& catalogue);
    bool Tap(std::string_view button);

    BotJournal& journal;
    AtticAutoBot& attic;
    Errand visit{3};
    double lookedAt = -1000, leavesAt = 0;   // real
    bool hasSeenWishes = false, hasSeenCatalogue = false, hasSeenAttic = false;
    std::string boughtLast;
    Lazy<Scenes> scenes = Inject();
    Lazy<Headquarters> house = Inject();
    Lazy<HotelDesign> design = Inject();
    Lazy<HolidaysManager> holidays = Inject();
    Lazy<HotelDecors> decors = Inject();
    Lazy<DailyQuestController> wishes = Inject();
    Lazy<WalletController> wallet = Inject();
};

}
