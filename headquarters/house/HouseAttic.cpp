#include "headquarters/house/HouseAttic.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "merge/DizerUzuzaMainWindow.h"
#include "merge/DizerUzuzaModel.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

template struct Components<HouseAtticButton, HouseAttic>;

Task<> HouseAtticButton::Answer() { return windows.ShowWindowCoroutine<DizerUzuzaMainWindow>("headquarters"); }
bool HouseAtticButton::HasNews() { return !attic.GetAllPendingRewards().empty(); }

void HouseAttic::Describe(Fields& f) { f(FIELDS(litWindow)); }

void HouseAttic::OnEnable() {
    Listen<&HouseAttic::Refresh>(attic.OnActiveChanged);
    Refresh();
}

void HouseAttic::Refresh() {
    const bool isOpen = attic.IsEventActive();
    litWindow->SetActive(isOpen);
    if (isOpen && !button) button = Templates::MakeView<HouseAtticButton>(*node).node;
    if (button) button->SetActive(isOpen);
}

}
