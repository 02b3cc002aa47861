#pragma once
#include "engine/time/DateTime.h"
#include "state/progress/LevelId.h"
#include <optional>
#include <string>
#include <vector>

namespace velmora {

/// What the command line asks for.
struct Options {
    bool isHeadless = false;
    double seconds = 0;       // without a display: how long to play
    std::optional<DateTime> date;   // without a display: the day on which it is played
    std::string screenshot;   // where the last frame goes
    std::string data;         // the saves' folder; empty: the player's own, without a display a throw-away one
    std::string cloud;        // a folder that the hotel is kept in as well, from now on
    bool isCloudForgotten = false;
    std::string server;                 // the game's server: "localhost:8080"; empty: the one that the build names, or its own
    std::string invite;                 // the friend's invitation with which the player comes
    int serve = 0;                      // the port on which it is a server and nothing else
    std::vector<std::string> taps;      // buttons to press, one after the other
    LevelId level = LevelId::Unknown;   // the first one to be played, at once
    bool isBot = false;                 // the game plays itself
    int levels = 0;                     // which it then plays; 0: as long as there is time
    double reaction = 0;                // how long that player thinks before each tap
    int width = 1280, height = 720;     // of the window
    int notch = 0;                      // pixels that the device covers at the left
    int keyboard = 0;                   // pixels that the device's keyboard covers at the foot while somebody writes
    bool isFoldable = false;            // a window of another size is a device that was folded or unfolded
    std::string writeTemplate;          // a window whose layout is to be printed
    bool wantsHelp = false;
};

inline constexpr const char* optionsHelp =
    "./play                       plays in a window\n"
    "./play --headless            plays without a display, as fast as the machine can; fails when an error is logged\n"
    "    --seconds N              for N seconds of game time (20)\n"
    "    --date 2027-01-11        on the morning of that day; with the same --data again, so many days in a row\n"
    "    --tap NAME               presses the button NAME as soon as a player could; as often as wanted\n"
    "    --screenshot FILE.png    draws the last frame into FILE\n"
    "--bot                        lets the game play itself\n"
    "    --levels N               without a display: until it has played N levels, with a line for each; fails when it gets stuck,\n"
    "                             or when the save differs from its journal\n"
    "    --reaction N             it thinks for N seconds before each tap, and pays for what it buys, as somebody slower does\n"
    "--level 0-0-015              begins with that level, without lessons and with a new save, unless --data names one\n"
    "--size 2400x1080            opens a window of that size\n"
    "--notch N                    as if the device's camera covered N pixels at the left\n"
    "--keyboard N                 as if the device showed a keyboard of N pixels while you write\n"
    "--foldable                   as if the device could be folded: give the window another shape\n"
    "--data DIR                   keeps the saves in DIR\n"
    "--cloud DIR                  keeps your hotel in DIR as well, from now on: a folder that your own cloud brings to your other devices\n"
    "--no-cloud                   no longer\n"
    "--serve PORT                 plays nothing, but lets the games on this machine meet: see docs/server.md\n"
    "--server localhost:PORT      plays with those who meet there\n"
    "--invite LINK               comes with a friend's invitation\n"
    "--write-template NAME        prints the layout of a window, to be edited in assets/windows\n";

/// Throws with one line that tells what is wrong.
Options ReadOptions(const std::vector<std::string>& arguments);

}
