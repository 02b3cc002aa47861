/*
 * Draws a level's guests from its deck into three queues, which are then emptied from the front.
 * BuildGuestDecks must run before anybody is taken, and throws away what an earlier call left.
 * Those with luggage and those without share one table of wanted speeds, so the first queue built
 * uses up its part before the second. An asset that is no deck leaves all three queues empty.
 */
#include "level/people/GuestDeckController.h"
#include "engine/Log.h"
#include "level/people/CharacterDataProvider.h"
#include "level/people/GuestDeck.h"

namespace velmora {

void GuestDeckController::BuildGuestDecks(GuestAssetBase& asset, const GuestCounts& counts) {
    initialGuestDeck.clear();
    luggageGuestDeck.clear();
    defaultGuestDeck.clear();
    // Guests with luggage are among the directed ones: 9 directed and 5 with luggage leave 4.
    const int withoutLuggage = counts.directed - counts.luggage;
    auto* deck = dynamic_cast<GuestDeck*>(&asset);
    if (!deck && counts.initial > 0) Log::Error("Initial guest deck builder isn't found");
    if (counts.luggage > 0 && (!deck || deck->LuggageOptions().empty())) Log::Error("Luggage guest deck builder isn't found");
    if (!deck && withoutLuggage > 0) Log::Error("Default guest deck builder isn't found");
    if (!deck) return;

    // Comes before the first draw, because a deck may build its rounds from these counts.
    deck->SetCounts(counts);
    initialGuestDeck = DefaultBuild(*deck, counts.initial);
    // Stays empty when the level names no speeds; then no group lacks anybody and nobody is
    // refused.
    Required required;
    if (counts.ExistSpeedGroups())
        required = {{GuestSpeedGroup::Fast, counts.fast}, {GuestSpeedGroup::Normal, counts.normal}, {GuestSpeedGroup::Slow, counts.slow}};
    if (!deck->LuggageOptions().empty()) luggageGuestDeck = BuildBySpeedGroups(*deck, true, counts.luggage, required);
    defaultGuestDeck = BuildBySpeedGroups(*deck, false, withoutLuggage, required);
}

GuestDeckController::Queue GuestDeckController::DefaultBuild(GuestDeck& deck, int count) {
    // Initial guests get a table of their own, so they take nothing from the speeds wanted of the
    // directed ones.
    Required none;
    return BuildBySpeedGroups(deck, false, count, none);
}

GuestDeckController::Queue GuestDeckController::BuildBySpeedGroups(GuestDeck& deck, bool hasLuggage, int count, Required& required) {
    Queue queue;
    // Also catches a count below zero, when more guests have luggage than are directed.
    if (count <= 0) return queue;
    const std::vector<Ref<GuestAsset>> candidates = hasLuggage ? deck.LuggageOptions() : deck.AllOptions();
    auto groupOf = [this](const Ref<GuestAsset>& guest) { return characters.GetGuestSpeedGroup(guest->Name); };
    auto areSomeLacking = [&] {
        return std::ranges::any_of(candidates, [&](const Ref<GuestAsset>& guest) { return required[groupOf(guest)] > 0; });
    };
    std::size_t refused = 0;
    while (int(queue.size()) < count) {
        Ref<GuestAsset> next = deck.Determine(hasLuggage);
        if (!next) {
            Log::Error("Error. GuestSkin is null");
            break;
        }
        // This reference outlives the entries that areSomeLacking may add, since a std::map does
        // not move its elements.
        int& lacking = required[groupOf(next)];
        // After a whole round without one that is wanted, anybody will do.
        if (lacking <= 0 && areSomeLacking() && ++refused <= 2 * candidates.size()) continue;
        refused = 0;
        // Stops at 0, so a guest taken beyond his group's number does not leave a debt.
        lacking = std::max(0, lacking - 1);
        queue.push_back(next);
    }
    return queue;
}

Ref<GuestAsset> GuestDeckController::TakeNext(Queue& queue, std::string_view name) {
    if (queue.empty()) {
        Log::Error("{0} is empty", name);
        return {};
    }
    Ref<GuestAsset> next = queue.front();
    queue.pop_front();
    return next;
}

}
