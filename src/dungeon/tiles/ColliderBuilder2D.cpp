/*
 * Gives the chunks of a tile map edge colliders along the outlines of their box tiles. For each
 * chunk the sides of all boxes are gathered, those shared by two tiles are dropped, and the rest
 * are joined to lines, one collider for each. The steps depend on their order, since joining
 * compares points exactly and relies on the welding done before. Colliders from an earlier build
 * are reused.
 */
#include "dungeon/tiles/ColliderBuilder2D.h"

#include "dungeon/tiles/BuilderUtil.h"
#include "dungeon/tiles/SpriteChunk.h"
#include "dungeon/tiles/spkTileMap.h"
#include "dungeon/tiles/spkTileMapData.h"
#include "engine/physics/Collider.h"
#include "render/spkSpriteCollectionData.h"

namespace {
struct Edge {
    Vector2 start, end;

    Vector2 Direction() const { return (end - start).Normalized(); }
    // The same for both ways along it.
    auto Place() const { return std::minmax({std::pair(start.x, start.y), std::pair(end.x, end.y)}); }
};

// The sides of the tiles' boxes, counter-clockwise, relative to the chunk.
std::vector<Edge> EdgesOf(const spkTileMap& map, const SpriteChunk& chunk) {
    const spkTileMapData& data = *map.data;
    const std::vector<spkSpriteDefinition>& sprites = map.SpriteCollectionInst()->spriteDefinitions;
    Vector2 origin = data.GetTilePosition(chunk.startX, chunk.startY);
    std::vector<Edge> edges;
    for (int i = 0; i < static_cast<int>(chunk.spriteIds.size()); ++i) {
        int rawTile = chunk.spriteIds[i], tile = BuilderUtil::GetTileFromRawTile(rawTile);
        // Empty cells, ids outside the collection and tiles with a prefab add no edges.
        if (tile < 0 || tile >= static_cast<int>(sprites.size()) || data.GetTilePrefab(tile)) continue;
        const spkSpriteDefinition& sprite = sprites[tile];
        if (sprite.colliderType != spkSpriteDefinition::ColliderType::Box || sprite.colliderVertices.size() < 2)
            continue;
        // The ids run row by row: in a chunk 4 wide, index 6 is column 2 of row 1.
        Vector2 place = data.GetTilePosition(chunk.startX + i % chunk.Width(), chunk.startY + i / chunk.Width());
        // A box keeps its centre first and half its size second.
        Vector2 center = sprite.colliderVertices[0], half = sprite.colliderVertices[1];
        auto corner = [&](float x, float y) {
            Vector2 inTile = BuilderUtil::ApplySpriteVertexTileFlags(data, center + half * Vector2(x, y), rawTile);
            return place - origin + inTile;
        };
        Vector2 corners[] = {corner(-1, -1), corner(1, -1), corner(1, 1), corner(-1, 1)};
        for (int side = 0; side < 4; ++side) edges.push_back({corners[side], corners[(side + 1) % 4]});
    }
    return edges;
}

// Coordinates that are nearly the same become so.
void Weld(std::vector<float*> coordinates) {
    constexpr float kTolerance = 0.01f;
    // Once sorted, each value need only be compared with the first of its group, not with its
    // neighbour: 1, 1.006 and 1.012 become 1, 1 and 1.012.
    std::ranges::sort(coordinates, {}, [](const float* coordinate) { return *coordinate; });
    float kept = -std::numeric_limits<float>::infinity();
    for (float* coordinate : coordinates) {
        if (*coordinate - kept > kTolerance) kept = *coordinate;
        *coordinate = kept;
    }
}

// Two tiles side by side have no wall between them.
void RemoveInnerEdges(std::vector<Edge>& edges) {
    // These point into the edges, so the vector must not grow or be reordered until both are
    // welded.
    std::vector<float*> x, y;
    for (Edge& edge : edges) {
        x.insert(x.end(), {&edge.start.x, &edge.end.x});
        y.insert(y.end(), {&edge.start.y, &edge.end.y});
    }
    Weld(std::move(x));
    Weld(std::move(y));
    // Brings sides at the same place next to each other, whichever way they run. Place is compared
    // exactly, hence the welding first.
    std::ranges::stable_sort(edges, {}, &Edge::Place);
    std::vector<Edge> outer;
    for (size_t i = 0; i < edges.size(); ++i) {
        // Equal sides cancel out in pairs, so three at one place would leave one.
        if (i + 1 < edges.size() && edges[i].Place() == edges[i + 1].Place())
            ++i;
        else
            outer.push_back(edges[i]);
    }
    edges = std::move(outer);
}

// Joins edges to lines for as long as one goes on where the last one ended; a straight piece is one of them.
std::vector<std::vector<Vector2>> JoinEdges(std::vector<Edge> edges) {
    constexpr float kStraight = 0.999f;
    std::vector<std::vector<Vector2>> lines;
    for (auto next = edges.begin(); next != edges.end();) {
        std::vector<Vector2>& line = lines.emplace_back(std::vector{next->start});
        // Erasing invalidates next, so the following edge is searched from the beginning again. A
        // closed outline ends on the point it began with: a lone box gives five points.
        for (Vector2 before; next != edges.end(); next = std::ranges::find(edges, line.back(), &Edge::start)) {
            // The point between two edges in the same direction is dropped, so (0, 0), (1, 0), (2,
            // 0) becomes (0, 0), (2, 0).
            if (Vector2::Dot(before, next->Direction()) > kStraight) line.pop_back();
            line.push_back(next->end);
            // Must be read before the edge is erased.
            before = next->Direction();
            edges.erase(next);
        }
        next = edges.begin();
    }
    return lines;
}

void BuildChunk(const spkTileMap& map, SpriteChunk& chunk) {
    std::vector<Edge> edges = EdgesOf(map, chunk);
    RemoveInnerEdges(edges);
    std::vector<std::vector<Vector2>> lines = JoinEdges(std::move(edges));
    // After removing the surplus and adding what is missing, there is one collider per line, which
    // the assignment by index below needs.
    while (chunk.edgeColliders.size() > lines.size()) {
        GameObject::Destroy(chunk.edgeColliders.back());
        chunk.edgeColliders.pop_back();
    }
    while (chunk.edgeColliders.size() < lines.size())
        chunk.edgeColliders.emplace_back(chunk.gameObject->AddComponent<EdgeCollider>());
    for (size_t i = 0; i < lines.size(); ++i) chunk.edgeColliders[i]->points = std::move(lines[i]);
}
}  // namespace

void ColliderBuilder2D::Build(const spkTileMap& map, bool isForced) {
    for (size_t i = 0; i < map.layers.size(); ++i) {
        // Layers of the map and of its data are matched by index, so the data needs an entry for
        // each.
        if (!map.data->Layers()[i]->generateCollider) continue;
        for (SpriteChunk* chunk : map.layers[i]->chunks)
            if (!chunk->IsEmpty() && (isForced || chunk->dirty)) BuildChunk(map, *chunk);
    }
}
