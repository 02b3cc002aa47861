#pragma once
#include "level/upgrades/UpgradeShop.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class JournalCard;
class JournalItem;
class ScrollList;
class ShowDeliveries;
class UpgradesController;

/// The hotel's things, and what makes them better.
class JournalWindow : public WindowController {
public:
    /// Opens at this upgrade, else at the one that is advised.
    void Setup(std::string recommendedUpgradeId = "");
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    std::vector<UpgradeShop::Item> Items();
    void SwitchItem(const std::string& id);
    void Refresh();
    Task<> ScrollToCurrent();
    Task<> UnpackDeliveries();

    UpgradeShop& shop = Inject();
    UpgradesController& upgrades = Inject();
    ShowDeliveries& deliveries = Inject();
    WindowManager& windowManager = Inject();

    std::string currentId;
    Ref<ScrollList> list;
    Ref<JournalItem> journalItem;
    Ref<JournalCard> cardItem;
};

}
