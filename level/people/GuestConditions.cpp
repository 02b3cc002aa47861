#include "core/events/HotelPlayEvents.h"
#include "level/people/CharacterMarker.h"
#include "level/people/Guest.h"
#include "level/session/LevelEventConditionBase.h"
#include "level/stations/Suite.h"
#include "state/conditions/ConditionComparer.h"
#include <algorithm>

namespace velmora {

namespace {

/// Guests that move in. Each counts once for each of his marks, as "Guitar/", and again as "Guitar/standard" when he got the room
/// that he wanted. An argument like "Marks:Guitar|Vud;SuiteTypes:standard" says which are meant.
template <bool NeedsWin> class CheckInGuest : public LevelEventConditionBase<NeedsWin> {
public:
    CheckInGuest() { this->template Listen<&CheckInGuest::HandleGuestCheckIn>(); }

private:
    void HandleGuestCheckIn(const Game_GuestCheckIn& e) {
        if (!e.Guest) return;
        std::vector<std::string> marks;
        for (CharacterMark mark : CharacterMarker::MarksOf(*e.Guest->node)) marks.emplace_back(ToText(mark));
        if (marks.empty()) marks.emplace_back();
        for (const std::string& mark : marks) {
            if (IsWished(*e.Guest)) this->Record(1, mark + "/" + e.Guest->Suite()->type.key);
            this->Record(1, mark + "/");
        }
    }
    static bool IsWished(const Guest& guest) {
        const bool isJoker = guest.Order() && guest.Order()->UsedBooster() == BoosterName::GuestJokerSuite;
        return guest.Suite() && (isJoker || guest.GetDesiredSuiteType() == guest.Suite()->type);
    }

    bool Counts(const ConditionData& condition, std::string_view guest) const override {
        using namespace ConditionStringUtils;
        const std::string_view mark = guest.substr(0, guest.find('/')), suite = guest.substr(mark.size() + 1);
        const OrderedMap<std::string, std::string> wanted = ParseSettings(condition.argValue);
        const std::vector<std::string> suites = ParseReasons(wanted.Get("SuiteTypes", ""));
        std::vector<CharacterMark> marks = ParseEnumList<CharacterMark>(wanted.Get("Marks", ""));
        if (marks.empty() && suites.empty()) marks = ParseEnumList<CharacterMark>(condition.argValue);
        const bool needsSuite = !suites.empty() || ParseBool(wanted.Get("RequireInSuite", ""));
        if (needsSuite == suite.empty() || (!suites.empty() && !std::ranges::count(suites, suite))) return false;
        return marks.empty() || std::ranges::any_of(marks, [&](CharacterMark one) { return ToText(one) == mark; });
    }
};
const ConditionKind checkIn("LevelEvent_CheckInGuest", &ConditionKind::Make<CheckInGuest<false>>);
const ConditionKind checkInOnWin("LevelEvent_CheckInGuestOnWin", &ConditionKind::Make<CheckInGuest<true>>);

/// Luggage that was brought "Before" or "After" its guest came to his room.
template <bool NeedsWin> class BaggageDoneCondition : public LevelEventConditionBase<NeedsWin> {
public:
    BaggageDoneCondition() { this->template Listen<&BaggageDoneCondition::OnBaggageDone>(); }

private:
    void OnBaggageDone(const Game_LuggageDone& e) {
        this->Record(1, e.Guest && e.Guest->Suite() && e.Guest->Suite()->IsOwnerInside() ? "After" : "Before");
    }
    bool Counts(const ConditionData& condition, std::string_view when) const override {
        return condition.argValue.empty() || (condition.argValue == "After") == (when == "After");
    }
};
const ConditionKind luggage("LevelEvent_BaggageDone", &ConditionKind::Make<BaggageDoneCondition<false>>);
const ConditionKind luggageOnWin("LevelEvent_WinLevelBaggageDone", &ConditionKind::Make<BaggageDoneCondition<true>>);

}

}
