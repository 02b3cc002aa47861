#include "core/device/DeviceInfo.h"
#include "engine/file/Digest.h"
#include "engine/file/File.h"
#include <unistd.h>

namespace velmora {

int SystemMemoryMegabytes() { return int(std::int64_t(::sysconf(_SC_PHYS_PAGES)) * ::sysconf(_SC_PAGESIZE) >> 20); }

std::string DeviceModel() {
    std::string model = ReadWhole("/sys/devices/virtual/dmi/id/product_name").value_or("");
    return model.substr(0, model.find('\n'));
}

/// The machine's own number stays on the machine.
std::string DeviceId() {
    std::string machine = ReadWhole("/etc/machine-id").value_or("");
    return machine.empty() ? "" : ToHex(Sha256("velmora " + machine)).substr(0, 32);
}

}
