#pragma once
#include <string>

namespace velmora {

/// A word from the desktop itself, where it has such notices. None where there is no display.
void ShowDesktopNotice(const std::string& title, const std::string& text);

}
