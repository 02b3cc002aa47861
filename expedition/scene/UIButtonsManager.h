#pragma once
#include "engine/object/Component.h"
#include "engine/task/Task.h"
#include "expedition/IslandMap.h"

namespace velmora {

class IslandScene;

/// What hangs over things of the island: the price of what was tapped or offers itself, what quests wait for, what is being made there.
/// Where two would overlap, the one that matters less hides.
class UIButtonsManager : public Component {
public:
    void Describe(Fields& f) override;
    void Show(Ref<IslandScene> shown);
    void Refresh();

    /// Its price hangs over it for a while. 0: nothing is selected.
    void Select(std::uint64_t thing);
    std::uint64_t Selected() const { return selected; }
    void SetLockAutoHideButton(bool isLocked);

    CallbackList<> OnSelected;
    CallbackList<std::uint64_t> OnPay;
    CallbackList<std::string> OnFind;   // a resource that is lacking

private:
    enum class Kind { Price, Ready, Quest, Production };   // the first matters most
    struct Hanging {
        Kind kind{};
        std::uint64_t thing = 0;
        std::string recipe;   // of a station
        Ref<Node> node;
    };
    void OnLateUpdate() override;
    std::vector<Hanging> Wanted() const;
    void Hang(Hanging& bubble);
    void Fill(const Hanging& bubble) const;
    void Pay(std::uint64_t thing) { OnPay(thing); }
    void Find(const std::string& resource) { OnFind(resource); }
    Task<> HideLater();

    Ref<IslandScene> scene;
    std::vector<Hanging> hanging;
    std::uint64_t selected = 0;
    float hideDelay = 8;
    bool isLocked = false;
    AnyTask hiding;
};

}
