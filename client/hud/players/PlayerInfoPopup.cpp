/*
 * Fills the card of a player from the match and keeps it in step while it is open. ShowFor sets
 * the data and then shows the card; Refresh rebuilds all of its texts, relations and offers, and
 * runs again on the events heard while the card is enabled. The texts hold links, and MakeTag
 * turns these into buttons with the help of the state key and colours that the text methods store
 * first. Music is brought in by Show and faded out when the card is disabled.
 */
#include "client/hud/players/PlayerInfoPopup.h"

#include "base/Format.h"
#include "client/assets/audio/AudioManager.h"
#include "client/core/GameManager.h"
#include "client/core/events/GameEvents.h"
#include "client/hud/players/OpinionTexts.h"
#include "client/hud/players/RulerName.h"
#include "client/input/InputManager.h"
#include "client/session/ClientBase.h"
#include "client/ui/paper/PaperSheet.h"
#include "client/ui/popups/Dialogs.h"
#include "client/ui/text/LinkButtons.h"
#include "client/ui/text/LocalizationUtils.h"
#include "client/ui/text/PlayerNames.h"
#include "client/ui/text/RichTextExtension.h"
#include "logic/data/GameLogicData.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/queries/PlayerExtensions.h"
#include "stage/canvas/text/Label.h"

#include <algorithm>

namespace {

constexpr auto CARD_MUSIC = AudioManager::AudioSourceTypes::TribeMusic;
constexpr float CARD_MUSIC_FADE = 0.6f;

/// How two tribes stand, and what the one calls the other's ruler.
struct Standing {
    // Also the title's key in the popup of the header's tag; with ".description" added it gives
    // that popup's text.
    const char* stateKey;
    Color color;
    // Both stay null between neutral tribes, and the ruler's name then stands without an epithet.
    const char *epithetWhenAhead = nullptr, *epithet = nullptr;
};

// The order counts: peace comes first, and a broken peace goes before war, so two tribes to whom
// both apply read as hostile in gray and not as at war.
Standing StandingOf(const PlayerState& local, const PlayerState& viewed, const GameState& state)
{
    if (PlayerDiplomacyExtensions::HasPeaceWith(local, viewed.Id))
        return {"diplomacy.state.peace", ColorConstants::green, "epithet.divine", "epithet.faithful"};
    if (PlayerDiplomacyExtensions::HasBrokenPeaceWith(local, viewed.Id))
        return {"diplomacy.state.hostile", ColorConstants::gray, "epithet.terrible", "epithet.pathetic"};
    if (PlayerDiplomacyExtensions::HasWarWith(local, viewed, state))
        return {"diplomacy.state.war", ColorConstants::red, "epithet.terrible", "epithet.pathetic"};
    return {"diplomacy.state.neutral", ColorConstants::yellow};
}

/// Lines are as high as a label's own letters, and tags need more: so the label's are larger, and this text keeps to smaller ones.
constexpr float TAG_LINE_SIZE = 25;
std::string InSmallerLetters(std::string text)
{
    constexpr std::string_view OWN_SIZE = "<size=100%>";
    const std::string smaller = Format("<size={0}>", RichTextExtension::FONT_SIZE);
    // A tag for 100% would bring back the label's own larger size in the middle of the text, so
    // each is replaced. The search ends because the new tag holds a plain number and no percent
    // sign.
    for (size_t at; (at = text.find(OWN_SIZE)) != text.npos;) text.replace(at, OWN_SIZE.size(), smaller);
    return smaller + text;
}

} // namespace

void PlayerInfoPopup::ShowFor(uint8_t id)
{
    const PlayerState* const player = GameManager::LocalPlayer() ? GameManager::GetGameState()->TryGetPlayer(id) : nullptr;
    if (!player) return;
    PlayerInfoPopup& popup = PopupManager::GetPlayerInfoPopup();
    // Must come before Show, which looks at the stored player to decide on the music.
    popup.SetData(*player);
    popup.Show(InputManager::GetInputPosition());
}

