/*
 * Fills numbered places such as {0,8:F2} in a text and writes numbers in the form a place asks
 * for. FormatWith takes the text apart and lets each argument append itself; the Append functions
 * for numbers lead to AppendWhole or AppendRealOf. Both hand AppendDecimal a function that makes
 * the digits, since only the form tells how many places to round to. What cannot be understood
 * ends in a FormatError.
 */
#include "base/Format.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace {

constexpr int MOST_PLACES = 99;

/// A number as digits before and after the point, ready for a pattern.
struct Digits {
    bool negative = false;
    std::string whole, fraction;

    // Called after rounding, so that -0.001 with two places becomes 0.00 and not -0.00.
    void DropMinusOfZero()
    {
        const auto isZero = [](const std::string& text) { return text.find_first_not_of('0') == std::string::npos; };
        if (isZero(whole) && isZero(fraction)) negative = false;
    }
};

/// Rounds halves away from zero, looking at the decimal digits of the number as it really is.
Digits ToDigits(double value, int places)
{
    constexpr int BEYOND = 25; // no double is closer to a half than this without being one
    // The longest text has 309 digits, the point and 99 + 25 places, 434 characters in all. A
    // higher MOST_PLACES must still fit.
    char buffer[512];          // 309 digits before the point
    const auto end =
        std::to_chars(buffer, buffer + sizeof buffer, std::fabs(value), std::chars_format::fixed, places + BEYOND).ptr;
    std::string all(buffer, end);
    const size_t point = all.find('.');
    std::string kept = all.substr(0, point) + all.substr(point + 1, places);
    // The first digit that is cut off decides. 0.125 with two places gives 0.13, but 2.675 gives
    // 2.67, because the double is really 2.67499...
    if (all[point + 1 + places] >= '5') {
        auto digit = kept.rbegin();
        // The carry runs through the nines: 9.99 with one place is kept as 99, turns into 00 and
        // gets a 1 in front, which makes 10.0.
        for (; digit != kept.rend() && *digit == '9'; ++digit) *digit = '0';
        if (digit == kept.rend())
            kept.insert(0, "1");
        else
            ++*digit;
    }
    // Split from the right, because the carry may have made the whole part one digit longer.
    Digits digits{value < 0, kept.substr(0, kept.size() - places), kept.substr(kept.size() - places)};
    digits.DropMinusOfZero();
    return digits;
}

std::string Grouped(const std::string& whole)
{
    std::string text;
    for (size_t i = 0; i < whole.size(); ++i) {
        // A comma goes where the digits still to come are a multiple of three: 1234567 gets one
        // before the 2 and one before the 5.
        if (i > 0 && (whole.size() - i) % 3 == 0) text += ',';
        text += whole[i];
    }
    return text;
}

/// Patterns such as 000, 0.0, #,##0 and ###.##: a 0 is always a digit, a # only where the number has one.
void AppendPattern(std::string& text, Digits digits, std::string_view pattern)
{
    const size_t point = std::min(pattern.find('.'), pattern.size());
    const std::string_view before = pattern.substr(0, point);
    const std::string_view after = pattern.substr(std::min(point + 1, pattern.size()));
    if (pattern.find_first_not_of("0#.,") != std::string_view::npos || after.find_first_of(".,") != std::string_view::npos)
        throw FormatError("Unknown form of a number: " + std::string(pattern));
    // A lone 0 counts as no digit, so #.## writes 0.5 as .5; a 0 in the pattern brings it back
    // through the padding below.
    if (digits.whole == "0") digits.whole.clear();
    const size_t firstZero = before.find('0');
    // Everything from the first 0 to the point demands a digit, commas aside: #,##0 needs one,
    // 0,000 needs four.
    const size_t least =
        firstZero == std::string_view::npos
            ? 0
            : static_cast<size_t>(std::count_if(before.begin() + firstZero, before.end(), [](char c) { return c != ','; }));
    if (digits.whole.size() < least) digits.whole.insert(0, least - digits.whole.size(), '0');
    // Zeros at the end go, down to the last 0 of the pattern: with 0.0## the number 1.500 becomes
    // 1.5 and 2.000 becomes 2.0.
    const size_t leastAfter = after.rfind('0') == std::string_view::npos ? 0 : after.rfind('0') + 1;
    while (digits.fraction.size() > leastAfter && digits.fraction.back() == '0') digits.fraction.pop_back();
    if (digits.negative) text += '-';
    text += before.find(',') == std::string_view::npos ? digits.whole : Grouped(digits.whole);
    if (!digits.fraction.empty()) text += '.' + digits.fraction;
}

