#pragma once
#include "core/utils/ObjectPool.h"
#include "engine/time/DateTime.h"
#include "engine/tween/Tween.h"

namespace velmora {

class Button;
class Image;
class Pointer;
class PrettyTimer;
class RoundScrollView;
class Ticker;
class UpgradeShop;
class UpgradesController;
class WindowManager;

/// An upgrade on its way, and how long it still takes.
class StatusBarJournalItem : public Component {
public:
    void Describe(Fields& f) override;
    void Set(const std::string& newId, int tier, TimeSpan left);
    CallbackList<std::string> OnSelect;

protected:
    void OnCreate() override;

private:
    void Select() { OnSelect(id); }

    std::string id;
    Ref<Button> button;
    Ref<Image> icon;
    Ref<PrettyTimer> itemText;
};

/// Beside the lobby's journal: the upgrade that arrives next. When there are several, a tap opens a strip with all of them.
class StatusBar : public Component {
public:
    void Describe(Fields& f) override;
    void OpenRoundScroll();
    void CloseRoundScroll();

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    struct Pending {
        TimeSpan left;
        std::string id;
        int tier = 0;
    };
    std::vector<Pending> GetPending() const;   // the next one first
    void Refresh();
    void Fit(std::size_t count);
    void OnUpdate() override;
    void OnDown(Vec2 at);
    void Select(const std::string& id);
    void OpenJournal(const std::string& id);

    Ref<Node> upgradesPanel, scrollViewContainer, openArrow, leftArrow, rightArrow;
    Ref<StatusBarJournalItem> simpleIcon;
    Ref<RoundScrollView> scrollView;
    Ref<ObjectPool> pool;

    std::vector<Ref<StatusBarJournalItem>> statused;
    bool isOpen = false;
    double closesAt = 0;
    Tween opening;
    UpgradeShop& shop = Inject();
    UpgradesController& upgrades = Inject();
    Ticker& ticker = Inject();
    Pointer& pointer = Inject();
    WindowManager& windows = Inject();
};

}
