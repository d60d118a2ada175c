/*
 * Keeps a list of grass cells, draws them as strips of tiles and lets fire eat them away.
 * BuildPatch picks a tile for a cell from its neighbours and joins equal ones side by side into
 * one strip. Fire enters through IgniteCircle or IgniteCell, which only add entries to m_fireData;
 * EachFrameLate then ages and spreads these and takes burnt-out cells off the list. A lost cell
 * changes how its neighbours look, so such a frame ends with a new BuildPatch. BuildPatch also
 * finds the particle systems that the flames need.
 */
#include "world/breakables/TallGrassPatch.h"

#include "core/OrvikTime.h"
#include "dungeon/Dungeon.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/math/Mathf.h"
#include "render/spkSpriteCollectionData.h"
#include "render/spkTiledSprite.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/StaticReferenceManager.h"
#include "world/SpawnManager.h"
#include "world/effects/SharedParticles.h"

CLASS(TallGrassPatch, Component);

static constexpr int INDEX_TOP = 124, INDEX_MIDDLE = 147, INDEX_MIDDLE_BOTTOM = 146, INDEX_BOTTOM = 168;

// The floor's tiles for them go by name; where a floor has none, the numbers are those of its tiles.
static int TileFor(spkSpriteCollectionData& tiles, int spriteId) {
    const char* name = spriteId == INDEX_TOP             ? "grass_top"
                       : spriteId == INDEX_MIDDLE        ? "grass_middle"
                       : spriteId == INDEX_MIDDLE_BOTTOM ? "grass_middleBottom"
                                                         : "grass_bottom";
    return tiles.GetSpriteIdByName(name, spriteId);
}

// --- Its picture ---

int TallGrassPatch::GetTargetIndexForPosition(IntVector2 cell) const {
    // The order of the checks matters: a cell alone in its column counts as a bottom. In a column
    // with y from 0 to 3, the cells get 168, 146, 147 and 124 from the lowest up.
    if (!Contains(cell + IntVector2::South())) return INDEX_BOTTOM;
    if (!Contains(cell + IntVector2::North())) return INDEX_TOP;
    return Contains(cell + IntVector2::South() * 2) ? INDEX_MIDDLE : INDEX_MIDDLE_BOTTOM;
}

// One strip for neighbours that look the same.
void TallGrassPatch::BuildPatch() {
    constexpr int kCellWidth = 16;
    for (const spkTiledSprite* strip : std::exchange(m_tiledSpritePool, {}))
        if (strip) SpawnManager::Despawn(strip->gameObject());
    if (!m_stripPrefab) m_stripPrefab = OrvikResources::Load("Global Prefabs/TallGrassStrip");
    HashSet<IntVector2> visited;
    for (IntVector2 cell : cells) {
        // Skips cells that an earlier strip has taken in, and duplicates in the list.
        if (!visited.Add(cell)) continue;
        const int spriteId = GetTargetIndexForPosition(cell);
        int width = kCellWidth;
        // A strip grows only to the right and ends at a visited cell. If cell 4 of a row is listed
        // before cell 3, they become two strips of 16 instead of one of 32.
        for (IntVector2 next = cell + IntVector2::Right();
             !visited.Contains(next) && Contains(next) && GetTargetIndexForPosition(next) == spriteId;
             next += IntVector2::Right()) {
            visited.Add(next);
            width += kCellWidth;
        }
        SpawnStrip(cell, spriteId, width);
    }
    // BuildPatch runs again whenever cells have burnt out, so it looks first: the patch stands in
    // the shared list once, until WhenDestroyed takes it out.
    auto& all = StaticReferenceManager::AllGrasses;
    if (std::ranges::find(all, Ref(this)) == all.end()) all.emplace_back(this);
    if (m_fireSystem) return;
    m_fireSystem = SharedParticles::Find("Tombrel_Fire_Main", "Tombrel_Fire_Main_raw");
    m_fireIntroSystem = SharedParticles::Find("Tombrel_Fire_Intro", "Tombrel_Fire_Intro_raw");
    m_fireOutroSystem = SharedParticles::Find("Tombrel_Fire_Outro", "Tombrel_Fire_Outro_raw");
}

void TallGrassPatch::SpawnStrip(IntVector2 cell, int spriteId, int width) {
    GameObject* made = SpawnManager::SpawnVFX(m_stripPrefab);
    auto* strip = made ? made->GetComponent<spkTiledSprite>() : nullptr;
    if (!strip) return;
    spkSpriteCollectionData* tiles = GameManager::Instance()->Dungeon()->tileIndices.dungeonCollection;
    strip->SetSprite(tiles, TileFor(*tiles, spriteId));
    strip->SetDimensions({static_cast<float>(width), 16});
    Vector3 place = cell.ToVector3(static_cast<float>(cell.y));
    if (spriteId == INDEX_BOTTOM) {
        strip->HeightOffGround = -2;
        place.y += 0.6875f;
    }
    strip->transform()->SetPosition(place);
    strip->SetIsPerpendicular(spriteId == INDEX_TOP || spriteId == INDEX_BOTTOM);
    strip->UpdateZDepth();
    m_tiledSpritePool.emplace_back(strip);
}

void TallGrassPatch::WhenDestroyed() { std::erase(StaticReferenceManager::AllGrasses, this); }

// --- Its fire ---