/// The count behind a letter, as in F1.
int CountIn(std::string_view form, int missing)
{
    if (form.size() < 2) return missing;
    unsigned count = 0;
    const auto [end, error] = std::from_chars(form.data() + 1, form.data() + form.size(), count);
    // The whole rest must be the count, so F1x and F-1 are refused.
    if (error != std::errc() || end != form.data() + form.size() || count > MOST_PLACES)
        throw FormatError("Unknown form of a number: " + std::string(form));
    return static_cast<int>(count);
}

bool IsLetter(char c) { return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z'); }

/// D, F, N or a pattern; false for the forms that are no decimal digits.
bool AppendDecimal(std::string& text, std::string_view form, bool isWhole, auto digitsWith)
{
    // The form must not be empty here; both callers deal with that case first.
    if (!IsLetter(form[0])) {
        // Without a point this is the last character, which leaves 0 places; 0.00 has its point at
        // 1 and asks for 2.
        const size_t point = std::min(form.find('.'), form.size() - 1);
        AppendPattern(text, digitsWith(std::min<int>(form.size() - 1 - point, MOST_PLACES)), form);
        return true;
    }
    // Clearing this bit makes a small letter a capital one, so f2 works as F2.
    const char kind = form[0] & ~0x20;
    // Nothing has been appended yet, so the caller can still try another form or throw.
    if (kind != 'F' && kind != 'N' && !(kind == 'D' && isWhole)) return false;
    Digits digits = digitsWith(kind == 'D' ? 0 : CountIn(form, 2));
    // The sign does not count towards the width: -5 as D3 is -005.
    if (kind == 'D') digits.whole.insert(0, std::max<int>(0, CountIn(form, 1) - static_cast<int>(digits.whole.size())), '0');
    if (digits.negative) text += '-';
    text += kind == 'N' ? Grouped(digits.whole) : digits.whole;
    if (!digits.fraction.empty()) text += '.' + digits.fraction;
    return true;
}

void AppendWhole(std::string& text, bool negative, uint64_t magnitude, std::string_view form)
{
    const auto digits = [&](int places) { return Digits{negative, std::to_string(magnitude), std::string(places, '0')}; };
    if (form.empty())
        text += (negative ? "-" : "") + std::to_string(magnitude);
    else if (AppendDecimal(text, form, true, digits))
        return;
    else if (form[0] == 'X' || form[0] == 'x') {
        // 64 bits never need more than 16 hexadecimal digits, and to_chars writes no terminator.
        char buffer[16];
        std::string hexadecimal(buffer, std::to_chars(buffer, buffer + sizeof buffer, magnitude, 16).ptr);
        if (form[0] == 'X')
            for (char& c : hexadecimal) c = c >= 'a' ? static_cast<char>(c - 0x20) : c;
        text += std::string(std::max<int>(0, CountIn(form, 1) - static_cast<int>(hexadecimal.size())), '0') + hexadecimal;
    } else
        throw FormatError("Unknown form of a whole number: " + std::string(form));
}

/// The fewest digits that read back the same; very large and very small numbers with an exponent, as in 1E+16.
template<class T> void AppendShortest(std::string& text, T value, int usualDigits)
{
    // These have no digits to take apart. Zero keeps its sign here, unlike in the forms that go
    // through ToDigits.
    if (std::isnan(value))
        text += "NaN";
    else if (std::isinf(value))
        text += value < 0 ? "-Infinity" : "Infinity";
    else if (value == 0)
        text += std::signbit(value) ? "-0" : "0";
    else {
        char buffer[64];
        const std::string all(buffer,
                              std::to_chars(buffer, buffer + sizeof buffer, std::fabs(value), std::chars_format::scientific).ptr);
        const size_t e = all.find('e');
        const int exponent = std::stoi(all.substr(e + 1));
        // Only the digits, without the point: 1.5e+03 gives 15 and the exponent 3, while 1e+16 has
        // no point to skip.
        std::string digits = all.substr(0, 1) + (e > 2 ? all.substr(2, e - 2) : "");
        if (value < 0) text += '-';
        // A double of 1e14 is written out and 1e15 becomes 1E+15, but a number with 17 digits of
        // its own stays whole up to the exponent 16. At the small end 0.0001 is written out and
        // 0.00001 becomes 1E-05.
        if (exponent >= std::max<int>(usualDigits, static_cast<int>(digits.size())) || exponent < -4) {
            text += digits.substr(0, 1);
            if (digits.size() > 1) text += '.' + digits.substr(1);
            text += exponent < 0 ? "E-" : "E+";
            if (std::abs(exponent) < 10) text += '0';
            text += std::to_string(std::abs(exponent));
        } else if (exponent < 0)
            text += "0." + std::string(-exponent - 1, '0') + digits;
        else {
            // Digits before the point: 15 with the exponent 3 is filled up to 1500, 125 with the
            // exponent 1 is cut into 12.5.
            const size_t whole = exponent + 1;
            if (digits.size() < whole) digits.append(whole - digits.size(), '0');
            text += digits.substr(0, whole);
            if (digits.size() > whole) text += '.' + digits.substr(whole);
        }
    }
}

template<class T> void AppendRealOf(std::string& text, T value, std::string_view form, int usualDigits)
{
    // NaN and the infinities ignore the form, even an unknown one.
    if (form.empty() || !std::isfinite(value))
        AppendShortest(text, value, usualDigits);
    else if (!AppendDecimal(text, form, false, [&](int places) { return ToDigits(value, places); }))
        throw FormatError("Unknown form of a number: " + std::string(form));
}

} // namespace

