/*
 * Lets configs ask whether a bonus hotel may be displayed, and reports a change when the facade
 * says that another one may.
 */
#include "hotels/special/ExternalBranchHotelFacade.h"
#include "state/conditions/ConditionBase.h"

namespace velmora {
namespace {

/// Whether the player may see a hotel among the bonus ones: {"type": "Hotel", "subtype": "BonusHotel", "argValue":
/// "HotelAvailableForDisplay:CoralPalace"}.
class BonusHotelCondition : public ConditionBase {
public:
    BonusHotelCondition() { Listen<&BonusHotelCondition::OnHotelShown>(hotels.AvailableForDisplayHotelChanged); }
    bool IsMet(const ConditionData& condition, ConditionProgressReference) override {
        static constexpr std::string_view question = "HotelAvailableForDisplay:";
        // "HotelAvailableForDisplay:CoralPalace" asks for CoralPalace; an argument without the
        // prefix is never met. The question itself can unlock the hotel for display, and then
        // OnHotelShown runs while it is being answered.
        return condition.argValue.starts_with(question) && hotels.IsHotelAvailableForDisplay(condition.argValue.substr(question.size()));
    }

private:
    void OnHotelShown() { NotifyConditionStatusChanged(); }
    BonusHotelFacade& hotels = Inject();
};
const ConditionKind bonusHotel("Hotel_BonusHotel", &ConditionKind::Make<BonusHotelCondition>);

}
}
