#pragma once
#include <string>

namespace velmora {

int SystemMemoryMegabytes();
std::string DeviceModel();

}
