/*
 * Fills the display of a city from the state of the match: a ribbon with name, mark and income,
 * and a bar of growth. CityStatusDisplay::SetCity is the entry; it turns away cities without owner
 * or state, which the plate relies on, then passes the data to both parts. The plate first sets
 * texts and switches its parts on or off, and only then measures itself in UpdateSize. If it is
 * hidden at that time, the measuring waits for OnEnabled. Selection only shifts the whole display,
 * and Rest undoes that at once.
 */
#include "client/mapview/cities/CityStatusDisplay.h"

#include "client/assets/UIIconData.h"
#include "client/core/seams/IMatchView.h"
#include "client/core/seams/Seam.h"
#include "client/mapview/cities/City.h"
#include "client/mapview/tiles/Tile.h"
#include "client/ui/kit/ColorConstants.h"
#include "client/ui/kit/ColorUtil.h"
#include "logic/diplomacy/PlayerDiplomacyExtensions.h"
#include "logic/model/GameState.h"
#include "logic/model/map/MapDataExtensions.h"
#include "logic/queries/TileDataExtensions.h"
#include "stage/motion/Tween.h"

namespace {

constexpr float LABEL_UNIT = 0.01f;                            // of the world
constexpr float RIBBON_HEIGHT = 0.32f, RIBBON_ENDS = 0.13f;    // its height is that of its picture, which the template scales
constexpr float SEGMENT_HEIGHT = 0.16f, FRAME_OVERLAP = 0.05f; // neighbours share a line of their frames
constexpr Color INK_ON_PALE{0.13f, 0.10f, 0.28f, 1};

IMatchView& Match() { return Seam<IMatchView>::Get(); }

// Without a sprite it counts as 0, so the layout closes up.
float HalfWidth(const Picture& picture) { return picture.sprite ? picture.sprite->Size().x * picture.object.scale.x / 2 : 0; }
float Width(const Label& label) { return label.WantedSize().x * LABEL_UNIT * label.object.scale.x; }

} // namespace

// ---- The plate

void CityStatusNameContainer::SetCity(const City& city)
{
    // Owner and state are used unchecked; the caller must have made sure of both.
    const PlayerState& owner = *city.Owner();
    const ImprovementState& state = *city.State();
    const bool isRobbed = state.HasEffect(ImprovementEffect::robbed);
    label->SetTags(city.IsCapital());
    label->SetText(city.IsCapital() ? "<u>" + state.name + "</u>" : state.name);
    const Color color = ClientPlayerExtensions::GetPlayerColor(owner);
    // Weighs the channels by how bright they look: yellow gives 0.9 and gets dark ink, pure red
    // gives 0.3 and keeps white.
    const bool isPale = 0.3f * color.r + 0.6f * color.g + 0.1f * color.b > 0.55f;
    label->SetTint(isRobbed ? ColorConstants::red : isPale ? INK_ON_PALE : WHITE);
    label->SetEdge(isRobbed ? WHITE : CLEAR);
    workLabel->SetTint(isPale ? INK_ON_PALE : WHITE);
    // Only the hue comes from the player; the ribbon keeps its own transparency.
    bg->SetTint(color.WithAlpha(bg->tint.a));
    SetMark(city, owner);
    const GameState& match = *Match().State();
    const PlayerState* const local = Match().LocalPlayer();
    // A robbed city passes 0, which hides the income. Otherwise it is reckoned for the local
    // player, if there is one.
    SetWork(isRobbed ? 0
            : local  ? TileDataExtensions::CalculateWork(*city.GetTile()->Data(), match, *local, state.level)
                     : TileDataExtensions::CalculateWork(*city.GetTile()->Data(), match, state.level));
    riotIconContainer->SetActive(isRobbed);
    // Must come last, as the width depends on the texts and on which parts are active.
    UpdateSize();
}

void CityStatusNameContainer::SetMark(const City& city, const PlayerState& owner)
{
    const PlayerState* const local = Match().LocalPlayer();
    const bool isCapital = city.IsCapitalOf(owner.Id);
    // An embassy mark is for a foreign capital in which the local player has an embassy. It goes
    // before the marks for one's own capital and for a city connected to it.
    const bool hasEmbassy =
        isCapital && local && local->Id != owner.Id && PlayerDiplomacyExtensions::HasEmbassyWith(*local, owner);
    const uint8_t connected = city.State()->connectedToCapitalOfPlayer;
    const bool isOwn = Match().IsViewing(owner.Id) && (isCapital || (connected && Match().IsViewing(connected)));
    LeftIconContainer->SetActive(hasEmbassy || isOwn);
    if (!hasEmbassy && !isOwn) return;
    // The embassy exists but is not active: the mark stays, on black instead of blue.
    const bool isAtWar = hasEmbassy && !PlayerDiplomacyExtensions::HasActiveEmbassyWith(*local, owner, *Match().State());
    leftIcon->SetSprite(UIIconData::Get().GetSprite(hasEmbassy ? UIIcon::embassy : isCapital ? UIIcon::Capital : UIIcon::Roads));
    leftIconBackground->SetTint(isAtWar ? BLACK : ColorConstants::blue);
    // Makes the icon as wide as its background: a half width of 0.1 and a sprite 0.5 wide give a
    // scale of 0.4.
    leftIcon->object.SetScale(HalfWidth(*leftIconBackground) * 2 / leftIcon->sprite->Size().x);
}

