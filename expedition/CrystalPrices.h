#pragma once
#include <optional>
#include <string_view>

namespace velmora {

struct CrystalPriceConvertData;

/// What an expedition sells for crystals, and time for energy too. Nothing is a price that does not exist; where a formula is missing, nothing is sold.
class CrystalPrices {
public:
    explicit CrystalPrices(const CrystalPriceConvertData& data) : data(data) {}
    /// May round to 0: whoever sells takes one at least.
    std::optional<int> Of(std::string_view resource, int amount) const { return Of(resource, amount, 0); }
    std::optional<int> OfTime(int seconds) const;
    std::optional<int> EnergyOfTime(int seconds) const;

private:
    std::optional<int> Of(std::string_view resource, int amount, int depth) const;
    const CrystalPriceConvertData& data;
};

}
