/*
 * Splits the name of a part into lowercase words and reads from them its state, its meanings, a
 * caption and a picture. The constructor splits once and parts the leading state words from the
 * core; the queries then work on those lists and not on the name. Meanings and pictures come from
 * two tables of words, turned into hash maps at their first use. Since names are lowered before
 * the lookup, a word in the tables has to be lowercase to be found.
 */
#include "engine/ui/PartName.h"
#include <algorithm>
#include <unordered_map>

namespace velmora {

namespace {

// A word may stand in several rows and then has all their meanings: "back" is Refusing and Unseen,
// 128 + 4096 = 4224. The order of the rows does not matter.
constexpr struct {
    Says meaning;
    std::string_view words;
} vocabulary[] = {
    {Says::State, "soft hard super normal common red green only"},
    {Says::Holder, "root group holder parent container layout content column panel placeholder place anchor list grid"},
    {Says::Kind,
     "button btn text label image icon obj object widget toggle indicator marker view info sprite header root group base "
     "element ui controller enabler trigger event touch field input ribbon panel tmp counter window popup tab"},
    {Says::Detail, "text label icon image timer counter count amount price title value caption picture"},
    {Says::Header, "header title headline caption"},
    {Says::Closing, "close cross hide x xbtn"},
    {Says::Agreeing,
     "play continue ok okay agree yes confirm buy purchase collect claim get take start accept open join next retry "
     "apply save done restart reload return stay ready create receive unlock send donate share invite complete submit serve pay upgrade "
     "update exchange connect"},
    {Says::Refusing, "quit cancel decline no exit refuse leave reject delete giveup give later skip skipper back"},
    {Says::Browsing,
     "restore change edit select choose chooser find search refresh reset copy go shop bank archive example tab page policy terms show "
     "tooltip description detail"},
    {Says::Helping, "info rules help question"},
    {Says::Tab, "tab page"},
    {Says::Ranked, "avatar place position rank member friend player"},
    {Says::Advertising, "ad ads advertising video"},
    {Says::Sample, "sample prefab template original"},
    {Says::Developer, "cheat cheater test debug"},
    {Says::Scenery, "hotel background picture location photo banner preview"},
    {Says::Unseen, "raycast blocker particle ray glow shine effect back bg mask canvas animator element target"},
    {Says::Window, "window popup dialog"},
    {Says::Balance, "balance"},
    {Says::Difficulty, "soft hard superhard"},
};

// Here a word has one picture: were it listed in two rows, the later one would win.
constexpr struct {
    std::string_view glyph, words;
} glyphs[] = {
    {"🏨", "hotel"},
    {"🪙", "coin gold balance"},
    {"💎", "crystal"},
    {"⚡", "booster energy"},
    {"❤️", "heart live life"},
    {"😊", "smile"},
    {"👍", "like"},
    {"🔑", "key"},
    {"🗑️", "trash"},
    {"⏰", "expired"},
    {"😡", "banished"},
    {"🏆", "cup tournament"},
    {"🎁", "gift present reward"},
    {"🧰", "chest"},
    {"🎬", "ad advertising video"},
    {"📖", "journal"},
    {"⭐", "star score"},
    {"⚙️", "setting"},
    {"🔊", "sound"},
    {"🎵", "music"},
    {"ℹ️", "info"},
    {"⏳", "timer time"},
    {"🗺️", "map"},
    {"🔒", "lock"},
    {"💪", "grind"},
    {"🔨", "build"},
    {"🛠️", "upgrade"},
    {"🚀", "speed"},
    {"🎟️", "ticket"},
    {"🧑‍💼", "avatar"},
    {"🙂", "player"},
    {"🤝", "union"},
    {"🛒", "shop"},
    {"🏷️", "sale"},
    {"🐶", "pet"},
    {"🥇", "leader"},
    {"👥", "friend"},
    {"🔥", "fire"},
    {"🛎️", "bell"},
    {"📰", "news"},
    {"✉️", "mail"},
    {"⏱️", "early"},
    {"🧪", "cheat test"},
    {"👗", "wardrobe"},
    {"🃏", "card"},
    {"🎖️", "rank"},
    {"📅", "calendar daily"},
    {"🛍️", "offer"},
    {"⏩", "skip"},
    {"🚪", "exit quit"},
    {"🔥", "streak"},
    {"💱", "exchange"},
    {"🌟", "vote rate"},
    {"☕", "pause"},
    {"🐷", "moneybox"},
    {"📣", "announce announcement"},
    {"📜", "rules quest"},
    {"🌍", "language"},
    {"🔔", "notification reminder"},
    {"💌", "invite invitation"},
    {"🏅", "league"},
    {"🏁", "race"},
    {"🚢", "cruise"},
    {"🧭", "expedition"},
    {"🧳", "tour"},
    {"🎡", "luna"},
    {"🧩", "merge mosaic"},
    {"☁️", "sync cloud conflict"},
};

/// Calls the function with each word of a text.
template <class F> void ForWords(std::string_view text, F&& f) {
    // The last word has no space after it, so find gives npos and min cuts that to the size; end +
    // 1 then ends the loop. Two spaces in a row would hand over an empty word.
    for (std::size_t at = 0, end; at < text.size(); at = end + 1) {
        end = std::min(text.find(' ', at), text.size());
        f(text.substr(at, end - at));
    }
}

// Cuts a plural s: "coins" becomes "coin". "boss" stays for its double s, and "ads" for its length
// of three, which is why the vocabulary lists "ads" beside "ad".
std::string_view Single(std::string_view word) {
    bool isPlural = word.size() > 3 && word.ends_with('s') && !word.ends_with("ss");
    return isPlural ? word.substr(0, word.size() - 1) : word;
}

// The bits of all meanings of the word, or 0 for an unknown one. The word as it stands and its
// singular are both looked up and their bits joined: "windows" is not listed, but "window" gives
// Kind and Window, 4 + 8192 = 8196.
std::uint32_t MeaningOf(std::string_view word) {
    static const auto meanings = [] {
        std::unordered_map<std::string_view, std::uint32_t> found;
        // The keys are views into the literals of the table, which live as long as the program, so
        // the map needs no copies.
        for (auto [meaning, words] : vocabulary) ForWords(words, [&](std::string_view known) { found[known] |= std::uint32_t(meaning); });
        return found;
    }();
    auto whole = meanings.find(word), single = meanings.find(Single(word));
    return (whole == meanings.end() ? 0 : whole->second) | (single == meanings.end() ? 0 : single->second);
}

std::string_view GlyphOf(std::string_view word) {
    static const auto found = [] {
        std::unordered_map<std::string_view, std::string_view> glyphOf;
        for (auto [glyph, words] : glyphs) ForWords(words, [&](std::string_view known) { glyphOf[known] = glyph; });
        return glyphOf;
    }();
    auto glyph = found.find(Single(word));
    return glyph == found.end() ? "" : glyph->second;
}

// There is at least one word, an empty one for an empty name, so the callers may use back() on the
// result.
std::vector<std::string> Split(std::string_view name) {
    std::vector<std::string> words(1);
    auto isUpper = [&](std::size_t i) { return i < name.size() && std::isupper(static_cast<unsigned char>(name[i])); };
    for (std::size_t i = 0; i < name.size(); ++i) {
        // A capital begins a word after a small letter, or when a small letter follows it, which
        // keeps a run of capitals together: "HTMLText" gives "html" and "text", because the second
        // T stands before an e. Digits stay with the word before them.
        bool startsWord = name[i] == '_' || (isUpper(i) && (i == 0 || !isUpper(i - 1) || (i + 1 < name.size() && !isUpper(i + 1))));
        // An underscore after an underscore, or at the very start, finds the last word still empty
        // and opens no other.
        if (startsWord && !words.back().empty()) words.emplace_back();
        if (name[i] != '_') words.back() += char(std::tolower(static_cast<unsigned char>(name[i])));
    }
    return words;
}

}

// "superHardPlayButton" gives the state "superhard" and the core "play", "button". State words
// count just at the front: in "playHard" the state is empty and "hard" belongs to the core. "only"
// is left out of the state but does not enter the core either. The core is empty when all words
// are state words.
PartName::PartName(std::string_view name) : words(Split(name)) {
    auto end = std::find_if(words.begin(), words.end(), [](const std::string& word) { return !Is(word, Says::State); });
    for (auto word = words.begin(); word != end; ++word)
        if (*word != "only") state += *word;
    core.assign(end, words.end());
}

bool PartName::Is(std::string_view word, Says meaning) { return MeaningOf(word) & std::uint32_t(meaning); }
bool PartName::Has(Says meaning) const {
    return std::any_of(core.begin(), core.end(), [&](const std::string& word) { return Is(word, meaning); });
}
// The core may be empty, as for "superHard", and back() must not be called then.
bool PartName::EndsWith(Says meaning) const { return !core.empty() && Is(core.back(), meaning); }

std::string PartName::Sentence(const std::vector<std::string>& words) {
    std::string text;
    for (const std::string& word : words) text += (text.empty() ? "" : " ") + word;
    // The cast keeps a char with a negative value from reaching toupper, where it would be
    // undefined behaviour.
    if (!text.empty()) text[0] = char(std::toupper(static_cast<unsigned char>(text[0])));
    return text;
}

// Tries three sources in turn: the core without its Kind words, then the core without its last
// word, then the state. "superHardPlayButton" gives "Play" and "superHardButton" gives "Super
// hard". A lone "button" gives an empty text.
std::string PartName::Caption() const {
    std::vector<std::string> said;
    for (const std::string& word : core)
        if (!Is(word, Says::Kind)) said.push_back(word);
    // In "infoButton" both words are Kind words and nothing is left, so just the last is dropped
    // and "Info" remains.
    if (said.empty() && state.empty() && core.size() > 1) said.assign(core.begin(), core.end() - 1);   // "infoButton"
    if (!said.empty() || state.empty()) return Sentence(said);
    for (const std::string& word : words)
        if (Is(word, Says::State) && word != "only") said.push_back(word);
    // "superHardHeader" becomes "Super hard level".
    if (words.back() == "header") said.push_back("level");
    return Sentence(said);
}

std::string PartName::Glyph() const {
    // The first word with a picture decides: "goldShopButton" shows the one for gold, and shop is
    // not asked.
    for (const std::string& word : core)
        if (std::string_view glyph = GlyphOf(word); !glyph.empty()) return std::string(glyph);
    return "";
}

}
