#pragma once
#include <string>

namespace velmora {

/// Shows a page in the player's own browser. Only pages of the web, and nothing where there is no display.
bool OpenInBrowser(const std::string& address);

}
