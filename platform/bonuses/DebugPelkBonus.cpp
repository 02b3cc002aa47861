/*
 * Adds a debug page that lists the gifts in the saved state and sends two made-up ones through
 * ParsePelkJson, so that they take the same way as a message from the platform.
 */
#include "core/IStateProvider.h"
#include "core/debug/DebugPage.h"
#include "engine/time/Clock.h"
#include "messages/BonusState.h"
#include "messages/PlayerState.h"
#include "platform/bonuses/BonusesController.h"

namespace velmora {
namespace {

/// Gifts from outside, as if the platform had just sent some.
class DebugPelkBonus : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Button("Send gifts", [this] { OnShowTestBonusesClicked(); });
        for (const BonusState& gift : state.State().bonuses.OrNew().bonusesInfos)
            rows.Text("{0}: {1}", gift.id, gift.code.empty() ? "taken" : gift.code);
    }
    /// New ones each time: nobody gets the same gift twice.
    void OnShowTestBonusesClicked() {
        // The ticks become part of both keys: at tick 5 they would be "crystals-5" and
        // "blogger-5", which no earlier click has used.
        const std::string now = std::to_string(Clock::UtcNow().Ticks());
        bonuses.ParsePelkJson(R"({"Bonuses": {"crystals-)" + now + R"(": {"code": "I=Crystal", "cnt": "7"}, "blogger-)" + now +
                              R"(": {"code": "blogger", "object_id": "0"}}})");
        CloseScreen();
    }

    BonusesController& bonuses = Inject();
    IStateProvider& state = Inject();
};

}

static const DebugPageEntry giftsPage("Gifts", TypeOf<DebugPelkBonus>());
}
