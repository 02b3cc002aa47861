/*
 * Defines the conditions that configuration can ask about offers: whether one runs, whether the
 * bank may show it, how often offers were shown and whether the player passes a filter. Each class
 * is registered under its text name by a static ConditionKind. Each parses its argument anew at
 * every check and asks the controller that holds the facts. The two about running offers share a
 * base that reports changes.
 */
#include "engine/Log.h"
#include "shop/Audience.h"
#include "shop/ConditionOfferObserver.h"
#include "shop/OffersController.h"
#include "shop/bank/BankOffersController.h"
#include "state/conditions/ConditionComparer.h"
#include <algorithm>
#include <charconv>

namespace velmora {

using namespace ConditionStringUtils;

namespace {

class RunningOffersConditionBase : public ConditionBase {
public:
    // Passes each change of the running offers on as a change of this condition. Derived classes
    // therefore only have to answer IsMet.
    RunningOffersConditionBase() { Listen<&RunningOffersConditionBase::OnRunningChanged>(offers.OnRunningChanged); }

protected:
    OffersController& offers = Inject();

private:
    void OnRunningChanged() { NotifyConditionStatusChanged(); }
};

/// "CyclicOffer", or "CyclicOffer:spring" for that one.
class OfferStateCondition : public RunningOffersConditionBase {
    bool IsMet(const ConditionData& condition, ConditionProgressReference) override {
        const std::vector<std::string> asked = ParseReasons(condition.argValue, ':');
        OfferType type{};
        // An empty argument or an unknown type name gives false and not an error.
        if (asked.empty() || !FromText(asked[0], type)) return false;
        return std::ranges::any_of(offers.Running(type), [&](const RunningOffer& running) {
            // Without an id, a quiet offer does not count. With one, it does, and the id may be
            // that of the schedule or group as well as the offer's own.
            if (asked.size() < 2) return !running.isQuiet;
            return running.id == asked[1] || running.offer->OfferId == asked[1];
        });
    }
};
const ConditionKind active("Offer_Active", &ConditionKind::Make<OfferStateCondition>);

/// "Small:spring": this half of the bank may show the cyclic offer, as it runs.
class CyclicOfferCanShowInBank : public RunningOffersConditionBase {
    bool IsMet(const ConditionData& condition, ConditionProgressReference) override {
        const std::vector<std::string> asked = ParseReasons(condition.argValue, ':');
        BankType bank{};
        // Both parts are required, the first must name a half of the bank and the second an
        // existing offer. Otherwise the comma operator logs the argument and the condition is not
        // met. An offer that exists but does not run gives false without a log entry.
        if (asked.size() < 2 || !FromText(asked[0], bank) || !offers.GetOfferById(asked[1]))
            return Log::Error("CyclicOfferCanShowInBank: \"{0}\" names no half of the bank with an offer", condition.argValue), false;
        return std::ranges::any_of(offers.Running(OfferType::CyclicOffer),
                                   [&](const RunningOffer& running) { return running.offer->OfferId == asked[1]; });
    }
};
const ConditionKind cyclicInBank("Offer_CyclicOfferCanShowInBank", &ConditionKind::Make<CyclicOfferCanShowInBank>);

/// "LoseOffer", "Any", or "LoseOffer,WinOffer|Any" for all but those.
class OfferShownCondition : public AmountConditionBase {
    int Amount(const ConditionData& condition) override {
        // In "LoseOffer,WinOffer|Any" the bar is at 18: what follows is the target "Any", and the
        // 18 characters before it are the types to leave out. Without a bar the whole argument is
        // the target.
        const std::size_t bar = condition.argValue.find('|');
        const std::string target = condition.argValue.substr(bar + 1);   // npos + 1 is 0
        // A single named type is counted directly, and a list before the bar is then not used.
        if (!target.empty() && target != "Any") return observer.GetOffersShownByType(target);
        // An empty target is treated like "Any". Without a bar the list has length 0, so no type
        // is excluded.
        return observer.GetTotalOffersShown(
            ParseReasons(std::string_view(condition.argValue).substr(0, bar == std::string::npos ? 0 : bar), ','));
    }
    ConditionOfferObserver& observer = Inject();
};
const ConditionKind shown("Offer_OfferShown", &ConditionKind::Make<OfferShownCondition>);

/// What is no number leaves the value as it is.
void Read(std::string_view text, int& value) {
    int read = 0;
    // The number must take up the whole text: "20" is read, while "20x" and an empty text leave
    // the value alone.
    if (std::from_chars(text.data(), text.data() + text.size(), read).ptr == text.data() + text.size() && !text.empty()) value = read;
}

/// "PayingPlayer", "NonPayingPlayer", or rules of a filter: "Ret:3-7,AvgBill:5-20-30,MinLevel:0-1-000".
ConfigFilter ParseFilter(const std::string& argument) {
    ConfigFilterSheetItem filter;
    // The two words are checked before the argument is split into rules. Both look at 30 days and
    // differ in the upper bound of the mean purchase, which is 0 for those who do not pay.
    const bool isPaying = IsSameName(argument, "PayingPlayer");
    if (isPaying || IsSameName(argument, "NonPayingPlayer")) {
        filter.FilterAvgBillDays = 30;
        filter.FilterAvgBillMax = isPaying ? 999'999 : 0;
        return ConfigFilter(filter);
    }
    for (const auto& [key, value] : ParseSettings(argument, ',')) {
        const std::vector<std::string> range = ParseReasons(value, '-');
        if (key == "Retention" || key == "Ret") {
            // "3-7" sets the minimum to 3 and the maximum to 7. A single "7" sets only the
            // maximum, because the empty text given for the minimum changes nothing.
            Read(range.size() == 2 ? range[0] : "", filter.FilterRetMin);
            Read(range.empty() ? "" : range.back(), filter.FilterRetMax);
        } else if (key == "AvgBill") {
            // The default of 30 days is set first and replaced only when a third number is given.
            filter.FilterAvgBillDays = 30;
            Read(range.size() > 1 ? range[0] : "", filter.FilterAvgBillMin);
            // The index is the result of a comparison, 1 with several parts and 0 with one. So
            // "5-20-30" gives the minimum 5, the maximum 20 and 30 days, while a lone "20" is the
            // maximum.
            Read(range.empty() ? "" : range[range.size() > 1], filter.FilterAvgBillMax);
            Read(range.size() > 2 ? range[2] : "", filter.FilterAvgBillDays);
        } else if (key == "MinLevel") filter.FilterMinLevel = value;
        else if (key == "Platform") filter.FilterPlatform = value;
        else if (key == "Condition") filter.FilterCondition = value;
    }
    return ConfigFilter(filter);
}

/// Whether the player passes a filter: compared is 1 or 0.
class OfferFilterCondition : public ConditionBase {
    bool IsMet(const ConditionData& condition, ConditionProgressReference) override {
        return ConditionComparer::Compare(condition, filters.Check(ParseFilter(condition.argValue)));
    }
    OffersFiltersController& filters = Inject();
};
const ConditionKind filter("Offer_Filter", &ConditionKind::Make<OfferFilterCondition>);

}

}
