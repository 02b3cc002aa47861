/*
 * Checks the behaviour of messages through concrete state types: binary and JSON in both
 * directions, merging, overwriting, copying, comparing, and the lists and maps inside them. Each
 * test builds its own messages, so they can run in any order. Many expectations are literal bytes
 * or JSON texts, which pins the stored format itself and not just that reading undoes writing.
 * Sharing and ownership are tested by changing a record through one handle and looking at it
 * through another.
 */
#include "engine/message/Descriptor.h"
#include "messages/AdsState.h"
#include "messages/CompensationState.h"
#include "messages/CurrencyName.h"
#include "messages/CurrencyState.h"
#include "messages/LevelIdData.h"
#include "messages/LocationState.h"
#include "messages/PlayerState.h"
#include "messages/ProgressState.h"
#include "messages/RegionState.h"
#include "messages/WalletState.h"
#include "messages/tournament-grpc-model/commons.h"
#include "messages/tournament-grpc-model/model.h"
#include <algorithm>
#include <cmath>
#include <gtest/gtest.h>
#include <map>

namespace velmora {

// Takes the size from the literal, so zero bytes inside or at the end survive. A conversion from a
// plain pointer would stop at the first one.
static std::string operator""_bytes(const char* text, std::size_t size) { return std::string(text, size); }

TEST(Message, AbsentPartsReadAsNothingAndPresentOnesAreKeptEvenEmpty) {
    PlayerState state;
    EXPECT_EQ(state.ToBinary(), "");
    EXPECT_EQ(state.ToJson(), "{}");
    EXPECT_FALSE(state.progress);
    // The arrow goes through Need, which throws on an absent part instead of creating it. Only
    // OrNew creates.
    EXPECT_THROW(state.progress->winCount = 1, std::logic_error);

    state.wallet.OrNew();
    // The first two bytes are the tag 338, that is field 42 * 8 + wire type 2, and the third is
    // the length 0. An empty part is thus written, while an absent one leaves no bytes.
    EXPECT_EQ(state.ToBinary(), "\xd2\x02\x00"_bytes);
    EXPECT_TRUE(Parse<PlayerState>(state.ToBinary())->wallet);
    EXPECT_FALSE(state == PlayerState());
}

TEST(Message, MapsKeepTheOrderInWhichTheirKeysCame) {
    Wallet wallet;
    // A missing key starts from V(), here 0, so this stores 5.
    wallet.coins[3] += 5;
    wallet.coins[0] = 1;
    // Assigning to a present key keeps its place, which is why 3 still comes before 0 below.
    wallet.coins[3] = 2;
    EXPECT_EQ(wallet.ToJson(), R"({"coins":{"3":2,"0":1}})");
    wallet.coins.Remove(3);
    // After a removal the key counts as new and goes to the end.
    wallet.coins.Add(3, 7);
    EXPECT_EQ(Parse<Wallet>(wallet.ToBinary())->ToJson(), R"({"coins":{"0":1,"3":7}})");
    EXPECT_THROW(wallet.coins.Add(3, 8), std::invalid_argument);
    EXPECT_THROW(wallet.coins.At(4), std::out_of_range);

    // This takes the map beyond the 12 entries that are searched one by one, so the lookups below
    // use the slots, and each Remove has to rebuild them correctly.
    for (int i = 0; i < 200; ++i) wallet.inventory["card_" + std::to_string(i)] = i;
    for (int i = 0; i < 200; i += 2) EXPECT_TRUE(wallet.inventory.Remove("card_" + std::to_string(i)));
    for (int i = 0; i < 200; ++i) EXPECT_EQ(wallet.inventory.Contains("card_" + std::to_string(i)), i % 2 == 1);
    EXPECT_EQ(wallet.inventory.begin()->first, "card_1");
}

TEST(Message, ARecordLeavesItsListAndComesBackAsTheSameObject) {
    RegionState region;
    // The handle is a second owner beside the list, so the record outlives its removal below.
    Shared<LocationState> hotel = region.locations.Add();
    hotel->name = "first";
    region.locations.Add().name = "second";
    EXPECT_TRUE(region.locations.Remove(*hotel));
    EXPECT_EQ(region.locations.size(), 1u);

    hotel->failCount = 3;
    region.locations.Add(hotel);
    // IndexOf compares addresses, so this shows that the same object came back and not a copy.
    EXPECT_EQ(region.locations.IndexOf(*hotel), 1);
    EXPECT_EQ(region.locations[1].failCount, 3);

    LocationState onStack;
    // A message on the stack has no owners. Taking it into a list would end in deleting it, so
    // making the handle throws.
    EXPECT_THROW(region.locations.Add(onStack), std::logic_error);
    EXPECT_THROW(region.locations.Add(nullptr), std::logic_error);
}

TEST(Message, CopiesShareNothing) {
    PlayerState state;
    RegionState& region = state.progress.OrNew().regionsMap.OrNew(0);
    region.locations.Add().usedSuperHardLevels = {7, 14};
    PlayerState copy = state;
    Shared<PlayerState> clone = state.Clone();
    // Changing the original after both copies were made would show up in them if any nested record
    // or list were still shared.
    region.locations[0].usedSuperHardLevels.Add(21);
    for (PlayerState* other : {&copy, &*clone}) {
        EXPECT_EQ(other->progress->regionsMap.At(0).locations[0].usedSuperHardLevels.size(), 2u);
        EXPECT_FALSE(*other == state);
    }
    copy = state;
    EXPECT_TRUE(copy == state);
    *state.progress = *copy.progress;
    // Assigning a part to its counterpart copies the contents, so the two messages are equal but
    // still separate.
    EXPECT_TRUE(copy == state);
}

TEST(Message, MergingAddsAndOverwritingReplaces) {
    PlayerState state, other;
    state.stateVersion = 71;
    state.lastAppVersion = "1.0";
    state.wallet.OrNew().coins[1] = 5;
    state.wallet->avatarItems = {"hat"};
    other.lastAppVersion = "2.0";
    other.wallet.OrNew().coins[1] = 6;
    other.wallet->coins[2] = 7;
    other.wallet->avatarItems = {"hat", "scarf"};
    other.progress.OrNew();

    PlayerState merged = state;
    merged.MergeFrom(other);
    // Version 71 stays because the other has none, coin 1 is replaced and coin 2 joins, the lists
    // are strung together so that "hat" appears twice, and the empty progress is created.
    EXPECT_EQ(
        merged.ToJson(),
        R"({"stateVersion":71,"progress":{},"wallet":{"coins":{"1":6,"2":7},"avatarItems":["hat","hat","scarf"]},"lastAppVersion":"2.0"})");

    // The second round begins with fields that were already overwritten. Lists that grew instead
    // of being replaced would break the equality.
    for (int twice = 0; twice < 2; ++twice) {
        merged.OverwriteFrom(other);
        EXPECT_TRUE(merged == other);
        merged.OverwriteFrom(state.ToBinary());
        EXPECT_TRUE(merged == state);
    }
    // The tag of the wallet announces 5 bytes and none follow. The error comes while the fresh
    // message is being filled, so the target keeps its contents.
    EXPECT_THROW(merged.OverwriteFrom("\xd2\x02\x05"), BadMessage);
    EXPECT_TRUE(merged == state);
    EXPECT_THROW(merged.MergeFrom(Wallet()), std::invalid_argument);
}

TEST(Message, KeepsWhatOnlyANewerGameKnows) {
    const std::string newField = "\x58\x05"_bytes, otherType = "\x0a\x01x"_bytes;   // number 11, and the version as a text
    // A known field number with an unexpected wire type is kept like an unknown field and does not
    // count as damage.
    Shared<PlayerState> state = Parse<PlayerState>(newField + otherType);
    EXPECT_EQ(state->ToBinary(), newField + otherType);
    EXPECT_EQ(state->Clone()->ToBinary(), newField + otherType);
    // Unknown fields compare equal in whichever order they came.
    EXPECT_TRUE(*state == *Parse<PlayerState>(otherType + newField));
    EXPECT_FALSE(*state == PlayerState());

    state->stateVersion = 3;
    state->Clear();
    // Clear resets the version just set, but the unknown bytes stay.
    EXPECT_EQ(state->ToBinary(), newField + otherType);
    state->OverwriteFrom(newField);
    // The source brings unknown bytes of its own, so they replace both earlier ones.
    EXPECT_EQ(state->ToBinary(), newField);
    state->OverwriteFrom(PlayerState());
    // This source has no unknown bytes, so those already there remain.
    EXPECT_EQ(state->ToBinary(), newField);
}

TEST(Message, RealNumbersCompareByTheirBits) {
    AdsState one, other;
    one.totalRevAds["a"] = other.totalRevAds["a"] = NAN;
    // As numbers a NaN differs from itself, and a message holding one would never equal its copy.
    EXPECT_TRUE(one == other);
    one.totalRevAds["a"] = 0.0;
    other.totalRevAds["a"] = -0.0;
    // The two zeros are equal as numbers but differ in the sign bit.
    EXPECT_FALSE(one == other);
}

TEST(Message, DamagedTextIsReadAndWrittenClean) {
    // The literal is split after \xff because a following "b" would be read as one more hex digit.
    Shared<PlayerState> state = Parse<PlayerState>(
        "\x9a\x04\x03"
        "a\xff"
        "b"_bytes);
    // Reading keeps the damaged byte. It is replaced by U+FFFD only on writing, in binary and JSON
    // alike.
    EXPECT_EQ(state->lastAppVersion,
              "a\xff"
              "b");
    EXPECT_EQ(Parse<PlayerState>(state->ToBinary())->lastAppVersion, "a\uFFFDb");
    EXPECT_EQ(state->ToJson(), "{\"lastAppVersion\":\"a\uFFFDb\"}");

    // Each byte that belongs to no valid character gets its own U+FFFD: two for an overlong zero,
    // three for a lone surrogate, two for a character cut short, four for a value above U+10FFFF.
    const std::pair<const char*, const char*> texts[] = {{"é漢😀", "é漢😀"},
                                                         {"\xc0\x80", "\uFFFD\uFFFD"},
                                                         {"\xed\xa0\x80", "\uFFFD\uFFFD\uFFFD"},
                                                         {"eightlong\xe6\xbc", "eightlong\uFFFD\uFFFD"},
                                                         {"\xf4\x90\x80\x80", "\uFFFD\uFFFD\uFFFD\uFFFD"}};
    for (auto [damaged, clean] : texts) {
        state->lastAppVersion = damaged;
        EXPECT_EQ(Parse<PlayerState>(state->ToBinary())->lastAppVersion, clean);
    }
}

TEST(Message, KnowsItsFieldsByTheirNamesInCode) {
    std::map<std::string, int> numbers;
    // Looking up a missing name in this map gives 0, so a changed accessor fails the comparisons
    // below.
    for (auto* field : PlayerState::Descriptor.InDeclarationOrder()) numbers[field->accessor] = int(field->number);
    EXPECT_EQ(numbers["StateVersion"], PlayerState::StateVersionFieldNumber);
    EXPECT_EQ(numbers["July4"], 45);
    EXPECT_EQ(numbers["UniqueHotelTVState"], 86);
    EXPECT_EQ(numbers["TemporaryExpedition"], 100);
    EXPECT_EQ(state::PlayerStateReflection::Descriptor.messages[1], &UpdateStateReply::Descriptor);
}

TEST(Message, RefusesBytesThatAreNoMessage) {
    // In turn: a tag without its value, field number 0, a length of 5 with one byte left, and a
    // number longer than the ten bytes that 64 bits can take.
    for (auto& data : {"\x08"_bytes, "\x00\x01"_bytes,
                       "\xd2\x02\x05"
                       "a"_bytes,
                       "\x08\xff\xff\xff\xff\xff\xff\xff\xff\xff\xff\x01"_bytes})
        EXPECT_THROW(Parse<PlayerState>(data), BadMessage);
}

TEST(MessageJson, TellsWhatIsNoJsonFromWhatDoesNotFit) {
    // The last text has both an unknown name and a missing brace. It must count as no JSON, so
    // broken syntax outweighs a name that does not fit.
    for (auto text : {"", "CAE=", "{", R"({"stateVersion":1)", R"({"stateVersion":01x})", R"({"lastAppVersion":"\x"})", "{} {}", "\"text\"",
                      "a plain sentence", R"({"nope":1)"})
        EXPECT_THROW(ParseJson<PlayerState>(text), BadJson) << text;
    // These are all well-formed objects that the schema refuses. 3000000000, for one, is above
    // 2147483647, the largest signed 32-bit number.
    for (auto text : {R"({"nope":1})", R"({"stateVersion":"x"})", R"({"stateVersion":1.5})", R"({"stateVersion":3000000000})",
                      R"({"wallet":[]})", R"({"lastAppVersion":7})", R"({"wallet":{"avatarItems":[null]}})"})
        EXPECT_THROW(ParseJson<PlayerState>(text), BadMessage) << text;

    // Accepts the snake case name, joins the surrogate pair into one character, takes 7.1e1 as the
    // whole number 71 and reads null as an absent part.
    Shared<PlayerState> state =
        ParseJson<PlayerState>(R"( {"last_app_version" : "\u00e9\ud83d\ude00", "stateVersion":7.1e1, "wallet":null} )");
    EXPECT_EQ(state->lastAppVersion, "é😀");
    EXPECT_EQ(state->stateVersion, 71);
    EXPECT_FALSE(state->wallet);
}

TEST(MessageJson, NamesWhatTheSchemaNames) {
    CurrencyState currency;
    currency.name = CurrencyName::TreeToys;
    currency.value = 5;
    EXPECT_EQ(currency.ToJson(), R"({"name":"CURRENCY_NAME_TREE_TOYS","value":5})");
    EXPECT_EQ(ToText(currency.name), "TreeToys");
    EXPECT_EQ(SchemaName(League::Gold), "LEAGUE_GOLD");

    // A number without a name is written as the number, so it survives binary and JSON. Reading
    // also takes it as digits in quotes.
    currency.name = CurrencyName(77);
    EXPECT_EQ(Parse<CurrencyState>(currency.ToBinary())->ToJson(), R"({"name":77,"value":5})");
    EXPECT_TRUE(*ParseJson<CurrencyState>(R"({"name":"77","value":"5"})") == currency);
    EXPECT_THROW(ParseJson<CurrencyState>(R"({"name":"GOLD"})"), BadMessage);
}

TEST(MessageJson, TheTournamentServerGetsEveryFieldInTheSchemasOrder) {
    TournamentResult result;
    result.resultLeague = League::Gold;
    result.leaderRewards.OrNew(3).rewards.Add().rewardNum = 2;
    const std::string text =
        R"({"result_league":3,"rewards":null,"leader_rewards":{"3":{"rewards":[{"id":null,"name":null,"reward_num":2,"activated":false,"reward_set_id":null}]}},"previous_league":0})";
    EXPECT_EQ(result.ToSnakeCaseJson(), text);

    TournamentResult back;
    // substr(1) drops the opening brace of the text, so the unknown member comes first in one
    // object. Here it is skipped with all that is nested in it, where ParseJson throws on an
    // unknown name.
    back.MergeFromSnakeCaseJson(R"({"new":[{"a":[1,"b",null]}],)" + text.substr(1));
    EXPECT_TRUE(back == result);

    CompensationState declaredAnotherWay;
    // Unset texts and maps come out here as "" and {}, not as null.
    EXPECT_EQ(declaredAnotherWay.ToSnakeCaseJson(),
              R"({"last_compensation":"","start_update_version":"","active":false,"compensation_infos":{}})");
}

TEST(MessageList, SearchesAndRemovesRanges) {
    Values<int> list = {1, 2, 3, 4, 5, 6};
    auto even = [](int number) { return number % 2 == 0; };
    EXPECT_EQ(list.FindIndex(even), 1);
    // The search starts at index 2, but the result still counts from the start of the list: the 4
    // is at index 3.
    EXPECT_EQ(list.FindIndex(2, even), 3);
    EXPECT_EQ(list.FindIndex(2, 1, even), -1);
    // A start equal to the size is allowed, as an empty range at the end.
    EXPECT_EQ(list.FindIndex(6, 0, even), -1);
    EXPECT_THROW(list.FindIndex(7, 0, even), std::out_of_range);
    // The count is worked out as 6 - 7, which wraps round to a huge number, but the start is
    // checked first and throws.
    EXPECT_THROW(list.FindIndex(7, even), std::out_of_range);
    // Without a match a list of values returns T(), so this 0 cannot be told from a 0 that was
    // found.
    EXPECT_EQ(list.Find([](int number) { return number > 9; }), 0);

    list.RemoveRange(6, 0);
    EXPECT_THROW(list.RemoveRange(1, 6), std::out_of_range);
    EXPECT_THROW(list.RemoveRange(-1, 1), std::out_of_range);
    list.RemoveRange(0, 2);
    // After the first two are gone {3, 4, 5, 6} is left, and the 4 and the 6 go.
    EXPECT_EQ(list.RemoveAll(even), 2);
    EXPECT_EQ(list, (Values<int>{3, 5}));

    RegionState region;
    for (int i = 0; i < 4; ++i) region.locations.Add().failCount = i;
    EXPECT_EQ(region.locations.Find([](auto& hotel) { return hotel.failCount == 2; })->failCount, 2);
    // The matcher is given the record itself, not its handle. Those with 0, 1 and 2 fails go.
    EXPECT_EQ(region.locations.RemoveAll([](auto& hotel) { return hotel.failCount < 3; }), 3);
    EXPECT_EQ(region.locations[0].failCount, 3);
    EXPECT_FALSE(region.locations.Find([](auto&) { return false; }));
    EXPECT_TRUE(std::ranges::any_of(region.locations, [](auto& hotel) { return hotel.failCount == 3; }));
}

}
