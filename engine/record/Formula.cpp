/*
 * Computes formulas given as text with muParser, in two ways. Evaluate takes named values and sets
 * the text anew on each call in one shared parser. A Formula keeps a parser for its text, finds
 * the $ variables once and then takes only numbers. Both throw a runtime_error for a wrong formula
 * or a result that isn't finite.
 */
#include "engine/record/Formula.h"
#include <algorithm>
#include <cctype>
#include <cmath>
#include <deque>
#include <map>
#include <memory>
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
        // The names of the last call must not be known in this one.
        parser.ClearConst();
        for (auto& [name, value] : variables) {
            // In brackets a name may begin with a digit, such as [2nd]; the plain form is left out
            // for those.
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

struct Formula::Read {
    explicit Read(const std::string& text) {
        parser.DefineNameChars("0123456789_abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ$");
        parser.DefineConst("true", 1);
        parser.DefineConst("false", 0);
        parser.DefineInfixOprt("!", [](double value) { return double(value == 0); });
        parser.SetVarFactory(
            [](const char* name, void* read) {
                if (*name != '$') throw mu::Parser::exception_type(name + std::string(" is no variable: their names begin with $"));
                static_cast<Read*>(read)->names.push_back(name + 1);
                // The parser keeps this address, and a deque leaves it in place as it grows.
                return &static_cast<Read*>(read)->values.emplace_back();
            },
            this);
        parser.SetExpr(text);
        // muParser parses at the first evaluation, and only that finds the variables.
        parser.Eval();
    }
    mu::Parser parser;
    std::vector<std::string> names;
    std::deque<double> values;
};

Formula::Formula(const std::string& text) {
    static std::map<std::string, std::unique_ptr<Read>> known;
    // Formulas with the same text share one parser; a wrong text leaves an empty entry and is
    // tried again.
    std::unique_ptr<Read>& one = known[text];
    try {
        if (!one) one = std::make_unique<Read>(text);
    } catch (const mu::Parser::exception_type& error) { throw std::runtime_error("the formula " + text + " is wrong: " + error.GetMsg()); }
    read = &*one;
}

const std::vector<std::string>& Formula::Variables() const { return read->names; }

double Formula::operator()(std::span<const double> values) const {
    // The values stand in the order of Variables(): "$a + $b * $a" takes a, then b, so 2 and 3
    // give 8.
    std::ranges::copy(values, read->values.begin());
    double value = read->parser.Eval();
    if (std::isfinite(value)) return value;
    throw std::runtime_error("the formula " + read->parser.GetExpr() + " has no finite value");
}

}
