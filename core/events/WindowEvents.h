/*
 * Tells listeners about windows in two ways: one event that carries any WindowState as a value,
 * and separate events for single moments in a window's life.
 */
#pragma once
#include "core/Lent.h"
#include "engine/object/Object.h"
#include "engine/record/Enum.h"

namespace velmora {

class HideWindowArgs;
class WindowController;

ENUM(WindowState, Hidden, Appear, Shown, Disappear, Suspended);

struct Window_StateChange {
    Ref<WindowController> Window;
    WindowState State{};
    bool Force = false;   // appears without its opening animation
};

// A window has entered the state.
struct Window_Appear { Ref<WindowController> Window; };
struct Window_Show { Ref<WindowController> Window; };
// Of the four events for entering a state, this one alone lends the arguments of hiding; a
// listener to Window_Hide does not get them.
struct Window_Disappear {
    Ref<WindowController> Window;
    Lent<velmora::HideWindowArgs> HideWindowArgs;
};
struct Window_Hide { Ref<WindowController> Window; };

struct Window_SoftShown { Ref<WindowController> Window; };
struct Window_TopWindowChange { Ref<WindowController> Window; };
struct Window_TryHideByBackground { Ref<WindowController> Window; };
struct Window_ChangedEvent { Ref<WindowController> CurrentWindow; };   // none when no window is left

}
