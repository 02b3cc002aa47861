/*
 * Builds the row of islands and animates an opening that the player has not seen yet. Setup copies
 * one view per item of ItemsBefore, so the map starts from the old picture. OnEnable then runs
 * OpenNew, which compares that picture with Items and plays the change, and WatchDownload, which
 * follows a loading island. Setup has to come first, as OnEnable listens to the views it made. A
 * press may lead into the island, to one of the two smaller windows, or to a download.
 */
#include "expedition/map/ExpeditionMapWindow.h"
#include "core/network/INetworkInfoProvider.h"
#include "core/sound/Sound.h"
#include "engine/asset/Texts.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "expedition/ExpeditionEnergy.h"
#include "expedition/Island.h"
#include "expedition/lobby/ExpeditionBonusHotel.h"
#include "expedition/lobby/ExpeditionEntrance.h"
#include "expedition/map/ExpeditionBundlesController.h"
#include "expedition/map/ExpeditionMapDataSet.h"
#include "hotels/special/ExternalBranchHotelFacade.h"
#include "state/configs/ApplicationConfig.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "ui/items/SimpleRewardWidget.h"
#include "ui/items/TooltipUtils.h"
#include "ui/widgets/HorizontalRewardScroller.h"
#include "ui/windows/Prompts.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<ExpeditionMapWindow> map;
static const WindowClass<ExpeditionMapAnnounceWindow> mapAnnounce;
static const WindowClass<ExpeditionMapChangeEventWindow> mapChange;

using State = ExpeditionMapItemViewState;

// An island

void ExpeditionMapItemView::Describe(Fields& f) {
    f(FIELDS(button, icon, descriptionText, viewRoot, clouds, activeMark, completedMark, unlockMark, loadingMark, openedMark, particle,
             chest, downloadBundleProgressBarImage, downloadBundleProgressBarText));
}

void ExpeditionMapItemView::OnCreate() { Listen<&ExpeditionMapItemView::Press>(button->OnClick); }

void ExpeditionMapItemView::Show(const ExpeditionMapItem& shown, bool isLower) {
    constexpr float shift = 75;
    item = shown;
    viewRoot->position = {0, isLower ? shift : -shift};
    const MainExpedition& main = Inject();
    const ExpeditionEventData* event = main.FindEvent(item.id);
    // Without an event the sprite stays as it was; for ComingSoon, SetState hides the icon anyway.
    if (event) icon->SetSprite("pictures/expedition/" + event->skinId);
    descriptionText->SetTerm(ExpeditionMapWindow::TitleOf(item.id));
    button->node->name = item.id;
    SetState(item.state);
}

void ExpeditionMapItemView::SetState(State state) {
    item.state = state;
    icon->SetActive(state != State::ComingSoon);
    clouds->SetActive(state == State::Locked || state == State::AvailableToUnlock || state == State::ComingSoon);
    activeMark->SetActive(state == State::Active);
    completedMark->SetActive(state == State::Completed);
    unlockMark->SetActive(state == State::AvailableToUnlock);
    // Each change of state puts the particle out, so Celebrate must come after SetState.
    particle->SetActive(false);
    loadingMark->SetActive(state == State::ActiveLoading);
    if (state == State::ActiveLoading) UpdateBundleProgressBar();
    ShowChest();
}

void ExpeditionMapItemView::UpdateBundleProgressBar() {
    const MainExpedition& main = Inject();
    const ExpeditionEventData* event = main.FindEvent(item.id);
    // Offline the bar shows 0, even for content that has already arrived.
    const float progress = event && network.IsNetworkReachable() ? bundles.GetDownloadProgress(event->skinId) : 0;
    downloadBundleProgressBarImage->box.fill = progress;
    // Cut off, not rounded: 0.999 shows 99%, and 100% appears only at a full 1.
    downloadBundleProgressBarText->SetText(Format("{0}%", int(progress * 100)));
}

