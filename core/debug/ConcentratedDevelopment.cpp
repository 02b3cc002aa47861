/*
 * Lets a developer switch single features off on his device and keeps the choices in the
 * preferences. The constructor copies the table of defaults and lays the saved choices over it;
 * IsFeatureAllowed answers from that list while Active holds, and otherwise allows everything.
 * Single and mass changes all go through ChangeFeatureAllowed, which raises Changed. They reach
 * the preferences only with SaveSettings, which ShowScreenAtAppStart calls after its screen.
 * Whether the settings key exists also tells whether this is the first launch.
 */
#include "core/debug/ConcentratedDevelopment.h"
#include "core/Installer.h"
#include "core/debug/CheaterInfoProvider.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "engine/file/Preferences.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include <algorithm>
#include <utility>

namespace velmora {

static const Installer concentratedDevelopmentInstaller("ConcentratedDevelopment", [](Container& c) {
    c.Single<ConcentratedDevelopment>().As<IConcentratedDevelopment>();
});

// Choices are stored under exactly this spelling. Another one would leave them unread and make the
// next start count as a first launch.
static constexpr std::string_view settingsKey = "ConcentrateddDevelopmentSettings";

/// How a developer's device begins.
static constexpr FeatureParameters defaults[] = {
    {"Ads", "Ads", true, true},
    {"Interstitial", "Ads", true, true},
    {"Offerwall", "Ads", false, true},
    {"PlayWindow", "FastLevels", true, false},
    {"ObjectivesWindow", "FastLevels", true, false},
    {"LevelFailedWindow", "FastLevels", true, false},
    {"SecondChance", "FastLevels", true, false},
    {"WinWindow", "FastLevels", true, false},
    {"RetryWindow", "FastLevels", true, false},
    {"MenuTutors", "Tutors", true, false},
    {"SixStartTutors", "Tutors", true, false},
    {"TokensTutor", "Tutors", true, false},
    {"SmartBalanceRemoteData", "Common", false, true},
    {"SuperHardRemoteData", "Common", false, true},
    {"Tokens", "Common", true, true},
    {"ShowJournalActivity", "Common", false, false},
    {"ShowRecommendationComment", "Common", false, false},
    {"DailyBonus", "Common", false, false},
    {"PlayerReturn", "Common", false, false},
    {"RateUs", "Common", false, false},
    {"AdsOrder", "Common", false, false},
    {"FlyingAd", "Common", true, false},
    {"Pets", "Common", true, false},
    {"CharactersSkins", "Common", true, false},
    {"CardCollections", "Common", false, true},
    {"HotelTour", "Common", true, true},
    {"HotelsMapRemoteData", "Common", true, true},
    {"Televisor", "Common", false, true},
    {"ZAD_Unions", "Common", false, true},
    {"ZAD_UnionsTournament", "Common", false, true},
    {"HotelLocationBalanceRemoteData", "Common", true, true},
    {"BoosterShop", "Common", true, true},
    {"BankCrystalSale", "Common", true, true},
    {"DailyRewardRemoteData", "Common", true, true},
    {"HeadquartersRemoteData", "Common", true, true},
    {"FtueRemoteData", "Common", true, true},
    {"HotelDesignRemoteData", "Common", true, true},
    {"Offers", "Offers", true, false},
    {"ExpeditionCyclicOffers", "Offers", true, true},
    {"MosaicOffer", "Offers", true, true},
    {"HotelOpenOffer", "Offers", true, true},
    {"StarterPackOffer", "Offers", true, true},
    {"EndlessOffers", "Offers", true, false},
    {"ExpressOffers", "Offers", true, false},
    {"DizerUzuzaCyclicOffer", "Offers", true, false},
    {"HolidaySaleOffer", "Offers", true, false},
    {"ExpeditionSupportOffer", "Offers", true, true},
    {"MicroInAppOffer", "Offers", true, true},
    {"DizerUzuzaRemoteData", "Events", false, true},
    {"BattlePass", "Events", false, true},
    {"ExpeditionEventRemoteData", "Events", true, true},
    {"ExpeditionMapRemoteData", "Events", true, true},
    {"PetShowRemoteData", "Events", false, true},
    {"TreasureRaceRemoteData", "Events", false, true},
    {"LunaParkRemoteData", "Events", false, true},
    {"DodozTreasures", "Events", false, true},
    {"TopGrade", "Events", false, true},
    {"July4", "Events", false, true},
    {"FashionFever", "Events", false, true},
    {"GrandPrix", "Events", false, true},
    {"Tournaments", "Events", false, true},
    {"Dodoz", "Events", false, true},
    {"WinStreak_RemoteData", "Events", false, false},
    {"WorldCruiseRemoteData", "Events", false, true},
    {"FloretRemoteData", "Events", false, true},
    {"InviteRemoteData", "Events", true, true},
    {"SkyVoyage", "Events", false, true},
    {"BonusHotelRemoteData", "Events", true, true},
    {"HotelsSoftRemoteData", "Events", false, true},
    {"GuestBooster", "Events", true, true},
    {"TopUpRemoteConfig", "Events", true, true},
    {"SubscribeToGroup", "Events", true, true},
    {"HotelsSoftMigrationRemoteData", "Events", true, true},
    {"HotelAccessRemoteData", "Events", true, true},
    {"ShoppingMarathon", "Events", true, true},
    {"ZAD_RaceTournament", "Events", true, true},
    {"WinStreakCakeRemoteData", "Events", true, true},
    {"HotelQuestRemoteData", "Events", true, true},
    {"DailyQuestRemoteData", "Events", true, true},
    {"HotelPreviewRemoteData", "Events", true, true},
};

namespace {

// The stored form. Choices are kept by the feature's key and not by its place, so the rows of the
// table may change their order.
struct ConcentratedDevelopmentState {
    bool enabled = true, showAtStart = false;
    OrderedMap<std::string, bool> featureDictionary;
    void Describe(Fields& f) { f(FIELDS(enabled, showAtStart, featureDictionary)); }
};

}

// The defaults must be in features before LoadSettings runs, because it only overrides what is
// already there.
ConcentratedDevelopment::ConcentratedDevelopment() : features(std::begin(defaults), std::end(defaults)) { LoadSettings(); }

bool ConcentratedDevelopment::Active() const {
    // On a first launch the switches count only while IsWatched is set; once settings are saved
    // they count without it too.
    return Enabled && CheaterInfoProvider::IsPossibleInBuild() && (IsWatched || !FirstLaunch());
}

Task<> ConcentratedDevelopment::ShowScreenAtAppStart() {
    // The exchange stands last, so that hasAsked is set only when the screen is really about to
    // show. Further forward, a call that is turned away would use up the one showing.
    if (!IsWatched || !Active() || !(ShowAtStart || FirstLaunch()) || std::exchange(hasAsked, true)) co_return;
    co_await screen->ShowScreen();
    // This also creates the settings key, which ends the first launch.
    SaveSettings();
}

bool ConcentratedDevelopment::IsFeatureAllowed(std::string_view key) const {
    // Null stands for both an inactive tool and an unknown key, and either counts as allowed. Only
    // a listed feature that is switched off gets refused.
    const FeatureParameters* feature = Active() ? Find(key) : nullptr;
    return !feature || feature->Allowed;
}

const FeatureParameters* ConcentratedDevelopment::Find(std::string_view key) const {
    return FindBy(features, key, &FeatureParameters::key);
}

ConcentratedDevelopment::Keys ConcentratedDevelopment::GetFeaturesInGroup(std::string_view group) const {
    Keys keys;
    for (const FeatureParameters& feature : features)
        if (feature.group == group) keys.push_back(feature.key);
    return keys;
}

void ConcentratedDevelopment::ChangeFeatureAllowed(std::string_view key, bool allowed) {
    auto* feature = FindBy(features, key, &FeatureParameters::key);
    if (!feature) return Log::Warning("ConcentratedDevelopment. Parameters are null. Key:'{0}'.", key);
    // The exchange stores the new value and yields the old one. Changed is therefore raised only
    // for a real change, and a listener that asks for the feature already finds the new value.
    if (std::exchange(feature->Allowed, allowed) != allowed) Changed(std::string(key));
}

void ConcentratedDevelopment::AllowAll(const Keys& keys) {
    for (std::string_view key : keys) ChangeFeatureAllowed(key, true);
}

void ConcentratedDevelopment::AllowNone(const Keys& keys) {
    for (std::string_view key : keys) ChangeFeatureAllowed(key, false);
}

void ConcentratedDevelopment::AllowDefault(const Keys& keys) {
    // The loop runs over the table, where the first values are kept, and not over the keys. A key
    // that isn't in the table is passed over without the warning.
    for (const FeatureParameters& feature : defaults)
        if (Contains(keys, feature.key)) ChangeFeatureAllowed(feature.key, feature.Allowed);
}

void ConcentratedDevelopment::SaveSettings() {
    // The map isn't cleared first, so a loaded choice for a feature that has left the table is
    // written back too.
    for (const FeatureParameters& feature : features) saved[std::string(feature.key)] = feature.Allowed;
    preferences.SetText(settingsKey, ToJson(ConcentratedDevelopmentState{Enabled, ShowAtStart, saved}));
    preferences.Save();
}

void ConcentratedDevelopment::LoadSettings() {
    if (FirstLaunch()) return;
    ConcentratedDevelopmentState settings;
    // The members are set after FromJson returns, so if it throws, all three keep their earlier
    // values.
    Log::Guarded([&] {
        FromJson(preferences.GetText(settingsKey), settings);
        Enabled = settings.enabled;
        ShowAtStart = settings.showAtStart;
        saved = settings.featureDictionary;
    });
    // A feature without a saved choice keeps its default, such as one added to the table since the
    // last save.
    for (FeatureParameters& feature : features) feature.Allowed = saved.Get(feature.key, feature.Allowed);
}

// SaveSettings writes the key, so the answer can change within one run.
bool ConcentratedDevelopment::FirstLaunch() const { return !preferences.Has(settingsKey); }

}
