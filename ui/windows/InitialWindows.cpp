/*
 * Hands the scene's listed windows to the WindowManager, in their order, when the component is
 * created.
 */
#include "ui/windows/InitialWindows.h"
#include "engine/record/Fields.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

void InitialWindows::Describe(Fields& f) { f(FIELDS(initial)); }

void InitialWindows::OnCreate() {
    for (const Ref<WindowController>& window : initial) windows.Keep(window);
}

}
