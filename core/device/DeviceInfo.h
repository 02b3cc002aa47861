#pragma once
#include <string>

namespace velmora {

int SystemMemoryMegabytes();
std::string DeviceModel();
/// Tells this device from all others; empty when it has nothing to be known by.
std::string DeviceId();

}
