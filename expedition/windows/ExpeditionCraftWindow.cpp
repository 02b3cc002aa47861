/*
 * Lets the player pick a station, then one of its recipes, and start, watch or call off what is
 * made there. Setup finds the island, lists the stations and selects the opened one; SelectStation
 * leads to Refresh, which fills the recipe cards and settles on a recipe, and RefreshProduction
 * then shows its time and price. The window remembers just a station id and a recipe pointer and
 * asks the island for the rest. Refresh also listens to the island's OnChanged, so cards and panel
 * must bear being filled again at any moment.
 */
#include "expedition/windows/ExpeditionCraftWindow.h"
#include "core/sound/Sound.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "expedition/Expedition.h"
#include "expedition/Island.h"
#include "expedition/windows/IslandPictures.h"
#include "expedition/windows/PriceView.h"
#include "expedition/windows/ProducerRow.h"
#include "state/wallet/WalletController.h"
#include "ui/tooltips/ShowableTooltipWidget.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/widgets/ScrollHelper.h"
#include "ui/windows/WindowClass.h"
#include <algorithm>

namespace velmora {

static const WindowClass<ExpeditionCraftWindow> craftWindow;
template struct Components<CraftStationItemView, CraftRecipeItemView>;

// A station

void CraftStationItemView::Describe(Fields& f) { f(FIELDS(button, picture)); }
void CraftStationItemView::OnCreate() { Listen<&CraftStationItemView::Select>(button->OnClick); }

// Keeps the id, not the Thing, so the view never points into the map.
void CraftStationItemView::Show(const Thing& shown, const std::string& look) {
    station = shown.id;
    picture->SetSprite(look);
}

// The whole item fades at once, while only the button's node changes size, and does so gradually.
void CraftStationItemView::SetSelected(bool isSelected) {
    constexpr float selectedAlpha = 1, unselectedAlpha = 0.55f;
    node->alpha = isSelected ? selectedAlpha : unselectedAlpha;
    Tween::Scale(button->node, isSelected ? 1 : 0.75f, 0.25f).Ease(Ease::OutBack).Play();
}

// A recipe

void CraftRecipeItemView::Describe(Fields& f) {
    f(FIELDS(card, queueCounter, cancelSingleProcessButton, cancelAllProcessButton, recipeName, queueCounterText, energyText, selectedState,
             readyStartCraftNotification, producer, cancelProductionTooltip));
}

void CraftRecipeItemView::OnCreate() {
    Listen<&CraftRecipeItemView::Select>(card->OnClick);
    Listen<&CraftRecipeItemView::Choose>(queueCounter->OnClick);
    Listen<&CraftRecipeItemView::CancelOne>(cancelSingleProcessButton->OnClick);
    Listen<&CraftRecipeItemView::CancelAll>(cancelAllProcessButton->OnClick);
    // The counter, the mark and the fading depend on what the row holds, so a change there has to
    // update the card too.
    Listen<&CraftRecipeItemView::Refresh>(producer->OnChange);
}

void CraftRecipeItemView::Show(const Thing& place, const CraftData& shown) {
    // Cards are reused. The tooltip may stay open while the card keeps its recipe, but with
    // another one its cancel buttons would act on that one instead.
    if (recipe != &shown) cancelProductionTooltip->FastHide();
    station = place.id;
    recipe = &shown;
    node->name = shown.CraftId;   // lessons point at it
    recipeName->SetTerm(IslandPictures::NameOfResource(shown.CraftId));
    energyText->SetActive(shown.EnergyAmount > 0);
    energyText->SetText(Format("+{0}", shown.EnergyAmount));
    // Must come before Refresh, which reads the number waiting from the producer.
    producer->Show(place, recipe);
    Refresh();
}

void CraftRecipeItemView::Refresh() {
    const Ref<Island> island = expeditions.InPlay().TheIsland();
    if (!island || !recipe) return;
    const int waiting = producer->Waiting();
    // The counter jumps only when its number changes, as from x2 to x3, and not on every redraw.
    // At 0 the old text stays, since the counter is hidden below.
    if (const std::string text = Format("x{0}", waiting); waiting > 0 && text != queueCounterText->GetText()) {
        queueCounterText->SetText(text);
        Tween::Punch(queueCounter->node, 0.25f, 0.4f, 2).Play();
    }
    queueCounter->SetActive(waiting > 0);
    // With a single one waiting, cancelling one already cancels all.
    cancelAllProcessButton->SetActive(waiting > 1);
    if (waiting == 0) cancelProductionTooltip->FastHide();
    // Recipes are compared by address, so this works only with pointers to the island's own
    // CraftData. Any listed production of the recipe makes the card busy, even one whose time has
    // run out.
    const bool isIdle = !std::ranges::count(island->Productions(*island->map.Find(station)), recipe, &Production::recipe);
    const bool canMake = wallet.CanAfford(island->PriceOf(*recipe));
    readyStartCraftNotification->SetActive(isIdle && canMake);
    producer->node->alpha = isIdle && !canMake ? 0.55f : 1;
    queueCounter->SetSkin(canMake ? "green" : "orange");   // one more can be made
}

void CraftRecipeItemView::SetSelected(bool isSelected) { selectedState->SetActive(isSelected); }

/// What can be made only once has to be made.
void CraftRecipeItemView::Choose() {
    if (!recipe->OnceCraft) cancelProductionTooltip->Toggle();
}

Node& CraftRecipeItemView::QueueCounter() const { return *queueCounter->node; }
void CraftRecipeItemView::ShowQueueTooltip() { cancelProductionTooltip->Show(); }

void CraftRecipeItemView::CancelOne() { Cancel(false); }
void CraftRecipeItemView::CancelAll() { Cancel(true); }

/// The last one first: it has waited for the shortest time.
void CraftRecipeItemView::Cancel(bool isAll) {
    // Works on its own copy of the list, so cancelling can't disturb the loop. Productions of
    // other recipes and those with no time left are dropped first. If indexes 0, 2 and 3 remain,
    // they are sorted to 3, 2, 0: cancelling one takes 3, cancelling all takes the three in that
    // order.
    const Ref<Island> island = expeditions.InPlay().TheIsland();
    const Thing& place = *island->map.Find(station);
    std::vector<Production> made = island->Productions(place);
    std::erase_if(made, [this](const Production& each) { return each.recipe != recipe || each.left <= TimeSpan(); });
    std::ranges::sort(made, std::greater(), &Production::index);
    if (!isAll && made.size() > 1) made.resize(1);
    for (const Production& each : made) island->CancelProduction(place, each.index);
    cancelProductionTooltip->FastHide();
    // The producer goes first, because the card's own Refresh takes the waiting number from it.
    producer->Refresh();
    Refresh();
}

// The window

void ExpeditionCraftWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(title, recipeNameText, stationsPanel, recipesPanel, productionPanel, stationSample, recipeSample, leftArrowButton,
             rightArrowButton, productionTime, price));
}

