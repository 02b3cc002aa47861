/*
 * Keeps a mark visible only while the guest notification is set and the shop feature is enabled. A
 * change in either source leads to the same Refresh, which reads both afresh.
 */
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "level/boosters/BoosterShop.h"
#include "level/boosters/GuestBoosterController.h"

namespace velmora {

/// Shows its mark while the journal sells guests whom the player does not know yet.
class GuestBoosterNotifier : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(mark)); }

protected:
    void OnEnable() override {
        Listen<&GuestBoosterNotifier::Refresh>(guests.NotificationStateChanged);
        Listen<&GuestBoosterNotifier::Refresh>(shop.DataChanged);
        // The callbacks report changes only, so the state at the start has to be read here.
        Refresh();
    }

private:
    void Refresh() { mark->SetActive(guests.IsActiveNotification() && shop.IsFeatureEnabled()); }

    Ref<Node> mark;
    GuestBoosterController& guests = Inject();
    BoosterShopEnabledDataProvider& shop = Inject();
};

template struct Components<GuestBoosterNotifier>;
}
