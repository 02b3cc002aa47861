#pragma once
#include <string>
#include <vector>

namespace velmora {

/// Formulas that each add to a number. "2" and "BASE*0.5" make 17 of 10.
class FormulaNumericModifier {
public:
    void AddModification(std::string formula) { modifications.push_back(std::move(formula)); }
    /// One of those that are equal.
    void RemoveModification(const std::string& formula);

    /// What a formula adds is rounded, halves to the even number. One that is wrong is logged and adds nothing.
    int Modify(int value) const;
    float Modify(float value) const;

private:
    std::vector<std::string> modifications;
};

}
