/*
 * Finds cash records by binary search over a vector that Check keeps sorted by CashId.
 */
#include "state/wallet/CashDataSet.h"
#include "state/configs/MergeUtils.h"

namespace velmora {

const CashData* CashDataSet::GetCashData(std::string_view id) const {
    auto found = std::ranges::lower_bound(data, id, {}, &CashData::CashId);
    return found != data.end() && found->CashId == id ? &*found : nullptr;
}

void CashDataSet::MergeWithOverriding(const ConfigDataSet& other) {
    // Compares the exact types, so prices are not merged into rewards although PriceDataSet
    // derives from CashDataSet.
    if (typeid(other) != typeid(*this)) return;
    MergeUtils::MergeWithOverriding(data, static_cast<const CashDataSet&>(other).data, &CashData::CashId);
}

void CashDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(data));
}

void CashDataSet::Check() { std::ranges::sort(data, {}, &CashData::CashId); }

}
