#pragma once
#include "engine/object/Component.h"

namespace velmora {

struct Booster_Spent;
class Djinnable;

/// Lets a djinn fly over the hotel, who works his magic on one thing after the other. Its ObjectPool holds what then shines on them.
class DjinnController : public Component {
public:
    void Describe(Fields& f) override;
    bool CanPlay() const;   // nobody flies, and nothing shines any more
    void Play();
    void DjinnIt(Djinnable& thing);

protected:
    void OnEnable() override;
    void OnDisable() override { CleanUp(); }

private:
    void OnBoosterSpent(const Booster_Spent& event);
    Task<> EndEffects();
    void CleanUp();

    Ref<Node> booster;     // shows while he flies, and hides itself
    float fxTime = 1.5f;   // real seconds
    std::vector<Ref<Djinnable>> affected;
};

}
