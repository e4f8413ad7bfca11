/*
 * Checks the card that tells one player about another: its description, state tag, visible parts,
 * music and action buttons. Most tests open the same small match, bring it into a situation with
 * pairs of words, and then show the card of a player. What the card says depends on the relation
 * of the two, on what has been learned and on who is looking, so the situation has to be complete
 * before the card opens. One test watches a replay from a table server instead, and the last works
 * on opinion texts without a card.
 */
#include "client/assets/audio/AudioManager.h"
#include "client/core/events/GameEvents.h"
#include "client/core/settings/SettingsUtils.h"
#include "client/hud/players/OpinionTexts.h"
#include "client/hud/players/PlayerInfoPopup.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "stage/canvas/text/Markup.h"
#include "stage/sound/Sound.h"
#include "tests/client/session/story/StoryTest.h"
#include "tests/support/TableServer.h"
#include "tools/match/prepared/Arrangement.h"

namespace player_card_test {

using testing::EndsWith;
using testing::HasSubstr;
using Situation = std::vector<std::pair<const char*, const char*>>;

// Shared by Prepare and by the test that swaps in a new state, so both get a match from the same
// settings.
const std::vector<std::string> WORDS{"42", "--players", "3", "--size", "14", "--tribe", "rodevan"};

class PlayerCard : public StoryTest {
protected:
    // The body runs before the members are destroyed, which is why the stage is cleared here and
    // not left to later.
    ~PlayerCard() override
    {
        Stage::Clear(); // while the server is still there
        AudioManager::UseClips({});
    }

    // The pairs are applied in the order given, on top of a newly opened match.
    void Prepare(const Situation& situation)
    {
        OpenMatch(WORDS);
        for (const auto& [what, value] : situation) Arrange(what, value);
    }
    PlayerInfoPopup& Show(uint8_t player)
    {
        PlayerInfoPopup::ShowFor(player);
        // Gives the card one frame before anything is read from it.
        Run(1.0 / 60);
        return *Ref(PopupManager::GetCurrentPopup<PlayerInfoPopup>());
    }
    // The id is that of the action, such as "breakpeace". The card has to offer it, as the result
    // is used at once.
    static UIRoundButton& Action(PlayerInfoPopup& card, const char* id)
    {
        return *Ref(card.actionButtonContainer->Find(id))->Get<UIRoundButton>();
    }

