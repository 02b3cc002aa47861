/*
 * Links the main expedition to the bonus hotel that its map entry names, and shows in the lobby
 * how near the player is to opening it. HotelOf turns the current event into a hotel id, and the
 * widget's loading, its tap and its progress all start from that. The facade for "Bonus" holds
 * keys, prices and tickets; a ticket means that the hotel is already open to the player. The
 * window offers whichever next step fits: go to the island, open the hotel or see the logbook's
 * rewards.
 */
#include "expedition/lobby/ExpeditionBonusHotel.h"
#include "core/AtStart.h"
#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "expedition/Expedition.h"
#include "expedition/lobby/ExpeditionEntrance.h"
#include "expedition/logbook/Logbook.h"
#include "expedition/map/ExpeditionMapDataSet.h"
#include "hotels/map/HotelMapsFeatureController.h"
#include "hotels/map/ShowHotelChooserWindow.h"
#include "hotels/special/ExternalBranchHotelFacade.h"
#include "hotels/special/TournamentsBonusHotelRewardsController.h"
#include "meta/schedule/LiveEventWidgetPreloader.h"
#include "state/configs/ApplicationConfig.h"
#include "ui/lobby/MainMenuController.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<ExpeditionBonusHotelWindow> bonusHotelWindow;
static const WindowClass<ExpeditionBonusHotelInfoWindow> bonusHotelInfoWindow;

static ExternalBranchHotelFacadeBase& BonusHotels() { return *ExternalBranchHotelFacadeBase::Find("Bonus"); }

/// Empty: this island has none.
static std::string HotelOf(const MainExpedition& expedition) {
    ApplicationConfig<ExpeditionMapDataSet>& config = Inject();
    const ExpeditionMapEntry* entry = config.DataSet().Find(expedition.EventId());
    // An entry may exist and still name something that is no ticket id; that counts as no hotel,
    // so callers need to test only for the empty string.
    return entry && BonusHotels().IsTicketId(entry->bonusHotel) ? entry->bonusHotel : "";
}

/// A new island may open one of these hotels.
class BonusHotelOpener : public Object {
public:
    // Looks at each change of the expedition's activity, whether it starts or ends; the facade
    // decides if anything unlocks.
    BonusHotelOpener() { Listen<&BonusHotelOpener::Look>(expedition.OnActiveChanged); }

private:
    void Look() { BonusHotels().ExternalTryCheckUnlock(); }
    MainExpedition& expedition = Inject();
};
static const Installer bonusHotelOpenerInstaller("BonusHotelOpener", [](Container& c) {
    c.Single<BonusHotelOpener>();
    AtStart<BonusHotelOpener>(c);
});

static float ShareOfKeys(const std::string& hotel) {
    const int price = BonusHotels().GetHotelPrice(hotel);
    // A ticket or a price of zero or less gives a full bar, which also keeps the division from a
    // zero price. Otherwise 5 keys of 20 give 0.25, and 30 of 20 are cut to 1.
    return BonusHotels().HasTicket(hotel) || price <= 0 ? 1 : std::min(1.f, float(BonusHotels().GetKeyAmount()) / float(price));
}

static std::string Keys(const std::string& hotel) {
    return Format("{0}/{1}", BonusHotels().GetKeyAmount(), BonusHotels().GetHotelPrice(hotel));
}

struct ExpeditionBonusHotelWidgetController : LiveEventWidgetPreloader<MainExpedition, ExpeditionBonusHotelWidget> {
    bool IsFeatureActive() const override {
        // Checked before HotelOf, so no hotel is looked up while the hotels' map is enabled or the
        // event is unannounced.
        if (map.IsEnabled() || !event.IsFeatureAnnounced()) return false;
        const std::string hotel = HotelOf(event);
        return !hotel.empty() && !BonusHotels().HasTicket(hotel);
    }
    void OnEnable() override {
        // Getting the ticket makes IsFeatureActive false, so the widget's loading has to be
        // checked again then.
        Listen<&ExpeditionBonusHotelWidgetController::OnTicket>(BonusHotels().HasTicketChanged);
        LiveEventWidgetPreloader::OnEnable();
    }
    void OnTicket(bool, std::string) { CheckWidgetLoad(); }
    HotelMapsFeatureController& map = Inject();
};
template struct Components<ExpeditionBonusHotelWidgetController>;

