#pragma once

#include "tools/artist/pictures/Looks.h"
#include "tools/artist/pictures/Paper.h"

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

/// What a motif is asked to draw.
struct Order {
    Spot d;
    const Look& look; // of the tribe or skin in the name; the neutral one when there is none
    int level = -1;   // the number in the name
    std::string word; // the free part of the name
    bool styled = false;
    std::string_view skin = {}; // of the name, empty for tribes
    const Looks* looks = nullptr;
    std::string_view names = {}; // what the motif claims
};

/// A motif claims a family of names and draws all of them:
///
///     {"House_{level}_{style}", DrawHouse}
///
/// {style} is a tribe, a skin or both, {level} a number, {wind} a direction or Center, {word} anything, {tint} one of "tint", "_tint", "-tint" or nothing, and what
/// stands in brackets may be missing. With {tint}, or {_front|_tint} where the two are called otherwise, the same drawing gives two
/// pictures (Paper::LayTinted).
struct Motif {
    std::string_view names;
    void (*draw)(const Order&);
    std::optional<Extent> reach = {}; // what the picture may cover, where it is more than its atlas grants
    bool whole = false;               // keeps that frame as it is and is not trimmed to what is visible
    double border = 0;                // of pictures that are stretched: what keeps its size on all sides, in units
};

struct Match {
    const Look* look = nullptr;
    std::string skin;
    int level = -1;
    std::string word;
    bool tint = false;
};
std::optional<Match> MatchName(std::string_view pattern, std::string_view name, const Looks& looks);

/// One table for each kind of motif.
std::span<const Motif> LandMotifs();
std::span<const Motif> NatureMotifs();
std::span<const Motif> HouseMotifs();
std::span<const Motif> HeadMotifs();
std::span<const Motif> PeopleMotifs();
std::span<const Motif> ShipMotifs();
std::span<const Motif> BeastMotifs();
std::span<const Motif> BuildingMotifs();
std::span<const Motif> MonumentMotifs();
std::span<const Motif> EffectMotifs();
std::span<const Motif> SignMotifs();
std::span<const Motif> SurfaceMotifs();
std::span<const Motif> KitMotifs();
std::span<const Motif> AvatarMotifs();
std::span<const Motif> PanoramaMotifs();
std::span<const Motif> SkyMotifs();
std::span<const Motif> WeeklyMotifs();
std::span<const Motif> ExtraMotifs();

const std::vector<std::span<const Motif>>& AllMotifs();

/// Draws any other picture on this spot, for signs that are put together from what stands on the map.
void DrawNamed(Spot d, const Order& o, std::string_view name);

constexpr double BOX = 0.01; // a unit of the interface on the paper

/// Room around a form of the interface that has this half size, for its shadow.
constexpr Extent Room(double x, double y) { return {-x * BOX, -y * BOX, x * BOX, y * BOX}; }