/// What the island's chest promises, until it is left. Before that the presents that still lie there want to be taken.
void ExpeditionMapItemView::ShowChest() {
    ApplicationConfig<ExpeditionMapDataSet>& config = Inject();
    const ExpeditionMapEntry* entry = config.DataSet().Find(item.id);
    // An island without an entry, with an empty tooltip reward or already completed has no chest.
    const bool isShown = entry && !entry->tooltipReward.IsEmpty() && item.state != State::Completed;
    chest->SetActive(isShown);
    const ExpeditionMapFacade& map = Inject();
    // AnyRewardAvailableToReceive speaks of the running island's logbook, so only the Active view
    // may show its chest as opened.
    const bool isOpened = isShown && item.state == State::Active && map.AnyRewardAvailableToReceive();
    openedMark->SetActive(isOpened);
    if (isOpened) chest->Init("Expedition/Expedition/ExpeditionMap/ExpeditionPickReward");
    else if (isShown) chest->Set(entry->tooltipReward);
}

// The map

void ExpeditionMapWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(scroll, itemTemplate, plane, energy, energyBar, energyText, bonusKeys, bonusKeysText));
}

void ExpeditionMapWindow::Setup() {
    // Views from an earlier Setup go first, or the row would hold the islands twice.
    for (const Ref<ExpeditionMapItemView>& view : views) view->node->Destroy();
    views.clear();
    itemTemplate->SetActive(false);
    for (const ExpeditionMapItem& item : map.ItemsBefore()) {
        ExpeditionMapItemView& view = Templates::Copy(*itemTemplate, scroll->Row());
        view.SetActive(true);
        // The size is read before the view is added: the second view sees 1 and lies lower, the
        // third sees 2 and lies higher.
        view.Show(item, views.size() % 2 == 1);
        views.push_back(&view);
    }
    plane->SetActive(false);
    energy->SetActive(main.IsActive());
    energyText->SetText(Format("{0}/{1}", energyModel.Count(), energyModel.Max()));
    // A maximum of 0 gives an empty bar instead of a division by 0. Energy above the maximum is
    // capped here but not in the text: 120 of 100 fills the bar to 1 and still reads 120/100.
    energyBar->box.fill = energyModel.Max() > 0 ? std::min(1.f, float(energyModel.Count()) / float(energyModel.Max())) : 0;
}

/// They open a hotel of their own.
void ExpeditionMapWindow::ShowKeys() {
    const ExternalBranchHotelFacadeBase& hotels = *ExternalBranchHotelFacadeBase::Find("Bonus");
    // Keys that are left over stay visible after the event has ended.
    bonusKeys->SetActive(hotels.IsEventActive() || hotels.GetKeyAmount() > 0);
    bonusKeysText->SetText(Format("{0}", hotels.GetKeyAmount()));
}
void ExpeditionMapWindow::ExplainKeys() { windows.ShowWindow<ExpeditionBonusHotelInfoWindow>("map"); }

void ExpeditionMapWindow::OnEnable() {
    WindowController::OnEnable();
    Listen<&ExpeditionMapWindow::ShowKeys>(ExternalBranchHotelFacadeBase::Find("Bonus")->OnKeysChanged);
    Listen<&ExpeditionMapWindow::ExplainKeys>(bonusKeys->OnClick);
    // Fills in the count at once, without waiting for the first change.
    ShowKeys();
    for (const Ref<ExpeditionMapItemView>& view : views) Listen<&ExpeditionMapWindow::Press>(view->OnPress);
    PlayTransitionAnim();
    Run(WatchDownload());
}

