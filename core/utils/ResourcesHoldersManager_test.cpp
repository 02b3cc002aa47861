/*
 * Follows two holders of one resource through adding, removing and destruction, and checks when it
 * counts as free.
 */
#include "core/utils/ResourcesHoldersManager.h"
#include "engine/object/Owned.h"
#include <gtest/gtest.h>
#include <string>

namespace velmora {

TEST(ResourcesHoldersManager, AResourceIsFreeWhenItsLastHolderLetsGoOrIsGone) {
    ResourcesHoldersManager<std::string> collections;
    auto window = Make<Object>(), widget = Make<Object>();
    collections.AddHolder("pets", window.get());
    // Adding a holder again has no effect, so one removal is enough to leave only the widget.
    collections.AddHolder("pets", window.get());
    collections.AddHolder("pets", widget.get());
    EXPECT_EQ(collections.RemoveHolder("pets", window.get()), 1);
    EXPECT_EQ(collections.RemoveHolder("pets", window.get()), 1);
    EXPECT_TRUE(collections.CheckHasHolders("pets"));
    // Destroyed without RemoveHolder: its reference turns empty and no longer counts.
    widget.reset();
    EXPECT_FALSE(collections.HasAnyHolders());
    // An id that was never held gives 0 and no error.
    EXPECT_EQ(collections.RemoveHolder("cars", window.get()), 0);
    EXPECT_THROW(collections.AddHolder("pets", {}), std::invalid_argument);

    collections.AddHolder("cars", window.get());
    EXPECT_TRUE(collections.HasAnyHolders());
    collections.ClearHolders("cars");
    EXPECT_FALSE(collections.CheckHasHolders("cars"));
}

}
