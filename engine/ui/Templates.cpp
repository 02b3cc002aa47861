#include "engine/ui/Templates.h"
#include <stdexcept>
namespace velmora {
Node& Templates::Make(const std::string& key, Node&) { throw std::runtime_error(key); }
}
