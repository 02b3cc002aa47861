#include "headquarters/house/HouseAttic.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "headquarters/house/HouseScene.h"
#include "merge/DizerUzuzaMainWindow.h"
#include "merge/DizerUzuzaModel.h"
#include "merge/MergeOrders.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

template struct Components<HouseAtticButton, HouseAttic>;

Task<> HouseAtticButton::Answer() { return windows.ShowWindowCoroutine<DizerUzuzaMainWindow>("headquarters"); }
bool HouseAtticButton::HasNews() { return !attic.GetAllPendingRewards().empty() || orders.CompleteOrdersCount() > 0; }

void HouseAttic::Describe(Fields& f) { f(FIELDS(litWindow)); }

void HouseAttic::OnEnable() {
    Listen<&HouseAttic::Refresh>(attic.OnActiveChanged);
    Listen<&HouseAttic::Play>(attic.OnPlayWanted);
    Refresh();
}

void HouseAttic::Play() {
    windows.HideAllWindows();
    if (const Ref<HouseScene> house = node->FindAbove<HouseScene>()) house->Play();
}

void HouseAttic::Refresh() {
    const bool isOpen = attic.IsEventActive();
    litWindow->SetActive(isOpen);
    if (isOpen && !button) button = Templates::MakeView<HouseAtticButton>(*node).node;
    if (button) button->SetActive(isOpen);
}

}
