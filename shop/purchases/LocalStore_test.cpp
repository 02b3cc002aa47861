#include "app/GameServices.h"
#include "shop/purchases/LocalStore.h"
#include "shop/purchases/LocalStoreWindow.h"
#include "tests/LoadGameState.h"
#include "ui/windows/WindowSample.h"
#include <gtest/gtest.h>

namespace velmora {

static const WindowSample<LocalStoreWindow> question("", StoreProduct{"pack", "80 crystals", 4'990'000, "USD", 5},
                                                     std::function<void(PurchaseAnswer)>());

TEST(LocalStore, CallsAllThatTheGameSellsByItsName) {
    GameServices game;
    LoadGameState(game);
    auto& store = game.Get<LocalStore>();
    store.InitializeAdapter();
    EXPECT_FALSE(store.Products().IsEmpty());
    for (const auto& [id, product] : store.Products()) EXPECT_NE(product.title, id);
}

}
