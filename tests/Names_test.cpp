/*
 * Gathers the words, file names and quoted texts of the game's JSON data and C++ sources, and
 * checks that what one place names exists in another. Everything does the gathering in its
 * constructor and is only read afterwards. The first test looks up texts that look like paths
 * among the files, and texts that look like names in the word counts, where a count above one
 * means that something else writes the word too. The others compare the sources with the rows of a
 * data set, and the items in the configs with what the wallet of a loaded game keeps.
 */
#include "app/GameServices.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/record/Json.h"
#include "state/wallet/WalletController.h"
#include "tests/LoadGameState.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <map>
#include <set>

namespace velmora {

namespace {

/// In these fields stands a name that a thing gets, or a word that means nothing to the game. In all others it means something else.
const std::set<std::string_view> givingNames = {"ActivityId",
                                                "CashId",
                                                "CountryCodeA2",
                                                "CurrencyCode",
                                                "GenerationId",
                                                "GiftPrefab",
                                                "Id",
                                                "Key",
                                                "OfferPrefix",
                                                "OffersPrefix",
                                                "SendGlobalEvent",
                                                "UserNames",
                                                "button",
                                                "comboLevelsIds",
                                                "eventName",
                                                "id",

                                                "lotId",
                                                "lotPrefix",
                                                "mult",
                                                "name",
                                                "offerId",
                                                "offerPrefix",
                                                "packId",
                                                "placement",
                                                "scheduleId",
                                                "sea",
                                                "segmentName",
                                                "settingId",
                                                "source",
                                                "tag",
                                                "text",
                                                "text lesson"};

/// Read where they are there, or written in old saves.
const std::set<std::string_view> optionalFiles = {"Configs/AchievementsA", "Configs/AchievementsB", "Configs/RemoteConfigsSettings",
                                                  "avatars/own"};

// The cast matters: isalnum is undefined for negative values, which a char beyond ASCII can have.
// A slash is not of a word, so a path falls apart into its folders and its name.
bool IsOfAWord(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_' || c == '-'; }

/// "a-b c" has the words a-b, c, a and b.
template <class Use> void ForEachWord(std::string_view text, const Use& use) {
    for (std::size_t at = 0; at < text.size(); ++at) {
        if (!IsOfAWord(text[at])) continue;
        const std::size_t begin = at;
        while (at < text.size() && IsOfAWord(text[at])) ++at;
        // The word ends before a foreign character or at the end of the text, so the ++at of the
        // outer loop skips nothing that belongs to a word.
        std::string_view word = text.substr(begin, at - begin);
        use(word);
        if (word.find('-') == word.npos) continue;
        // For "a-b" the first round gives a and removes two characters; the second finds no dash,
        // takes the rest, b, and leaves nothing. Both uses of min keep the cut within the word.
        // Dashes at the edge or side by side make empty parts, which are passed over.
        for (std::size_t dash; !word.empty(); word.remove_prefix(std::min(word.size(), dash + 1))) {
            dash = std::min(word.find('-'), word.size());
            if (dash > 0) use(word.substr(0, dash));
        }
    }
}

/// All that is written in the game's data and in its own sources.
class Everything {
public:
    // The views look into the documents and the pointer into the set of files, so a Text is good
    // only as long as its Everything. Neither moves when more is added: the documents are held by
    // pointer, and a set leaves its elements in place.
    struct Text {
        std::string_view field, text;
        const std::string* file;
    };

    Everything() {
        for (std::string& path : FilesIn(Folders::Assets())) {
            if (!path.ends_with(".json") || path.starts_with("words/")) continue;
            // Cuts off ".json", so "Configs/AdInfoDataSet.json" is kept as
            // "Configs/AdInfoDataSet", the form in which HasFile looks for it.
            const std::string& file = *files.insert(path.substr(0, path.size() - 5)).first;
            documents.push_back(std::make_unique<JsonDocument>(*ReadWhole(Folders::Assets() + "/" + path)));
            Read(documents.back()->Root(), "", file);
            // A file's own name counts once, so a single mention elsewhere brings it above one.
            // For a file outside any folder rfind gives npos, and npos + 1 is 0, which takes the
            // whole name.
            ++times[file.substr(file.rfind('/') + 1)];
        }
        const std::string root = Folders::Assets() + "/..";
        for (const auto& room : std::filesystem::directory_iterator(root)) {
            const std::string name = room.path().filename();
            // Tests are left out, here and by the endings below, so that a name which only a test
            // writes does not count as known to the game.
            if (!room.is_directory() || name.starts_with('.') ||
                std::set<std::string>{"assets", "bench", "build", "docs", "tests"}.contains(name))
                continue;
            for (const std::string& file : FilesIn(root + "/" + name))
                if ((file.ends_with(".h") || file.ends_with(".cpp")) && !file.ends_with("_test.cpp") && !file.ends_with("Fixture.h") &&
                    ("/" + file).find("/Test") == file.npos)
                    sources[name + "/" + file] = *ReadWhole(root + "/" + name + "/" + file);
        }
        // A word in a source counts double, so one mention in code is enough for the checks for
        // more than one, while a text in the data that stands there alone stays at 1 and fails.
        for (const auto& [file, text] : sources) ForEachWord(text, [this](std::string_view word) { times[std::string(word)] += 2; });
    }

    /// A file, or the beginning of the names of some.
    bool HasFile(std::string_view address) const {
        // What follows a # is not part of the file's name. Without one, find gives npos and the
        // address stays whole.
        address = address.substr(0, address.find('#'));
        // The set is sorted, so if any file begins with the address, the first one not less than
        // it does. Thus "pictures/co" would be found through "pictures/coin".
        const auto found = files.lower_bound(address);
        return optionalFiles.contains(address) || (found != files.end() && found->starts_with(address));
    }
    /// "pictures/coin" means one: its first part is a folder of the assets.
    bool IsFile(std::string_view text) const {
        // A blank, a dot, a backslash or a sign of a placeholder or tag shows that the text is no
        // plain path, even if it has a slash.
        const std::size_t slash = text.find('/');
        return slash != text.npos && text.find_first_of(" $<>{}\\.") == text.npos && folders.contains(text.substr(0, slash));
    }

    std::vector<Text> texts;
    std::map<std::string, int> times;   // how often each word is written
    std::set<std::string, std::less<>> files;
    std::map<std::string, std::string> sources;

private:
    // Goes down through lists and records. An element of a list keeps the field name of the list,
    // so givingNames works for lists of names as well.
    void Read(Json value, std::string_view field, const std::string& file) {
        auto count = [this](std::string_view text) { ForEachWord(text, [this](std::string_view word) { ++times[std::string(word)]; }); };
        if (value.IsText()) {
            count(value.GetText());
            // Words of the translated texts are counted but not checked, as what the player reads
            // names nothing.
            if (!file.starts_with("texts/") && !file.starts_with("localizations/")) texts.push_back({field, value.GetText(), &file});
        }
        if (!value.IsList() && !value.IsRecord()) return;
        for (Json inner : value) {
            // Keys count as words too, so a text may name a record by its key.
            if (value.IsRecord()) count(inner.GetKey());
            Read(inner, value.IsRecord() ? inner.GetKey() : field, file);
        }
    }
    std::vector<std::unique_ptr<JsonDocument>> documents;
    std::set<std::string, std::less<>> folders = [] {
        std::set<std::string, std::less<>> names;
        for (const auto& each : std::filesystem::directory_iterator(Folders::Assets()))
            if (each.is_directory()) names.insert(each.path().filename());
        return names;
    }();
};

/// The texts in quotes of a source.
template <class Use> void ForEachQuote(const std::string& source, const Use& use) {
    for (std::size_t begin = 0; (begin = source.find('"', begin)) != source.npos;) {
        // A quote ends at the next quotation mark or at the end of its line, whichever comes
        // first. One that meets the line's end is not handed on, and the search continues on the
        // next line.
        const std::size_t end = source.find_first_of("\"\n", begin + 1);
        if (end == source.npos) return;
        const std::size_t line = source.rfind('\n', begin) + 1;
        // The first // from the start of the line must come after the quote; npos, the greatest
        // value, stands for a line with no comment. Names in #include are not files of the assets.
        const bool isSaid = source.find("//", line) > begin && source.compare(line, 8, "#include") != 0;
        if (source[end] == '"' && isSaid) use(std::string_view(source).substr(begin + 1, end - begin - 1));
        begin = end + 1;
    }
}

}

/// What names a thing that isn't there fails in silence: a button opens no window, a present never comes.
TEST(Names, MeanSomethingThatIsThere) {
    const Everything all;
    for (const auto& [field, text, file] : all.texts) {
        if (all.IsFile(text)) EXPECT_TRUE(all.HasFile(text)) << *file << ", " << field << ": there is no file " << text;
        // Six or more capital hex digits, such as "FFCC00", would otherwise pass for a name, since
        // they may begin with a letter.
        const bool isColor = text.size() >= 6 && text.find_first_not_of("0123456789ABCDEF") == text.npos;
        const bool isName =
            !text.empty() && !isColor && std::isalpha(static_cast<unsigned char>(text[0])) && std::ranges::all_of(text, IsOfAWord);
        // The call of at cannot throw: a text made of one word was counted when it was read. That
        // is its 1; a second mention in the data makes 2, one in a source makes 3.
        if (isName && !givingNames.contains(field))
            EXPECT_GT(all.times.at(std::string(text)), 1) << *file << ", " << field << ": nothing else in the game is called " << text;
    }
    for (const std::string& file : all.files)
        if (file.starts_with("Configs/") && !file.starts_with("Configs/RemoteSettings/"))
            EXPECT_GT(all.times.at(file.substr(file.rfind('/') + 1)), 1) << "nothing names " << file;
    for (const auto& [source, text] : all.sources)
        ForEachQuote(text, [&](std::string_view quote) {
            if (all.IsFile(quote)) EXPECT_TRUE(all.HasFile(quote)) << source << ": there is no file " << quote;
        });
}

/// A film without a row counts as locked for ever.
TEST(Names, OfFilmsHaveARow) {
    const JsonDocument document(*ReadWhole(Folders::Assets() + "/Configs/AdInfoDataSet.json"));
    std::set<std::string_view> rows;
    for (Json row : document.Root()["adInfoData"]) rows.insert(row["type"].GetText());
    static constexpr std::string_view type = "AdTypes::";
    // The loop holds on to a member of the temporary Everything, which keeps the whole object
    // alive until the loop ends.
    for (const auto& [source, text] : Everything().sources)
        for (std::size_t at = 0; (at = text.find(type, at)) != text.npos;) {
            // Both begin and at now stand behind the "AdTypes::". At the end of the text, text[at]
            // is the closing null character, which is not of a word and stops the scan.
            const std::size_t begin = at += type.size();
            while (IsOfAWord(text[at])) ++at;
            const std::string name = text.substr(begin, at - begin);
            EXPECT_TRUE(rows.contains(name)) << source << ": " << name;
        }
}

// Checks a record that has a CashId, then goes on into everything inside it, so that rewards
// within rewards are found too.
static void CheckItems(Json value, WalletController& wallet, const std::string& file) {
    if (value["CashId"]) {
        // Items are written in two ways: with a list of names under m_keys, or as a record whose
        // own keys are the names.
        const Json keys = value["items"]["m_keys"];
        for (Json item : keys ? keys : value["items"]) {
            const std::string_view name = keys ? item.GetText() : item.GetKey();
            const bool isOfTheAlbum = name.ends_with("Snapshot");   // which only testers have yet
            EXPECT_TRUE(isOfTheAlbum || wallet.IsKept(name)) << file << ", " << value["CashId"].GetText() << ": nobody keeps " << name;
        }
    }
    if (value.IsList() || value.IsRecord())
        for (Json inner : value) CheckItems(inner, wallet, file);
}

/// As a reward they would be lost, as a price they would be nothing.
TEST(Names, OfItemsInRewardsAndPricesAreThoseThatSomebodyKeeps) {
    GameServices game;
    // The wallet is asked only after the player's state is loaded.
    LoadGameState(game);
    for (const std::string& file : FilesIn(Folders::Assets() + "/Configs"))
        if (!file.starts_with("Expedition"))   // what an island has is kept while the player is there
            CheckItems(JsonDocument(*ReadWhole(Folders::Assets() + "/Configs/" + file)).Root(), game.Get<WalletController>(), file);
}

}
