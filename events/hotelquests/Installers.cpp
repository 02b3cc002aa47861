/*
 * Binds the hotel quest services in the container and tells item views how the event's points
 * look. The OwedRewards entry and the Installer are built with the program's static objects, but
 * their lambdas do the work later, when called. The controller bound by the installer is the one
 * the owed rewards are asked of.
 */
#include "core/AtStart.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "events/hotelquests/HotelQuestActivities.h"
#include "events/hotelquests/HotelQuestAnalyticController.h"
#include "events/hotelquests/HotelQuestUIModel.h"
#include "events/hotelquests/HotelQuestWalletController.h"
#include "meta/rewards/OwedRewards.h"
#include "ui/items/ItemVisualData.h"

namespace velmora {

namespace {

class HotelQuestVisualDataProvider : public IItemVisualDataProvider {
    std::optional<ItemVisualData> TryGetData(std::string_view itemId, int count, std::string_view) override {
        // Another item, or points asked for before the content is ready, gets an empty optional,
        // so no icon is looked up too early.
        if (itemId != ItemIds::HotelQuestPoints || !content.IsContentReady()) return {};
        const std::string icon = content.GetIcon(itemId);
        return ItemVisualData{
            .SpriteBig = icon, .SpriteSmall = icon, .ItemType = ItemIds::ItemType::Currencies, .CounterText = Format("x{0}", count)};
    }
    HotelQuestContentProvider& content = Inject();
};

const OwedRewards owed("HotelQuests", [] {
    // Looked up inside the lambda, since installers in other files may not be constructed yet.
    HotelQuestController& quests = Inject();
    return quests.Owed();
});

const Installer hotelQuesInstaller("HotelQuesInstaller", [](Container& c) {
    c.Single<HotelQuestPersistentDataProvider>();
    c.Single<HotelQuestVisualDataProvider>().As<IItemVisualDataProvider>();
    c.Single<HotelQuestContentProvider>();
    c.Single<HotelQuestController>().As<IGivesAway>();
    c.Single<HotelQuestWalletController>();
    c.Single<HotelQuestAnalyticController>();
    c.Single<HotelQuestUIModel>();
    c.Single<HotelQuestLobbyActivity>().As<LobbyStep>();
    c.Single<HotelQuestMainWindowTutor>().As<LobbyStep>();
    AtStart<HotelQuestController, HotelQuestWalletController, HotelQuestAnalyticController, HotelQuestUIModel>(c);
});
}

}
