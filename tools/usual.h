// What nearly every source includes of the standard library; compiled once (CMakeLists.txt).
#undef __DEPRECATED   // else std::stable_sort warns of its own insides
#include <algorithm>
#include <array>
#include <chrono>
#include <coroutine>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <ranges>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <variant>
#include <vector>
