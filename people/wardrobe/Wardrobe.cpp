/*
 * Keeps the clothes of two staff members: which pieces the player has, what each person wears, and
 * how that is drawn. Ownership is saved per body part, not per piece, and what is worn is saved as
 * ids that are checked again on each reading. Changes pass through SetReceived and Wear, which
 * save and then call TellChange, so that windows and the people on screen refresh. Drawing goes
 * from Dressed through Worn to LookIn, and gives nothing until the remote switch is on and the
 * picture bundle is there.
 */
#include "people/wardrobe/Wardrobe.h"
#include "content/bundles/BundlesController.h"
#include "core/AtStart.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/asset/DataFile.h"
#include "engine/object/Container.h"
#include "messages/PlayerState.h"
#include "messages/StringsList.h"
#include "messages/WardrobeState.h"
#include "meta/rewards/EventGifts.h"
#include "people/wardrobe/WardrobeWallet.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/LocksController.h"
#include "state/wallet/BuffController.h"
#include "state/wallet/WalletController.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>
#include <ranges>

namespace velmora {

class WardrobeWindow;

static constexpr const char* WardrobeWindowKey = "CharactersSkinsWindow";   // its pictures
static constexpr const char* WardrobeUnlockId = "Wardrobe";

/// Whom the player dresses: the look that everybody names, and what is below the clothes.
static constexpr struct {
    CharacterType who;
    std::string_view look, body;
} staff[] = {{CharacterType::Rez, "bellboy", "clothes/zuv"}, {CharacterType::Riruzo, "hostess", "clothes/riruzo"}};

static const Installer wardrobeInstaller("WardrobeInstaller", [](Container& c) {
    c.Single<Wardrobe>().As<IStateControllerInterface>();
    c.Single<WardrobeWallet>();
    AtStart<WardrobeWallet>(c);
});

Wardrobe::Wardrobe() {
    // The hook through which staffClothes asks for a look; an empty answer means that the wardrobe
    // has no say in it.
    staffClothes.of = [this](const std::string& look) { return Dressed(look); };
    Listen<Game_MainMenuControllerEnabled, &Wardrobe::TryUnlock>();
}

void Wardrobe::PostLoad() {
    // Not awaited: the loaded clothes are announced below without waiting for the switch, and
    // AskRemote announces again when it is through.
    AskRemote();
    TellChange();   // another save may have come
}

state::wardrobe::WardrobeState& Wardrobe::Saved() const { return state.State().wardrobe.OrNew(); }

void Wardrobe::TellChange() {
    OnChanged();
    staffClothes.OnChanged();
}

// What there is

const WardrobePart* Wardrobe::Find(std::string_view piece) const { return data.DataSet().Find(piece); }
const WardrobeShopItem* Wardrobe::GetShopItem(std::string_view piece) const { return data.DataSet().FindShopItem(piece); }
BuffName Wardrobe::GetBuffName(std::string_view suit) const { return data.DataSet().BuffOf(suit); }

// Rewards may hold other things too; ids that are no wardrobe pieces, and amounts of zero or less,
// are left out.
std::vector<std::string> Wardrobe::GetWardrobeParts(const CashData& reward) const {
    std::vector<std::string> pieces;
    for (const auto& [id, amount] : reward.Items())
        if (amount > 0 && Find(id)) pieces.push_back(id);
    return pieces;
}

std::vector<const WardrobePart*> Wardrobe::List(CharacterType who, WardrobePartType type) const {
    std::vector<const WardrobePart*> pieces;
    // The sorting rank: 0 for sale, 1 his own, 2 neither. Has is asked first, so a piece that he
    // bought moves from 0 to 1 although it still has a shop item.
    auto place = [this](const WardrobePart* part) { return Has(part->id) ? 1 : GetShopItem(part->id) ? 0 : 2; };
    for (const auto* parts : {&data.DataSet().defaultWardrobeParts, &data.DataSet().wardrobeParts})
        for (const WardrobePart& part : *parts) {
            // hiddenForSale hides a piece only until he has it.
            if (part.characterType != who || part.wardrobePartType != type || (part.hiddenForSale && !Has(part.id))) continue;
            // A piece of rank 2 is listed only if some event gives it away; otherwise he would see
            // something that he can't get.
            if (place(&part) < 2 || !HowToWin(part).empty()) pieces.push_back(&part);
        }
    // Stable, so within a rank the order of the settings stays, with the standard pieces first.
    std::ranges::stable_sort(pieces, {}, place);
    return pieces;
}

std::string Wardrobe::HowToWin(const WardrobePart& part) const {
    switch (gifts.StateOf(part.id, TimeSpan(part.cooldownAfterEvent))) {
        case GiveOutAsAwardState::None: return "";
        case GiveOutAsAwardState::AvailableNow: return "Wardrobe/Wardrobe/HowToGet/Now";
        case GiveOutAsAwardState::WillBeAvailableLater: return "Wardrobe/Wardrobe/HowToGet/Later";
        default: return "Wardrobe/Wardrobe/HowToGet/Over";
    }
}

std::string Wardrobe::KindForReports(std::string_view piece) const {
    const WardrobePart* part = Find(piece);
    // An unknown piece is reported with the text of WardrobePartType::None, so the text is not
    // empty when its first letter is made small.
    std::string kind(ToText(part ? part->wardrobePartType : WardrobePartType::None));
    kind[0] = char(std::tolower(kind[0]));
    return kind;
}

// What he has

bool Wardrobe::IsStandard(std::string_view piece) const {
    return std::ranges::any_of(data.DataSet().defaultWardrobeParts, [piece](const WardrobePart& part) { return part.id == piece; });
}

// A piece is his when all its body parts are standard or saved as available, so collecting the
// parts of a suit one by one also gives the suit. An unknown piece is never his; one without body
// parts would be at once.
bool Wardrobe::Has(std::string_view piece) const {
    const WardrobePart* part = Find(piece);
    return part && std::ranges::all_of(part->bodyPartIds, [this](const std::string& bodyPart) {
               // Body part ids are compared with the ids of the standard pieces, so the settings
               // must use the same id for both.
               return IsStandard(bodyPart) || Contains(Saved().availableParts, bodyPart);
           });
}

void Wardrobe::SetReceived(std::string_view piece, bool isReceived) {
    const WardrobePart* part = Find(piece);
    if (!part || Has(piece) == isReceived) return;
    for (const std::string& bodyPart : part->bodyPartIds) {
        // Erased first in either case, so a part that he already had through another piece isn't
        // saved twice: with "a" saved, receiving a suit of "a" and "b" leaves one of each. Taking
        // a piece away also takes parts that it shares with others.
        std::erase(Saved().availableParts, bodyPart);
        if (isReceived) Saved().availableParts.push_back(bodyPart);
    }
    if (const BuffName buff = GetBuffName(piece); buff != BuffName::None) {
        if (isReceived) buffs.AddBuff(buff, BuffController::InfiniteBuffValue);
        else buffs.RemoveBuff(buff);
    }
    // With the window open he sees the piece arrive, so it isn't counted as new.
    if (isReceived && !windows->IsWindowOpened<WardrobeWindow>())
        device.Set(&WardrobePersistentData::newWardrobePartsCount, NewWardrobePartCount() + 1);
    StateChangedEvent::Fire();
    TellChange();
}

bool Wardrobe::Buy(std::string_view piece) {
    const WardrobeShopItem* lot = GetShopItem(piece);
    // The order matters: nothing is paid for a piece that isn't for sale or is his already. What
    // he gets is the reward of the shop item, handed over by the wallet, not the piece named here.
    return lot && !Has(piece) && wallet.Exchange(lot->price, lot->reward, {"wardrobe", std::string(piece)});
}

void Wardrobe::ClearNewWardrobeParts() {
    if (NewWardrobePartCount() == 0) return;
    device.Set(&WardrobePersistentData::newWardrobePartsCount, 0);
    // Only the count changed, not the clothes, so the people on screen needn't be drawn again and
    // staffClothes isn't told.
    OnChanged();
}

// What they wear

Clothes Wardrobe::Standard(CharacterType who) const {
    Clothes clothes;
    for (const WardrobePart& part : data.DataSet().defaultWardrobeParts)
        if (part.characterType == who) clothes.push_back(part.id);
    return clothes;
}

Clothes Wardrobe::With(const Clothes& worn, std::string_view piece) const {
    const WardrobePart* added = Find(piece);
    if (!added) return worn;
    if (added->wardrobePartType == WardrobePartType::Suit) return {added->id};
    Clothes clothes = worn;
    auto typeOf = [this](const std::string& id) { return Find(id) ? Find(id)->wardrobePartType : WardrobePartType::None; };
    // A suit can't be worn in part, so anything added to it starts from the full standard set. A
    // new hat over a suit gives the standard body and legs plus that hat.
    if (clothes.empty() || typeOf(clothes.front()) == WardrobePartType::Suit) clothes = Standard(added->characterType);
    // Frees the place of the new piece, so there is one piece of a type at most after adding.
    std::erase_if(clothes, [&](const std::string& id) { return typeOf(id) == added->wardrobePartType; });
    clothes.push_back(added->id);
    return clothes;
}

bool Wardrobe::Covers(const Clothes& worn, std::string_view piece) const {
    const WardrobePart* part = Find(piece);
    // Compares body parts, not ids, so a suit is covered by separate pieces that together have all
    // its parts.
    return part && std::ranges::all_of(part->bodyPartIds, [&](const std::string& bodyPart) {
               return std::ranges::any_of(worn, [&](const std::string& id) { return Find(id) && Contains(Find(id)->bodyPartIds, bodyPart); });
           });
}

/// A piece that there is no more, or that isn't his, has left no hole: the standard one is there.
Clothes Wardrobe::Worn(CharacterType who) const {
    Clothes clothes = Standard(who);
    // The saved ids are put on one by one over the standard set. If the saved hat is still his and
    // the saved jacket isn't, he wears the hat with the standard body and legs.
    if (const auto* saved = Saved().activeParts.Find(int(who)))
        for (const std::string& id : saved->values)
            if (Has(id) && Find(id)->characterType == who) clothes = With(clothes, id);
    return clothes;
}

bool Wardrobe::Wear(CharacterType who, const Clothes& clothes, std::string_view source) {
    // Has is false for unknown ids, so it must stand before Find(id)-> is used. One piece that
    // isn't his, or is another person's, refuses the whole set and changes nothing.
    if (!std::ranges::all_of(clothes, [&](const std::string& id) { return Has(id) && Find(id)->characterType == who; })) return false;
    const Clothes before = Worn(who);
    // Order counts in this comparison: the same pieces in another order are saved anew, but send
    // no events, since tell looks only for ids missing on the other side.
    if (before == clothes) return true;
    auto& saved = Saved().activeParts.OrNew(int(who)).values;
    saved.clear();
    for (const std::string& id : clothes) saved.Add(id);
    // Reports what is in the first set and not in the second. Changing hat a for hat b sends
    // "drop" for a and "get" for b, and nothing for the trousers kept on.
    auto tell = [&](const Clothes& some, const Clothes& others, std::string_view action) {
        for (const std::string& id : some)
            if (!Contains(others, id))
                analytics.SendEvent("wardrobe_change", {{"id", id}, {"type", KindForReports(id)}, {"action", action}, {"source", source}});
    };
    tell(before, clothes, "drop");
    tell(clothes, before, "get");
    StateChangedEvent::Fire();
    TellChange();
    return true;
}

// How it is drawn

std::optional<PersonLook> Wardrobe::Dressed(std::string_view look) const {
    for (const auto& one : staff)
        if (one.look == look && IsFeatureActive()) return LookIn(one.who, Worn(one.who));
    return {};
}

/// Legs, body, head, each over the one before. Other hair stands in place of one's own. Nothing when a picture is missing.
std::optional<PersonLook> Wardrobe::LookIn(CharacterType who, const Clothes& clothes) const {
    const auto* one = std::ranges::find(staff, who, [](const auto& person) { return person.who; });
    if (one == std::end(staff)) return {};
    const DataFile<PersonLook> body{std::string(one->body)};
    if (!body) return {};
    std::vector<const WardrobePart*> parts;
    for (const std::string& id : clothes)
        if (const WardrobePart* part = Find(id)) parts.push_back(part);
    // Sorts by the numeric value of the type, highest first, so the order of the enum decides
    // which piece lies on top.
    std::ranges::stable_sort(parts, std::greater(), &WardrobePart::wardrobePartType);

    PersonLook look = *body;
    for (const WardrobePart* part : parts)
        for (const std::string& bodyPart : part->bodyPartIds | std::views::reverse) {
            const DataFile<PersonLook> worn(data.DataSet().SkinOf(bodyPart));
            // One missing picture gives up the whole look, rather than showing a half-dressed
            // person.
            if (!worn) return {};
            for (const auto& [place, pieces] : worn->wears) {
                std::vector<Piece>& there = look.wears[place];
                // Everywhere else pieces pile up over the body; hair alone is replaced, so of
                // several pieces with hair the last one drawn keeps it.
                if (place == "hair") there.clear();
                there.insert(there.end(), pieces.begin(), pieces.end());
            }
        }
    return look;
}

// Whether it is shown

bool Wardrobe::IsFeatureActive() const {
    return remote.State() == SwitchState::On && bundles.IsBundlesAlreadyDownloaded(WardrobeWindowKey);
}

bool Wardrobe::IsUnlocked() const { return Saved().isUnlocked; }

void Wardrobe::SetUnlocked(bool isUnlocked) {
    Saved().isUnlocked = isUnlocked;
    StateChangedEvent::Fire();
    TellChange();
}

Task<> Wardrobe::AskRemote() {
    co_await remote.Ask();
    // Loaded only with the switch on. It must be finished before TryUnlock, because
    // IsFeatureActive also wants the bundle to be there.
    if (remote.State() == SwitchState::On) co_await bundles.StubbornLoadBundleAsync(WardrobeWindowKey);
    TryUnlock();
    // Needed even if nothing was unlocked: the feature may have become active, and then Dressed
    // answers differently.
    TellChange();
}

// Tried after each load and whenever the main menu is enabled, since the lock may open in between.
// It only ever unlocks; a lock that closes again takes nothing back.
void Wardrobe::TryUnlock() {
    if (!IsUnlocked() && IsFeatureActive() && !locks.IsLocked(WardrobeUnlockId)) SetUnlocked(true);
}

}
