#pragma once
#include "engine/object/Component.h"
#include <optional>

namespace velmora {

class Button;
class Expeditions;
class Image;
class Island;
class PrettyTimer;
class ResourceFlyingController;
class Text;
class WindowManager;
struct CraftData;
struct Thing;

/// What a station makes by one recipe, or what grows on a thing: its clock, what it costs to hurry it, and a button that collects.
/// It goes on by itself.
class ProducerRow : public Component {
public:
    void Describe(Fields& f) override;
    /// Without a recipe it is what grows there.
    void Show(const Thing& thing, const CraftData* made = nullptr);
    void Refresh();
    int Waiting() const { return waiting; }   // with the one that is being made
    CallbackList<> OnChange;                  // something was hurried or collected

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void Hurry();
    void Collect();
    /// The productions of its recipe, the next one first.
    std::vector<struct Production> Made() const;
    Ref<Island> TheIsland() const;

    std::uint64_t place = 0;
    const CraftData* recipe = nullptr;
    int waiting = 0;
    Ref<Image> icon;
    Ref<Node> clock;
    Ref<PrettyTimer> timer;
    Ref<Button> hurryButton, collectButton;
    Ref<Text> hurryPrice, readyCount;
    Expeditions& expeditions = Inject();
    ResourceFlyingController& flying = Inject();
    WindowManager& windows = Inject();
};

}
