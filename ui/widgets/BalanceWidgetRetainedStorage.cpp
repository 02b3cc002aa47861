/*
 * Keeps a count per item of what displays shall hold back, and tells listeners of each change.
 * HeldBack adds one CashData to these counts and takes it out again when it is replaced or
 * destroyed.
 */
#include "ui/widgets/BalanceWidgetRetainedStorage.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include <algorithm>

namespace velmora {

static const Installer balanceWidgetRetainedStorageInstaller("BalanceWidgetRetainedStorage",
                                                             [](Container& c) { c.Single<BalanceWidgetRetainedStorage>(); });

void BalanceWidgetRetainedStorage::AddCount(std::string_view currencyId, int count) {
    int& held = counts[std::string(currencyId)];
    // Held 2 and count -5 leave 0, yet Changed reports -5.
    held = std::max(held + count, 0);
    Changed(std::string(currencyId), count);
}

void HeldBack::Hold(CashData present) {
    const CashData before = std::exchange(held, std::move(present));
    for (const auto& [item, count] : before.Items()) plates.RemoveCount(item, count);
    for (const auto& [item, count] : held.Items()) plates.AddCount(item, count);
}

}