void PlayerInfoPopup::Init()
{
    BasicPopup::Init();
    // The header holds the tag of the diplomatic state and the opinion text those of the reasons;
    // MakeTag serves both.
    for (const Ref<Label>& text : {header, opinionText}) {
        LinkButtons& keeper = *tags.emplace_back(text->object.Add<LinkButtons>());
        keeper.Keep(std::bind_front(&PlayerInfoPopup::MakeTag, this), RichTextExtension::TRIBE_BUTTON_OFFSET_SIZE,
                    text == header);
    }
}

// Needs a local player, which ShowFor has made sure of. Who is looking is stored as well, so that
// Refresh can tell when the device has changed hands.
void PlayerInfoPopup::SetData(const PlayerState& player)
{
    playerId = player.Id;
    viewerId = GameManager::LocalPlayer()->Id;
    SetButtonData({PopupButtonData::Back()});
    ClearExistingButtons();
    Refresh();
}

// ---- What it says

void PlayerInfoPopup::Refresh()
{
    const PlayerState* const local = GameManager::LocalPlayer();
    const PlayerState* const viewed = local ? GameManager::GetGameState()->TryGetPlayer(playerId) : nullptr;
    // On a shared device the next player would otherwise see a card written for the one before.
    if (!viewed || local->Id != viewerId) return Hide();
    const GameState& state = *GameManager::GetGameState();
    const bool isAlive = PlayerExtensions::IsAlive(*viewed, state), isMet = PlayerExtensions::KnowsPlayer(*local, playerId);

    // Set anew each time and before the texts: SetDeadText and SetAliveText read it back through
    // Header(), and the latter adds the state's link to it, which would pile up from refresh to
    // refresh.
    SetHeader(ClientPlayerExtensions::GetLocalizedTribeName(*viewed, state));
    // Off by default; only ShowOpinion turns it on again.
    opinionContainer->SetActive(false);
    // Death goes before all else, even for a player never met. A spectator does not get the text
    // for "you" and falls through to the cases after it.
    if (!isAlive)
        SetDeadText(*viewed);
    else if (viewed == local && !GameManager::Client()->IsSpectating())
        SetDescription(Localization::Get("playerinfopopup.you.description"));
    else if (isMet)
        SetAliveText(*viewed);
    else
        SetDescription(Localization::Get("playerinfo.triberelations.unknown"));
    playerInfoIcon->SetData(*viewed, *local, PlayerInfoIcon::Mood::DataBased, true, true); // by the opinion as it is now

    const int32_t income = PlayerDiplomacyExtensions::GetTotalIncomeFromEmbassiesAndDividend(*local, *viewed, state);
    embassyIncomeContainer->SetActive(income > 0);
    embassyIncomeText->SetText('+' + std::to_string(income));

    // One's own relations need no technology; those of others need Diplomacy. If just that is
    // lacking, the locked notice takes their place.
    const bool showsRelations = isAlive && isMet && (viewed == local || !MissingTech(*local, TechData::Type::Diplomacy));
    lockedInfoContainer->SetActive(isAlive && isMet && !showsRelations && state.Version >= VersionManager::DIPLOMACY_VERSION);
    if (showsRelations)
        UpdateTribeRelations(*viewed);
    else
        tribeRelationContainer->SetActive(false);
    // Buttons may be made or destroyed here, so the button state is refreshed after it.
    UpdateDiplomacyActionButtons(*viewed);
    RefreshButtonState(); // and with it the ways of the focus
}

const TechData* PlayerInfoPopup::MissingTech(const PlayerState& player, TechData::Type type)
{
    const GameLogicData& rules = GameManager::GetGameState()->GetGameLogicData();
    // A tribe may have its own form of a technology, and it is this form that is looked up among
    // those learnt. If the rules have none, nothing counts as missing.
    const TechData* const own = rules.GetOverride(rules.TryGetData(type), rules.TryGetData(player.tribe));
    return own && !PlayerExtensions::HasTech(player, own->type()) ? own : nullptr;
}

