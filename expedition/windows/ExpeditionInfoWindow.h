#pragma once
#include "ui/windows/WindowController.h"

namespace velmora {

class Expeditions;
class Image;
class Text;

/// Explains the expedition in three pictures. The first tap beside it hurries them, the next one closes it.
class ExpeditionInfoWindow : public WindowController {
public:
    void Setup();
    void Describe(Fields& f) override;
    void BackgroundClicked() override;

protected:
    void OnStartShowWindow() override;

private:
    std::vector<Ref<Node>> pictures;
    std::vector<Ref<Text>> texts;
    Tween coming;
    Expeditions& expeditions = Inject();
};

}
