/*
 * Fills the numbered places of a pattern with values, the same way whatever the machine's locale.
 * FormatWith finds the places, and Append writes each value by its kind. A number with a style
 * goes on to AppendNumberAs, which turns a letter style or a drawn pattern into a NumberStyle.
 * AppendStyled then works on decimal digits as text, so that rounding follows what a reader sees.
 */
#include "engine/Format.h"
#include "engine/time/DateTime.h"
#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>

namespace velmora {

// The fixed form is forced for ordinary sizes, as the shortest text for 100000.0 would be "1e+05".
// From 1e15 on and below 1e-5 the exponent keeps the text short enough for the buffer. NaN fails
// both comparisons and comes out as "nan".
template <class T> static void AppendShortest(std::string& text, T number) {
    char digits[64];
    bool isHandy = number == 0 || (std::abs(number) >= T(1e-5) && std::abs(number) < T(1e15));
    auto form = isHandy ? std::chars_format::fixed : std::chars_format::scientific;
    text.append(digits, std::to_chars(digits, digits + sizeof digits, number, form).ptr);
}
void AppendNumber(std::string& text, double number) { AppendShortest(text, number); }
void AppendNumber(std::string& text, float number) { AppendShortest(text, number); }

// Changes only ASCII letters, so the bytes of other UTF-8 letters stay whole.
std::string ToLower(std::string_view text) {
    std::string lower(text);
    for (char& sign : lower)
        if (sign >= 'A' && sign <= 'Z') sign += 'a' - 'A';
    return lower;
}

// Goes through the float's shortest text, because widening it would bring up digits nobody wrote:
// 99.95f would become 99.94999… and round to 99.9 instead of 100.0.
TextArgument::TextArgument(float v) : kind(Real), real(v) {
    std::string shortest;
    AppendNumber(shortest, v);
    std::from_chars(shortest.data(), shortest.data() + shortest.size(), real);
}
TextArgument::TextArgument(const DateTime& v) : kind(Date), whole(v.Ticks()) {}
TextArgument::TextArgument(const TimeSpan& v) : kind(Span), whole(v.Ticks()) {}

namespace {

bool IsNumber(const TextArgument& a) {
    return a.kind == TextArgument::Whole || a.kind == TextArgument::Unsigned || a.kind == TextArgument::Real;
}

/// How many digits a number shows, and between which signs.
struct NumberStyle {
    int wholeDigits = 1, leastDecimals = 0, mostDecimals = 0;
    bool isGrouped = false;
    std::string_view before, after;
};

/// All digits of the number without its sign, as a person would write them.
std::string Digits(const TextArgument& a) {
    if (a.kind == TextArgument::Unsigned) return std::to_string((unsigned long long)(a.whole));
    // Negated as unsigned, since the lowest long long has no positive counterpart.
    if (a.kind == TextArgument::Whole) return std::to_string(a.whole < 0 ? -(unsigned long long)(a.whole) : a.whole);
    // Room for any double in fixed form: the largest has 309 digits before the point, the smallest
    // over 320 after it.
    char digits[1100];
    return {digits, std::to_chars(digits, digits + sizeof digits, std::abs(a.real), std::chars_format::fixed).ptr};
}

/// Rounds half away from zero, by the digits that one sees: 2.5 is 3 and 1.005 is 1.01.
void Round(std::string& digits, int decimals) {
    // `end` is the first digit to go. For "9.96" and one decimal it is the 6: "9.9" is left, both
    // nines turn to 0 with a carry, and the 1 put in front gives "10.0". With no decimals the
    // point goes too.
    std::size_t point = std::min(digits.size(), digits.find('.')), end = point + 1 + decimals;
    if (end >= digits.size()) return;
    bool isUp = digits[end] >= '5';
    digits.resize(decimals ? end : point);
    if (!isUp) return;
    for (std::size_t i = digits.size(); i-- > 0;) {
        if (digits[i] == '.') continue;
        if (digits[i] != '9') return void(++digits[i]);
        digits[i] = '0';
    }
    digits.insert(0, 1, '1');
}

void AppendStyled(std::string& out, const TextArgument& a, const NumberStyle& style) {
    std::string digits = Digits(a);
    Round(digits, style.mostDecimals);
    std::string whole = digits.substr(0, digits.find('.')), decimals = digits.substr(std::min(digits.size(), whole.size() + 1));
    while (int(decimals.size()) > style.leastDecimals && decimals.back() == '0') decimals.pop_back();
    decimals.append(std::max(0, style.leastDecimals - int(decimals.size())), '0');
    // A lone zero counts as no digit, so "#.##" writes 0.5 as ".5"; the padding below brings it
    // back where the style wants a digit.
    if (whole == "0") whole.clear();

    bool isNegative = (a.kind == TextArgument::Real ? a.real < 0 : a.kind == TextArgument::Whole && a.whole < 0);
    // Looks at the rounded digits, so that -0.001 with two decimals is "0.00" and not "-0.00".
    if (isNegative && digits.find_first_not_of("0.") != digits.npos) out += '-';
    whole.insert(0, std::max(0, style.wholeDigits - int(whole.size())), '0');
    // Goes from the right, so that a new comma does not shift the places still to come: 1234567
    // gets one at 4, then one at 1.
    if (style.isGrouped)
        for (int i = int(whole.size()) - 3; i > 0; i -= 3) whole.insert(i, 1, ',');
    out.append(style.before).append(whole);
    if (!decimals.empty()) out.append(".").append(decimals);
    out += style.after;
}

/// "000", "0.##", "#,##0.0 m"
NumberStyle ReadPattern(std::string_view pattern) {
    // For "#,##0.0 m" the digits are "#,##0.0": at least one whole digit, grouped, exactly one
    // decimal, then " m". The result holds views into the pattern, which must outlive it.
    std::size_t first = std::min(pattern.size(), pattern.find_first_of("0#")), last = pattern.find_last_of("0#") + 1;
    std::string_view digits = pattern.substr(first, last - first);
    std::string_view whole = digits.substr(0, digits.find('.')), decimals = digits.substr(std::min(digits.size(), whole.size() + 1));
    NumberStyle style;
    style.before = pattern.substr(0, first);
    style.after = pattern.substr(last);
    style.wholeDigits = int(std::count(whole.begin(), whole.end(), '0'));
    style.isGrouped = whole.find(',') != whole.npos;
    style.mostDecimals = int(decimals.size());
    style.leastDecimals = int(std::count(decimals.begin(), decimals.end(), '0'));
    return style;
}

void AppendNumberAs(std::string& out, const TextArgument& a, std::string_view style) {
    int count = -1;
    // NaN and infinity have no digits to round or group, so they leave before any style is read.
    if (a.kind == TextArgument::Real && !std::isfinite(a.real)) return AppendNumber(out, a.real);
    // Needs a style that is not empty, which Append sees to. Only a letter with nothing but a
    // number behind it is standard; for a bare "D" the count stays -1.
    auto [end, error] = std::from_chars(style.data() + 1, style.data() + style.size(), count);
    bool isStandard = std::isalpha(style[0]) && end == style.data() + style.size();
    if (!isStandard) return AppendStyled(out, a, ReadPattern(style));
    count = std::min(count, 100);
    NumberStyle number;
    switch (style[0]) {
        case 'D':
        case 'd': number.wholeDigits = std::max(count, 1); break;
        case 'N':
        case 'n': number.isGrouped = true; [[fallthrough]];
        case 'F':
        case 'f': number.leastDecimals = number.mostDecimals = count < 0 ? 2 : count; break;
        // Other letters show up to 15 decimals without trailing zeros, whatever count follows
        // them.
        default: number.mostDecimals = 15;
    }
    AppendStyled(out, a, number);
}

void Append(std::string& out, const TextArgument& a, std::string_view style) {
    if (IsNumber(a) && !style.empty()) return AppendNumberAs(out, a, style);
    switch (a.kind) {
        case TextArgument::Bool: out += a.whole ? "True" : "False"; return;
        case TextArgument::Whole: out += std::to_string(a.whole); return;
        case TextArgument::Unsigned: out += std::to_string((unsigned long long)(a.whole)); return;
        case TextArgument::Real: AppendNumber(out, a.real); return;
        case TextArgument::Text: out += a.text; return;
        case TextArgument::Date: out += DateTime(a.whole).ToText(style.empty() ? "MM/dd/yyyy HH:mm:ss" : style); return;
        case TextArgument::Span: out += TimeSpan(a.whole).ToText(); return;
    }
}

}

bool TryParseWhole(std::string_view text, int& value) {
    constexpr std::string_view blank = " \t\r\n";
    text.remove_prefix(std::min(text.find_first_not_of(blank), text.size()));
    text = text.substr(0, text.find_last_not_of(blank) + 1);
    // std::from_chars takes a minus but no plus. "+-5" keeps its plus and so fails, rather than
    // being read as -5.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    int parsed = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), parsed);
    // The whole text must be used up, and the number must fit an int: "12a" and "" fail. `value`
    // is then left as it was.
    if (error != std::errc() || end != text.data() + text.size()) return false;
    value = parsed;
    return true;
}

std::string FormatWith(std::string_view pattern, std::initializer_list<TextArgument> arguments) {
    std::string out;
    while (!pattern.empty()) {
        // Without an opening brace the search for the closing one starts at npos and fails too, so
        // one check ends the loop for both.
        std::size_t open = pattern.find('{'), close = pattern.find('}', open);
        if (close == pattern.npos) break;
        std::string_view mark = pattern.substr(open + 1, close - open - 1), style;
        std::size_t index = 0;
        auto [end, error] = std::from_chars(mark.data(), mark.data() + mark.size(), index);
        if (end != mark.data() + mark.size()) style = {end + 1, mark.data() + mark.size()};
        bool isMark = error == std::errc() && index < arguments.size() && (end == mark.data() + mark.size() || *end == ':');
        out += pattern.substr(0, open);
        if (isMark) Append(out, arguments.begin()[index], style);
        else out += '{';
        // After a brace that opens no place only the brace itself is passed, so a place inside is
        // still found: "{ {0} }" with 3 gives "{ 3 }". Values go straight to `out`, so braces in
        // them are not read as places.
        pattern.remove_prefix((isMark ? close : open) + 1);
    }
    return out.append(pattern);
}

}