void PlayerInfoPopup::SetDeadText(const PlayerState& player)
{
    const GameState& state = *GameManager::GetGameState();
    // An empty name means that no killer can be named, and picks the text for that.
    const std::string killer = ClientPlayerExtensions::GetLocalizedTribeName(state.TryGetPlayer(player.killerId), state);
    SetDescription(Localization::Get(killer.empty() ? "playerinfo.summary.dead.alone" : "playerinfo.summary.dead", Header(),
                                     killer, player.killedTurn));
}

void PlayerInfoPopup::SetAliveText(const PlayerState& player)
{
    const GameState& state = *GameManager::GetGameState();
    const PlayerState& local = *GameManager::LocalPlayer();
    const Standing standing = StandingOf(local, player, state);
    // Under peace, a viewed player with 800 points against 500 is divine; at 500 or fewer,
    // faithful. A tie counts as not ahead.
    const char* const epithet = player.score > local.score ? standing.epithetWhenAhead : standing.epithet;
    const std::string ruler = epithet ? Localization::Get(epithet, RulerName(player)) : RulerName(player);
    SetDescription(Localization::Get("playerinfo.summary.ruledby", Header(), ruler));

    // Stored before the header gets its link, since MakeTag reads both for that tag.
    relationStateKey = standing.stateKey;
    relationColor = standing.color;
    SetHeader(Header() + ' ' + RichTextExtension::GetLinkedText(Localization::Get(relationStateKey)));

    // Has to run before ShowOpinion reads the values, and before Refresh sets the icon by them.
    player.opinions->UpdateOpinions(state, player);
    if (player.AutoPlay && state.Version >= VersionManager::DIPLOMACY_VERSION) ShowOpinion(player);
}

void PlayerInfoPopup::ShowOpinion(const PlayerState& player)
{
    // The other way round from Refresh, which asks whether the viewer has met this player: here it
    // is whether this player has met the viewer.
    const bool knows = PlayerExtensions::KnowsPlayer(player, viewerId);
    const float opinion = player.opinions->GetOpinion(viewerId);
    // Fills opinionColors too, and so must come before the text whose tags take their colours from
    // it.
    const std::string reasons = OpinionTexts::GetLocalizedTopReasons(player.opinions->GetReasons(viewerId), opinionColors);
    opinionContainer->SetActive(true);
    relationText->object.SetActive(knows);
    relationText->SetText(OpinionTexts::GetOpinionTextFromValue(opinion, knows));
    // Hidden only if they know the viewer but have no reasons to give.
    opinionText->object.SetActive(!knows || !reasons.empty());
    opinionText->SetFontSize(knows ? TAG_LINE_SIZE : RichTextExtension::FONT_SIZE);
    opinionText->SetText(!knows            ? Localization::Get("opinion.noopinion")
                         : reasons.empty() ? ""
                                           : InSmallerLetters(Localization::Get("playerinfo.summary.reasons", reasons)));

    // Maps the opinion to a place from 0 to 1: 1.5 gives 0.75, 0 the middle, and -6 is held at the
    // left end. Equal anchors pin the knob to that one point.
    const Vec2 knob{std::clamp(opinion / OPINION_RANGE, -1.0f, 1.0f) / 2 + 0.5f, 0.5f};
    relationSlider->object.Parent()->SetActive(knows);
    relationSlider->SetAnchors(knob, knob);
}

// ---- The tags in its texts

void PlayerInfoPopup::ClearExistingButtons()
{
    for (const Ref<LinkButtons>& keeper : tags) keeper->Clear();
}

