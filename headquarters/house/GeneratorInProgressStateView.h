#pragma once
#include "engine/object/Component.h"

namespace velmora {

class Headquarters;
class Image;
class PrettyTimer;
class UICashDataProvider;
struct DecorData;

/// Hangs below a thing that is making something: what comes, and when.
class GeneratorInProgressStateView : public Component {
public:
    void Describe(Fields& f) override;
    void Show(const DecorData& decor, const Ref<Node>& thing);

private:
    void Refresh();

    Ref<Node> plate;
    Ref<Image> reward;
    Ref<PrettyTimer> timerText;
    const DecorData* decor = nullptr;
    Headquarters& house = Inject();
    UICashDataProvider& visuals = Inject();
};

}
