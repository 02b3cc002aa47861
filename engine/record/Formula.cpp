#include "engine/record/Formula.h"
#include <cctype>
#include <cmath>
#include <muParser.h>
#include <stdexcept>

namespace velmora {

static mu::Parser& Parser() {
    static mu::Parser* parser = [] {
        auto* made = new mu::Parser;
        made->DefineNameChars("0123456789_abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ[]");
        return made;
    }();
    return *parser;
}

double Evaluate(const std::string& formula, const OrderedMap<std::string, double>& variables) {
    try {
        mu::Parser& parser = Parser();
        parser.ClearConst();
        for (auto& [name, value] : variables) {
            parser.DefineConst("[" + name + "]", value);
            if (!std::isdigit(name[0])) parser.DefineConst(name, value);
        }
        parser.SetExpr(formula);
        double value = parser.Eval();
        if (std::isfinite(value)) return value;
        throw std::runtime_error("the formula " + formula + " has no finite value");
    } catch (const mu::Parser::exception_type& error) {
        throw std::runtime_error("the formula " + formula + " is wrong: " + error.GetMsg());
    }
}

}
