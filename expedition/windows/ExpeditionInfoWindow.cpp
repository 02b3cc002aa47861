#include "expedition/windows/ExpeditionInfoWindow.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Text.h"
#include "expedition/Expedition.h"
#include "expedition/Island.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<ExpeditionInfoWindow> infoWindow;

void ExpeditionInfoWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(pictures, texts));
}

void ExpeditionInfoWindow::Setup() {
    const std::string& skin = expeditions.InPlay().TheIsland()->data.skinId;
    for (std::size_t i = 0; i < texts.size(); ++i) {
        texts[i]->SetTerm(Format("Expedition/{0}/Info/{1}", expeditions.InPlay().TheIsland()->data.skinId, i + 1));
        pictures[i]->scale = {};
    }
}

void ExpeditionInfoWindow::OnStartShowWindow() {
    constexpr float pause = 0.45f;
    Sequence one;
    for (const Ref<Node>& picture : pictures) one.Append(Tween::Scale(picture, 1, 0.4f).Ease(Ease::OutBack)).Interval(pause);
    coming.Replace(one);
}

void ExpeditionInfoWindow::BackgroundClicked() {
    if (coming.IsActive()) coming.Complete();
    else WindowController::BackgroundClicked();
}

}
