/*
 * Lets staff fetch a thing with free hands, or trade carried ingredients for results by one recipe
 * or several. The stations share a course: OnCreate prepares pools of results, CanStart checks the
 * servant and points at what is missing, and after a successful stay EndBy takes the ingredients
 * and hands out the results. Where there are several recipes, CanStart also stores the one that
 * fits and EndBy works from that, so the two must agree on it. CanProduce, CanConsume and
 * Ingredients answer from the same recipe lists.
 */
#include "level/stations/ExchangeStation.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/ui/ComponentTypes.h"
#include "level/help/Hint.h"
#include "level/people/Servant.h"
#include <algorithm>

namespace velmora {

template struct Components<ManualProducer, ExchangeStation, VariantExchangeStation, MultiVariantExchangeStation>;

template <class List, class T> static bool Has(const List& list, const T& type) {
    return std::find(list.begin(), list.end(), type) != list.end();
}

void ManualProducer::Describe(Fields& f) {
    TimedInteractable::Describe(f);
    f(FIELDS(autoAddHint, result, poolSize, onDone));
}

void ManualProducer::OnCreate() {
    TimedInteractable::OnCreate();
    pool.Prepare(*node, result, poolSize);
    // A hint already placed on the node is kept, so it can differ from the one that would be made
    // from the result.
    if (autoAddHint && !node->Get<velmora::Hint>()) velmora::Hint::AddTo(*node, result.key);
}

CanStartResult ManualProducer::CanStart(Servant* servant, HintsBuffer* hints) {
    if (hints) hints->clear();
    // No servant at all is refused in the same way as one with full hands.
    return servant && servant->HasFreeHands() ? TimedInteractable::CanStart(servant, hints) : Refuse("no-hands", servant, hints);
}

void ManualProducer::EndBy(Servant& servant, TaskStatus status) {
    TimedInteractable::EndBy(servant, status);
    // The base class ends the task for every status, but only a completed one yields an item.
    if (status != TaskStatus::Success) return;
    servant.PickUpItem(pool.Get());
    onDone.Raise(*node);
}

void ExchangeStation::Describe(Fields& f) {
    TimedInteractable::Describe(f);
    f(FIELDS(ingredients, result));
}

void ExchangeStation::OnCreate() {
    TimedInteractable::OnCreate();
    pool.Prepare(*node, result, 2);
    if (!node->Get<velmora::Hint>()) velmora::Hint::AddTo(*node, result.key);
}

bool ExchangeStation::CanConsume(const velmora::ItemType& type) const { return Has(ingredients, type); }

/// Points at all that is missing; the cloud shows the first of it.
CanStartResult ExchangeStation::CanStart(Servant* servant, HintsBuffer* hints) {
    if (hints) hints->clear();
    // An empty Hint doubles as "nothing missing so far". If the first two ingredients are missing,
    // the first becomes the refusal and the second is only added to the buffer. Without a servant
    // everything counts as missing.
    CanStartResult refusal;
    for (const velmora::ItemType& each : ingredients) {
        if (servant && servant->HasItem(each)) continue;
        if (refusal.Hint.empty()) refusal = Refuse(each.key, servant, hints);
        else AddHintToBuffer(hints, {.Hint = each.key});
    }
    return refusal.Hint.empty() ? TimedInteractable::CanStart(servant, hints) : refusal;
}

void ExchangeStation::EndBy(Servant& servant, TaskStatus status) {
    TimedInteractable::EndBy(servant, status);
    // Looked at again, because what he carries may have changed since CanStart. Nothing is taken
    // unless every ingredient is found.
    const bool hasAll = std::all_of(ingredients.begin(), ingredients.end(), [&](const auto& each) { return servant.HasItem(each); });
    if (status != TaskStatus::Success || !hasAll) return;
    // The ingredients go first, so that the hands that held them are free for the result.
    for (const velmora::ItemType& each : ingredients) servant.UseItem(each);
    servant.PickUpItem(pool.Get());
}

void VariantExchangeStation::Describe(Fields& f) {
    TimedInteractable::Describe(f);
    f(FIELDS(recipes));
}

void VariantExchangeStation::OnCreate() {
    TimedInteractable::OnCreate();
    for (ItemRecipe& recipe : recipes) {
        recipe.Pool.Prepare(*node, recipe.Result, 2);
        velmora::Hint::AddTo(*node, recipe.Result.key);
    }
}

bool VariantExchangeStation::CanProduce(const velmora::ItemType& type) const {
    return std::any_of(recipes.begin(), recipes.end(), [&](const ItemRecipe& recipe) { return recipe.Result == type; });
}

std::vector<ItemType> VariantExchangeStation::Ingredients(const velmora::ItemType& type) const {
    const auto* recipe = FindBy(recipes, type, &ItemRecipe::Result);
    // A type that no recipe yields gives an empty list.
    return recipe ? std::vector{recipe->Source} : std::vector<velmora::ItemType>();
}

bool VariantExchangeStation::CanConsume(const velmora::ItemType& type) const {
    return std::any_of(recipes.begin(), recipes.end(), [&](const ItemRecipe& recipe) { return recipe.Source == type; });
}

CanStartResult VariantExchangeStation::CanStart(Servant* servant, HintsBuffer* hints) {
    if (hints) hints->clear();
    // The first recipe whose source he carries wins, so the order of the list is a ranking: with
    // the sources of recipes 0 and 1 in hand, he gets 0. The index is kept for EndBy.
    for (std::size_t i = 0; i < recipes.size(); ++i) {
        if (!servant || !servant->HasItem(recipes[i].Source)) continue;
        usedRecipe = int(i);
        return TimedInteractable::CanStart(servant, hints);
    }
    // Must come before front(), which is undefined on an empty list.
    if (recipes.empty()) return {};
    // Any one source would do, so all are pointed at, while the refusal itself names that of the
    // first recipe.
    CanStartResult refusal = Refuse(recipes.front().Source.key, servant, hints);
    for (const ItemRecipe& recipe : recipes) AddHintToBuffer(hints, {.Hint = recipe.Source.key});
    return refusal;
}

void VariantExchangeStation::EndBy(Servant& servant, TaskStatus status) {
    TimedInteractable::EndBy(servant, status);
    if (status != TaskStatus::Success || usedRecipe < 0) return;
    ItemRecipe& recipe = recipes[usedRecipe];
    // The result depends on UseItem, so he gets nothing if the source is no longer in his hands.
    if (servant.UseItem(recipe.Source)) servant.PickUpItem(recipe.Pool.Get());
}

// The list comes by value because each match is struck from it, so that one item cannot serve
// twice. For ingredients a, a, b and a servant with a, b: the first a is struck, the second finds
// none, b is found, and the answer is a.
std::vector<ItemType> ExchangeItemRecipe::MissingFrom(std::vector<ItemType> carried) const {
    std::vector<ItemType> missing;
    for (const ItemType& each : ingredients) {
        auto found = std::find(carried.begin(), carried.end(), each);
        if (found == carried.end()) missing.push_back(each);
        else carried.erase(found);
    }
    return missing;
}

void MultiVariantExchangeStation::Describe(Fields& f) {
    TimedInteractable::Describe(f);
    f(FIELDS(recipes, hintIcon, addResultHints));
}

void MultiVariantExchangeStation::OnCreate() {
    TimedInteractable::OnCreate();
    Node& marker = markerTransform ? *markerTransform : *node;
    for (const ExchangeItemRecipe& recipe : recipes)
        for (const velmora::ItemType& type : recipe.results) {
            // Recipes may share a result. One pool, and at most one hint, is made for each key.
            if (pools.Find(type.key)) continue;
            pools[type.key].Prepare(*node, type, 2);
            if (addResultHints) velmora::Hint::AddTo(marker, type.key);
        }
}

// The first result of the first recipe stands for the whole station, and an empty type if there is
// none. Inside the class this method's name hides the type, hence the velmora:: in front of it.
ItemType MultiVariantExchangeStation::ItemType() const {
    return recipes.empty() || recipes.front().results.empty() ? velmora::ItemType() : recipes.front().results.front();
}

bool MultiVariantExchangeStation::CanProduce(const velmora::ItemType& type) const {
    return std::any_of(recipes.begin(), recipes.end(), [&](const ExchangeItemRecipe& recipe) { return Has(recipe.results, type); });
}

std::vector<ItemType> MultiVariantExchangeStation::Ingredients(const velmora::ItemType& type) const {
    const auto recipe = std::ranges::find_if(recipes, [&](const ExchangeItemRecipe& each) { return Has(each.results, type); });
    return recipe == recipes.end() ? std::vector<velmora::ItemType>() : recipe->ingredients;
}

bool MultiVariantExchangeStation::CanConsume(const velmora::ItemType& type) const {
    return std::any_of(recipes.begin(), recipes.end(), [&](const ExchangeItemRecipe& recipe) { return Has(recipe.ingredients, type); });
}

// Judges only the first recipe that has all its ingredients; if its results do not fit, later ones
// are not tried. One ingredient and three results need 3 - 1 = 2 free hands, while two ingredients
// and one result give -1 and need no check.
const ExchangeItemRecipe* MultiVariantExchangeStation::CanCookAnyRecipeByServant(const Servant& servant) const {
    for (const ExchangeItemRecipe& recipe : recipes) {
        if (!recipe.MissingFrom(servant.CarriedItemTypes()).empty()) continue;
        const int more = int(recipe.results.size()) - int(recipe.ingredients.size());
        return more < 1 || servant.HasFreeHands(more) ? &recipe : nullptr;
    }
    return nullptr;
}

CanStartResult MultiVariantExchangeStation::CanStart(Servant* servant, HintsBuffer* hints) {
    CanStartResult result = TimedInteractable::CanStart(servant, hints);
    // Without recipes even a ready answer becomes an empty one, since there is nothing to cook; a
    // refusal is passed on with its hint.
    if (!result.IsReadyToStart || recipes.empty()) return result.IsReadyToStart ? CanStartResult() : result;
    if (const ExchangeItemRecipe* recipe = CanCookAnyRecipeByServant(*servant)) {
        // Points into recipes, so that list must not change until EndBy has used it.
        cookingRecipe = recipe;
        return result;
    }
    AddHintToBuffer(hints, MissingIngredients(*servant));
    return {};
}

/// Points at what is missing for a dish that he has begun to gather, else at everything that goes into one.
HintParams MultiVariantExchangeStation::MissingIngredients(Servant& servant) const {
    // With recipes a + b and c + d and only a in hand, the first lacks one of two and adds b,
    // while the second lacks both and adds nothing. With none of the four, all are wanted. If some
    // recipe is complete, it is hands that are lacking, so the full list is not used.
    std::vector<velmora::ItemType> wanted, all;
    bool isAnyComplete = false;
    for (const ExchangeItemRecipe& recipe : recipes) {
        const std::vector<velmora::ItemType> missing = recipe.MissingFrom(servant.CarriedItemTypes());
        all.insert(all.end(), recipe.ingredients.begin(), recipe.ingredients.end());
        if (missing.size() < recipe.ingredients.size()) wanted.insert(wanted.end(), missing.begin(), missing.end());
        isAnyComplete |= missing.empty();
    }
    if (wanted.empty() && !isAnyComplete) wanted = all;
    HintParams params{.Hint = hintIcon, .Character = &servant};
    // Two recipes may want the same thing; its hint is taken only once.
    for (const velmora::ItemType& each : wanted)
        if (Ref<velmora::Hint> target = velmora::Hint::Find(each.key); target && !Has(params.Targets, target))
            params.Targets.push_back(target);
    return params;
}

void MultiVariantExchangeStation::EndBy(Servant& servant, TaskStatus status) {
    TimedInteractable::EndBy(servant, status);
    // Taken out and cleared before the status is looked at, so that a stay broken off leaves no
    // recipe behind for the next.
    const ExchangeItemRecipe* recipe = std::exchange(cookingRecipe, nullptr);
    if (status != TaskStatus::Success || !recipe) return;
    // CanCookAnyRecipeByServant counted on the hands that the ingredients free, so these must go
    // before the results come.
    for (const velmora::ItemType& each : recipe->ingredients) servant.UseItem(each);
    for (const velmora::ItemType& each : recipe->results) servant.PickUpItem(pools[each.key].Get());
}

}
