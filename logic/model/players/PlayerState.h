#pragma once

#include "logic/data/TechData.h"
#include "logic/data/TribeData.h"
#include "logic/model/map/WorldCoordinates.h"
#include "logic/model/players/DiplomacyMessage.h"
#include "logic/model/players/DiplomacyRelation.h"
#include "logic/model/players/TaskBase.h"

#include <deque>

struct AIState;
class OpinionManager;

/// One player of a match: who it is, what it has, knows and has done. What it can do is asked in PlayerExtensions.
///
/// Questions take a player that can't be changed. What they note on the way is mutable and changes no answer.
struct PlayerState {
    static constexpr uint8_t NO_PLAYER_ID = 0;
    static constexpr uint8_t NATURE_PLAYER_ID = 255; // owns what is wild, and sees everything

    uint8_t Id = NO_PLAYER_ID;
    std::string UserName;
    std::optional<Guid> AccountId; // all zeros for computer players and for nature
    bool AutoPlay = false;         // the computer decides
    WorldCoordinates startTile;    // where its first city stood
    TribeData::Type tribe = TribeData::Type::None;
    bool hasChosenTribe = false;
    int32_t handicap = 1; // of a computer player: the higher, the harder
    mutable SmallMap<uint8_t, int32_t> aggressions;
    int32_t currency = 0; // stars; SetCurrency keeps them from going below 0
    uint32_t score = 0;
    uint32_t endScore = 0;
    int32_t cities = 0;
    std::vector<TechData::Type> availableTech; // in the order in which they were learnt
    std::vector<uint8_t> knownPlayers;         // in the order in which they were met
    std::vector<std::unique_ptr<TaskBase>> tasks;
    uint32_t kills = 0;
    uint32_t casualities = 0;                         // units lost
    uint32_t wipeOuts = 0;                            // players it has wiped out
    int32_t color = -1;                               // 0xRRGGBB; -1 is that of the tribe
    TribeData::Type tribeMix = TribeData::Type::None; // a second tribe whose look it has
    std::vector<ImprovementData::Type> builtUniqueImprovements;
    /// A relation stays where it is while others are added.
    mutable SmallMap<uint8_t, DiplomacyRelation, std::deque<std::pair<uint8_t, DiplomacyRelation>>> relations;
    std::vector<DiplomacyMessage> messages;
    uint8_t killerId = NO_PLAYER_ID; // who wiped it out
    uint32_t killedTurn = 0;
    int32_t resignedAtCommandIndex = -1;
    int32_t wipedAtCommandIndex = -1;
    SkinType skinType = SkinType::Default;
    int32_t resignedTurn = -1;

    // Not saved
    /// What the player can use, and the tribe and technologies that this was worked out from.
    struct UnlockedTech {
        TribeData::Type tribe = TribeData::Type::None;
        std::vector<TechData::Type> availableTech;
        std::vector<const TechData*> tech;
        std::vector<const ImprovementData*> improvements; // without those that tasks give
        std::vector<const TerrainData*> movements;
        std::vector<PlayerAbility::Type> abilities;
        SmallMap<TerrainData::Type, int32_t> defenceBonuses;
        std::vector<const TechData*> nextTech; // what can be researched now, and what could be built then
        std::vector<const ImprovementData*> nextImprovements;
    };
    mutable UnlockedTech unlockedTechCache;
    mutable std::unique_ptr<AIState> aiState;
    mutable std::unique_ptr<OpinionManager> opinions; // never null
    DiplomacyRelation relationToNobody;               // takes what is written of player 0, and is forgotten
    mutable int32_t capitalCountCache = 0;            // while players are ranked
    bool blockTrainUnits = false;                     // the tutorial does not want it yet

    PlayerState();
    PlayerState(PlayerState&&) noexcept;
    PlayerState& operator=(PlayerState&&) noexcept;
    ~PlayerState();

    int32_t Currency() const { return currency; }
    void SetCurrency(int32_t value);
    const std::string& GetNameInternal() const { return UserName; }
    /// The skin that it is drawn with.
    SkinType GetVisualSkin() const;
    /// How much chance there is in a computer player's choices.
    int32_t GetStupidity() const;
    static constexpr bool AreDifferentPlayers(uint8_t id, uint8_t otherId) { return id != 0 && otherId != 0 && id != otherId; }
    static int32_t GetPlayerColor(int32_t version, TribeData::Type tribe, SkinType skin);

    std::string ToString() const;

    FIELDS_OF(PlayerState, Id, UserName, AccountId, AutoPlay, startTile, tribe | As<uint16_t>(), hasChosenTribe, handicap,
              aggressions, currency, score, endScore, cities | As<uint16_t>(), availableTech | As<uint16_t>(), knownPlayers,
              tasks, kills, casualities, wipeOuts, color, tribeMix | As<uint8_t>(), builtUniqueImprovements | As<int16_t>(),
              relations | Since{VersionManager::DIPLOMACY_VERSION}, messages | Since{VersionManager::DIPLOMACY_VERSION},
              killerId | Since{VersionManager::DIPLOMACY_VERSION}, killedTurn | Since{VersionManager::DIPLOMACY_VERSION},
              resignedAtCommandIndex | Since{VersionManager::ESPORT_VERSION},
              wipedAtCommandIndex | Since{VersionManager::ESPORT_VERSION},
              skinType | As<uint16_t>() | Since{VersionManager::TRIBE_SKINS_VERSION},
              resignedTurn | Since{VersionManager::LOBBY_VERSION_4})
    void Serialize(ByteWriter& writer, int32_t version) const;
    void Deserialize(ByteReader& reader, int32_t version);
};

/// A player stays where it is while others are added.
using PlayerList = std::deque<PlayerState>;
