/*
 * Writes one answer after another into age_range.json and checks which advertisements the provider
 * allows and whether it lets the TCF question be asked.
 */
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"
#include "platform/consent/AgeGateProvider.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(AgeGate, KnowsWhatAnAgeAllows) {
    using enum AgeGateAdsStateEnum;
    TemporaryFolder folder;
    Folders::SetPersistent(folder / "");
    // The ages 12, 13, 17 and 18 stand on both sides of the two limits. The last case is no JSON
    // at all and stands for a question that failed.
    struct {
        const char* said;
        AgeGateAdsStateEnum state;
        bool isAskedAboutAds;
    } cases[] = {
        {R"({})", Personalized, true},
        {R"({"UserLegalStatus": "Verified"})", Personalized, true},
        {R"({"UserLegalStatus": "Supervised"})", Blocked, true},
        {R"({"UserLegalStatus": "Supervised", "AgeLower": 12})", Blocked, true},
        {R"({"UserLegalStatus": "Supervised", "AgeLower": 13})", NonPersonalized, false},
        {R"({"UserLegalStatus": "Supervised", "AgeLower": 17})", NonPersonalized, false},
        {R"({"UserLegalStatus": "Supervised", "AgeLower": 18})", Personalized, true},
        {R"({"UserLegalStatus": "SupervisedApprovalPending", "AgeLower": 18})", Blocked, true},
        {R"({"UserLegalStatus": "Unknown"})", Blocked, true},
        {"the store is silent", Personalized, true},
    };
    for (const auto& [said, state, isAskedAboutAds] : cases) {
        WriteWhole(folder / "age_range.json", said);
        // A new provider for each case, since an unreadable answer would leave the status and age
        // of the case before.
        AgeGateProvider age;
        age.UpdateStateRequest();
        EXPECT_EQ(age.AdsStateEnum(), state) << said;
        // This goes by the teenage years alone, so a blocked player of 12 still gets true.
        EXPECT_EQ(age.IsEnable(EnableByAgeGateEnum::TCF), isAskedAboutAds) << said;
    }
}

}