void ExpeditionCraftWindow::OnCreate() {
    WindowController::OnCreate();
    Listen<&ExpeditionCraftWindow::StepLeft>(leftArrowButton->OnClick);
    Listen<&ExpeditionCraftWindow::StepRight>(rightArrowButton->OnClick);
    Listen<&ExpeditionCraftWindow::Make>(price->OnPay);
}

void ExpeditionCraftWindow::OnEnable() {
    IslandWindow::OnEnable();
    // The island has to be known by now, as its callback list is used here.
    Listen<&ExpeditionCraftWindow::Refresh>(island->OnChanged);
}

void ExpeditionCraftWindow::OnDisable() {
    // Takes free hurrying back even if nobody switched it on, so it can't outlast the window.
    // SetSpeedUpState allows for a missing island.
    SetSpeedUpState(false);
    WindowController::OnDisable();
}

void ExpeditionCraftWindow::SetSpeedUpState(bool isFree) {
    if (island) island->SetSpeedUpState(isFree);
}

void ExpeditionCraftWindow::Setup(std::uint64_t opened) {
    FindIsland();
    // Both are cleared before a station is selected. Otherwise, reopening at the same station
    // would make SelectStation return early, and the recipe chosen last time would stay. If the
    // opened station isn't in the row, station remains 0 and Refresh does nothing.
    recipe = nullptr;
    station = 0;
    ShowStations();
    SelectStation(opened);
}

const Thing& ExpeditionCraftWindow::Station() const { return *island->map.Find(station); }

void ExpeditionCraftWindow::ShowStations() {
    std::vector<const Thing*> usable;
    for (const Thing& thing : island->map.Things())
        if (island->DeedFor(thing) == Deed::Craft) usable.push_back(&thing);
    // Views and usable things share their indexes, so the arrows step through the stations in the
    // map's order.
    const auto views = stations.SetActiveObjectsCount(*stationSample, int(usable.size()));
    for (std::size_t i = 0; i < usable.size(); ++i) {
        views[i]->Show(*usable[i], IslandPictures::OfThing(*usable[i], island->Look(*usable[i])));
        Listen<&ExpeditionCraftWindow::SelectStation>(views[i]->OnSelect);
    }
}

void ExpeditionCraftWindow::SelectStation(std::uint64_t selected) {
    const auto views = stations.Active();
    const auto found = std::ranges::find(views, selected, [](const Ref<CraftStationItemView>& view) { return view->Station(); });
    // An id that isn't in the row leaves the present selection alone.
    if (found == views.end()) return;
    for (const Ref<CraftStationItemView>& view : views) view->SetSelected(view == *found);
    // An arrow disappears at its end of the row; with a single station both do.
    leftArrowButton->SetActive(found != views.begin());
    rightArrowButton->SetActive(found + 1 != views.end());
    ScrollHelper::CentredOnChildByTime(*stationsPanel, *(*found)->node, 0.6f).Play();
    // Selecting the same station again still scrolls to it, but keeps the chosen recipe.
    if (station == selected) return;
    // Has to be set before the title, since Station() looks the thing up by this id. The recipe is
    // cleared so that Refresh picks one that suits the new station.
    station = selected;
    title->SetTerm(IslandPictures::NameOfThing(*island, Station()));
    recipe = nullptr;
    Refresh();
}

