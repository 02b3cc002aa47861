/*
 * Builds the windows that sell hotel offers. Setup finds the running offer, loads the view for its
 * skin, has the view show the common parts and then calls Fill, where each kind of window adds its
 * own texts and lots. Lots are copies of sample nodes in the look, filled with items and able to
 * play a film about a hotel. While a window is open it asks its facade again for the end, so a
 * sale that stops is noticed. ShowHotelOffer picks the window for a type of offer.
 */
#include "level/offers/HotelOfferWindows.h"
#include "core/sound/Sound.h"
#include "engine/Log.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "hotels/map/BlueprintProgressWidget.h"
#include "hotels/map/HotelMapOpenHotelWindow.h"
#include "hotels/map/HotelMapsContentController.h"
#include "hotels/special/ExternalBranchHotelFacade.h"
#include "hotels/special/TournamentsBonusHotelRewardsController.h"
#include "shop/purchases/PurchaseButton.h"
#include "state/progress/HotelsId.h"
#include "state/progress/LocationDataProvider.h"
#include "ui/items/SimpleRewardWidget.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/scenes/Waypoint.h"
#include "ui/tooltips/VideoTooltipCommon.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<HotelSaleOfferWindow> bonusWindow;
static const WindowClass<AlternativeHotelSaleOfferWindow> alternativeWindow;
static const WindowClass<RenovationHotelSaleOfferWindow> renovationWindow;
static const WindowClass<HotelSaleOfferInfoWindow> info;
static const WindowClass<HotelOpenOfferWindow> furnitureWindow;
static const WindowClass<GroupSalePremiumHotelOfferWindow> group;
template struct Components<HotelOfferWindowView, HotelOfferLotView>;

static constexpr float startTrainOffset = 2400, moveTrainTime = 1.8f, pauseBetweenLots = 0.18f, filmSeconds = 6;

// A lot

void HotelOfferLotView::Describe(Fields& f) { f(FIELDS(contents, goods, title, saleObject, saleText, filmButton)); }

/// A hotel is named. Of several things each tells itself how many there are.
static std::string TitleOf(const std::vector<ItemVisualData>& items) {
    Texts& texts = Inject();
    if (items.size() != 1) return "";
    // The key decides, not the item name: one that begins with "Hotels/" is looked up as a text,
    // anything else shows its counter.
    return items[0].TooltipKey.starts_with("Hotels/") ? texts.Get(items[0].TooltipKey) : items[0].CounterText;
}

void HotelOfferLotView::Set(std::vector<ItemVisualData> items, int discount) {
    // A hotel counts as one only when it is alone in the lot; together with coins it gets neither
    // a film nor a name.
    const bool isHotel = items.size() == 1 && GroupSalePremiumHotelOfferFacade::BranchOf(items[0].ItemName);
    hotel = isHotel ? items[0].ItemName : "";
    filmButton->SetActive(isHotel);
    title->SetText(TitleOf(items));
    title->SetActive(!title->GetText().empty());
    // Moved last, because the lines above still read the items.
    goods->SetItemVisualData(std::move(items));
    saleObject->SetActive(discount > 0 && !isHotel);
    saleText->SetText(Format("-{0}%", discount));
}

void HotelOfferLotView::OnEnable() { Listen<&HotelOfferLotView::PlayFilm>(filmButton->OnClick); }

void HotelOfferLotView::PlayFilm() { node->FindAbove<HotelOfferWindowView>()->PlayFilm(hotel, filmButton->node); }

void HotelOfferLotView::SetInitialLotState() {
    // StartLotDisplayAnim has to follow, or the lot stays shrunk to nothing.
    contents->scale = {};
    filmButton->SetActive(false);
}

void HotelOfferLotView::StartLotDisplayAnim(float delay) {
    // The button returns at once, the contents grow after the delay. A lot without a hotel keeps
    // its button hidden.
    filmButton->SetActive(!hotel.empty());
    Sequence().Interval(delay).Append(Tween::Scale(contents, 1, 0.4f).Ease(Ease::OutBack)).Play();
}

// What they show

void HotelOfferWindowView::Describe(Fields& f) {
    TimedOfferView::Describe(f);
    f(FIELDS(title, descriptionTmpText, hotelImage, lotViewsHolder, infoButton, buttonUnlock, lotSamples, timerWidget, unlocksWidget,
             salePurchaseObject, saleText, unlocksProgressWidget, purchaseButton, lockedLock, unlockedLock, videoTooltip, filmButton));
}

