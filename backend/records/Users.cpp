/*
 * Formats users' friend codes and tokens as text, and brings a typed friend code into its stored
 * form. GetPresentableFriendCode and FilteredFriendCode are opposites: one adds the dash and
 * capitals, the other removes them.
 */
#include "backend/records/Users.h"

#include "base/Format.h"
#include "base/Text.h"

#include <algorithm>

static std::string ToUpperAscii(std::string text)
{
    // Changes only a to z, whatever the locale; digits and other bytes stay.
    for (char& letter : text)
        if (letter >= 'a' && letter <= 'z') letter = static_cast<char>(letter - ('a' - 'A'));
    return text;
}

std::string QuennoriaUserViewModel::GetPresentableFriendCode() const
{
    constexpr size_t HALF = FRIEND_CODE_LENGTH / 2;
    // Checking the length first keeps both halves at five characters: "abcde12345" becomes
    // "ABCDE-12345".
    if (!FriendCode || FriendCode->size() != FRIEND_CODE_LENGTH) return "-";
    return ToUpperAscii(FriendCode->substr(0, HALF) + '-' + FriendCode->substr(HALF));
}

std::string QuennoriaUserViewModel::FilteredFriendCode(std::string_view searchString)
{
    std::string code = ToLowerAscii(searchString);
    // Drops dashes only; spaces stay and the length is not checked.
    std::erase(code, '-');
    return code;
}

std::string QuennoriaToken::ToString() const
{
    std::string expiry;
    if (ExpiresAt) {
        const DateTime::Calendar c = ExpiresAt->ToCalendar();
        expiry = Format("{0:0000}-{1:00}-{2:00} {3:00}:{4:00}:{5:00}Z", c.year, c.month, c.day, c.hour, c.minute, c.second);
    }
    return Format("Quennoria User {0}: \n  SteamId: {1}\n\tExpires at: {2}", User ? User->QuennoriaId.ToString() : "",
                  User ? User->SteamId.value_or("") : "", expiry);
}
