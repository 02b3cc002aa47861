#pragma once
#include "core/StateController.h"
#include "core/files/PersistentDataProvider.h"
#include "core/settings/RemoteSwitch.h"
#include "people/wardrobe/WardrobeDataSet.h"
#include "ui/people/StaffClothes.h"

namespace velmora {

class AnalyticsController;
class BuffController;
class BundlesController;
class EventGifts;
class IStateProvider;
class LocksController;
class WalletController;
class WindowManager;
template <class T> class ApplicationConfig;
namespace state::wardrobe {
struct WardrobeState;
}

/// What somebody wears, by id: a suit alone, or one piece for the head, the body and the legs.
using Clothes = std::vector<std::string>;

struct WardrobePersistentData : PersistentDataBase {
    static constexpr std::string_view File = "Wardrobe";
    static constexpr int LocalVersion = 0;

    int newWardrobePartsCount = 0;   // that came while the wardrobe was closed
    void Describe(Fields& f) { f(FIELDS(newWardrobePartsCount)); }
};

/// The clothes of bellboy and hostess: which the player has, and which they wear, in the lobby and at work.
class Wardrobe : public StateControllerBase {
public:
    Wardrobe();

    bool Has(std::string_view piece) const;
    bool IsStandard(std::string_view piece) const;   // everybody has it
    /// Gives it, with the advantage of a suit. Nothing changes for one that he has.
    void SetReceived(std::string_view piece, bool isReceived = true);
    /// Pays for it. False when he can't, has it, or it isn't for sale.
    bool Buy(std::string_view piece);

    Clothes Worn(CharacterType who) const;
    /// A suit takes off all, a piece its like. After a suit the rest is what everyone has.
    Clothes With(const Clothes& worn, std::string_view piece) const;
    /// Whoever wears them looks as if he had it on: the standard suit is the standard pieces.
    bool Covers(const Clothes& worn, std::string_view piece) const;
    /// False when he hasn't got all of it.
    bool Wear(CharacterType who, const Clothes& clothes, std::string_view source = "wardrobe");
    /// What he has, wears, or may see is another than before.
    CallbackList<> OnChanged;

    // What there is
    const WardrobePart* Find(std::string_view piece) const;
    const WardrobeShopItem* GetShopItem(std::string_view piece) const;   // none: it can only be won
    BuffName GetBuffName(std::string_view suit) const;
    /// What is for sale, then his own, then what events give away.
    std::vector<const WardrobePart*> List(CharacterType who, WardrobePartType type) const;
    /// When an event gives it away, as a term; empty: none does.
    std::string HowToWin(const WardrobePart& part) const;
    std::vector<std::string> GetWardrobeParts(const CashData& reward) const;
    /// "suit", "head"
    std::string KindForReports(std::string_view piece) const;
    static std::string GetNameTerm(std::string_view piece) { return "Wardrobe/Wardrobe/" + std::string(piece); }
    static std::string GetIcon(std::string_view piece) { return "pictures/clothes/" + std::string(piece); }

    // How it is drawn
    std::optional<PersonLook> Dressed(std::string_view look) const;   // a file of assets/people/
    std::optional<PersonLook> LookIn(CharacterType who, const Clothes& clothes) const;

    // Whether it is shown
    bool IsFeatureActive() const;
    bool IsUnlocked() const;   // he has come so far
    void SetUnlocked(bool isUnlocked);
    int NewWardrobePartCount() { return device.Data().newWardrobePartsCount; }
    void ClearNewWardrobeParts();

    void PostLoad() override;

private:
    state::wardrobe::WardrobeState& Saved() const;
    Clothes Standard(CharacterType who) const;
    Task<> AskRemote();
    void TryUnlock();
    void TellChange();

    RemoteSwitch remote{"CharactersSkins"};
    PersistentDataProvider<WardrobePersistentData> device;
    ApplicationConfig<WardrobeDataSet>& data = Inject();
    AnalyticsController& analytics = Inject();
    BuffController& buffs = Inject();
    BundlesController& bundles = Inject();
    EventGifts& gifts = Inject();
    IStateProvider& state = Inject();
    LocksController& locks = Inject();
    StaffClothes& staffClothes = Inject();
    WalletController& wallet = Inject();
    Lazy<WindowManager> windows = Inject();
};

}