void HotelOfferWindowView::Show(const HotelOffers& offers, const HotelOffers::ActiveOffer& offer, const std::string& source) {
    lotSamples->SetActive(false);
    timerWidget->SetActive(offer.End != DateTime::Max);
    // Hidden until ShowKeys turns them on, so Show has to run before Fill.
    unlocksWidget->SetActive(false);
    buttonUnlock->SetActive(false);
    salePurchaseObject->SetActive(offer.OfferData->discount > 0);
    saleText->SetText(Format("-{0}%", offer.OfferData->discount));
    // The check for sale is made anew when asked. It holds the id by value, since the offer passed
    // in is a local of Setup, and the facade by reference, so the facade has to outlive the
    // button.
    purchaseButton->SetOffer({.offer = offer.Offer,
                              .source = source,
                              .canPurchase = [&offers, id = offer.ScheduleId](const Offer&) { return offers.IsForSale(id); },
                              .shouldShowFullPrice = true});
}

void HotelOfferWindowView::AddLot(const HotelOfferLotData& lot, HotelSaleOfferLotType look, std::vector<ItemVisualData> items) {
    // Samples are found by the name of the look. A missing one costs this lot, not the whole
    // window.
    const Ref<Node> sample = lotSamples->FindNode(ToText(look));
    if (!sample) return Log::Error("[HotelSaleOfferWindowView] Lots view by lotId:{0} not founded", lot.lotId);
    // Each sample must carry a HotelOfferLotView, for the copy's is used unchecked.
    lotViews.push_back(Templates::Copy(*sample, *lotViewsHolder).Get<HotelOfferLotView>());
    lotViews.back()->SetActive(true);
    lotViews.back()->Set(std::move(items), lot.discount);
}

void HotelOfferWindowView::ShowKeys(ExternalBranchHotelFacadeBase& branch, const std::string& hotel) {
    unlocksWidget->SetActive(true);
    unlocksProgressWidget->SetData(branch, hotel);
    const bool canPay = branch.CanAffordHotel(hotel);
    lockedLock->SetActive(!canPay);
    unlockedLock->SetActive(canPay);
    // With too few keys the button still shows if the hotel has a crystal price; at a price of 0
    // it is hidden.
    buttonUnlock->SetActive(canPay || branch.GetHotelCrystalPrice(hotel) > 0);
}

void HotelOfferWindowView::PlayFilm(const std::string& hotel, const Ref<Node>& anchor) {
    videoTooltip->SetVideoClip(hotel);
    videoTooltip->Play(filmSeconds, anchor);
}

// All of them

void HotelOfferWindowBase::Setup(std::string newScheduleId, std::string source) {
    scheduleId = std::move(newScheduleId);
    showingSource = std::move(source);
    // A flag left from an earlier showing would make IsOver true at once.
    hasEnded = false;
    HotelOffers& offers = Facade();
    const std::optional<HotelOffers::ActiveOffer> offer = offers.FindActive(scheduleId);
    if (!offer || !offer->Offer) throw std::runtime_error("no such offer runs: " + scheduleId);
    // Looks the offer up again at each call. Once it is gone or not for sale, this gives the
    // earliest date there is, which lies in the past, so the window counts as over.
    auto end = [&offers, id = scheduleId] {
        const std::optional<HotelOffers::ActiveOffer> now = offers.FindActive(id);
        return now && offers.IsForSale(*now) ? now->End : DateTime::Min;
    };
    const std::string& look = offer->ScheduleData->skinId;
    // OnEnable listens to buttons of the view, so Setup has to come before it.
    view = ShowLook<HotelOfferWindowView>({offer->Offer->OfferType, end, scheduleId}, look, look);
    view->Show(offers, *offer, OfferSource(offer->Offer->OfferType));
    Fill(*offer);
    TellShown(*offer->Offer, showingSource, Statistics(*offer));
}

void HotelOfferWindowBase::OnEnable() {
    TimedOfferWindow::OnEnable();
    Listen<&HotelOfferWindowBase::OnOfferFinished>(Facade().OfferFinished);
}

/// Only what comes first in a lot shows.
static std::vector<ItemVisualData> FirstItem(const CashData& reward, std::string_view branch = HotelsId::CoreHotelId) {
    UICashDataProvider& visuals = Inject();
    std::vector<ItemVisualData> items = visuals.GetItemsVisualData(reward, branch);
    // An empty reward gives an empty list, so callers have to check before they take the first
    // item.
    if (items.size() > 1) items.resize(1);
    return items;
}

// A special hotel

static constexpr const char* ScheduledTerm = "PremiumHotel/PremiumHotel/Window/OfferPremiumHotelSale/Disc";

