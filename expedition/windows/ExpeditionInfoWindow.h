#pragma once
#include "expedition/windows/IslandWindow.h"

namespace velmora {

class Image;
class Text;

/// Explains the expedition in three pictures, with things of its island. The first tap beside it hurries them, the next one closes it, or one near their end.
class ExpeditionInfoWindow : public IslandWindow {
public:
    void Setup();
    void Describe(Fields& f) override;
    void BackgroundClicked() override;

protected:
    void OnStartShowWindow() override;

private:
    std::vector<Ref<Node>> pictures;
    std::vector<Ref<Text>> texts;
    Ref<Text> title;
    Ref<Image> building, ending;   // what is built there first, and what waits behind the last cloud
    Tween coming;
    bool hasSeenMost = false;
};

}
