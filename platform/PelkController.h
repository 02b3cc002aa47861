#pragma once
#include "core/IGameServiceController.h"
#include "engine/object/Inject.h"
#include "engine/object/Object.h"

namespace velmora {

class AnalyticsController;
class BonusesController;

/// What stands for the platform on a device without it: the file server_data.json beside the saves, from which it takes
/// what the player has received.
///
///     {"Bonuses": {"welcome": {"code": "I=Crystal", "cnt": "7"}},
///      "Payments": [{"transactionIdentifier": "topup_small", "transactionId": "A-17", "platform": "TopUp"}],
///      "Attribution": {"is_first_launch": "true", "install_time": "2026-01-05", "campaign": "spring", "deep_link_value":
///      "eyJjb2RlIjogImJsb2dnZXIifQ=="}}
class PelkController : public Object, public IGameServiceController {
public:
    PelkController();
    void ConfirmBonus(const std::string& bonusId) override;
    std::string ServerData() const override;
    std::string Attribution(std::string_view name) const override;
    bool NotifyPelkAboutConsume(const std::string& transactionId) override;

private:
    void LoadServerData();

    AnalyticsController& analytics = Inject();
    Lazy<BonusesController> bonuses = Inject();
};

}
