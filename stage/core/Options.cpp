/*
 * Turns the arguments of the command line into Options. Parse looks each one up in a table of
 * small parsers, which fill in the fields and throw when a value makes no sense. What it does not
 * know goes to rest, in the order given.
 */
#include "stage/core/Options.h"

#include "base/Text.h"

#include <charconv>
#include <functional>
#include <map>
#include <stdexcept>

namespace {

template<class T> T ParseNumber(std::string_view text)
{
    T number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text has to be a number above zero: "12px", "0", "-5" and an empty text all fail.
    // The message is empty because Parse writes its own.
    if (error != std::errc() || end != text.data() + text.size() || !(number > 0)) throw std::invalid_argument("");
    return number;
}

void ParseSize(Options& options, const std::string& text)
{
    // Without an x the height is read from an empty text, which ParseNumber refuses.
    const size_t cross = std::min(text.find('x'), text.size());
    options.hasSize = true;
    options.width = ParseNumber<int>(text.substr(0, cross));
    options.height = ParseNumber<int>(text.substr(std::min(cross + 1, text.size())));
}

void ParseSafe(Options& options, const std::string& text)
{
    const std::vector<std::string> parts = Split(text, ',');
    Edges& unsafe = options.unsafe;
    if (parts.size() != 4) throw std::invalid_argument("");
    float* const edges[] = {&unsafe.left, &unsafe.bottom, &unsafe.right, &unsafe.top};
    // Zero is let through here because ParseNumber takes only numbers above it.
    for (size_t i = 0; i < 4; ++i) *edges[i] = parts[i] == "0" ? 0 : ParseNumber<float>(parts[i]);
}

void ParseStep(Options& options, const std::string& text)
{
    const size_t stroke = text.find('/');
    options.step = ParseNumber<double>(text.substr(0, stroke));
    // For "1/60" this divides 1 by 60. The divisor cannot be zero, as ParseNumber would have
    // thrown.
    if (stroke != text.npos) *options.step /= ParseNumber<double>(text.substr(stroke + 1));
}

const std::map<std::string, std::function<void(Options&, const std::string&)>, std::less<>> WITH_VALUE{
    {"--size", ParseSize},
    {"--safe", ParseSafe},
    {"--step", ParseStep},
    {"--frames", [](Options& options, const std::string& text) { options.frames = ParseNumber<int64_t>(text); }},
    {"--shot", [](Options& options, const std::string& text) { options.shot = text; }},
    {"--listen", [](Options& options, const std::string& text) { options.listen = text; }},
    {"--script", [](Options& options, const std::string& text) { options.script = text; }},
};

} // namespace

Options Options::Parse(const std::vector<std::string>& arguments)
{
    Options options;
    for (size_t i = 0; i < arguments.size(); ++i) {
        const std::string& name = arguments[i];
        const auto known = WITH_VALUE.find(name);
        if (name == "--offscreen")
            options.isOffscreen = true;
        else if (known == WITH_VALUE.end())
            options.rest.push_back(name);
        else if (++i == arguments.size())
            throw std::invalid_argument(name + " needs a value");
        else
            try {
                // The index already stands on the value, which is taken as it is even if it begins
                // with dashes.
                known->second(options, arguments[i]);
            } catch (const std::invalid_argument&) {
                throw std::invalid_argument(name + " does not understand '" + arguments[i] + "'");
            }
    }
    // Done after the loop, so the order of the arguments does not matter. A step that was given
    // leaves frames alone, too; otherwise 90 frames of 1/60 make 1.5 seconds, unless frames or a
    // script are given.
    if (!options.shot.empty() && !options.step) {
        options.step = 1.0 / 60;
        if (!options.frames && options.script.empty()) options.frames = 90;
    }
    return options;
}
