#pragma once
#include <string>

namespace velmora {

/// Shows a page in the player's own browser. Only pages of the web, and nothing where there is no display.
bool OpenInBrowser(const std::string& address);
/// Opens the folder of a file, where there is a display.
bool ShowFolderOf(const std::string& path);

}