/// The next island begins as soon as it is here.
Task<> ExpeditionMapWindow::WatchDownload() {
    const auto isLoading = [](const Ref<ExpeditionMapItemView>& view) { return view->Item().state == State::ActiveLoading; };
    const auto next = std::ranges::find_if(views, isLoading);
    if (next == views.end()) co_return;
    const Ref<ExpeditionMapItemView> view = *next;
    ExpeditionBundlesController& bundles = Inject();
    // Joins a download already under way for this skin, or starts one.
    if (const ExpeditionEventData* event = main.FindEvent(view->Item().id)) bundles.DownloadBundles(event->skinId);
    // The view may be destroyed during a wait, so it is tested before each use. The loop ends when
    // the island becomes active, not when the progress reaches 1.
    for (; view && !main.IsActive(); co_await RealSeconds(0.25)) view->UpdateBundleProgressBar();
    if (view) view->SetState(State::Active);
}

Ref<ExpeditionMapItemView> ExpeditionMapWindow::GetItemView(std::string_view eventId) const {
    for (const Ref<ExpeditionMapItemView>& view : views)
        if (view->Item().id == eventId) return view;
    return {};
}

void ExpeditionMapWindow::Press(Ref<ExpeditionMapItemView> view) {
    const std::vector<ExpeditionMapItem> now = map.Items();
    // Items are compared by id and state. While the opening plays, a view whose state is out of
    // date ignores the press, but one that already matches, such as a later Locked island, still
    // answers.
    if (AnimationInProgress() && !std::ranges::count(now, view->Item())) return;   // it still shows how it was before
    const auto& [id, state] = view->Item();
    // States without a branch here, such as Completed and ComingSoon, only get the small punch at
    // the end.
    if (state == State::Active) {
        Hide();
        entrance.Enter(main);
    } else if (state == State::AvailableToUnlock) windows.ShowWindow<ExpeditionMapChangeEventWindow>("map");
    else if (state == State::Locked) windows.ShowWindow<ExpeditionMapAnnounceWindow>("map", id);
    else if (state == State::ActiveLoading) Download(id);
    else Tween::Punch(view->node, 0.05f, 0.4f).Play();
}

/// A download that failed begins anew.
void ExpeditionMapWindow::Download(const std::string& eventId) {
    INetworkInfoProvider& network = Inject();
    if (!network.IsNetworkReachable()) return windows.ShowWindow<NoInternetWindow>("map");
    ExpeditionBundlesController& bundles = Inject();
    if (const ExpeditionEventData* event = main.FindEvent(eventId)) bundles.DownloadBundles(event->skinId);
}

Task<> ExpeditionMapWindow::ScrollTo(std::size_t index, float seconds) {
    Node& row = scroll->Row();
    // With five views, index 2 gives 2 / 4 = 0.5, the middle of the scroll range. A single view
    // would divide by 0, so it stays at 0.
    const float place = views.size() < 2 ? 0 : float(index) / float(views.size() - 1);
    co_await Tween::To(&row, row.scroll, Vec2{place * row.scrollRange.x, 0}, seconds).Play().Ended();
}

/// The island before gets its mark, the plane flies on, and the clouds over the new one lift.
Task<> ExpeditionMapWindow::OpenNew() {
    const std::vector<ExpeditionMapItem> now = map.Items();
    const auto opened = std::ranges::find(now, State::Active, &ExpeditionMapItem::state);
    // Equals now.size() when no island is active, so the test after the pause must stay ahead of
    // the first views[index].
    const std::size_t index = opened - now.begin();
    co_await RealSeconds(0.5);
    // The index comes from now but is used on views, so both must have the same length. If they
    // differ, or no island runs, the map is noted as shown without any animation.
    if (opened == now.end() || now.size() != views.size()) co_return map.NoteShown();
    // ItemsBefore held nothing back, so there is no opening to play and scrolling there is enough.
    if (views[index]->Item().state == State::Active) {
        map.NoteShown();
        co_return co_await ScrollTo(index, 0.3f);
    }
    // ItemsBefore leaves an Active island in first place as it is, so one that was held back has a
    // neighbour before it.
    ExpeditionMapItemView& before = *views[index - 1];
    before.SetState(State::Completed);
    Sound::Play(AudioEvent::BPRewardCollection);
    co_await Tween::Punch(before.node, 0.1f, 0.6f).Play().Ended();
    plane->SetActive(true);
    const Vec2 start = Layout::OnScreen(*before.node).Centre(), middle = Layout::OnScreen(*plane).Centre();
    // Moves the plane by the gap between the two centres: from a centre at 100 to an island at
    // 400, its position grows by 300.
    plane->position = plane->position + start - middle;
    // Not awaited, so the flight does not wait for the scroll to end.
    ScrollTo(index, 1);
    co_await RealSeconds(0.2);
    const Vec2 way = Layout::OnScreen(*views[index]->node).Centre() - start;
    co_await Tween::Move(plane, plane->position + way, 1.4f).Ease(Ease::InOutSine).Play().Ended();
    views[index]->SetState(State::Active);
    views[index]->Celebrate();
    Sound::Play(AudioEvent::Confetti);
    co_await Tween::Punch(views[index]->node, 0.15f, 0.7f).Play().Ended();
    plane->SetActive(false);
    // Noted only after the flight, so an opening that was cut short plays again the next time the
    // map is shown.
    map.NoteShown();
}