    // Filled only by the replay test. The manager keeps a plain pointer to it, so it has to live
    // as long as the fixture.
    std::optional<TableServer> server;
};

TEST_F(PlayerCard, ShowsWhatThePlayerMayKnow)
{
    const struct {
        const char* name;
        Situation situation;
        uint8_t player;
        // A null state means that the header must carry no tag.
        const char *summary, *state;
        std::string parts; // Opinion, Relations, Locked, Actions
        // Sets what the words of the situation do not, such as a score. Left empty, it is skipped.
        std::function<void()> change = {};
    } cases[] = {
        {"oneself", {{"meet", "2"}}, 1, "playerinfopopup.you.description", nullptr, "R"},
        {"unmet", {}, 2, "playerinfo.triberelations.unknown", nullptr, ""},
        {"met", {{"meet", "2"}}, 2, "playerinfo.summary.ruledby", "neutral", "OLA"},
        {"war",
         {{"war", "2"}, {"learn", "diplomacy"}},
         2,
         "epithet.pathetic",
         "war",
         "ORA",
         [] { Match().GetPlayer(2).score = 0; }},
        {"peace, level",
         {{"peace", "2"}},
         2,
         "epithet.faithful",
         "peace",
         "OLA",
         [] { Match().GetPlayer(2).score = Match().GetPlayer(1).score; }},
        {"broken, ahead", {{"broken", "2"}}, 2, "epithet.terrible", "hostile", "OLA", [] { Match().GetPlayer(2).score = 9000; }},
        {"dead", {{"meet", "2"}, {"fall", "2"}}, 2, "playerinfo.summary.dead", nullptr, ""},
        {"dead by nobody",
         {{"fall", "2"}},
         2,
         "playerinfo.summary.dead.alone",
         nullptr,
         "",
         [] { Match().GetPlayer(2).killerId = 0; }},
        {"a person",
         {{"meet", "2"}},
         2,
         "playerinfo.summary.ruledby",
         "neutral",
         "LA",
         [] { Match().GetPlayer(2).AutoPlay = false; }},
        {"version 59", {{"meet", "2"}}, 2, "playerinfo.summary.ruledby", "neutral", "", [] { Match().Version = 59; }},
    };
    for (const auto& [name, situation, player, summary, state, parts, change] : cases) {
        SCOPED_TRACE(name);
        Prepare(situation);
        // After the arrangement, so that it has the last word, and before the card is shown.
        if (change) change();
        PlayerInfoPopup& card = Show(player);
        EXPECT_TRUE(Reads(card.Description(), summary)) << card.Description();
        const std::vector<UITextButton*> tags = card.header->object.Below<UITextButton>();
        EXPECT_EQ(tags.empty() ? "" : tags[0]->text(), state ? Localization::Get(std::string("diplomacy.state.") + state) : "");
        std::string shown;
        // Builds the letters in this fixed order, so the parts of a row must be written the same
        // way. "ORA" in the war row means opinion, relations and actions are visible and the
        // locked info is not. Without diplomacy learned, the peace row expects "OLA" instead.
        for (const auto& [part, letter] : {std::pair{card.opinionContainer, 'O'},
                                           {card.tribeRelationContainer, 'R'},
                                           {card.lockedInfoContainer, 'L'},
                                           {card.actionButtonContainer, 'A'}})
            if (part->IsActive()) shown += letter;
        EXPECT_EQ(shown, parts);
    }
}

TEST_F(PlayerCard, WhoOnlyWatchesIsNobodysRulerAndOffersNothing)
{
    // Called by itself first, because in the assignment below the right side is evaluated first
    // and the server would be made before the manager is asked for.
    Manager();
    Manager().backend = &server.emplace(TableServer::MakeMatch());
    Manager().OpenReplay(Guid::New(), {}, GameType::Multiplayer);
    Idle();
    // Keeps the view on player 1, which the next line chooses.
    Session().doAutoSwitchPlayers = false;
    Session().currentViewingPlayer = 1;
    PopupManager::RemoveAllPopups();
    // Peace is what puts the "breakpeace" button on the card.
    Arrange("peace", "2");
    // Player 1 is the one being viewed, but the card must speak of a ruler and not of "you".
    EXPECT_TRUE(Reads(Show(1).Description(), "playerinfo.summary.ruledby"));
    Popup()->Hide();

    UIRoundButton& button = Action(Show(2), "breakpeace");
    EXPECT_FALSE(button.buttonActive);
    // An inactive button still reacts and says why nothing can be done.
    button.OnButtonClicked();
    EXPECT_TRUE(Reads(Popup()->Description(), "actionbox.cantperformaction.description"));
}

TEST_F(PlayerCard, TheMusicOfThoseOneHasMetPlaysUntilItIsClosedInAnyWay)
{
    // Only player 2 is met, so player 3 is the one who must stay silent.
    Prepare({{"meet", "2"}});
    std::vector<const Sound*> tunes;
    // The clips are named after the tribes. The tune of player 2 is therefore tunes[1].
    for (const uint8_t id : {1, 2, 3})
        tunes.push_back(&Sound::Make(Format("music/{0}", Match().GetPlayer(id).tribe), 100, 1, std::vector<int16_t>(3000)));
    AudioManager::UseClips(tunes);
    // Lets 2.1 seconds pass in three steps, so that fades can finish before the list of playing
    // sounds is read.
    const auto playsSoon = [this] {
        for (int i = 0; i < 3; ++i) Run(0.7);
        return AudioManager::Playing();
    };
    // The escape key, the removal of all popups and the card's own Hide must each end the music.
    const std::function<void()> closings[] = {&Escape, &PopupManager::RemoveAllPopups, [] { Popup()->Hide(); }};
    for (const std::function<void()>& close : closings) {
        Show(2);
        EXPECT_THAT(playsSoon(), testing::ElementsAre(tunes[1]));
        close();
        EXPECT_THAT(playsSoon(), testing::IsEmpty());
    }
    Show(3);
    EXPECT_THAT(playsSoon(), testing::IsEmpty());
    Popup()->Hide();

    Show(2);
    // Lets the tune get going first, otherwise there would be nothing left to fade when the next
    // card opens.
    playsSoon();
    Popup()->Hide();
    Show(1); // while the other one still fades
    EXPECT_THAT(playsSoon(), testing::ElementsAre(tunes[0]));
}

TEST_F(PlayerCard, AnActionSaysWhatItDoesOrWhyNot)
{
    const auto offered = [] {
        PlayerDiplomacyExtensions::SendMessage(Match().GetPlayer(2), DiplomacyMessageType::PeaceRequest, 1);
    };
    // Written into the relation player 2 holds towards player 1, not the other way round.
    const auto founded = [] { PlayerDiplomacyExtensions::GetRelation(Match().GetPlayer(2), 1).EmbassyLevel = 1; };
    // The index counts from zero, so 1 is the second player.
    const auto notMyTurn = [] { Match().CurrentPlayerIndex = 1; };
    // Each row names the button, the text expected after pressing it and how it looks beforehand.
    // Breaking a peace must ask for confirmation even with InfoOnBuild switched off.
    const struct {
        Situation situation;
        const char *action, *answer;
        char look; // Active, Bought, Expensive
        std::function<void()> change = {};
    } cases[] = {
        {{{"meet", "2"}}, "peacetreaty", "technology.requirements", ' '},
        {{{"meet", "2"}, {"learn", "shields"}}, "peacetreaty", "actionbox.confirm.info.peacetreaty", 'A'},
        {{{"meet", "2"}, {"learn", "shields"}}, "peacetreaty", "actionbox.pendingpeacetreaty.description", ' ', offered},
        {{{"peace", "2"}}, "breakpeace", "actionbox.confirm.info.breakpeace", 'A', [] { SettingsUtils::InfoOnBuild.Set(false); }},
        {{{"peace", "2"}}, "breakpeace", "actionbox.cantperformaction.description", ' ', notMyTurn},
        {{{"meet", "2"}}, "establishembassy", "technology.requirements", ' '},
        {{{"meet", "2"}, {"learn", "diplomacy"}, {"stars", "0"}}, "establishembassy", "actionbox.insufficientfunds", 'E'},
        {{{"meet", "2"}, {"learn", "diplomacy"}}, "establishembassy", "actionbox.embassyestablished.description", 'B', founded},
    };
    for (const auto& [situation, action, answer, look, change] : cases) {
        SCOPED_TRACE(answer);
        Prepare(situation);
        if (change) change();
        UIRoundButton& button = Action(Show(2), action);
        // The first flag that is set decides the letter, and a blank stands for none of the three.
        EXPECT_EQ(button.buttonActive ? 'A' : button.buttonBought ? 'B' : button.buttonExpensive ? 'E' : ' ', look);
        // Pressed whatever it looks like, since a button that can't act has to explain itself in a
        // popup too.
        button.OnButtonClicked();
        EXPECT_TRUE(Reads(Popup()->Description(), answer)) << Popup()->Description();
        // Gives the turn back before the next row opens its match.
        Match().CurrentPlayerIndex = 0;
    }
}

TEST_F(PlayerCard, StaysOpenOverItsOrderAndANewState)
{
    Prepare({{"meet", "2"}, {"learn", "shields"}});
    // Without the info step the press sends the order at once, and no second popup covers the
    // card.
    SettingsUtils::InfoOnBuild.Set(false);
    PlayerInfoPopup& card = Show(2);
    const Ref<UIRoundButton> offer = Action(card, "peacetreaty");
    offer->OnButtonClicked();
    // Waits for both: the order is worked off and the offer has arrived in player 2's messages.
    RunUntil([] { return !Pump().IsProcessing() && !Match().GetPlayer(2).messages.empty(); });
    // The reference is tested as well, because the button must survive the order and is used again
    // below.
    ASSERT_TRUE(card.IsShowing() && offer);
    RunUntil([&] { return !offer->buttonActive; }, 60);

    // In a newly made match nobody has met, so the open card has to change from a known player to
    // an unknown one.
    Session().UpdateGameStateImmediate(PreparedMatch::Make(WORDS).current, StateUpdateReason::Unknown);
    GameEvents::OnFinishedProcessing.Raise();
    EXPECT_TRUE(Reads(card.Description(), "playerinfo.triberelations.unknown"));
}

TEST_F(PlayerCard, PutsOpinionsIntoWords)
{
    // Values on and just past the limits: 2.0 is still decent and 2.1 great, -2.0 is poor and -2.1
    // horrible.
    for (const auto& [value, word] : {std::pair{2.1f, "great"},
                                      {2.0f, "decent"},
                                      {0.5f, "indifferent"},
                                      {-0.5f, "indifferent"},
                                      {-2.0f, "poor"},
                                      {-2.1f, "horrible"}})
        EXPECT_THAT(OpinionTexts::GetOpinionTextFromValue(value, true), EndsWith(word));
    for (const auto& [value, color] : {std::pair{0.0f, "FFCC00"}, {1.0f, "00CC33"}, {-5.0f, "FF3300"}})
        EXPECT_THAT(OpinionTexts::GetOpinionTextFromValue(value, true), HasSubstr(color));

    // Sorted by strength regardless of sign, so that removing the last one takes away the weakest.
    std::vector<std::pair<OpinionType, float>> reasons{
        {OpinionType::Weak, -3}, {OpinionType::Brave, 2}, {OpinionType::Peaceful, 1}, {OpinionType::Like, 0.5f}};
    std::map<std::string, Color> colors;
    // One reason fewer on each pass. Four and three reasons give the same list, because at most
    // three are named and "like" is left out.
    for (const char* const list : {"weak, brave and peaceful", "weak, brave and peaceful", "weak and brave", "weak"}) {
        std::string plain = Markup(OpinionTexts::GetLocalizedTopReasons(reasons, colors), true).plain;
        // Removes the bytes outside ASCII, which have their top bit set, so that the plain words
        // can be compared.
        std::erase_if(plain, [](char letter) { return letter & 0x80; }); // the room before a tag
        EXPECT_EQ(plain, list);
        // The call fills the map by word, and a reason that counts against someone, here -3, is
        // red.
        EXPECT_EQ(colors["weak"], ColorConstants::red);
        reasons.pop_back();
    }
}

} // namespace player_card_test