void TallGrassPatch::IgniteCircle(Vector2 center, float radius) {
    auto floorOf = [](float v) { return Mathf::FloorToInt(v); };
    auto ceilOf = [](float v) { return Mathf::CeilToInt(v); };
    // The bounds only narrow the search, and the distance decides. With center (2.5, 2.5) and
    // radius 1, x and y run from 1 to 3, and the corners (2, 2), (3, 2), (2, 3) and (3, 3) pass at
    // about 0.71.
    for (int x = floorOf(center.x - radius); x < ceilOf(center.x + radius); ++x)
        for (int y = floorOf(center.y - radius); y < ceilOf(center.y + radius); ++y)
            if ((IntVector2(x, y).ToVector2() - center).Magnitude() < radius) IgniteCell({x, y});
}

void TallGrassPatch::IgniteCell(IntVector2 cell) {
    // A cell that burns keeps its entry; otherwise a neighbour catching fire later would set its
    // time back to 0.
    if (Contains(cell) && !IsBurning(cell)) m_fireData[cell] = {};
}

void TallGrassPatch::EachFrameLate() {
    bool hasChanged = false;
    for (size_t i = 0; i < cells.size();) {
        const IntVector2 cell = cells[i];
        const Fire* known = m_fireData.Find(cell);
        // A copy, since Burn may add neighbours to the same dictionary meanwhile. It is written
        // back if the cell stays.
        Fire fire = known ? *known : Fire();
        if (!known || Burn(cell, fire)) {
            if (known) m_fireData[cell] = fire;
            ++i;
        } else {
            // The index stays, as the next cell moves up into this place.
            cells.erase(cells.begin() + static_cast<std::ptrdiff_t>(i));
            hasChanged = true;
        }
    }
    if (hasChanged) BuildPatch();
}

bool TallGrassPatch::Burn(IntVector2 cell, Fire& fire) {
    constexpr float kTimeToSpread = 0.1f;
    // Spreads once for each cell, and only after it has burnt for more than 0.1 seconds, so the
    // eleventh cell of a line catches at least a second after the first.
    if (!fire.hasEnflamedNeighbors && fire.fireTime > kTimeToSpread) {
        for (IntVector2 step : IntVector2::Cardinals()) IgniteCell(cell + step);
        fire.hasEnflamedNeighbors = true;
    }
    fire.particleTimer -= OrvikTime::DeltaTime();
    // After the outro burst the timer holds 0.625 to 0.875 seconds; the cell stays that long, so
    // that its last flames don't stand on bare floor.
    if (fire.hasPlayedOutro && fire.particleTimer <= 0) return false;
    fire.fireTime += OrvikTime::DeltaTime();
    if (fire.particleTimer <= 0 && m_fireSystem) DoParticleAtPosition(cell, fire);
    return true;
}

void TallGrassPatch::EmitParticle(ParticleSystem* system, Vector2 position, float lifetime) const {
    Particle particle;
    particle.position = position;
    particle.startLifetime = lifetime;
    // Size and color come from the main system for intro and outro flames too, so m_fireSystem
    // must be set; Burn checks that before it asks for a burst.
    particle.startSize = m_fireSystem->startSize.max;
    particle.startColor = m_fireSystem->startColor;
    // Multiplied as double: a float would round UINT32_MAX up to 4294967296, which no longer fits
    // the seed if the random value is 1.
    particle.randomSeed = static_cast<uint32_t>(static_cast<double>(Random::Value()) * UINT32_MAX);
    system->Emit(particle);
}

// A flame at each quarter of the cell; the lower ones only where grass stands before them.
void TallGrassPatch::DoParticleAtPosition(IntVector2 cell, Fire& fire) const {
    constexpr float kBurningTime = 3, kOverlap = 0.125f, kScatter = 0.2f;
    const bool hasGrassBelow = Contains(cell + IntVector2::South());
    const bool isOver = fire.hasPlayedOutro;
    // The first burst is the intro, and the first one due after 3 seconds is the outro. Those
    // between are main flames, each with an even chance to appear.
    const bool isOutro = !isOver && fire.fireTime > kBurningTime && m_fireOutroSystem;
    const bool isIntro = !isOver && !isOutro && !fire.hasPlayedIntro && m_fireIntroSystem;
    for (float x : {0.33f, 0.66f})
        for (float y : {0.33f, 0.66f}) {
            if (y < 0.5f && !hasGrassBelow) continue;
            const float mainLifetime = Random::Range(1.0f, 1.5f), shortLifetime = Random::Range(0.75f, 1.0f);
            const Vector2 place = cell.ToVector2(x, y) + Random::InsideUnitCircle() * kScatter;
            const float lifetime = isOutro || isIntro ? shortLifetime : mainLifetime;
            if (isOutro)
                EmitParticle(m_fireOutroSystem, place, lifetime);
            else if (isIntro)
                EmitParticle(m_fireIntroSystem, place, lifetime);
            else if (!isOver && Random::Value() < 0.5f)
                EmitParticle(m_fireSystem, place, lifetime);
            // Each flame overwrites the timer, so the last one sets when the next burst comes,
            // 0.125 seconds before that flame ends. It is set even if chance left the flame out.
            fire.particleTimer = lifetime - kOverlap;
        }
    fire.hasPlayedOutro |= isOutro;
    fire.hasPlayedIntro |= isIntro;
}
