#pragma once
#include "engine/record/OrderedMap.h"
#include <span>
#include <string>

namespace velmora {

/// The value of an arithmetic text from the data: Evaluate("BASE*0.5 + [0]", {{"BASE", 8}, {"0", 3}}); a comparison gives 1 or 0.
/// Throws with the formula when it cannot be read, has no finite value or names a variable that is not there. Main thread only.
double Evaluate(const std::string& formula, const OrderedMap<std::string, double>& variables = {});

/// A formula that is calculated often, read once for all who have the same text: "$served < $orders && !$isTired".
/// Throws when it can't be read. Main thread only.
class Formula {
public:
    explicit Formula(const std::string& text);
    /// Without the "$", in the order in which their values are given.
    const std::vector<std::string>& Variables() const;
    double operator()(std::span<const double> values) const;

private:
    struct Read;
    Read* read;
};

}
