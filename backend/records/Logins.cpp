/*
 * Spells the ticket's bytes in hexadecimal; absent data gives an empty text.
 */
#include "backend/records/Logins.h"

#include "base/Format.h"

std::string SteamAuthTicket::GetHexTicketData() const
{
    std::string text;
    if (Data)
        for (const uint8_t byte : *Data) text += Format("{0:X2}", byte);
    return text;
}
