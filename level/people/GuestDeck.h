#pragma once
#include "level/people/GuestAsset.h"

namespace velmora {

/// Deals guests, each once before any comes again.
class GuestDeck : public GuestAssetBase {
public:
    void Describe(Fields& f) override { f(FIELDS(options)); }
    Ref<GuestAsset> Determine(bool hasLuggage = false) override;

    /// What the rounds are made for, from the next one on.
    virtual void SetCounts(const GuestCounts&) {}
    /// Everybody whom it may deal.
    virtual std::vector<Ref<GuestAsset>> AllOptions() { return guests->GetAll(options); }
    virtual std::vector<Ref<GuestAsset>> LuggageOptions() { return {}; }

protected:
    std::vector<std::string> options;
    Lazy<GuestsAssetsList> guests = Inject();

private:
    Deck<Ref<GuestAsset>> deck;
};

/// One in which others come with luggage than without. A round has as many of both as the level wants.
class LuggageGuestDeck : public GuestDeck {
public:
    void Describe(Fields& f) override;
    Ref<GuestAsset> Determine(bool hasLuggage = false) override;
    void SetCounts(const GuestCounts& wanted) override;
    std::vector<Ref<GuestAsset>> AllOptions() override;
    std::vector<Ref<GuestAsset>> LuggageOptions() override { return guests->GetAll(luggageOptions); }

private:
    using Guests = std::vector<Ref<GuestAsset>>;
    void Shuffle();

    std::vector<std::string> luggageOptions;
    GuestCounts counts;
    Guests DefaultDeck, LuggageDeck;   // the last one comes next
};

}
