#include "state/StateControllerRegistry.h"
#include "core/StateController.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include <algorithm>
#include <set>

namespace velmora {

const std::vector<std::string_view> StateControllerRegistry::PrimarySteps = {
    "StateConfigsSource",
    "DebugConfigsSource",
};

/// Whose place matters. All others come after these, by name.
static const std::vector<std::string_view> inOrder = {
    "IUserIdSaveDataProvider",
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
    "ITutorialLimiterController",
    "IHotelCyclicLevelsRestrictionController",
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
    "IShopController",
    "BankUIProvider",
    "ChestItemWalletController",
    "MadeAtStart",
    "InterstitialAdsController",
    "LevelWinRewardApplier",
    "GameServerTest",
    "TopGradeActiveTournamentModel",
    "ILunaParkModel",
    "LunaParkWallet",
    "LunaParkAnalyticsController",
    "IPlayerInviteServerAdapter",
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
    "ILevelTutorialController",
    "InGameTimeCounter",
    "FpsAnalytics",
    "BonusHotelFacade",
    "AlternativeHotelFacade",
    "RenovationHotelFacade",
    "NewPlayerAdditionalStartingRewardResolver",
    "ChapterChestController",
    "IUpdateAppChecker",
    "IWindowBackgroundController",
    "HotelMapsFeatureController",
    "TopUpController",
    "SubscribeToGroupController",
    "IBoosterShopEnabledDataProvider",
    "HotelAccessFacade",
    "WholesaleOfferController",
    "OfferWithProgressionController",
    "ConditionOfferObserver",
    "IBankCrystalSaleFacade",
    "WebViewBankSelectorController",
    "ISceneStateProvider",
    "JoystickCursorController",
    "IHotelPreviewFacade",
};

/// Many an interface has only one implementer, which then goes without it.
static std::string_view WithoutI(std::string_view service) { return service.starts_with('I') ? service.substr(1) : service; }

std::vector<IStateControllerInterface*> StateControllerRegistry::Make(Container& container, std::string_view service) {
    try {
        if (!container.MakeNamed(service)) container.MakeNamed(service = WithoutI(service));
    } catch (const std::exception& error) { Log::Error("{0} could not be made: {1}", service, error.what()); }
    return container.GetNamed<IStateControllerInterface>(service);
}

std::vector<std::string_view> StateControllerRegistry::SecondarySteps(const Container& container) {
    std::set<std::string_view> known, others;
    for (auto* steps : {&PrimarySteps, &inOrder})
        for (std::string_view service : *steps) known.insert({service, WithoutI(service)});
    for (const std::vector<std::string_view>& names : container.GetNames<IStateControllerInterface>())
        if (std::ranges::none_of(names, [&](std::string_view name) { return known.contains(name); })) others.insert(names[0]);
    std::vector<std::string_view> steps = inOrder;
    steps.insert(steps.end(), others.begin(), others.end());
    return steps;
}

}
