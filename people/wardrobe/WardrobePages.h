#pragma once
#include "people/wardrobe/Wardrobe.h"

namespace velmora {

class Pets;

/// What hangs in the wardrobe, and what one can do with it.
struct WardrobeItem {
    std::string id, picture;
    std::string name, said, about;   // terms: what is said when it is tried on, and what it is good for
    bool isHis = false, isOn = false;
    const CashData* price = nullptr;                                                                  // none: nobody sells it
    int discount = 0;                                                                                 // in percent, of that price
    std::string howToGet;                                                                             // a term, for what can only be won
    std::string put = "Wardrobe/Wardrobe/Button/Puton", isPut = "Wardrobe/Wardrobe/Button/Putedon";   // its button
    std::string question;                                                                             // a term, asked before he takes it
    std::string skin = "card";                                                                        // of its card
};

/// One of those who stand before the mirror: try on, then take. It keeps only what is tried on.
class WardrobePage {
public:
    virtual ~WardrobePage() = default;

    /// What is for sale, then his own, then what can only be won.
    virtual std::vector<WardrobeItem> Items() = 0;
    virtual bool IsTriedOn(const std::string& id) const = 0;
    virtual void TryOn(const std::string& id) = 0;
    /// Pays if need be, and keeps it on. False when he can't pay.
    virtual bool Take(const std::string& id) = 0;
    /// All that he has tried on is off.
    virtual void BeginAnew() = 0;

    virtual bool IsShown() const = 0;      // its face stands there
    virtual bool IsUnlocked() const = 0;   // he has come so far
    virtual std::string_view LockId() const = 0;
};

/// Bellboy or hostess, who wears other things on each shelf.
class CharacterPage : public WardrobePage {
public:
    explicit CharacterPage(CharacterType who) : who(who) {}

    WardrobePartType shelf = WardrobePartType::Suit;
    std::optional<PersonLook> Look() const { return wardrobe.LookIn(who, shown); }
    /// He goes to work in what he has tried on, as far as it is the player's.
    void KeepOn() { wardrobe.Wear(who, own); }

    std::vector<WardrobeItem> Items() override;
    bool IsTriedOn(const std::string& id) const override;
    void TryOn(const std::string& id) override;
    bool Take(const std::string& id) override;
    void BeginAnew() override { shown = own = wardrobe.Worn(who); }
    bool IsShown() const override { return wardrobe.IsFeatureActive(); }
    bool IsUnlocked() const override { return wardrobe.IsUnlocked(); }
    std::string_view LockId() const override { return "Wardrobe"; }

private:
    const CharacterType who;
    Clothes shown, own;   // before the mirror, and what of it is the player's
    Wardrobe& wardrobe = Inject();
};

/// Who goes along: one pet, or nobody.
class PetsPage : public WardrobePage {
public:
    const std::string& Pet() const { return pet; }

    std::vector<WardrobeItem> Items() override;
    bool IsTriedOn(const std::string& id) const override { return id == (pet.empty() ? Nobody : pet); }
    void TryOn(const std::string& id) override { pet = id == Nobody ? "" : id; }
    bool Take(const std::string& id) override;
    void BeginAnew() override;
    bool IsShown() const override;
    bool IsUnlocked() const override;
    std::string_view LockId() const override { return "Pets"; }

private:
    static constexpr const char* Nobody = "NoPet";
    bool IsFirst() const;   // he has none yet, and may take one for nothing

    std::string pet;
    Pets& pets = Inject();
};

}
