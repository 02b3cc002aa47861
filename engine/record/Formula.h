#pragma once
#include "engine/record/OrderedMap.h"
#include <string>

namespace velmora {

/// The value of an arithmetic text from the data: Evaluate("BASE*0.5 + [0]", {{"BASE", 8}, {"0", 3}}); a comparison gives 1 or 0.
/// Throws with the formula when it cannot be read, has no finite value or names a variable that is not there. Main thread only.
double Evaluate(const std::string& formula, const OrderedMap<std::string, double>& variables = {});

}