void AppendInteger(std::string& text, int64_t value, std::string_view form)
{
    const auto bits = static_cast<uint64_t>(value);
    // Negated as unsigned, because the lowest int64_t has no positive counterpart and -value would
    // overflow.
    AppendWhole(text, value < 0, value < 0 ? 0 - bits : bits, form);
}

void AppendUnsigned(std::string& text, uint64_t value, std::string_view form) { AppendWhole(text, false, value, form); }
void AppendReal(std::string& text, double value, std::string_view form) { AppendRealOf(text, value, form, 15); }
// Not passed on as a double, so that 0.1f without a form reads 0.1 and not the digits of the
// nearest double.
void AppendReal(std::string& text, float value, std::string_view form) { AppendRealOf(text, value, form, 7); }

std::string FormatWith(std::string_view format, FormatArguments arguments)
{
    const auto fail = [&] { throw FormatError("The text does not fit its values: " + std::string(format)); };
    std::string text;
    for (size_t i = 0; i < format.size(); ++i) {
        const char letter = format[i];
        if (letter != '{' && letter != '}') {
            text += letter;
            continue;
        }
        // Doubled braces stand for one and must be tested before a place is looked for: {{0}}
        // gives {0}.
        if (i + 1 < format.size() && format[i + 1] == letter) {
            text += letter;
            ++i;
            continue;
        }
        const size_t end = format.find('}', i);
        if (letter == '}' || end == std::string_view::npos) fail();
        std::string_view place = format.substr(i + 1, end - i - 1);
        size_t index = 0;
        int width = 0;
        // Fails on {} too, as there is no number to read. Blanks are not skipped, neither here nor
        // before the width.
        const auto number = std::from_chars(place.data(), place.data() + place.size(), index);
        if (number.ec != std::errc() || index >= arguments.size()) fail();
        place.remove_prefix(number.ptr - place.data());
        if (!place.empty() && place[0] == ',') {
            place.remove_prefix(1);
            const auto count = std::from_chars(place.data(), place.data() + place.size(), width);
            if (count.ec != std::errc() || width < -1000 || width > 1000) fail();
            place.remove_prefix(count.ptr - place.data());
        }
        if (!place.empty() && place[0] != ':') fail();
        std::string value;
        arguments[index].AppendTo(value, place.substr(place.empty() ? 0 : 1));
        // Bytes that continue a UTF-8 character are not counted, so é takes one column of the
        // width and not two.
        const auto letters = std::count_if(value.begin(), value.end(), [](char c) { return (c & 0xC0) != 0x80; });
        const std::string blanks(std::max<int>(0, std::abs(width) - static_cast<int>(letters)), ' ');
        // A positive width puts the blanks in front, a negative one behind: 5 in {0,3} gets two
        // before it. A longer value is not cut.
        text += width > 0 ? blanks + value : value + blanks;
        // The loop steps over the closing brace. The value itself is not searched, so braces in it
        // stay as they are.
        i = end;
    }
    return text;
}
