#include "app/Options.h"
#include <charconv>
#include <stdexcept>

namespace velmora {

static double ReadSeconds(const std::string& text) {
    double seconds = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), seconds);
    if (error != std::errc() || end != text.data() + text.size() || !(seconds > 0 && seconds <= 86400))
        throw std::runtime_error("--seconds takes a number up to 86400, not \"" + text + "\"");
    return seconds;
}

Options ReadOptions(const std::vector<std::string>& arguments) {
    Options options;
    auto next = arguments.begin();
    auto value = [&](const std::string& option) {
        if (next == arguments.end() || next->empty()) throw std::runtime_error(option + " needs a value");
        return *next++;
    };
    while (next != arguments.end()) {
        std::string option = *next++;
        if (option == "--headless") options.isHeadless = true;
        else if (option == "--seconds") options.seconds = ReadSeconds(value(option));
        else if (option == "--screenshot") options.screenshot = value(option);
        else if (option == "--data") options.data = value(option);
        else if (option == "--tap") options.taps.push_back(value(option));
        else if (option == "--write-template") options.writeTemplate = value(option);
        else if (option == "--help") options.wantsHelp = true;
        else throw std::runtime_error("There is no option \"" + option + "\"; --help tells them all");
    }
    bool isForHeadless = options.seconds > 0 || !options.screenshot.empty() || !options.taps.empty();
    if (isForHeadless && !options.isHeadless) throw std::runtime_error("--seconds, --tap and --screenshot go with --headless");
    if (options.isHeadless && options.seconds == 0) options.seconds = 20;
    return options;
}

}