// Makes the button for one link. An id with the opinion prefix is a reason, and the rest of the id
// is its name; any other link is the header's state.
Box* PlayerInfoPopup::MakeTag(const TextLink& link, Object& parent)
{
    const bool isReason = link.id.starts_with(RichTextExtension::OPINION_LINK_NAME);
    const std::string reason = isReason ? link.id.substr(RichTextExtension::OPINION_LINK_NAME.size()) : "";
    const std::string key = isReason ? "opinion.reason." + reason : relationStateKey;

    UITextButton& tag = *tagTemplate->Make(parent).Get<UITextButton>();
    tag.object.name = isReason ? "Reason" : "State";
    tag.SetText(link.text);
    // contains() is asked first because the index operator would add an entry for a name that is
    // not there.
    tag.bgColorStates.defaultColor = opinionColors.contains(reason) ? opinionColors[reason] : relationColor;
    if (tag.bgColorStates.defaultColor == ColorConstants::yellow) { // which holds no white letters
        tag.object.Get<PaperSheet>()->SetGreyPaper(false);
        tag.labelColorStates.defaultColor = tag.labelColorStates.hoverColor = Color::Named("Ink");
    }
    tag.UpdateColors();
    // Takes a copy of the key, as the stored state key may change with a refresh. The texts are
    // looked up at the click.
    tag.OnClickedSignal.Add(*this,
                            [key] { ShowOneButtonPopup(Localization::Get(key), Localization::Get(key + ".description")); });
    return &tag.rectTransform();
}

void PlayerInfoPopup::ShowOneButtonPopup(std::string title, std::string text)
{
    Dialogs::Tell(LocalizationUtils::CapitalizeString(title), std::move(text));
}

// ---- While it is open

void PlayerInfoPopup::Show(Vec2 origin)
{
    BasicPopup::Show(origin);
    const PlayerState* const local = GameManager::LocalPlayer();
    // The card may not have opened, and a player not yet met gets no music. The flag set below
    // tells OnDisabled that there is something to fade out.
    if (!IsShowing() || !local || !PlayerExtensions::KnowsPlayer(*local, playerId)) return;
    playsMusic = true;
    BringInMusic();
}

void PlayerInfoPopup::BringInMusic()
{
    const PlayerState* const player = GameManager::LocalPlayer() ? GameManager::GetGameState()->TryGetPlayer(playerId) : nullptr;
    const Voice* const voice = AudioManager::GetAudioSource(CARD_MUSIC);
    if (!player || !voice) return;
    const Sound* const clip = AudioManager::GetTribeMusic(player->tribe, player->GetVisualSkin());
    // Starts in silence: the volume goes to 0 at once, the clip begins, and then it rises over 0.6
    // seconds.
    const auto start = [clip] {
        AudioManager::FadeAudioSource(CARD_MUSIC, 0, 0);
        AudioManager::Play(CARD_MUSIC, clip);
        AudioManager::FadeAudioSource(CARD_MUSIC, 1, CARD_MUSIC_FADE);
    };
    // If nothing plays, the clip starts. If the same one still sounds, perhaps fading after a card
    // just closed, it is only raised again and not restarted. Another clip is faded out first and
    // the new one started after that.
    if (!voice->IsPlaying())
        start();
    else if (voice->sound == clip)
        AudioManager::FadeAudioSource(CARD_MUSIC, 1, CARD_MUSIC_FADE);
    else
        AudioManager::FadeAudioSource(CARD_MUSIC, 0, CARD_MUSIC_FADE, Ease::Linear, [card = Ref(*this), start] {
            // This runs when the fade has ended, and by then the card may be gone or closed.
            if (card && card->IsShowing()) start();
        });
}

void PlayerInfoPopup::OnEnabled()
{
    BasicPopup::OnEnabled();
    for (Event<>* const event : {&GameEvents::OnStartedProcessing, &GameEvents::OnFinishedProcessing, &GameEvents::OnPassPlayer})
        heard.push_back(event->Add(*this, [this] { Refresh(); }));
}

void PlayerInfoPopup::OnDisabled()
{
    BasicPopup::OnDisabled();
    // Without this the next OnEnabled would put a second set of subscriptions beside the first.
    heard.clear();
    // Clears the flag as it reads it, so a card that never brought in music leaves the voice
    // alone.
    if (std::exchange(playsMusic, false)) AudioManager::FadeAudioSource(CARD_MUSIC, 0, CARD_MUSIC_FADE);
}
