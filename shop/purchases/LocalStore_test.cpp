/*
 * Checks the local store's book and its product names in a loaded game. One test lays down a
 * damaged book before the store starts, the other compares each product's title with its id.
 */
#include "shop/purchases/LocalStore.h"
#include "app/GameServices.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "shop/purchases/LocalStoreWindow.h"
#include "tests/LoadGameState.h"
#include "ui/windows/WindowSample.h"
#include <gtest/gtest.h>

namespace velmora {

static const WindowSample<LocalStoreWindow> question("", StoreProduct{"pack", "80 crystals", 4'990'000, "USD", 5},
                                                     std::function<void(PurchaseAnswer)>());

TEST(LocalStore, KeepsABookThatItCannotReadBesideTheNewOne) {
    // This is valid JSON, but the 7 is no payment, so reading the book fails as a whole.
    const std::string path = Folders::Persistent() + "/LocalStore.json", damaged = R"({"payments": [{"transactionId": "1"}, 7]})";
    WriteWhole(path, damaged);
    GameServices game;
    LoadGameState(game);
    auto& store = game.Get<LocalStore>();
    store.InitializeAdapter();
    store.Grant("present");
    EXPECT_EQ(ReadWhole(path + ".bad"), damaged);
    // The new book began empty: the payment with the id "1" was not taken over, and the present is
    // its one entry.
    EXPECT_EQ(store.RestorePurchases().size(), 1u);
}

TEST(LocalStore, CallsAllThatTheGameSellsByItsName) {
    GameServices game;
    LoadGameState(game);
    auto& store = game.Get<LocalStore>();
    store.InitializeAdapter();
    EXPECT_FALSE(store.Products().IsEmpty());
    // InitializeAdapter uses the id as the title when there is no text for it, so equality means
    // that a text is missing.
    for (const auto& [id, product] : store.Products()) EXPECT_NE(product.title, id);
}

}
