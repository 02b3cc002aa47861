/*
 * Declares timed stations that hand out things: without ingredients, from one fixed list, one
 * thing for another, or by recipes with several things on both sides. CanStart answers whether a
 * servant may begin, and EndBy is told with which status the work ended. The source and consumer
 * methods answer what comes out and what goes in. The stations with recipes also remember which
 * recipe is in use.
 */
#pragma once
#include "level/stations/ItemHeap.h"
#include "level/stations/TimedInteractable.h"

namespace velmora {

/// Gives whoever has a free hand a new thing.
class ManualProducer : public TimedInteractable, public IItemSource {
public:
    void Describe(Fields& f) override;
    SceneEvent onDone;

    // The type is written with its namespace because this method has the same name and hides it
    // inside the class.
    velmora::ItemType ItemType() const override { return result; }
    // Servant and hints are pointers here, while EndBy takes a reference, so an override has to
    // reckon with null for both.
    CanStartResult CanStart(Servant* servant, HintsBuffer* hints) override;
    void EndBy(Servant& servant, TaskStatus status) override;

protected:
    void OnCreate() override;

private:
    bool autoAddHint = true;
    velmora::ItemType result;
    int poolSize = 2;
    ItemPool pool;
};

/// Makes one thing of several.
class ExchangeStation : public TimedInteractable, public IItemSource, public IItemConsumer {
public:
    void Describe(Fields& f) override;

    velmora::ItemType ItemType() const override { return result; }
    // The argument has no name because there is just one list: the answer is the same whatever
    // type is asked for.
    std::vector<velmora::ItemType> Ingredients(const velmora::ItemType&) const override { return ingredients; }
    bool CanConsume(const velmora::ItemType& type) const override;
    CanStartResult CanStart(Servant* servant, HintsBuffer* hints) override;
    void EndBy(Servant& servant, TaskStatus status) override;

protected:
    void OnCreate() override;

private:
    std::vector<velmora::ItemType> ingredients;
    velmora::ItemType result;
    ItemPool pool;
};

/// Makes of each thing another one.
class VariantExchangeStation : public TimedInteractable, public IItemSource, public IItemConsumer {
public:
    struct ItemRecipe {
        velmora::ItemType Source, Result;
        ItemPool Pool;
        // Pool is left out of the described fields, so a recipe's data holds only Source and
        // Result.
        void Describe(Fields& f) { f(FIELDS(Source, Result)); }
    };
    void Describe(Fields& f) override;

    // Calling front on an empty vector is undefined, hence the check; a station without recipes
    // answers with a default ItemType.
    velmora::ItemType ItemType() const override { return recipes.empty() ? velmora::ItemType() : recipes.front().Result; }
    bool CanProduce(const velmora::ItemType& type) const override;
    std::vector<velmora::ItemType> Ingredients(const velmora::ItemType& type) const override;
    bool CanConsume(const velmora::ItemType& type) const override;
    CanStartResult CanStart(Servant* servant, HintsBuffer* hints) override;
    void EndBy(Servant& servant, TaskStatus status) override;

protected:
    void OnCreate() override;

private:
    std::vector<ItemRecipe> recipes;
    // -1 stands for no recipe, as 0 is already a valid index.
    int usedRecipe = -1;
};

/// Some things in, some things out.
struct ExchangeItemRecipe {
    std::vector<ItemType> ingredients, results;

    void Describe(Fields& f) { f(FIELDS(ingredients, results)); }
    /// What is still needed when these are there; a thing that is listed twice is needed twice.
    std::vector<ItemType> MissingFrom(std::vector<ItemType> carried) const;
};

/// A kitchen: cooks the first recipe for which everything is there.
class MultiVariantExchangeStation : public TimedInteractable, public IItemSource, public IItemConsumer {
public:
    void Describe(Fields& f) override;
    /// Null when he lacks something, or the hands for what comes out.
    const ExchangeItemRecipe* CanCookAnyRecipeByServant(const Servant& servant) const;

    velmora::ItemType ItemType() const override;
    bool CanProduce(const velmora::ItemType& type) const override;
    std::vector<velmora::ItemType> Ingredients(const velmora::ItemType& type) const override;
    bool CanConsume(const velmora::ItemType& type) const override;
    CanStartResult CanStart(Servant* servant, HintsBuffer* hints) override;
    void EndBy(Servant& servant, TaskStatus status) override;

protected:
    void OnCreate() override;

private:
    HintParams MissingIngredients(Servant& servant) const;

    std::vector<ExchangeItemRecipe> recipes;
    std::string hintIcon = "no-hands";
    bool addResultHints = true;
    OrderedMap<std::string, ItemPool> pools;
    // Owns nothing. If it points into recipes, growing or refilling that vector would leave it
    // dangling.
    const ExchangeItemRecipe* cookingRecipe = nullptr;
};

}
