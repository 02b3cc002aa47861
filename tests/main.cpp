#include <cstdio>
#include <gtest/gtest.h>

int main(int count, char** arguments) {
    testing::InitGoogleTest(&count, arguments);
    int status = RUN_ALL_TESTS();
    const testing::UnitTest& all = *testing::UnitTest::GetInstance();
    std::fflush(stderr);
    std::printf("%d passed, %d failed\n", all.successful_test_count(), all.failed_test_count());
    return all.test_to_run_count() == 0 ? 1 : status;
}
