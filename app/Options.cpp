/*
 * Turns the command line into Options, or throws at the first thing that is wrong. ReadOptions
 * walks through the arguments once and gives most values to a small reader that checks form and
 * range. Which options go together is looked at only after the last argument, so their order
 * doesn't matter; then the defaults that depend on others are filled in. Of an option given twice
 * the later value counts, except for --tap, which gathers them.
 */
#include "app/Options.h"
#include "people/friends/PlayerInviteLink.h"
#include <charconv>
#include <stdexcept>

namespace velmora {

static double ReadSeconds(const std::string& option, const std::string& text) {
    double seconds = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), seconds);
    // from_chars stops at the first character that doesn't fit: "2x" gives 2, but the end isn't
    // reached, so it is refused. The range is a negated test because every comparison with nan is
    // false; written the other way round, nan would pass.
    if (error != std::errc() || end != text.data() + text.size() || !(seconds > 0 && seconds <= 86400))
        throw std::runtime_error(option + " takes a number up to 86400, not \"" + text + "\"");
    return seconds;
}

static int ReadNumber(const std::string& option, std::string_view text, const std::string& what, int most = 8192) {
    int number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // Zero is refused, so a 0 in the options can mean that nothing was given.
    if (error != std::errc() || end != text.data() + text.size() || number < 1 || number > most)
        throw std::runtime_error(option + " takes " + what + " up to " + std::to_string(most) + ", not \"" + std::string(text) + "\"");
    return number;
}
static int ReadPixels(const std::string& option, std::string_view text) { return ReadNumber(option, text, "pixels"); }

static int ReadPort(const std::string& option, std::string_view text) { return ReadNumber(option, text, "a port", 65535); }

static std::string ReadServer(const std::string& option, const std::string& text) {
    const std::size_t colon = text.rfind(':');
    // For "localhost:8080" the last colon is at 9, and what follows it must be a port. A colon at
    // 0 would leave no host, and a slash refuses whole web addresses.
    if (colon == text.npos || colon == 0 || text.find_first_of("/@?# ") != text.npos)
        throw std::runtime_error(option + " takes a host and its port, as localhost:8080, not \"" + text + "\"");
    // Read only for its check; the text is returned as it came.
    ReadPort(option, std::string_view(text).substr(colon + 1));
    return text;
}

static std::string ReadInvitation(const std::string& option, const std::string& text) {
    const std::optional<std::string> invitation = PlayerInviteShortLinkGenerator::FindInvitation(text);
    if (!invitation) throw std::runtime_error(option + " takes the link of an invitation, not \"" + text + "\"");
    return *invitation;
}

static LevelId ReadLevel(const std::string& option, const std::string& text) {
    const LevelId level = LevelId::TryLoadFromString(text);
    if (!LevelId::ValidateString(text) || level.IsUnknown())
        throw std::runtime_error(option + " takes region, hotel and level, as 0-0-015, not \"" + text + "\"");
    return level;
}

static DateTime ReadDate(const std::string& option, const std::string& text) {
    const std::optional<DateTime> date = DateTime::Parse(text, "yyyy-MM-dd");
    if (!date) throw std::runtime_error(option + " takes a day, as 2027-01-11, not \"" + text + "\"");
    return *date;
}

Options ReadOptions(const std::vector<std::string>& arguments) {
    Options options;
    auto next = arguments.begin();
    // Takes the next argument whatever it looks like, so after --data even "--bot" is a folder's
    // name. It moves the same iterator as the loop, which therefore goes on behind the value.
    auto value = [&](const std::string& option) {
        if (next == arguments.end() || next->empty()) throw std::runtime_error(option + " needs a value");
        return *next++;
    };
    while (next != arguments.end()) {
        std::string option = *next++;
        if (option == "--headless") options.isHeadless = true;
        else if (option == "--seconds") options.seconds = ReadSeconds(option, value(option));
        else if (option == "--date") options.date = ReadDate(option, value(option));
        else if (option == "--screenshot") options.screenshot = value(option);
        else if (option == "--size") {
            const std::string size = value(option);
            // In "2400x1080" the cross is at 4, which gives "2400" and "1080". Without a cross the
            // position becomes the text's length, the height is read from an empty text and
            // refused. The second min keeps substr from starting beyond the end, where it would
            // throw an error of its own.
            const std::size_t cross = std::min(size.find('x'), size.size());
            options.width = ReadPixels(option, size.substr(0, cross));
            options.height = ReadPixels(option, size.substr(std::min(cross + 1, size.size())));
        } else if (option == "--notch") options.notch = ReadPixels(option, value(option));
        else if (option == "--keyboard") options.keyboard = ReadPixels(option, value(option));
        else if (option == "--foldable") options.isFoldable = true;
        else if (option == "--data") options.data = value(option);
        else if (option == "--cloud") options.cloud = value(option);
        else if (option == "--no-cloud") options.isCloudForgotten = true;
        else if (option == "--serve") options.serve = ReadPort(option, value(option));
        else if (option == "--server") options.server = ReadServer(option, value(option));
        else if (option == "--invite") options.invite = ReadInvitation(option, value(option));
        else if (option == "--tap") options.taps.push_back(value(option));
        else if (option == "--level") options.level = ReadLevel(option, value(option));
        else if (option == "--bot") options.isBot = true;
        else if (option == "--reaction") options.reaction = ReadSeconds(option, value(option));
        else if (option == "--levels") options.levels = ReadNumber(option, value(option), "a number");
        else if (option == "--write-template") options.writeTemplate = value(option);
        else if (option == "--help") options.wantsHelp = true;
        else throw std::runtime_error("There is no option \"" + option + "\"; --help tells them all");
    }
    // Must stand before the defaults below: here seconds above 0 still means that somebody asked
    // for them.
    bool isForHeadless = options.seconds > 0 || options.date || !options.screenshot.empty() || !options.taps.empty();
    if (isForHeadless && !options.isHeadless) throw std::runtime_error("--seconds, --date, --tap and --screenshot go with --headless");
    if (options.reaction > 0 && !options.isBot) throw std::runtime_error("--reaction goes with --bot");
    if (options.levels > 0 && !(options.isHeadless && options.isBot)) throw std::runtime_error("--levels goes with --headless and --bot");
    // Comes after the checks, so --write-template doesn't stand in for --headless: --date beside
    // it still needs that option.
    if (!options.writeTemplate.empty()) options.isHeadless = true;
    // A run that counts levels gets a whole day, so that the levels normally end it and not the
    // time; others get 20 seconds, --write-template among them.
    if (options.isHeadless && options.seconds == 0) options.seconds = options.levels > 0 ? 86400 : 20;
    return options;
}

}
