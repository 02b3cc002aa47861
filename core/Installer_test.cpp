/*
 * Checks that an installer throws when its name is already registered.
 */
#include "core/Installer.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(Installer, RefusesANameThatIsTaken) {
    EXPECT_THROW(Installer("WalletInstaller", [](Container&) {}), std::logic_error);
}

}
