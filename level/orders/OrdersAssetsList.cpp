/*
 * Finds orders by name and loads each one when it is first asked for. GetOrder looks among the
 * loaded orders, then lets Add read the data file or fall back on the balance, and starts a deck's
 * round before handing it out. What was loaded stays in the list, so later calls share the same
 * asset.
 */
#include "level/orders/OrdersAssetsList.h"
#include "engine/Log.h"
#include "engine/asset/DataFile.h"
#include "engine/file/File.h"
#include "level/orders/OrderDeck.h"
#include "state/progress/ProgressControllerFacade.h"
#include <algorithm>

namespace velmora {

Ref<OrderAsset> OrdersAssetsList::GetOrder(const std::string& name) {
    if (name.empty()) {
        Log::Error("OrderAsseList. Name is null or empty.");
        return {};
    }
    Ref<OrderAsset> found = Find(name);
    if (!found) found = Add(name);
    if (!found) {
        std::string names;
        for (const OneOf<OrderAsset>& order : orders) names += order->Name + ",";
        Log::Error("OrderAsseList. There is no order asset. N:{0}. Orders:[{1}]", name, names);
        return {};
    }
    if (auto* deck = dynamic_cast<OrderDeck*>(&*found)) deck->Init();
    return found;
}

Ref<OrderAsset> OrdersAssetsList::Find(const std::string& name) const {
    for (const OneOf<OrderAsset>& order : orders)
        if (order->Name == name) return &*order;
    return {};
}

Ref<OrderAsset> OrdersAssetsList::Add(const std::string& name) {
    const std::string path = FindDataFile("orders", name);
    std::optional<std::string> json = ReadWhole(path);
    // The balance is asked only when there is no file, so a file of that name wins.
    if (!json && IsConfiguredDeck(name)) json = R"({"type": "OrderDeck"})";
    if (!json) return {};
    try {
        OneOf<OrderAsset> order;
        FromJson(*json, order, UnknownFieldsIn(path));
        // Find compares this name, so it must match the one asked for, whatever the file says.
        order->Name = name;
        // Only an order that was read without error is kept; a faulty file is tried again at the
        // next call.
        return &*orders.emplace_back(std::move(order));
    } catch (const std::exception&) { LogWrongDataFile("orders", name); }
    return {};
}

bool OrdersAssetsList::IsConfiguredDeck(const std::string& name) const {
    const LocationInfoRef location = progress->CurrentProgress().CurrentLocation();
    return location &&
           std::ranges::find(location->Balance().OrderDecksData, name, &OrderDeckData::Name) != location->Balance().OrderDecksData.end();
}

}
