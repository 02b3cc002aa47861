#pragma once
#include "expedition/windows/IslandWindow.h"
#include "ui/widgets/PooledObjectsCollection.h"

namespace velmora {

class Expeditions;
class Image;
class PrettyTimer;
class PriceView;
class ProducerRow;
class ShowableTooltipWidget;
class Text;
class WalletController;
struct CraftData;
struct Thing;

/// A station in the row of those that can be used.
class CraftStationItemView : public Component {
public:
    void Describe(Fields& f) override;
    void Show(const Thing& station, const std::string& picture);
    void SetSelected(bool isSelected);
    std::uint64_t Station() const { return station; }
    CallbackList<std::uint64_t> OnSelect;

protected:
    void OnCreate() override;

private:
    void Select() { OnSelect(station); }
    std::uint64_t station = 0;
    Ref<Button> button;
    Ref<Image> picture;
};

/// A recipe: what comes out, how many are being made, and what can be collected. A tap on their number calls some off.
class CraftRecipeItemView : public Component {
public:
    void Describe(Fields& f) override;
    void Show(const Thing& station, const CraftData& shown);
    void Refresh();
    void SetSelected(bool isSelected);
    const CraftData* Recipe() const { return recipe; }
    /// How many are being made; hidden when there are none.
    Node& QueueCounter() const;
    void ShowQueueTooltip();
    void Select() { OnSelect(recipe); }
    CallbackList<const CraftData*> OnSelect;

protected:
    void OnCreate() override;

private:
    void Choose();
    void CancelOne();
    void CancelAll();
    void Cancel(bool isAll);

    std::uint64_t station = 0;
    const CraftData* recipe = nullptr;
    Ref<Button> card, queueCounter, cancelSingleProcessButton, cancelAllProcessButton;
    Ref<Text> recipeName, queueCounterText, energyText;
    Ref<Node> selectedState, readyStartCraftNotification;
    Ref<ProducerRow> producer;
    Ref<ShowableTooltipWidget> cancelProductionTooltip;
    Expeditions& expeditions = Inject();
    WalletController& wallet = Inject();
};

/// Where things are made: the stations, the recipes of one, and what goes into the chosen one.
class ExpeditionCraftWindow : public IslandWindow {
public:
    void Setup(std::uint64_t station);
    void Describe(Fields& f) override;

    std::uint64_t SelectedStation() const { return station; }
    /// For lessons. None: that station has no such card.
    Ref<CraftRecipeItemView> TryGetRecipeCardView(std::string_view recipe) const;
    bool TrySelectRecipeCardView(std::string_view recipe);
    /// Hurrying costs nothing until the window closes.
    void SetSpeedUpState(bool isFree);

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    const Thing& Station() const;
    std::vector<const CraftData*> VisibleRecipes() const;
    void ShowStations();
    void SelectStation(std::uint64_t selected);
    void Step(int by);
    void StepLeft() { Step(-1); }
    void StepRight() { Step(1); }
    void SelectRecipe(const CraftData* const& selected);
    void Refresh();
    void RefreshProduction();
    void Make();

    std::uint64_t station = 0;
    const CraftData* recipe = nullptr;
    Ref<Text> title, recipeNameText;
    Ref<Node> stationsPanel, recipesPanel, productionPanel;
    Ref<CraftStationItemView> stationSample;
    Ref<CraftRecipeItemView> recipeSample;
    PooledObjectsCollection<CraftStationItemView> stations;
    PooledObjectsCollection<CraftRecipeItemView> recipes;
    Ref<Button> leftArrowButton, rightArrowButton;
    Ref<PrettyTimer> productionTime;
    Ref<PriceView> price;
    WalletController& wallet = Inject();
};

}
