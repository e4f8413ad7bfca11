/*
 * Cuts convex polygons along straight lines and blends what their corners carry at the cut. LeftOf
 * does the cutting; Between makes a pie of two such cuts, and Outside goes round a circle in
 * narrow pies, cuts these across and gathers them with Add. The cutting methods return new pieces
 * and leave their own as they were.
 */
#include "stage/canvas/Pieces.h"

Pieces Pieces::LeftOf(Vec2 point, Vec2 direction) const
{
    const auto distance = [&](Vec2 p) { return direction.x * (p.y - point.y) - direction.y * (p.x - point.x); };
    Pieces left;
    for (const Piece& piece : all) {
        Piece cut;
        for (size_t i = 0; i < piece.size(); ++i) {
            const Corner &from = piece[i], &to = piece[(i + 1) % piece.size()];
            const float a = distance(from.at), b = distance(to.at);
            if (a >= 0) cut.push_back(from);
            if ((a >= 0) != (b >= 0)) {
                // The signs differ here, so a - b is not zero: a = 3 and b = -1 put the cut at
                // 0.75 of the way.
                const float share = a / (a - b);
                cut.push_back({Mix(from.at, to.at, share), Mix(from.page, to.page, share), Mix(from.cover, to.cover, share)});
            }
        }
        if (cut.size() > 2) left.all.push_back(std::move(cut));
    }
    return left;
}

Pieces Pieces::Between(Vec2 middle, float from, float to) const
{
    return LeftOf(middle, Vec2::FromAngle(from)).LeftOf(middle, -Vec2::FromAngle(to));
}

Pieces Pieces::Outside(Vec2 middle, float radius, float fade) const
{
    constexpr int SIDES = 72; // of what stands for the circle
    constexpr float STEP = 360.0f / SIDES;
    const float inner = std::max(radius - fade / 2, 0.0f), outer = radius + fade / 2;
    Pieces outside;
    for (int i = 0; i < SIDES; ++i) {
        const Pieces sector = Between(middle, i * STEP, (i + 1) * STEP);
        const Vec2 from = Vec2::FromAngle(i * STEP), to = Vec2::FromAngle((i + 1) * STEP);
        // from - to runs clockwise, so its left is the side away from the middle.
        outside.Add(sector.LeftOf(middle + to * outer, from - to));
        Pieces edge = sector.LeftOf(middle + to * inner, from - to).LeftOf(middle + from * outer, to - from);
        // Radius 10 and fade 2 put the rims at 9 and 11, and a corner at 10 keeps half of its
        // cover.
        for (Piece& piece : edge.all)
            for (Corner& corner : piece) corner.cover *= ((corner.at - middle).Length() - inner) / std::max(fade, 1e-6f);
        outside.Add(std::move(edge));
    }
    return outside;
}

void Pieces::Add(Pieces more)
{
    all.insert(all.end(), std::make_move_iterator(more.all.begin()), std::make_move_iterator(more.all.end()));
}
