/*
 * Settles the order in which the services tied to the player's state are made, and makes them. The
 * primary steps are a fixed list; the secondary ones are the list kept by hand below, followed by
 * the remaining state controllers that the container knows. Both give only names, which Make turns
 * into objects through the container, one name per call. The container must have its registrations
 * before SecondarySteps is called, because it is asked for the names at that moment.
 */
#include "state/StateControllerRegistry.h"
#include "core/StateController.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include <algorithm>
#include <set>

namespace velmora {

// SecondarySteps counts these names as known too, so a state controller listed here is not
// appended to the later steps a second time.
const std::vector<std::string_view> StateControllerRegistry::PrimarySteps = {
    "StateConfigsSource",
    "DebugConfigsSource",
};

/// Whose place matters. All others come after these, by name.
/// Above all, who keeps coins, boosters and buffs starts before those who give or take some at their own start: otherwise nobody keeps
/// them ("Nobody keeps Coin" in the log), and levels, purchases and windows fail.
static const std::vector<std::string_view> inOrder = {
    "UserIdSaveDataProvider",
    "UnusedResourcesCleaner",
    "HotelLocationInfosFacade",
    "IGameServiceController",
    "AnalyticsControllerOld",
    "PurchaseInfoMigrator",
    "TutorialAnalytics",
    "RamFeatureAvailabilityAnalyticsController",
    "HotelsSoftFacade",
    "TournamentAnalyticsController",
    "DownloadController",
    "LivesController",
    "TimeController",
    "RecommendationController",
    "DailyBonusController",
    "PauseController",
    "SecondChanceController",
    "CharacterCommentsController",
    "BackButtonController",
    "PlayerReturnController",
    "SafeAreaController",
    "TutorialLimiterController",
    "HotelCyclicLevelsRestrictionController",
    "SettingsController",
    "AdsController",
    "AdsGiveRewardController",
    "AdsAnalyticsController",
    "TelevisorController",
    "UniqueHotelTVController",
    "AdsOrderController",
    "NotificationController",
    "PgsGameStatsReporter",
    "AnalyticsController",
    "NetworkInfoProviderAnalytics",
    "SavedAnrReportController",
    "ScenesLoadingController",
    "BoostersController",
    "GuestBoosterController",
    "FakeWalletController",
    "BoostersWalletOperationsController",
    "TokensWalletOperationsController",
    "BuffController",
    "BuffsWalletOperationsController",
    "RateUsController",
    "RateUsAnalyticsController",
    "RateUsConnectionController",
    "WinStreakController",
    "ObjectivesRewardController",
    "OffersController",
    "PurchasingAnalyticsController",
    "PurchasesController",
    "IncomesController",
    "PgsSocialAvatarController",
    "ProfileController",
    "ProfileAnalyticsHelper",
    "GameServerConnectionProvider",
    "TournamentController",
    "UpgradesController",
    "OffersSaleController",
    "IOfferwallController",
    "PlayerInviteController",
    "PlayerInviteInstallerQuestController",
    "WalletController",
    "PlayerInviteInviterRewardController",
    "RegionCoinsWalletController",
    "CurrenciesWalletController",
    "SpecialOrderAssigner",
    "WalletEventsHelper",
    "HolidaysManager",
    "BundleErrorViewAgregator",
    "AchievementsProgressController",
    "PlatformAchievementsController",
    "ServerCallsAnalytics",
    "AvatarWallet",
    "PurchasingTechAnalyticsController",
    "ShopController",
    "BankUIProvider",
    "ChestItemWalletController",
    "MadeAtStart",
    "InterstitialAdsController",
    "LevelWinRewardApplier",
    "GameServerTest",
    "TopGradeActiveTournamentModel",
    "LunaParkModel",
    "LunaParkWallet",
    "LunaParkAnalyticsController",
    "PlayerInviteServerAdapter",
    "BundledFeaturesController",
    "NoAdsOfferController",
    "NoAdsWallet",
    "Pets",
    "PetsWalletController",
    "UnionController",
    "FlyingAdController",
    "SkyVoyageActiveTournamentModel",
    "LocationScheduleController",
    "LocWindowScheduleCheck",
    "BonusesController",
    "HotelLocationBalanceController",
    "HotelsSoftMigrationFacade",
    "LevelTutorialController",
    "InGameTimeCounter",
    "FpsAnalytics",
    "BonusHotelFacade",
    "AlternativeHotelFacade",
    "RenovationHotelFacade",
    "NewPlayerAdditionalStartingRewardResolver",
    "ChapterChestController",
    "UpdateAppChecker",
    "WindowBackgroundController",
    "HotelMapsFeatureController",
    "TopUpController",
    "SubscribeToGroupController",
    "BoosterShopEnabledDataProvider",
    "HotelAccessFacade",
    "WholesaleOfferController",
    "OfferWithProgressionController",
    "ConditionOfferObserver",
    "BankCrystalSaleFacade",
    "WebViewBankSelectorController",
    "SceneStateProvider",
    "JoystickCursorController",
    "HotelPreviewFacade",
};

// First has the container make the service, then collects the state controllers found under that
// name. An error derived from std::exception ends here, so one broken service does not keep the
// caller from going on to the next. The lookup follows even after a failure.
std::vector<IStateControllerInterface*> StateControllerRegistry::Make(Container& container, std::string_view service) {
    try {
        container.MakeNamed(service);
    } catch (const std::exception& error) { Log::Error("{0} could not be made: {1}", service, error.what()); }
    return container.GetNamed<IStateControllerInterface>(service);
}

// Copies the list kept by hand as it stands, without asking whether anything is registered under
// its names, and puts the unlisted controllers behind it.
std::vector<std::string_view> StateControllerRegistry::SecondarySteps(const Container& container) {
    // The sorted set drops duplicates and gives the order by name at once. It holds views, not
    // copies, so the texts behind the names must live as long as the returned steps.
    std::set<std::string_view> known, others;
    for (auto* steps : {&PrimarySteps, &inOrder})
        for (std::string_view service : *steps) known.insert(service);
    // A controller may be registered under several names. If one of them is in a list, it has its
    // place already; otherwise only its first name is taken, so that it appears once. Each entry
    // must hold at least one name, because for an empty one none_of is true and `names[0]` would
    // read past the end.
    for (const std::vector<std::string_view>& names : container.GetNames<IStateControllerInterface>())
        if (std::ranges::none_of(names, [&](std::string_view name) { return known.contains(name); })) others.insert(names[0]);
    std::vector<std::string_view> steps = inOrder;
    // The set runs in ascending order of character codes, so the order of registration has no
    // influence: of two unlisted controllers "Zebra" and "Arena", the second comes first.
    steps.insert(steps.end(), others.begin(), others.end());
    return steps;
}

}
