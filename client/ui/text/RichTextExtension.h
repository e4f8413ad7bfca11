#pragma once

#include "stage/core/Geometry.h"

#include <optional>
#include <string>
#include <vector>

class Label;
struct GameState;
struct PlayerState;
struct TextLink;

/// Builds texts with tags, above all the unseen links that keep room for a button in the middle of a sentence.
namespace RichTextExtension {

/// How the ids of links begin; a player's number follows.
inline constexpr std::string_view TRIBE_LINK_NAME = "Tribe_", OPINION_LINK_NAME = "Opinion_";
inline constexpr int TRIBE_BUTTON_ICON_SIZE = 25, TRIBE_BUTTON_OFFSET_SIZE = 14;
inline constexpr float FONT_SIZE = 18;

/// With angle brackets that begin no tag. Whatever other people or the server wrote passes through here.
std::string Plain(std::string_view text);

std::string AddInvisibleTag(std::string_view text);
std::string AddNoBreakingTag(std::string_view text);
std::string AddFontSizeTag(std::string_view text, float size);
std::string AddSpaceTag(std::string_view text, int space);
std::string AddLinkTag(std::string_view text, std::string_view tag = {});
/// As wide as the text and a margin, unseen and never broken.
std::string GetLinkedText(std::string_view text, std::string_view tag = {});
/// Room for the button of a player's tribe, which the InfoButtonManager lays over it.
std::string GetLinkedTribeNameWithSpace(const PlayerState& player, const GameState& state);
/// None when the link names no tribe.
std::optional<uint8_t> GetTribeID(std::string_view linkId);

/// Around some characters of a label, in the places of its object; of several lines, around those in the last.
Rect GetLocalBounds(const Label& label, size_t first, size_t length);
/// The same in the world.
Rect GetBounds(const Label& label, size_t first, size_t length);
Rect GetLinkBounds(const Label& label, const TextLink& link);

struct WordInfo {
    size_t first, length; // its characters
};
/// Where the word first stands.
std::optional<WordInfo> GetWordInfo(const Label& label, std::string_view word);
/// Of those that are there.
std::vector<WordInfo> GetWordsInfo(const Label& label, const std::vector<std::string>& words);

} // namespace RichTextExtension
