#pragma once

/// A part of the world that shares a climate. Only the map generator knows it, while it works.
struct WorldContinent {};
