/*
 * Checks the merging of lists, the reading of data sets alone or from packs, the versions and the
 * metas of remote settings. The tests run tables of cases. Prizes are written as short text such
 * as "a1 c2 ", which FromText and ToText turn into lists and back, so that a case shows its input
 * and result side by side.
 */
#include "state/configs/ConfigDataSet.h"
#include "engine/LogRecorder.h"
#include "state/configs/ConfigMeta.h"
#include "state/configs/MergeUtils.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

struct Prize {
    std::string id;
    int amount = 0;
    void Describe(Fields& f) { f(FIELDS(id, amount)); }
};

// A small data set with one list. It describes the base's fields before its own, so the version is
// read along with the prizes.
struct PrizesDataSet : ConfigDataSet {
    std::vector<Prize> prizes;
    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(prizes));
    }
    void MergeWithOverriding(const ConfigDataSet& other) override {
        // The cast gives the variant in its own class; without one nothing is merged.
        if (auto* variant = MergeUtils::CheckConfigType<PrizesDataSet>(other))
            MergeUtils::MergeWithOverriding(prizes, variant->prizes, &Prize::id);
    }
};

// Each prize ends with a space, the last one too, so the expected texts do as well.
std::string ToText(const std::vector<Prize>& prizes) {
    std::string text;
    for (const Prize& prize : prizes) text += Format("{0}{1} ", prize.id, prize.amount);
    return text;
}

std::vector<Prize> FromText(std::string_view text) {
    std::vector<Prize> prizes;
    // A prize takes three characters, a one-letter id, one digit and a space: "a1 c1 " is read at
    // 0 and 3.
    for (std::size_t i = 0; i + 1 < text.size(); i += 3) prizes.push_back({std::string(1, text[i]), text[i + 1] - '0'});
    return prizes;
}

}

TEST(ConfigDataSets, TakeWhatAVariantNames) {
    struct Case {
        std::string_view base, variant, result;
        bool isSorted = true;
    };
    // The merge replaces equal ids and adds new ones: "c1" with "c2 c3" gives "c3", as the last of
    // two equal ids wins. Sorting is by id and happens even when the variant is empty; without it
    // new prizes follow in the variant's order.
    const Case cases[] = {
        {"a1 c1 ", "b2 c2 ", "a1 b2 c2 "}, {"c1 a1 ", "", "a1 c1 "},          {"c1 ", "a2 ", "c1 a2 ", false},
        {"c1 ", "c2 c3 ", "c3 "},          {"a1 ", "d2 b2 a5 ", "a5 b2 d2 "}, {"a1 ", "d2 b2 ", "a1 d2 b2 ", false},
    };
    for (const Case& c : cases) {
        std::vector<Prize> base = FromText(c.base);
        MergeUtils::MergeWithOverriding(base, FromText(c.variant), &Prize::id, c.isSorted);
        EXPECT_EQ(ToText(base), c.result) << c.base << "and " << c.variant;
    }
}

TEST(ConfigDataSets, AreReadAloneOrFromAPackOfVariants) {
    LogRecorder log;
    const std::string
        pack = R"({"Groups": [{"Group": "", "DataSetJson": "{\"prizes\":[{\"id\":\"a\",\"amount\":1},{\"id\":\"c\",\"amount\":1}]}"},
                                            {"Group": "B", "DataSetJson": "{\"prizes\":[{\"id\":\"c\",\"amount\":2}]}"},
                                            {"Group": "B", "DataSetJson": "{\"prizes\":[{\"id\":\"c\",\"amount\":3}]}"},
                                            {"Group": "Bad", "DataSetJson": "{"}]})",
        special = R"({"Groups": [{"Group": "B", "DataSetJson": "{\"prizes\":[{\"id\":\"c\",\"amount\":2}]}"}]})";
    struct Case {
        std::string json, group, result;
    };
    // Text without a filled "Groups" list is read as a whole, whatever the group. From the pack,
    // "B" takes the first of its two variants, hence c2 and not c3. "b" matches none, as case
    // counts, and "Bad" can't be parsed, so both get the default.
    const Case cases[] = {
        {R"({"prizes": [{"id": "a", "amount": 1}]})", "B", "a1 "},
        {R"({"Groups": [], "prizes": [{"id": "a", "amount": 1}]})", "", "a1 "},
        {pack, "", "a1 c1 "},
        {pack, "B", "a1 c2 "},
        {pack, "b", "a1 c1 "},
        {pack, "Bad", "a1 c1 "},
        {special, "B", "c2 "},
    };
    for (const Case& c : cases) {
        DataSetRef dataSet = ParseJsonToDataSet(c.json, dataSetType<PrizesDataSet>, c.group);
        EXPECT_EQ(ToText(static_cast<PrizesDataSet&>(*dataSet).prizes), c.result) << c.json << c.group;
    }
    // The pack has neither a nameless variant nor one for "C", so nothing is left to return.
    EXPECT_THROW(ParseJsonToDataSet(special, dataSetType<PrizesDataSet>, "C"), std::runtime_error);
}

TEST(ConfigDataSets, TellWhenTheyWereMade) {
    struct Case {
        std::string_view text, stored;
    };
    // The hour is that of a twelve-hour clock: midnight is written as 12, and 13 is refused.
    const Case cases[] = {
        {"20240131093015123", "20240131093015123"},
        {"2024-01-31 09:30:15:123", "20240131093015123"},
        {"20240131120500000", "20240131120500000"},   // five past midnight
        {"20240131133015123", ""},
        {"soon", ""},
    };
    for (const Case& c : cases) {
        ConfigVersion version;
        EXPECT_EQ(version.LoadFromString(c.text), !c.stored.empty()) << c.text;
        if (!c.stored.empty()) EXPECT_EQ(version.ToString(), c.stored);
        EXPECT_EQ(version.IsDefaultCreationDate(), c.stored.empty());
    }
    EXPECT_EQ(ConfigVersion(DateTime(2024, 1, 31, 0, 5)).ToNumber(), 20240131120500000);
}

TEST(ConfigMetas, AreReadFromASetting) {
    LogRecorder log;
    struct Case {
        std::string_view json, testGroup, mistake;
    };
    const Case cases[] = {
        {R"({"Link": "a", "ABGroup": "B"})", "B", ""},
        {R"({"Link": "a", "ABGroup": "B", "TestGroup": "A"})", "A", ""},
        {"", "", "key. Meta json is empty."},
        {"  ", "", "key. Meta json is whitespace."},
        {R"({"Link": "é"})", "", "key. Meta json has unsupported characters."},
        {R"({"Priority": "high"})", "", "key. Can't parse config meta Json"},
    };
    for (const Case& c : cases) {
        // The log is emptied for each case, since the check below looks at its beginning.
        log.text.clear();
        std::optional<ConfigMeta> meta = ParseJsonToConfigMeta(c.json, "key. ");
        // An assertion, so that a wrong outcome ends the test here.
        ASSERT_EQ(meta.has_value(), c.mistake.empty()) << c.json;
        if (meta) EXPECT_EQ(meta->TestGroup, c.testGroup);
        EXPECT_TRUE(log.text.starts_with(c.mistake)) << log.text;
    }
}

}
