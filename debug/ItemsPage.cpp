/*
 * Builds the debug page "Items", where the count of anything the wallet keeps can be typed in or
 * changed by steps. List walks through the hand-written ids and then the four tables of ItemIds,
 * and ShowItem makes one row of each id that passes its filter. Field and buttons all end in Set,
 * which turns the wanted count into a payment or a debit of the difference.
 */
#include "core/debug/DebugPage.h"
#include "core/utils/StringUtils.h"
#include "state/wallet/WalletController.h"
#include <charconv>

namespace velmora {
namespace {

/// Items that have a name of their own. Those of a feature that the game hasn't got yet don't show.
constexpr ItemIds::Id named[] = {
    ItemIds::CurrentRegionCoinId,
    ItemIds::ActualRegionCoinId,
    ItemIds::NoAds,
    ItemIds::GrandPrixTicket,
    ItemIds::GrandPrixLeaderBoardScore,
    ItemIds::CorvelStarPoints,
    ItemIds::CollectionsMoneyboxItem,
    ItemIds::Fireworks,
    ItemIds::Pearls,
    ItemIds::FloretScore,
    ItemIds::BattlePassTicket,
    ItemIds::BattlePassScorePoints,
    ItemIds::LunaParkBonusItemId,
    ItemIds::WorldCruiseTicket,
    ItemIds::ExpeditionEnergy,
    ItemIds::ExpeditionBattlePassToken,
    ItemIds::ExpeditionBattlePassTicket,
    ItemIds::ExpeditionBattlePassChestKey,
    ItemIds::DizerUzuzaIngredient,
    ItemIds::DizerUzuzaBanknote,
    ItemIds::BonusHotelKey,
    ItemIds::BonusHotelCoinsKey,
    ItemIds::AlternativeHotelBanknote,
    ItemIds::RenovationHotelBlueprint,
    ItemIds::RegataPoints,
    ItemIds::RaceTournamentPoints,
    ItemIds::HotelQuestPoints,
    ItemIds::HeadquartersPrestigePoint,
    ItemIds::HeadquartersCoin,
    ItemIds::HeadquartersMergeEnergy,
    ItemIds::HeadquartersMergeBanknote,
    ItemIds::QuestsHqPoints,
};

/// Whatever the wallet counts, to be given and taken.
class ItemsPage : public DebugPage {
    void List(DebugRows& rows) override {
        for (ItemIds::Id id : named) ShowItem(rows, std::string(id));
        for (const auto& [name, id] : ItemIds::CurrencyItemIds()) ShowItem(rows, id);
        for (const auto& [name, id] : ItemIds::BoosterItemIds()) ShowItem(rows, id);
        for (const auto& [name, id] : ItemIds::TokenItemIds()) ShowItem(rows, id);
        for (const auto& [name, id] : ItemIds::BuffItemIds()) ShowItem(rows, id);
    }
    void ShowItem(DebugRows& rows, const std::string& id) {
        // Placeholders such as "None" and ids that the wallet doesn't keep get no row, so the
        // lists above may name more than the game has.
        if (id.starts_with("None") || !wallet.IsKept(id)) return;
        const int count = wallet.GetItemCount(id);
        // The id is captured by value, since the string passed in may be a temporary that ends
        // with this call.
        DebugRow& row = rows.Field(id, Format("{0}", count), [this, id](const std::string& typed) { Set(id, ToNumber(typed)); });
        // The count is read again at the press, not taken from the row, so repeated presses add up
        // even if the page hasn't been redrawn. Negative steps bring their own sign, so just the
        // positive ones get a "+".
        for (int step : {-100, -10, -1, 1, 10, 100})
            row.Button(Format(step > 0 ? "+{0}" : "{0}", step), [this, id, step] { Set(id, wallet.GetItemCount(id) + step); });
        row.Button("0", [this, id] { Set(id, 0); });
    }
    static int ToNumber(const std::string& typed) {
        int number = 0;
        auto [end, error] = std::from_chars(typed.data(), typed.data() + typed.size(), number);
        // The whole text must be a number that fits an int. "12a" stops before the end, while an
        // empty text or one out of range sets the error; from_chars also takes neither a leading
        // "+" nor blanks.
        if (error != std::errc() || end != typed.data() + typed.size()) throw std::runtime_error("\"" + typed + "\" is not a number");
        return number;
    }
    /// What is taken is paid: nobody has earned less because of it.
    void Set(const std::string& id, int target) {
        // Counts never aim below zero. With 30 in the wallet, "-100" aims at -70, which becomes 0,
        // so the difference is -30 and 30 are debited. An equal count leads to neither call.
        const int more = std::max(0, target) - wallet.GetItemCount(id);
        // The amount is without sign, as the choice between Payroll and Debit gives the direction.
        CashData change{{id, std::abs(more)}};
        change.CashId = "DebugSetItems";
        if (more > 0) wallet.Payroll(change, {"debug", "debug_set_items"});
        if (more < 0) wallet.Debit(change, {"debug", "debug_set_items"});
    }

    WalletController& wallet = Inject();
};

}

static const DebugPageEntry itemsPage("Items", TypeOf<ItemsPage>());
}
