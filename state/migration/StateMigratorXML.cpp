/*
 * Rewrites an old document in place until it has the layout that Migrator_Default_ToProtobuf can
 * read, then has a PlayerState made of it and brought further by the StateMigrator. The steps
 * share nothing but the document, and later ones meet what earlier ones left: LevelsOfHotels
 * writes the levels that NewBoosters compares. What a player gets for lost things is summed up
 * under "compensations" and read into the state like any other section. An exception on the way
 * ends in a null result.
 */
#include "state/migration/StateMigratorXML.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/Log.h"
#include "messages/PlayerState.h"
#include "state/PlayerStateInitializer.h"
#include "state/migration/StateMigrator.h"
#include <cmath>

namespace velmora {

using pugi::xml_node;
using XmlUtils::AddToAttrValue;
using XmlUtils::GetInt;
using XmlUtils::SetAttrValue;

namespace {

struct LegacyIapPayout {
    std::string d;   // the item
    double q = 0;    // so many for one purchase
    void Describe(Fields& f) { f(FIELDS(d, q)); }
};
struct LegacyIapProduct {
    std::string id;
    std::vector<LegacyIapPayout> payouts;
    void Describe(Fields& f) { f(FIELDS(id, payouts)); }
};
struct LegacyIapCatalog {
    std::vector<LegacyIapProduct> products;
    void Describe(Fields& f) { f(FIELDS(products)); }
};

xml_node Find(xml_node root, const char* path) { return root.select_node(path).node(); }

xml_node ChildOf(xml_node parent, const char* name) {
    const xml_node child = parent.child(name);
    return child ? child : parent.append_child(name);
}

/// What a player is owed for all that changed. It is noted, and nothing more.
void Compensate(xml_node root, const std::string& item, double amount) {
    xml_node list = ChildOf(root, "compensations");
    SetAttrValue(list, "active", "True");
    // One entry for each item, so what several steps owe of it adds up instead of standing there
    // twice.
    xml_node entry = list.find_child_by_attribute("compensation", "name", item.c_str());
    if (!entry) SetAttrValue(entry = list.append_child("compensation"), "name", item.c_str());
    AddToAttrValue(entry, "value", amount);
}

/// What was bought and never came.
void RestorePurchases(xml_node root) {
    Assets& assets = Inject();
    LegacyIapCatalog catalog;
    if (const AssetRef file = assets.LoadNow("Configs/IAPProductCatalog")) TryParse(*file, catalog);
    for (xml_node purchase : root.child("purchases").children("purchase")) {
        const int count = GetInt(purchase, "count");
        // Taken as double before the subtraction, so that extreme counts cannot overflow an int. A
        // count of 3 with 1 compensated leaves 2 owed.
        const double owed = double(count) - GetInt(purchase, "compensated");
        const std::string_view name = purchase.attribute("name").value();
        const auto product = std::ranges::find(catalog.products.rbegin(), catalog.products.rend(), name, &LegacyIapProduct::id);
        if (name.empty() || owed <= 0 || product == catalog.products.rend()) continue;
        // Rounded up for one purchase and only then multiplied: 2 owed at 1.5 each give 4, not 3.
        for (const LegacyIapPayout& payout : product->payouts) Compensate(root, payout.d, owed * std::ceil(payout.q));
        // A document of version 0 or 1 comes here twice, through NewHotels and NewMoney. The mark
        // makes the second visit find nothing owed.
        SetAttrValue(purchase, "compensated", count);
    }
}

void FirstGuests(xml_node root) {
    if (const int count = GetInt(root.child("purchases"), "count"); count > 0) Compensate(root, "crystals", 10.0 * count);
    const int level = GetInt(root.child("progress"), "inner_level");
    if (level >= 1) Compensate(root, "coins", 20.0 * level);
    if (level > 29) {
        Compensate(root, "SuperBellboy", 3);
        Compensate(root, "Rocket", 5);
    }
    root.remove_child("progress");
}

void NewHotels(xml_node root) {
    root.remove_child("progress");
    RestorePurchases(root);
}

void NewMoney(xml_node root) {
    // Without a "balance" the crystals stay at the InitialCryst that Migrator_Default_ToProtobuf
    // puts in first.
    for (const char* part : {"progress", "balance", "lives", "chapter_chest"}) root.remove_child(part);
    RestorePurchases(root);
}

void LevelsOfHotels(xml_node root) {
    for (const auto& found : root.select_nodes("progress/region/location | progress"))
        SetAttrValue(found.node(), "level", GetInt(found.node(), "inner_level"));
}

void NewBoosters(xml_node root) {
    // The parentheses matter: they give the last hotel of the whole document, where
    // location[last()] alone would give one for each region.
    const xml_node last = Find(root, "(progress/region/location)[last()]");
    const LevelId current{0, GetInt(last, "location"), GetInt(last, "level")};
    if (current < LevelId(0, 0, 6)) return Compensate(root, "crystals", 10);
    // The gifts add up: location 1, level 6 gets all three, location 0, level 28 the first two.
    Compensate(root, "SuperStaff", 3);
    if (current >= LevelId(0, 0, 28)) Compensate(root, "SuperStation", 3);
    if (current >= LevelId(0, 1, 6)) Compensate(root, "DoubleIncome", 3);
}

/// In rewards: <booster name="Rocket" value="2"/> is <Rocket>2</Rocket> from now on.
void BoostersInRewards(xml_node root) {
    // Boosters with further attributes are left alone, and so are those whose parent is not some
    // kind of cash. The matches are gathered before the loop, so renaming them does not disturb
    // it.
    for (const auto& found : root.select_nodes("//booster[@name and @value and count(@*) = 2 and contains(name(..), 'cash')]")) {
        xml_node booster = found.node();
        // Copied, since remove_attributes takes away the text behind it; the amount is read before
        // that too. Only the 12 letters of the old name are replaced, so what stands around them
        // stays.
        std::string name = booster.attribute("name").value();
        if (const std::size_t old = name.find("SuperBellboy"); old != name.npos) name.replace(old, 12, "SuperStaff");
        const int amount = GetInt(booster, "value");
        booster.remove_attributes();
        booster.set_name(name.c_str());
        booster.text().set(amount);
    }
}

void RateOnceMore(xml_node root) {
    const xml_node rateUs = Find(root, "//rate_us");
    if (!rateUs) return;
    SetAttrValue(rateUs, "offered", "False");
    SetAttrValue(rateUs, "version_updated", "True");
}

/// Its levels lie elsewhere now, and no hotel is loaded yet that could tell where.
void EndWinStreak(xml_node root) {
    xml_node streak = Find(root, "//win_streak");
    if (!streak.remove_child("streak_start_level")) return;
    for (const char* part : {"state", "level_in_progress", "streak_start_time"}) streak.remove_attribute(part);
}

void PushIsANotification(xml_node root) {
    xml_node analytics = Find(root, "//analytics");
    if (!analytics.attribute("enable_push")) return;
    const bool isOn = XmlUtils::TryGetAttrValue<bool>(analytics, "enable_push").value_or(true);
    SetAttrValue(ChildOf(root, "notification"), "enable_push", isOn ? "True" : "False");
    analytics.remove_attribute("enable_push");
}

void VoteUs(xml_node root) {
    const xml_node rateUs = Find(root, "//rate_us");
    if (rateUs) SetAttrValue(root.append_child("vote_us"), "vote_version", rateUs.attribute("version").value());
}

void TierOfPlayer(xml_node root) {
    // A tier is set only for a player who has a purchase count and is past level 11 of the first
    // hotel: 1 without purchases, 3 with one or more.
    const xml_node purchases = Find(root, "//purchases");
    if (purchases.attribute("count") && XmlUtils::GetLevelId(Find(root, "//progress")) > LevelId(0, 0, 11))
        SetAttrValue(ChildOf(root, "offers"), "player_tier", GetInt(purchases, "count") < 1 ? 1 : 3);
}

void PriorityOfTests(xml_node root) {
    const xml_node metas = Find(root, "configs/configsMeta");
    const xml_node achievements = Find(metas, "*[@type_key = 'AchievementsDataSet'][last()]");
    const std::string_view link = achievements.attribute("link").value();
    if (link != "Configs/AchievementsA" && link != "Configs/AchievementsB") return;
    for (xml_node meta : {achievements, Find(metas, "*[@type_key = 'CashDataSet'][last()]")})
        if (meta.attribute("priority")) SetAttrValue(meta, "priority", 6);
}

void LastPresent(xml_node root) {
    Compensate(root, "immortal", 30);
    Compensate(root, "crystals", 2);
}

// In rising order of version, since steps build on each other. Numbers may be left out: a document
// of version 3 starts with LevelsOfHotels.
constexpr struct {
    int version;   // of the youngest documents that need it
    void (*migrate)(xml_node root);
} steps[] = {
    {0, FirstGuests},       {1, NewHotels},        {2, NewMoney},      {5, LevelsOfHotels},       {6, NewBoosters},
    {8, BoostersInRewards}, {9, RateOnceMore},     {10, EndWinStreak}, {12, PushIsANotification}, {15, VoteUs},
    {19, TierOfPlayer},     {26, PriorityOfTests}, {30, LastPresent},
};
// The reader stamps the state with MigratorsCount, so a new step at the end has to raise it.
static_assert(std::end(steps)[-1].version + 1 == StateMigratorXML::MigratorsCount);

}

Shared<PlayerState> StateMigratorXML::Migrate(pugi::xml_document& document) {
    try {
        const xml_node root = document.child("root");
        // Read once and not raised by the steps, so each of them is held against the version the
        // document came with. Without a root no step runs, and the reader makes a state of
        // starting values.
        const int version = GetInt(root, "version");
        for (const auto& step : steps)
            if (root && version <= step.version) step.migrate(root);
        Shared<PlayerState> state = Migrator_Default_ToProtobuf(document);
        if (!StateMigrator::Migrate(*state)) return nullptr;
        PlayerStateInitializer::InitializeEmptyFields(*state);
        return state;
    } catch (const std::exception& error) {
        Log::Error("StateMigratorXML.SafeMigrate() mirgation error: {0}", error.what());
        return nullptr;
    }
}

}
