#pragma once
#include "engine/object/Inject.h"

namespace velmora {

class Fields;

/// Which window is meant: its class. `windowType<JournalWindow>` needs no more of it than `class JournalWindow;`, data write "JournalWindow".
class WindowType {
public:
    constexpr WindowType() = default;   // none
    explicit constexpr WindowType(std::string_view className) : name(className) {}

    constexpr std::string_view Name() const { return name; }
    explicit constexpr operator bool() const { return !name.empty(); }
    friend constexpr bool operator==(WindowType, WindowType) = default;

    void DescribeValue(Fields& f);

private:
    std::string_view name;
};

template <class Window> inline constexpr WindowType windowType{TypeName<Window>()};

}
