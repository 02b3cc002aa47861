/*
 * Follows one bonus through getting, repeating, losing and getting again, with a listener that
 * collects the source of each message it hears.
 */
#include "meta/schedule/EventBonusModel.h"
#include "engine/LogRecorder.h"
#include "engine/object/Object.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(EventBonus, IsHadOnceForEachOccurrenceUntilItIsTaken) {
    struct Listener : Object {
        void OnBonus(const WalletFlowMessage& message) { told += message.source + " "; }
        std::string told;
        using Object::Listen;
    } listener;
    LogRecorder log;
    Values<std::string> saved;
    EventBonusModel bonus([&]() -> Values<std::string>& { return saved; });
    listener.Listen<&Listener::OnBonus>(bonus.OnBonusStatusChanged);
    bonus.ActivateBonus("spring", {"bought"});
    // "spring" is still saved, so this returns early and "again" never reaches `told`.
    bonus.ActivateBonus("spring", {"again"});
    EXPECT_TRUE(bonus.IsBonusActivated("spring"));
    EXPECT_FALSE(bonus.IsBonusActivated("summer"));
    bonus.DeactivateBonus("spring");
    EXPECT_FALSE(bonus.IsBonusActivated("spring"));
    // Once removed, the same id counts as new, hence "bought anew ".
    bonus.ActivateBonus("spring", {"anew"});
    EXPECT_EQ(listener.told, "bought anew ");
    bonus.ActivateBonus("", {"never"});
    // Only activating with an empty id logs here; the repeat was silent.
    EXPECT_EQ(log.errors, 1);
    EXPECT_FALSE(bonus.IsBonusActivated(""));
    bonus.DeactivateAllEventsBonuses();
    EXPECT_TRUE(saved.empty());
}

}
