#include "core/Installer.h"
#include "engine/object/Container.h"
#include <algorithm>
#include <utility>

namespace velmora {

/// Whose place matters: lists of one interface come in the order in which they are bound. All others come after these, by name.
/// In another order Play would ask whether an event's house is still open before its window stands, not after (PlayWindowInstaller), of
/// two reminders that weigh the same the other one would come (ShowHolidayStartActivityGenerator), and cards, tiles and pictures of which
/// the first that fits is taken could change. Whoever takes one out looks at the windows around a level, too: no test sees their order.
static constexpr std::string_view order[] = {
    "ShowJournal",
    "SecondChanceTooltipsInstaller",
    "FpsAnalytics",
    "PelkTopUpPaymentInstaller",
    "CommonBonusProvider",
    "ItemBonusProvider",
    "BonusProviderAggregator",
    "HolidaysManager",
    "ShowHolidayStartActivityGenerator",
    "SpecialOrderAssigner",
    "Ticker",
    "GPSRewardOffers",
    "ShowOfferActivity",
    "ShowEndlessOfferActivity",
    "ShowStarterPackOfferActivity",
    "OffersSaleController",
    "ShowOffersSaleWindowActivity",
    "CyclicOffersController",
    "MicroInAppOfferInstaller",
    "BankOffersController",
    "LoseOffersController",
    "WinOffersController",
    "CompositeOffersController",
    "ShowCompositeOfferActivity",
    "UnionOfferController",
    "MoneyboxController",
    "MoneyboxExternalWidget",
    "ShowMoneyBoxActivity",
    "EndlessOffersController",
    "StarterPackOffersController",
    "MosaicOffersController",
    "ExpressOffersController",
    "HolidayOffers",
    "WholesaleOfferInstaller",
    "OfferWithProgressionInstaller",
    "NoAdsOfferInstaller",
    "HolidaySaleOfferInstaller",
    "ShowHolidaySaleOfferActivity",
    "HotelSaleOfferInstaller",
    "RenovationHotelSaleOfferInstaller",
    "GroupSalePremiumHotelOfferInstaller",
    "HotelOpenOfferInstaller",
    "HotelOffersInLobby",
    "TournamentLevelWidgets",
    "ForceUpdateInstaller",
    "BonusHotelInstaller",
    "ExternalBranchHotelVisuals",
    "CashDataCountDecorators",
    "UICashDataItemsProviderInstaller",
    "ChestItemsInstaller",
    "TopGradeInstaller",
    "PlayWindowInstaller",
    "HotelTourInstaller",
    "WindowsInstaller",
    "WinStreakRewardProxy",
    "BattlePassInstaller",
    "BattlePassLevelWidgetsInstaller",
    "HotelTourWinWindowWidgetController",
    "LunaParkInstaller",
    "WorldCruiseInstaller",
    "TreasureRaceInstaller",
    "FloretInstaller",
    "ShoppingMarathonInstaller",
    "PetRewards",
    "PetShowInstaller",
    "SkyVoyageInstaller",
    "SkyVoyageLevel",
    "HeadquartersInstaller",
    "HeadquartersItemNames",
    "TokensTutor",
    "TopUpInstaller",
    "SubscribeToGroupInstaller",
    "TournamentPlayWindowWidgetInstaller",
    "UnionsTournamentLevelWidget",
    "JoystickCursorInstaller",
    "WinStreakCakeInstaller",
    "GuestBoosterLevelTutorial",
    "GoldenOrderTutor",
    "HolidayInLevel",
    "RaceTournamentInstaller",
    "UnionContestsInstaller",
    "BankCrystalSaleInstaller",
    "BankCrystalSaleActivities",
    "HotelQuesInstaller",
    "LogsController",
    "ProfileAvatarsInstaller",
};

void Installer::InstallAll(Container& container) {
    container.Single(container);
    std::vector<Entry> all = All();
    const auto placeOf = [](const Entry& entry) { return std::pair(std::ranges::find(order, entry.name) - std::begin(order), entry.name); };
    std::ranges::sort(all, {}, placeOf);
    for (const Entry& entry : all) entry.offer(container);
}

}
