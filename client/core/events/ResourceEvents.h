#pragma once

#include "base/Event.h"

#include <cstdint>

struct ResourceEventData;
enum class WalletType : int32_t; // ResourceManager's

/// What goes into and out of the players' wallets, as the interface shows them. The first argument is always the player.
struct ResourceEvents {
    using ResourceEventData = ::ResourceEventData;

    static inline Event<uint8_t, WalletType, float, float> OnResourceAdded; // the amount, then what the wallet holds now
    static inline Event<uint8_t, WalletType, float, float> OnResourceRemoved;
    static inline Event<uint8_t> OnResourceChanged;
    static inline Event<uint8_t> OnIncomeChanged;
    static inline Event<uint8_t> OnRefreshWallets;                   // they are to be read again from the match
    static inline Event<const ResourceEventData&> OnAddResourceToUI; // something is to fly to or from a wallet

    static void ResourceAdded(uint8_t playerId, WalletType type, float amount, float total)
    {
        OnResourceAdded.Raise(playerId, type, amount, total);
        OnResourceChanged.Raise(playerId);
    }
    static void ResourceRemoved(uint8_t playerId, WalletType type, float amount, float total)
    {
        OnResourceRemoved.Raise(playerId, type, amount, total);
        OnResourceChanged.Raise(playerId);
    }
};
