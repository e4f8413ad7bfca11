/*
 * Opens a small drawn match with its HUD and gives tests short ways to select, find buttons, wait
 * and read the log. A test calls OpenPlace first, then SelectTile or SelectUnit, usually Settle to
 * let the slides run out, and then reads Bar(), Ring() or Button(). The helpers look up the HUD,
 * the map and the interaction anew at each call, so they need an open match and hold no reference
 * from one match to the next.
 */
#pragma once

#include "client/core/events/InputEvents.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/core/settings/SystemManager.h"
#include "client/hud/HudScreen.h"
#include "client/hud/actionbar/InteractionBar.h"
#include "client/hud/actionbar/QuickActions.h"
#include "client/input/map/ClientInteraction.h"
#include "client/mapview/tiles/Tile.h"
#include "client/mapview/units/Unit.h"
#include "client/ui/text/Localization.h"
#include "stage/canvas/text/Label.h"
#include "tests/client/session/reactions/DrawnGameTest.h"

/// The game with its action bar, in real matches and in drawn ones by the real rules.
class BarTest : public DrawnGameTest {
protected:
    /// Three tiles by three: the place is the middle one, (1, 1), and its neighbour lies at (2, 1). The person is player 1, with a
    /// capital at (0, 0) and 50 stars, and knows nothing unless the preparation says so.
    void OpenPlace(const std::string& place, const Prepare& prepare = {}, const std::string& neighbour = "f")
    {
        // The rows run from the top down: the first is y = 2 with the rival's city at (2, 2), the
        // last is y = 0 with the capital at (0, 0).
        OpenDrawn({"f f f2/city", "f1 " + place + " " + neighbour, "f1/city f1 f"}, [&](TestMatch& match) {
            match.Player(1).SetCurrency(50);
            for (TileData& tile : match.Map.tiles) {
                if (tile.unit) tile.unit->moved = tile.unit->attacked = false;
                if (tile.HasImprovement(ImprovementData::Type::City) && tile.owner != 0) tile.improvement->name = "Osa";
            }
            // Comes last, so a preparation can override the stars and the cleared flags.
            if (prepare) prepare(match);
        });
    }
    /// Of all tribes.
    static void LearnAll(TestMatch& match)
    {
        std::vector<TechData::Type> known;
        // Tribes share technologies, so one that is already in the list is skipped. The list then
        // replaces what the player knew, which keeps duplicates out.
        for (const TribeData* const tribe : match.GetGameLogicData().GetAllTribes())
            for (const TechData* const tech : match.GetGameLogicData().GetAllTechForTribe(tribe))
                if (!std::ranges::count(known, tech->type())) known.push_back(tech->type());
        match.Player(1).availableTech = {};
        for (const TechData::Type tech : known) match.Player(1).availableTech.push_back(tech);
    }

    /// Only phones have the compact bar.
    static void SetCompact(bool isCompact)
    {
        // The edition has to be set before the event, because its listeners choose the bar by it.
        // The check that follows relies on the swap being done when Raise returns.
        SystemManager::edition = isCompact ? SystemManager::Edition::Phone : SystemManager::Edition::Desktop;
        SettingsEvents::OnSettingsUpdated.Raise(SettingsType::UseCompactUI);
        ASSERT_EQ(Bar().type, isCompact ? InteractionBar::Type::MobileBar : InteractionBar::Type::PcBar);
    }
    static InteractionBar& Bar() { return *HudScreen::Current()->GetInteractionBar(); }
    static QuickActions& Ring() { return HudScreen::Current()->GetQuickActions(); }
    static Tile& TileAt(WorldCoordinates place) { return *MapRenderer::Current()->GetTileInstance(place); }
    static void SelectTile(WorldCoordinates place = {1, 1})
    {
        // Lets go of the unit first, so that the tile is not chosen while a unit is still
        // selected.
        ClientInteraction::Current()->SelectUnit(nullptr);
        InputEvents::OnTileSelected.Raise(&TileAt(place));
    }
    // Without a unit on the place this passes null, which ends a unit's selection.
    static void SelectUnit(WorldCoordinates place = {1, 1}) { ClientInteraction::Current()->SelectUnit(TileAt(place).GetUnit()); }
    void Settle() { Run(1); }

    static std::vector<std::string> ButtonNames()
    {
        std::vector<std::string> names;
        for (const Ref<UIRoundButton>& button : Bar().Buttons()) names.push_back(button->object.name);
        return names;
    }
    static UIRoundButton& Button(const std::string& name)
    {
        for (const Ref<UIRoundButton>& button : Bar().Buttons())
            if (button->object.name == "Order_" + name) return *button;
        // Throwing ends the test with the names that do exist, where a null reference would crash
        // it.
        throw std::runtime_error("There is no button " + name + " among " + testing::PrintToString(ButtonNames()));
    }
    static BasicPopup* Popup() { return dynamic_cast<BasicPopup*>(PopupManager::GetCurrentPopup()); }

    /// No key, and no place that was left open.
    static bool IsFinished(const std::string& text)
    {
        // A dot between two letters betrays a key: "unit.names.rider" fails, while "1.5" and
        // "Done. Next" pass. Writing i + 1 < size keeps an empty text from wrapping round.
        for (size_t i = 1; i + 1 < text.size(); ++i)
            if (text[i] == '.' && std::isalpha(text[i - 1]) && std::isalpha(text[i + 1])) return false;
        return text.find_first_of("{}") == std::string::npos;
    }
    /// Those since the last call.
    std::vector<std::string> TakeWarnings()
    {
        std::vector<std::string> warnings;
        // The predicate also collects: it copies a warning before telling erase_if to drop it.
        // Other entries stay in the journal.
        std::erase_if(journal.entries, [&](const std::string& entry) {
            if (entry.starts_with("Warning")) warnings.push_back(entry);
            return entry.starts_with("Warning");
        });
        return warnings;
    }
};
