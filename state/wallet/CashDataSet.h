#pragma once
#include "state/configs/ConfigDataSet.h"
#include "state/wallet/CashData.h"

namespace velmora {

/// Rewards by their CashId.
class CashDataSet : public ConfigDataSet {
public:
    CashDataSet() = default;
    explicit CashDataSet(std::vector<CashData> records) : data(std::move(records)) { Check(); }

    /// Null when there is none.
    const CashData* GetCashData(std::string_view id) const;
    const std::vector<CashData>& Data() const { return data; }

    void MergeWithOverriding(const ConfigDataSet& other) override;
    void Describe(Fields& f);
    void Check();

private:
    std::vector<CashData> data;   // by id
};

/// The same for prices.
class PriceDataSet : public CashDataSet {
    using CashDataSet::CashDataSet;
};

}