void HotelSaleOfferWindowBase::Fill(const HotelOffers::ActiveOffer& offer) {
    // Windows derived from this one must return a HotelSaleOfferFacadeBase from Facade, or this
    // cast is wrong.
    ExternalBranchHotelFacadeBase& branch = static_cast<HotelSaleOfferFacadeBase&>(Facade()).branch;
    const HotelSaleOfferScheduleData& sale = HotelSaleOfferFacadeBase::Sale(offer);
    hotel = sale.hotelName;
    // The house on the map opens with keys as well. Who has them all sees it everywhere, and pays only if he wants the presents.
    withKeys = sale.subType == HotelSaleOfferSubType::Map || showingSource.starts_with("maps_") || branch.CanAffordHotel(hotel);
    Texts& texts = Inject();
    const std::string name = "Hotels/" + hotel + "/Name";
    if (!branch.branch.isRenovation) view->title->SetTerm(name);
    else view->title->SetTerm("HotelRenovationOffer/Offer/Window/Title", {{"HOTEL", texts.Get(name)}});
    view->descriptionTmpText->SetTerm(withKeys ? std::string(branch.branch.saleTerm) : ScheduledTerm);
    HotelMapsContentController& map = Inject();
    // A hotel that the map does not know keeps the picture of the look.
    if (const HotelsMapHotelContentInfo* look = map.TryGetContentConfig(hotel)) view->hotelImage->SetSprite(look->ForSale());
    for (const HotelOfferLotData& lot : offer.OfferData->lotsData)
        if (lot.reward.GetItemAmount(hotel) == 0) view->AddLot(lot, lot.viewType, FirstItem(lot.reward));   // that one is the big picture
    if (withKeys) ShowKeys();
}

void HotelSaleOfferWindowBase::ShowKeys() { view->ShowKeys(static_cast<HotelSaleOfferFacadeBase&>(Facade()).branch, hotel); }

void HotelSaleOfferWindowBase::OnEnable() {
    HotelOfferWindowBase::OnEnable();
    // Keys that come in while the window is open update the lock and the button. A window set up
    // without keys does not start to show them until it is set up again.
    if (withKeys) Listen<&HotelSaleOfferWindowBase::ShowKeys>(static_cast<HotelSaleOfferFacadeBase&>(Facade()).branch.OnKeysChanged);
    Listen<&HotelSaleOfferWindowBase::ShowInfo>(view->infoButton->OnClick);
    Listen<&HotelSaleOfferWindowBase::PlayFilm>(view->filmButton->OnClick);
    Listen<&HotelSaleOfferWindowBase::OpenHotel>(view->buttonUnlock->OnClick);
}

void HotelSaleOfferWindowBase::ShowInfo() {
    WindowManager& windows = Inject();
    windows.ShowWindow<HotelSaleOfferInfoWindow>("hotel_sale",
                                                 std::string(static_cast<HotelSaleOfferFacadeBase&>(Facade()).branch.BranchId()));
}

void HotelSaleOfferWindowBase::PlayFilm() { view->PlayFilm(hotel, view->filmButton->node); }

void HotelSaleOfferWindowBase::OpenHotel() {
    WindowManager& windows = Inject();
    windows.ShowWindow<HotelMapOpenHotelWindow>("hotel_sale", hotel);
}

void HotelSaleOfferInfoWindow::Setup(std::string branch) {
    TournamentsBonusHotelRewardsController& keys = Inject();
    // Just the bonus branch tells of tournaments, and just while their event is active. A branch
    // that is neither bonus nor alternative gets the text for renovations.
    TournamentInfoWindow::Setup(branch == HotelsId::BonusHotelId
                                    ? (keys.IsEventActive() ? "BonusHotelSaleAndTournaments" : "BonusHotelSale")
                                : branch == HotelsId::AlternativeHotelId ? "AlternativeHotelSale"
                                                                         : "RenovationHotelSale");
}

// Furniture

void HotelOpenOfferWindow::Fill(const HotelOffers::ActiveOffer& offer) {
    LocationDataProvider& locations = Inject();
    Texts& texts = Inject();
    const std::string branch = locations.GetCurrentProgressBranch();
    view->descriptionTmpText->SetTerm("HotelOpen/Description",
                                      {{"HOTEL", texts.Get("Hotels/" + locations.GetCurrentLocationName() + "/Name")}});
    for (const HotelOfferLotData& lot : offer.OfferData->lotsData) {
        std::vector<ItemVisualData> items = FirstItem(lot.reward, branch);
        // The name is matched by its end, so a prefix does not matter. The test for an empty list
        // has to come before items[0].
        if (branch == HotelsId::AlternativeHotelId && !items.empty() && items[0].ItemName.ends_with(ItemIds::HotelOpenOfferUpgrades))
            items[0].TooltipKey = "AlternativeHotel/AlternativeHotel/HotelOpenOffer/Window/SlotUpGrade/Info/Tooltip";
        view->AddLot(lot, lot.viewType, std::move(items));
    }
}