// What is still closed

void ExpeditionMapAnnounceWindow::Describe(Fields& f) {
    ExpeditionWindow::Describe(f);
    f(FIELDS(infoText, rewardRoot, rewards));
}

void ExpeditionMapAnnounceWindow::Setup(std::string eventId) {
    const MainExpedition& main = Inject();
    Texts& texts = Inject();
    ApplicationConfig<ExpeditionMapDataSet>& config = Inject();
    const ExpeditionEventData* event = main.FindEvent(eventId);
    // An unknown id ends here, before event is dereferenced below.
    if (!event) throw std::invalid_argument("There is no expedition " + eventId);
    Tell(event->skinId, "Announce");
    const std::vector<std::string> ids = main.OrderedEventIds();
    const auto found = std::ranges::find(ids, eventId);
    // A later island is explained by the one before it in the list. The first has none, so it
    // names the hotel and level that unlock it instead.
    if (found != ids.end() && found != ids.begin())
        infoText->SetTerm("ExpeditionMap/ExpeditionMap/Announcement/Text",
                          {{"expedition", texts.Get(ExpeditionMapWindow::TitleOf(*std::prev(found)))}});
    else {
        HotelLocationInfosFacade& hotels = Inject();
        const LocationInfoRef hotel = hotels["Core"]->GetLocationInfo(event->unlockLevel, true);
        // The stored level is one lower than the one told to the player: 4 is shown as 5. If no
        // hotel is found, its name stays empty.
        infoText->SetTerm("ExpeditionMap/ExpeditionMap/UnlockFirstTime",
                          {{"level", event->unlockLevel.level + 1}, {"hotel", hotel ? texts.Get("Hotels/" + hotel->Name + "/Name") : ""}});
    }
    const ExpeditionMapEntry* entry = config.DataSet().Find(eventId);
    // The root is hidden both when the island has no entry and when its entry promises nothing.
    rewardRoot->SetActive(entry && !entry->announceReward.IsEmpty());
    if (entry) rewards->SetReward(entry->announceReward);
}

// On to the next

void ExpeditionMapChangeEventWindow::Describe(Fields& f) {
    AgreeWindowBase::Describe(f);
    f(FIELDS(text));
}

void ExpeditionMapChangeEventWindow::Setup() {
    const MainExpedition& main = Inject();
    // The text is replaced only while quests remain in the story. With none left, or no island at
    // all, the window keeps the text it already has.
    if (main.TheIsland() && !main.TheIsland()->story.Quests().empty()) text->SetTerm("ExpeditionMap/Change/StoryGoesOn");
}

void ExpeditionMapChangeEventWindow::OnAgreeButtonClick() {
    AgreeWindowBase::OnAgreeButtonClick();
    ExpeditionMapFacade& facade = Inject();
    // ChangeEvent tests readiness once more and then hides all windows, this one included.
    facade.ChangeEvent();
}

}