void CityStatusNameContainer::SetWork(int32_t work)
{
    workContainer->SetActive(work > 0);
    workLabel->SetText(std::to_string(work));
}

void CityStatusNameContainer::OnEnabled()
{
    if (isDirty) UpdateSize();
}

void CityStatusNameContainer::UpdateSize()
{
    isDirty = !IsOn();
    if (isDirty) return;
    // x is the right end of the row so far, while parts are placed by their middle. A name 0.4
    // wide without other parts stands at 0.23 and moves x to 0.46; the row then shifts by -0.23
    // and the ribbon becomes 0.59 wide.
    float x = 0;
    const auto place = [&](Object& part, float at) { part.SetPosition({at, part.position.y}); };
    if (LeftIconContainer->IsActive()) {
        const float half = HalfWidth(*leftIconBackground);
        place(*LeftIconContainer, half + 0.012f);
        x = 2 * half + 0.012f;
    }
    const float name = Width(*label);
    place(label->object, x + 0.03f + name / 2);
    x += name + 0.06f;
    if (workContainer->IsActive()) {
        const float icon = 2 * HalfWidth(*workIcon), text = Width(*workLabel);
        place(*workContainer, x + 0.015f);
        // Icon and text are placed from the container's own origin, not from the start of the row.
        place(workIcon->object, icon / 2);
        place(workLabel->object, icon + 0.012f + text / 2);
        x += icon + text + 0.027f;
    }
    if (riotIconContainer->IsActive()) {
        place(*riotIconContainer, x + 0.08f);
        x += 0.172f;
    }
    place(*contentTransform, -x / 2);
    // The size is multiplied by the picture's scale later, so the width is divided by it here.
    bg->SetSize({(x + RIBBON_ENDS) / bg->object.scale.x, RIBBON_HEIGHT});
}

// ---- The growth

void CityStatusProgressSegment::Show(float left, float width, Color color, bool hasDot, Color dotColor)
{
    // The pictures are centred, hence the half width. Each reaches 0.025 beyond its share on both
    // sides to overlap its neighbours.
    object.SetPosition({left + width / 2, 0});
    frame->SetSize({width + FRAME_OVERLAP, SEGMENT_HEIGHT + FRAME_OVERLAP});
    background->SetSize({width + FRAME_OVERLAP, SEGMENT_HEIGHT + FRAME_OVERLAP});
    background->SetTint(color);
    dot->object.SetActive(hasDot);
    dot->SetTint(dotColor);
}

void CityStatusProgressBar::SetFieldsDataAndUpdate(int32_t totalFields, int32_t filledFields, int32_t dots)
{
    // With the default measures 2 fields are 0.59 wide and 3 are 0.86; 4 would be 1.13 and are
    // held at 1, so each gets 0.25. There must be at least one field, as the width is divided by
    // their number.
    const float width = std::min(minWidth + centerFieldWidth * float(totalFields - 2), maxWidth),
                each = width / float(totalFields);
    // Segments are kept between calls; only the surplus is destroyed and only the lacking ones are
    // made.
    while (int32_t(segments.size()) > totalFields) {
        segments.back()->object.Destroy();
        segments.pop_back();
    }
    while (int32_t(segments.size()) < totalFields) segments.push_back(segment->Make(object).Get<CityStatusProgressSegment>());
    for (int32_t i = 0; i < totalFields; ++i) {
        // A negative count fills as many fields in the negative colour: -2 colours the first two.
        // Dots beyond the last field are not shown.
        const bool isFilled = i < std::abs(filledFields);
        segments[size_t(i)]->Show(each * float(i) - width / 2, each,
                                  !isFilled          ? baseColor
                                  : filledFields < 0 ? negativeColor
                                                     : fillColor,
                                  i < dots, isFilled ? WHITE : BLACK);
    }
}

// ---- Both

void CityStatusDisplay::SetCity(const City& city)
{
    const PlayerState* const owner = city.Owner();
    const ImprovementState* const state = city.State();
    if (!owner || !state) return;
    nameContainer->SetCity(city);
    const int32_t units = MapDataExtensions::GetCityUnitCount(Match().State()->Map, city.GetTile()->Coordinates());
    // A city of level 2 has 3 fields, with its xp as the filled ones and its units as dots.
    progressBar->SetFieldsDataAndUpdate(state->level + 1, state->xp, units);
    progressBar->object.SetActive(Match().IsViewing(owner->Id));
}

void CityStatusDisplay::SetSelected(bool selected)
{
    // Selecting again what is selected does not start the movement anew.
    if (std::exchange(isSelected, selected) == selected) return;
    MoveTo(object, {object.position.x, selected ? -0.2f : 0}, 0.2f);
}

void CityStatusDisplay::Rest()
{
    isSelected = false;
    // A movement still running would carry the display away from its place again.
    StopTweens(object);
    object.SetPosition({object.position.x, 0});
}

void CityStatusDisplay::ReturnToPool()
{
    IsUsed = false;
    // The next city to get this display must find it unselected and at height 0.
    Rest();
    object.SetActive(false);
    ObjectPool::ReturnObject(*this);
}