void ExpeditionCraftWindow::Step(int by) {
    const auto views = stations.Active();
    const auto at = std::ranges::find(views, station, [](const Ref<CraftStationItemView>& view) { return view->Station(); });
    // With three stations and the second selected, next is 1 + 1 = 2 and is taken; one more step
    // gives 3 and is ignored. The size is signed, so -1 compares correctly at the left end.
    if (const auto next = at - views.begin() + by; next >= 0 && next < std::ssize(views)) SelectStation(views[next]->Station());
}

/// Also those that can't be made again, as long as they are being made.
std::vector<const CraftData*> ExpeditionCraftWindow::VisibleRecipes() const {
    const std::vector<const CraftData*> available = island->Recipes(Station());
    const std::vector<Production> made = island->Productions(Station());
    std::vector<const CraftData*> visible;
    // Walks the data instead of joining the two lists: the cards keep a fixed order, no recipe
    // shows twice, and the pointers are the ones that productions are compared with.
    for (const CraftData& each : island->data.craftData)
        if (std::ranges::count(available, &each) || std::ranges::count(made, &each, &Production::recipe)) visible.push_back(&each);
    return visible;
}

/// At first it is what a quest asks for, else what can be made now.
void ExpeditionCraftWindow::Refresh() {
    if (!island || !station) return;
    const std::vector<const CraftData*> visible = VisibleRecipes();
    const auto canMake = [this](const CraftData* each) { return wallet.CanAfford(island->PriceOf(*each)); };
    const auto isAskedFor = [this](const CraftData* each) { return island->story.AsksFor(island->RewardOf(*each)); };
    // A choice that is still visible survives a redraw. If no recipe is asked for or affordable,
    // the first visible one is taken, and with none visible recipe becomes null, which hides the
    // panel.
    if (!std::ranges::count(visible, recipe)) {
        auto first = std::ranges::find_if(visible, isAskedFor);
        if (first == visible.end()) first = std::ranges::find_if(visible, canMake);
        recipe = first != visible.end() ? *first : visible.empty() ? nullptr : visible[0];
    }
    const auto views = recipes.SetActiveObjectsCount(*recipeSample, int(visible.size()));
    for (std::size_t i = 0; i < visible.size(); ++i) {
        views[i]->Show(Station(), *visible[i]);
        views[i]->SetSelected(visible[i] == recipe);
        Listen<&ExpeditionCraftWindow::SelectRecipe>(views[i]->OnSelect);
    }
    RefreshProduction();
}

void ExpeditionCraftWindow::SelectRecipe(const CraftData* const& selected) {
    if (selected == recipe) return;
    recipe = selected;
    // The list itself hasn't changed, so moving the mark and filling the panel is enough.
    for (const Ref<CraftRecipeItemView>& view : recipes.Active()) view->SetSelected(view->Recipe() == recipe);
    RefreshProduction();
}

void ExpeditionCraftWindow::RefreshProduction() {
    productionPanel->SetActive(recipe);
    if (!recipe) return;
    recipeNameText->SetTerm(IslandPictures::NameOfResource(recipe->CraftId));
    const TimeSpan time = island->TimeFor(Station(), *recipe);
    // A recipe that takes no time shows no timer.
    productionTime->SetActive(time > TimeSpan());
    productionTime->Set(time);
    price->Show(island->PriceOf(*recipe), recipe->CanBeReplaced);
    const std::vector<Production> made = island->Productions(Station());
    const std::vector<const CraftData*> available = island->Recipes(Station());
    // A visible recipe may be one that is only being finished, so it must also still be available.
    // The limit counts productions of this recipe at this station, not those of others. Whether
    // the wallet can pay isn't tested here.
    price->SetPayable(std::ranges::count(available, recipe) &&
                      std::ranges::count(made, recipe, &Production::recipe) < Island::MostOfOneRecipe);
}

void ExpeditionCraftWindow::Make() {
    // The sound is heard only if the island really started the production.
    if (recipe && island->Start(Station(), *recipe)) Sound::Play(AudioEvent::SwmClaimPrize);
}

Ref<CraftRecipeItemView> ExpeditionCraftWindow::TryGetRecipeCardView(std::string_view wanted) const {
    // Searches the active cards only, thus those of the selected station.
    for (const Ref<CraftRecipeItemView>& view : recipes.Active())
        if (view->Recipe()->CraftId == wanted) return view;
    return {};
}

bool ExpeditionCraftWindow::TrySelectRecipeCardView(std::string_view wanted) {
    const Ref<CraftRecipeItemView> view = TryGetRecipeCardView(wanted);
    // Goes through the card's callback, as a tap does, so SelectRecipe updates marks and panel.
    if (view) view->Select();
    return bool(view);
}

}