Ref<Node> HotelOpenOfferWindow::FindTile() const {
    // A tile is looked for if the window came by itself and the offer still runs. Otherwise, or
    // when there is no journal to fly to, the result is null.
    const bool mayComeBack = showingSource == "auto_show" && facade.FindActive(scheduleId);
    const std::vector<Ref<Node>> journals = mayComeBack ? Waypoint::GetAll("JournalSummoner") : std::vector<Ref<Node>>();
    return journals.empty() ? Ref<Node>() : journals.front();
}

void HotelOpenOfferWindow::Hide(bool force) {
    // A forced close, a window that may not hide yet or a missing tile sets no notification.
    if (!force && CanHide() && FindTile()) facade.SetWidgetNotification(scheduleId);
    HotelOfferWindowBase::Hide(force);
}

// Several hotels

void GroupSalePremiumHotelOfferWindow::Fill(const HotelOffers::ActiveOffer& offer) {
    view->title->SetTerm("GroupSale/Title");
    view->descriptionTmpText->SetTerm(ScheduledTerm);
    UICashDataProvider& visuals = Inject();
    for (const HotelOfferLotData& lot : offer.OfferData->lotsData) {
        // Asking for the reward makes the draw if there is none yet. It is saved, so the purchase
        // adds the same draw that is shown here.
        const CashData reward = facade.RewardWithDrawn(*offer.OfferData, lot);
        if (reward.IsEmpty()) continue;
        // The lot's own viewType is not used here. Hotel A alone gets the IconHotel sample, hotel
        // A with coins gets CommonBig.
        const bool isHotel = reward.ItemsCount() == 1 && GroupSalePremiumHotelOfferFacade::BranchOf(reward.Items().begin()->key);
        view->AddLot(lot, isHotel ? HotelSaleOfferLotType::IconHotel : HotelSaleOfferLotType::CommonBig,
                     visuals.GetItemsVisualData(reward));
    }
    // Emptied and moved aside while the window is set up, so that the lots are not seen in place
    // before the train comes in.
    for (const Ref<HotelOfferLotView>& lot : view->lotViews) lot->SetInitialLotState();
    view->lotViewsHolder->position = {startTrainOffset, 0};
}

void GroupSalePremiumHotelOfferWindow::OnEnable() {
    HotelOfferWindowBase::OnEnable();
    Run(StartOpenViewAnimation());
}

/// The train comes in; what is in its carriages shows when it stands.
Task<> GroupSalePremiumHotelOfferWindow::StartOpenViewAnimation() {
    const Ref<Node> train = view->lotViewsHolder;
    // Otherwise the train would run while the window is not shown yet.
    co_await Until([this] { return IsShown(); });
    Sound::Play(AudioEvent::WindowShow);
    co_await Tween::Move(train, {0, 0}, moveTrainTime).Ease(Ease::OutCubic).Play().Ended();
    float delay = 0;
    // The delay grows before it is used: three lots appear 0.18, 0.36 and 0.54 after the stop.
    for (const Ref<HotelOfferLotView>& lot : view->lotViews) lot->StartLotDisplayAnim(delay += pauseBetweenLots);
}

void ShowHotelOffer(OfferType type, const std::string& id, const std::string& source) {
    WindowManager& windows = Inject();
    // The first source goes to the window manager, the id and the second source go on to Setup. A
    // type that is not listed opens nothing.
    if (type == OfferType::HotelSaleOffer) windows.ShowWindow<HotelSaleOfferWindow>(source, id, source);
    if (type == OfferType::HotelSaleOfferAlternative) windows.ShowWindow<AlternativeHotelSaleOfferWindow>(source, id, source);
    if (type == OfferType::HotelSaleOfferRenovation) windows.ShowWindow<RenovationHotelSaleOfferWindow>(source, id, source);
    if (type == OfferType::HotelOpenOffer) windows.ShowWindow<HotelOpenOfferWindow>(source, id, source);
    if (type == OfferType::GroupSalePremiumHotelOffer) windows.ShowWindow<GroupSalePremiumHotelOfferWindow>(source, id, source);
}

}