void ExpeditionBonusHotelWidget::Describe(Fields& f) {
    LobbyButton::Describe(f);
    f(FIELDS(progressSlider, progressText));
}

Task<> ExpeditionBonusHotelWidget::Answer() {
    if (const std::string hotel = HotelOf(expedition); !hotel.empty())
        co_await windows.ShowWindowCoroutine<ExpeditionBonusHotelWindow>("right_widget", hotel);
}

bool ExpeditionBonusHotelWidget::HasPresent() {
    // Besides answering, this refreshes the bar and the text, so the numbers are as fresh as the
    // last time it was asked. Without a hotel they are left as they were.
    const std::string hotel = HotelOf(expedition);
    if (hotel.empty()) return false;
    progressSlider->box.fill = ShareOfKeys(hotel);
    progressText->SetText(Keys(hotel));
    return BonusHotels().CanAffordHotel(hotel);
}

void ExpeditionBonusHotelWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(hotelName, countKeys, keysSlider, infoButton, playButton, openHotelButton, bpButton));
}

void ExpeditionBonusHotelWindow::Setup(std::string hotel) {
    // Callers must pass a real ticket id; this stops a wrong one before any text is filled in.
    if (!BonusHotels().IsTicketId(hotel)) throw std::invalid_argument("There is no bonus hotel " + hotel);
    hotelName->SetTerm("Hotels/" + hotel + "/Name");
    countKeys->SetText(Keys(hotel));
    keysSlider->box.fill = ShareOfKeys(hotel);
    // The lobby may be absent in the current scene, hence the test before its menu type is read.
    const SceneSingleton<MainMenuController> lobby;
    const bool isThere = lobby && lobby->MenuType() == MainMenuType::Expedition;
    const bool hasTicket = BonusHotels().HasTicket(hotel), canOpen = BonusHotels().CanAffordHotel(hotel);
    // With a ticket all three buttons are hidden. Without one, play shows away from the island and
    // open shows when the keys suffice, so both can be seen together. The logbook button is for a
    // player on the island who still lacks keys.
    playButton->SetActive(!hasTicket && !isThere);
    openHotelButton->SetActive(!hasTicket && canOpen);
    bpButton->SetActive(!hasTicket && !canOpen && isThere);
}

void ExpeditionBonusHotelWindow::OnEnable() {
    WindowController::OnEnable();
    Listen<&ExpeditionBonusHotelWindow::ShowInfo>(infoButton->OnClick);
    Listen<&ExpeditionBonusHotelWindow::Play>(playButton->OnClick);
    Listen<&ExpeditionBonusHotelWindow::OpenHotel>(openHotelButton->OnClick);
    Listen<&ExpeditionBonusHotelWindow::ShowBattlePass>(bpButton->OnClick);
}

void ExpeditionBonusHotelWindow::ShowInfo() { windows.ShowWindow<ExpeditionBonusHotelInfoWindow>(""); }

void ExpeditionBonusHotelWindow::Play() {
    // The window can outlive the expedition; then a tap does nothing and the window stays open.
    if (!expedition.IsActive()) return;
    Hide();
    entrance.Enter(expedition);
}

void ExpeditionBonusHotelWindow::OpenHotel() {
    Hide();
    chooser.Require(true);
}

void ExpeditionBonusHotelWindow::ShowBattlePass() {
    Hide();
    ShowLogbook("expedition", ExpeditionBattlePassTab::Rewards);
}

void ExpeditionBonusHotelInfoWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(defaultInfo, tournamentsKeysInfo));
}

void ExpeditionBonusHotelInfoWindow::Setup() {
    const TournamentsBonusHotelRewardsController& tournaments = Inject();
    // The two texts exclude each other, so exactly one is shown.
    defaultInfo->SetActive(!tournaments.IsEventActive());
    tournamentsKeysInfo->SetActive(tournaments.IsEventActive());
}

}
