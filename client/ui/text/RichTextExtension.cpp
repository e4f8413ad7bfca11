/*
 * Wraps text in the Label's tags, and finds where links and words stand on a laid-out Label. A
 * tribe's link hides its text but keeps its room, and carries the player's number in its id, which
 * GetTribeID reads back. The bounds go from characters to the label's own places and from there to
 * the world.
 */
#include "client/ui/text/RichTextExtension.h"

#include "base/Format.h"
#include "client/ui/text/PlayerNames.h"
#include "logic/model/players/PlayerState.h"
#include "stage/canvas/text/Label.h"

#include <charconv>

std::string RichTextExtension::Plain(std::string_view text)
{
    std::string plain;
    // Full-width brackets look alike but open no tag. Going byte by byte splits no letter, since
    // in UTF-8 the bytes of longer letters are all above the ASCII range.
    for (const char& byte : text) plain += byte == '<' ? "＜" : byte == '>' ? "＞" : std::string_view(&byte, 1);
    return plain;
}

std::string RichTextExtension::AddInvisibleTag(std::string_view text) { return Format("<alpha=#00>{0}<alpha=#FF>", text); }
std::string RichTextExtension::AddNoBreakingTag(std::string_view text) { return Format("<nobr>{0}</nobr>", text); }
std::string RichTextExtension::AddSpaceTag(std::string_view text, int space) { return Format("<space={0}>{1}", space, text); }

std::string RichTextExtension::AddFontSizeTag(std::string_view text, float size)
{
    // Ends by setting the size to 100% instead of closing the tag, so the text behind it returns
    // to the label's size, not to that of an outer size tag.
    return Format("<size={0}>{1}<size=100%>", size, text);
}

std::string RichTextExtension::AddLinkTag(std::string_view text, std::string_view tag)
{
    return Format(tag.empty() ? "<link>{0}</link>" : "<link=\"{1}\">{0}</link>", text, tag);
}

std::string RichTextExtension::GetLinkedText(std::string_view text, std::string_view tag)
{
    // The margin is added first, so that it lies inside the link and counts towards its bounds.
    return AddFontSizeTag(AddNoBreakingTag(AddInvisibleTag(AddLinkTag(AddSpaceTag(text, TRIBE_BUTTON_OFFSET_SIZE), tag))),
                          FONT_SIZE);
}

std::string RichTextExtension::GetLinkedTribeNameWithSpace(const PlayerState& player, const GameState& state)
{
    // The room for the icon comes on top of the margin that GetLinkedText adds: 14 and 25 stand
    // before the hidden name.
    return GetLinkedText(AddSpaceTag(ClientPlayerExtensions::GetLocalizedTribeName(player, state), TRIBE_BUTTON_ICON_SIZE),
                         Format("{0}{1}", TRIBE_LINK_NAME, player.Id));
}

std::optional<uint8_t> RichTextExtension::GetTribeID(std::string_view linkId)
{
    if (!linkId.starts_with(TRIBE_LINK_NAME)) return std::nullopt;
    uint8_t id = 0;
    const char* const last = linkId.data() + linkId.size();
    const auto [end, error] = std::from_chars(linkId.data() + TRIBE_LINK_NAME.size(), last, id);
    // The whole rest has to be a number that fits a byte: "Tribe_7" gives 7, while "Tribe_",
    // "Tribe_7x" and "Tribe_256" give none.
    return error == std::errc() && end == last ? std::optional(id) : std::nullopt;
}

Rect RichTextExtension::GetLocalBounds(const Label& label, size_t first, size_t length)
{
    const std::vector<Character>& characters = label.Characters();
    Rect bounds;
    // A range that reaches past the last character is cut there; one with no characters leaves the
    // empty Rect.
    for (size_t i = first; i < std::min(first + length, characters.size()); ++i) {
        const Character& c = characters[i];
        const Rect own =
            Rect::Between({c.lowerLeft.x, std::nearbyint(c.descender)}, {c.upperRight.x, std::nearbyint(c.ascender)});
        // A new line starts the box afresh, which is why the last line wins. The test for the
        // first character comes first, so that nothing before the range is read.
        bounds = i == first || c.line != characters[i - 1].line ? own : bounds.Joined(own);
    }
    return bounds;
}

Rect RichTextExtension::GetBounds(const Label& label, size_t first, size_t length)
{
    const Rect local = GetLocalBounds(label, first, length);
    // An empty box stays empty instead of becoming a point somewhere in the world.
    return local == Rect() ? local
                           : Rect::Between(label.object.ToWorld(local.LowerLeft()), label.object.ToWorld(local.UpperRight()));
}

Rect RichTextExtension::GetLinkBounds(const Label& label, const TextLink& link)
{
    return GetBounds(label, link.first, link.length);
}

std::optional<RichTextExtension::WordInfo> RichTextExtension::GetWordInfo(const Label& label, std::string_view word)
{
    const std::string plain = Markup(label.text, label.tags).plain;
    // Before the first byte, at - 1 wraps round to the largest size_t and fails the length test,
    // so the start of the text counts as a word's edge. Bytes beyond ASCII count as part of a
    // word.
    const auto isInWord = [&](size_t at) { return at < plain.size() && (plain[at] & 0x80 || std::isalnum(plain[at])); };
    const auto characterAt = [&](size_t byte) {
        // Turns a byte of the plain text into the index of a character, by a binary search that
        // needs the characters in the order of their bytes.
        return size_t(std::ranges::lower_bound(label.Characters(), byte, {}, &Character::byte) - label.Characters().begin());
    };
    // Goes on after a hit inside a longer word: "star" in "stars and a star" is passed over at 0
    // and found at 12.
    for (size_t at = plain.find(word); at != plain.npos; at = plain.find(word, at + 1)) {
        const size_t first = characterAt(at), end = characterAt(at + word.size());
        if (end > first && !isInWord(at - 1) && !isInWord(at + word.size())) return WordInfo{first, end - first};
    }
    return std::nullopt;
}

std::vector<RichTextExtension::WordInfo> RichTextExtension::GetWordsInfo(const Label& label,
                                                                         const std::vector<std::string>& words)
{
    std::vector<WordInfo> found;
    // Words that are not found leave no gap, so the results need not line up with the words.
    for (const std::string& word : words)
        if (const std::optional<WordInfo> info = GetWordInfo(label, word)) found.push_back(*info);
    return found;
}
