/*
 * Runs the goop from frame to frame: it ages, burns, freezes, carries current, fades and is
 * removed. EachFrameLate updates one bin of cells per frame; UpdateCell ages a cell first and then
 * lets electricity, frost and fire act on what is left of it. Cells that run out are only noted
 * during the pass and removed after it, before the changed chunks are rebuilt. The circle and line
 * methods start fire and frost by setting the state of single cells, which the updates then
 * spread. Electricity instead travels as a wave in a routine of its own, over several frames if
 * need be.
 */
#include "core/OrvikTime.h"
#include "dungeon/Dungeon.h"
#include "engine/audio/Audio.h"
#include "engine/audio/HeldSound.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/math/Random.h"
#include "guikit/qvVectorExtensions.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GamePause.h"
#include "run/StaticReferenceManager.h"
#include "run/WhoPlays.h"
#include "world/breakables/TallGrassPatch.h"
#include "world/effects/GlobalSparksDoer.h"
#include "world/goop/GoopDefinition.h"
#include "world/goop/GoopGrid.h"

// What a cell hands on to each neighbour, in each of its updates.
static constexpr float kSpreadChance = 0.2f;

void DeadlyDeadlyGoopManager::EachFrameLate() {
    if (Time::TimeScale() <= 0 || GamePause::HoldsTime()) return;
    // A quarter of the cells in each frame, with the time since their last turn.
    m_currentUpdateBin = (m_currentUpdateBin + 1) % kUpdateBins;
    // The buffer holds the last four frame times, and their sum is the time since this bin's last
    // turn: with frames of 0.02 s, a cell gets 0.08 s in every fourth frame. Frames in which time
    // stands still return above and aren't counted.
    m_deltaTimes.Enqueue(OrvikTime::DeltaTime());
    float dt = 0;
    for (float deltaTime : m_deltaTimes) dt += deltaTime;

    uint8_t bin = 1 << m_currentUpdateBin;
    // Only this bin's bits are cleared, and UpdateCell sets them again if its cells still burn or
    // sizzle. The other bins keep the answer from their own last turn.
    m_burningBins &= ~bin;
    m_sizzlingBins &= ~bin;
    m_removalPositions.clear();
    for (GoopPositionData& cell : m_cells)
        if (cell.GoopUpdateBin == m_currentUpdateBin) UpdateCell(cell, dt);
    UpdateSound();
    // Removal waits until here because it changes m_cells, which the loop above walks by
    // reference. Rebuilding comes last, so that the picture takes in everything that this frame
    // changed.
    for (IntVector2 pos : m_removalPositions) RemoveGoopedPosition(pos);
    RebuildChunks();
}

// Works on a reference into m_cells, so nothing called from here may add or remove a cell.
// Changing the state of neighbours is fine.
void DeadlyDeadlyGoopManager::UpdateCell(GoopPositionData& cell, float dt) {
    GoopDefinition& goop = *goopDefinition;
    if (goop.usesAmbientGoopFX && cell.remainingLifespan > 0 && Random::Value() < goop.ambientGoopFXChance &&
        cell.IsSurrounded() && cell.remainingLifespan > 2)
        goop.ambientGoopFX.SpawnAtPosition(ToVector3ZisY(GoopGrid::CornerOf(cell.goopPosition)));
    if (goop.usesAcidAudio && cell.remainingLifespan > 0) m_sizzlingBins |= 1 << m_currentUpdateBin;
    // Goop without a lifespan lies unchanged until fire, a charge, self-ignition or an overridden
    // lifespan gives it something to count down.
    if (!cell.IsOnFire && !cell.IsElectrified && !cell.selfIgnites && !cell.lifespanOverridden && !goop.usesLifespan)
        return;
    if (cell.selfIgnites) {
        // The timer is tested before it is lowered, so the cell catches fire on the turn after the
        // one that used it up.
        if (cell.remainingTimeTilSelfIgnition <= 0) {
            cell.selfIgnites = false;
            IgniteCell(cell);
        } else {
            cell.remainingTimeTilSelfIgnition -= dt;
        }
    }
    if (cell.remainingLifespan > 0) Age(cell, dt);
    // A fading cell is marked dirty on each turn, since its look goes on changing, and it loses
    // fire and charge. Clearing the two flags for the flames lets them play anew if it is lit
    // again.
    if (cell.remainingLifespan < goop.fadePeriod || cell.remainingLifespan <= 0) {
        SetDirty(cell.goopPosition);
        cell.IsOnFire = cell.IsElectrified = cell.HasPlayedFireIntro = cell.HasPlayedFireOutro = false;
    }
    if (cell.remainingLifespan <= 0) {
        m_removalPositions.push_back(cell.goopPosition);
        return;
    }
    if (cell.IsElectrified) UpdateElectricity(cell, dt);
    if (cell.IsFrozen) SpreadFrost(cell, dt);
    if (!cell.IsOnFire) return;
    m_burningBins |= 1 << m_currentUpdateBin;
    SpreadFire(cell, dt);
    EmitFire(cell);
}

// Frost keeps it as it is, then melts away with it.
void DeadlyDeadlyGoopManager::Age(GoopPositionData& cell, float dt) const {
    float fadePeriod = goopDefinition->fadePeriod;
    // While the freeze timer runs, the lifespan stands still. Once it is over, the lifespan is cut
    // to the fade period at most and falls from there. IsFrozen stays set during the fade, and
    // hasBeenFrozen keeps neighbours from freezing the cell again.
    if (cell.IsFrozen) {
        cell.remainingFreezeTimer -= dt;
        if (cell.remainingFreezeTimer > 0) return;
        cell.hasBeenFrozen = true;
        cell.remainingLifespan = std::min(cell.remainingLifespan, fadePeriod);
    }
    cell.remainingLifespan -= dt;
    // A charge holds the cell at the brink of fading. With a fade period of 1, a lifespan of 1.02
    // less 0.08 would be 0.94 but is raised to 1, which UpdateCell doesn't yet count as fading, so
    // the charge isn't wiped.
    if (cell.IsElectrified) cell.remainingLifespan = std::max(cell.remainingLifespan, fadePeriod);
}

// --- Frost and fire ---

void DeadlyDeadlyGoopManager::SpreadFrost(GoopPositionData& cell, float dt) {
    // Frost counts in the same field as fire does.
    cell.totalOnFireTime += dt;
    if (cell.totalOnFireTime < goopDefinition->freezeSpreadTime) return;
    for (int i = 0; i < 8; ++i) {
        if (!cell.HasNeighbor(i)) continue;
        // Not checked for null: the neighbour flags must agree with m_cells, and their numbering
        // with the order of CardinalsAndOrdinals.
        GoopPositionData* neighbor = Find(cell.goopPosition + IntVector2::CardinalsAndOrdinals()[i]);
        if (neighbor->IsFrozen || neighbor->hasBeenFrozen) continue;
        if (Random::Value() < kSpreadChance)
            FreezeCell(*neighbor);
        else
            cell.totalOnFireTime = 0;
    }
}

void DeadlyDeadlyGoopManager::SpreadFire(GoopPositionData& cell, float dt) {
    // This timer is the one that EmitFire waits for, so it has to be lowered before EmitFire is
    // called.
    cell.remainingFireTimer -= dt;
    cell.totalOnFireTime += dt;
    // Works as with frost: after igniteSpreadTime each neighbour that isn't burning has one chance
    // in five, and any miss restarts the wait.
    if (cell.totalOnFireTime < goopDefinition->igniteSpreadTime) return;
    for (int i = 0; i < 8; ++i) {
        if (!cell.HasNeighbor(i)) continue;
        GoopPositionData* neighbor = Find(cell.goopPosition + IntVector2::CardinalsAndOrdinals()[i]);
        if (neighbor->IsOnFire) continue;
        if (Random::Value() < kSpreadChance)
            IgniteCell(*neighbor);
        else
            cell.totalOnFireTime = 0;
    }
}

// One cell in four burns visibly, for its block of two by two.
static bool HasParticles(const GoopPositionData& cell) {
    // Both coordinates must be even: of (4, 6), (5, 6), (4, 7) and (5, 7), only (4, 6) emits.
    return cell.goopPosition.x % 2 == 0 && cell.goopPosition.y % 2 == 0;
}

static Vector3 DrawPlaceInBlock(const GoopPositionData& cell) {
    // Draws from the middle half of the block, which is 0.5 wide, and snaps the offset to steps of
    // 0.0625, so that 0.2 becomes 0.1875.
    float x = Random::Range(0.125f, 0.375f), y = Random::Range(0.125f, 0.375f);
    return ToVector3ZisY(GoopGrid::CornerOf(cell.goopPosition)) + Quantize(Vector3(x, y, 0.125f), 0.0625f);
}

static constexpr Color kRedSparks(1, 0.44f, 0.19f), kGreenSparks(0.49f, 0.75f, 0.3f);

// Flames come in three stages: an intro once, the main fire over and over, and an outro once.
// After the outro the block emits nothing more, though its timer is still set.
void DeadlyDeadlyGoopManager::EmitFire(GoopPositionData& cell) {
    constexpr float kOverlap = 0.125f;  // the next flame begins before the last one ends
    if (!m_fireSystem || cell.remainingFireTimer > 0 || !HasParticles(cell)) return;
    float lifetime = Random::Range(1.0f, 1.5f), outroLifetime = Random::Range(0.75f, 1.0f);
    Vector3 place = DrawPlaceInBlock(cell);
    if (!cell.HasPlayedFireOutro) {
        // Timed so that the last flame is over about when fading begins. With a fade period of 1
        // and a drawn lifetime of 0.8, it starts once 1.8 or less is left.
        if (m_fireOutroSystem && cell.remainingLifespan <= outroLifetime + goopDefinition->fadePeriod) {
            lifetime = outroLifetime;
            EmitParticle(m_fireOutroSystem, place, lifetime);
            cell.HasPlayedFireOutro = true;
        } else if (m_fireIntroSystem && !cell.HasPlayedFireIntro) {
            lifetime = Random::Range(0.75f, 1.0f);
            EmitParticle(m_fireIntroSystem, place, lifetime);
            cell.HasPlayedFireIntro = true;
        } else {
            // A flame in half of the turns, but sparks in each of them.
            if (Random::Value() < 0.5f) EmitParticle(m_fireSystem, place, lifetime);
            GlobalSparksDoer::DoRandomParticleBurst(Random::Range(3, 6), place, place, {0, 2, 0}, 30, 1, {},
                                                    Random::Range(0.5f, 1.0f),
                                                    goopDefinition->UsesGreenFire ? kGreenSparks : kRedSparks);
        }
    }
    cell.remainingFireTimer = lifetime - kOverlap;
}

// As large and of the colour that the main fire has.
void DeadlyDeadlyGoopManager::EmitParticle(ParticleSystem* system, Vector3 position, float lifetime) const {
    Particle particle = (m_fireSystem ? m_fireSystem.Get() : system)->NewParticle();
    particle.position = position;
    particle.velocity = {};
    particle.startLifetime = particle.remainingLifetime = lifetime;
    system->Emit(particle);
}

// --- Electricity ---

static int ElectricSparkCount() {
    using Quality = GameOptions::GenericHighMedLowOption;
    // Where this gives 0, only the burst is left without sparks; the particle of m_elecSystem is
    // emitted at any quality.
    Quality quality = GameManager::Options()->m_shaderQuality;
    return quality == Quality::HIGH ? 10 : quality == Quality::MEDIUM ? 4 : 0;
}

// Two timers run here: remainingElectrifiedTime is how long the charge lasts, remainingElecTimer
// how long until the cell may spark again.
void DeadlyDeadlyGoopManager::UpdateElectricity(GoopPositionData& cell, float dt) {
    cell.remainingElectrifiedTime -= dt;
    cell.remainingElecTimer -= dt;
    if (cell.remainingElectrifiedTime <= 0) {
        cell.IsElectrified = false;
        cell.remainingElectrifiedTime = 0;
        return;
    }
    if (!m_elecSystem || cell.remainingElecTimer > 0 || !HasParticles(cell)) return;
    float lifetime = Random::Range(0.75f, 1.5f);
    Vector3 place = DrawPlaceInBlock(cell);
    // Nine times in ten nothing shows, yet the timer below is set all the same, so the drawn
    // lifetime also serves as the pause before the next try.
    if (Random::Value() < 0.1f) {
        const Vector3 reach(0.625f, 0.625f, 0.625f);
        EmitParticle(m_elecSystem, place, lifetime);
        GlobalSparksDoer::DoRandomParticleBurst(ElectricSparkCount(), place - reach, place + reach, {0, 1, 0}, 120,
                                                0.5f);
    }
    cell.remainingElecTimer = lifetime - 0.1f;
}

void DeadlyDeadlyGoopManager::StartElectrification(IntVector2 cell) {
    GameManager::Instance()->Dungeon()->StartRoutine(this, HandleRecursiveElectrification(cell));
}

// Runs on the floor, and so perhaps longer than this manager.
Routine DeadlyDeadlyGoopManager::HandleRecursiveElectrification(IntVector2 cellIndex) {
    // Goes breadth first: reached is both the queue and the list of all cells visited. It keeps
    // positions, not pointers, because cells may come and go while it waits for a frame.
    constexpr int kCellsPerFrame = 201;
    Ref<DeadlyDeadlyGoopManager> self = this;
    GoopPositionData* start = Find(cellIndex);
    // Only the start has to be fit for a charge. Further on, ElectrifyCell passes over frozen and
    // fading cells, but the wave still runs through them to their neighbours.
    if (!goopDefinition->CanBeElectrified || !start || start->IsFrozen ||
        start->remainingLifespan < goopDefinition->fadePeriod)
        co_return;
    // Each wave has a higher number than the one before. Cells are marked when they are queued, so
    // none is queued twice, and an older wave leaves alone what a newer one has marked.
    uint32_t wave = ++m_lastElecSemaphore;
    start->elecTriggerSemaphore = wave;
    std::vector<IntVector2> reached = {cellIndex};
    for (size_t next = 0, left = kCellsPerFrame; next < reached.size(); ++next) {
        IntVector2 place = reached[next];
        GoopPositionData* cell = Find(place);
        if (!cell) continue;
        if (left-- == 0) {
            // The cell in hand is the first of the new frame, hence one less: 201 are handled
            // before the wait and 201 again after it.
            left = kCellsPerFrame - 1;
            co_await NextFrame();
            // The manager may be gone after the wait, so this must come before any member is used.
            // The cell is looked up again because the old pointer may no longer hold.
            if (!self) co_return;
            if (!(cell = Find(place))) continue;
        }
        ElectrifyCell(*cell);
        for (int i = 0; i < 8; ++i) {
            if (!cell->HasNeighbor(i)) continue;
            GoopPositionData* neighbor = Find(place + IntVector2::CardinalsAndOrdinals()[i]);
            // Charged no more than 0.01 s ago, as by another wave just now. The wave doesn't enter
            // such cells, which saves running through the same goop again.
            bool isCharged = neighbor->IsElectrified &&
                             neighbor->remainingElectrifiedTime >= goopDefinition->electrifiedTime - 0.01f;
            if (neighbor->elecTriggerSemaphore >= wave || isCharged) continue;
            neighbor->elecTriggerSemaphore = wave;
            reached.push_back(neighbor->goopPosition);
        }
    }
}

// --- Single cells ---

void DeadlyDeadlyGoopManager::IgniteCell(GoopPositionData& cell) {
    if (!goopDefinition->CanBeIgnited) return;
    // Marks the chunk only when the state really changes, so lighting a burning cell again costs
    // no rebuild.
    if (!std::exchange(cell.IsOnFire, true)) SetDirty(cell.goopPosition);
    if (!goopDefinition->ignitionChangesLifetime) return;
    cell.remainingLifespan = std::min(cell.remainingLifespan, goopDefinition->ignitedLifetime);
    // Makes UpdateCell go on ageing the cell even where the goop has no lifespan of its own.
    cell.lifespanOverridden = true;
}

void DeadlyDeadlyGoopManager::FreezeCell(GoopPositionData& cell) {
    if (!goopDefinition->CanBeFrozen) return;
    if (!std::exchange(cell.IsFrozen, true)) SetDirty(cell.goopPosition);
    // Set on every call, so freezing a frozen cell again starts its time afresh.
    cell.remainingFreezeTimer = goopDefinition->freezeLifespan;
}

void DeadlyDeadlyGoopManager::ElectrifyCell(GoopPositionData& cell) const {
    if (!goopDefinition->CanBeElectrified || cell.IsFrozen || cell.remainingLifespan < goopDefinition->fadePeriod)
        return;
    // A new charge may spark at the cell's next turn, while renewing one leaves the rhythm of its
    // sparks alone.
    if (!cell.IsElectrified) cell.remainingElecTimer = 0;
    cell.IsElectrified = true;
    cell.remainingElectrifiedTime = goopDefinition->electrifiedTime;
}

// --- Circles and lines ---

// Whose cells lie in the box around the circle. The action answers false to end.
template <class Action>
static void ForEachInnerCell(Vector2 center, float radius, Action action) {
    // The end is exclusive. With cells of 0.25, a centre of (2, 2) and a radius of 1 give 4 to 11
    // on both axes. A circle narrower than a cell may take none.
    const Vector2 reach(radius, radius);
    IntVector2 first = ToIntVector2((center - reach) / GoopGrid::kCellSize, VectorConversions::Ceil);
    IntVector2 end = GoopGrid::CellAt(center + reach);
    for (int x = first.x; x < end.x; ++x)
        for (int y = first.y; y < end.y; ++y)
            if (!action(IntVector2(x, y))) return;
}

static bool IsInCircle(IntVector2 cell, Vector2 center, float radius) {
    // Measured in cells, from the cell's own coordinates. For centre (2, 2) and radius 1, cell (6,
    // 5) is 3.6 from (8, 8) and lies inside the limit of 4; (5, 5) is 4.2 away and lies outside,
    // though IgniteGoopCircle would light it.
    return Vector2::Distance(cell.ToVector2(), center / GoopGrid::kCellSize) <= radius / GoopGrid::kCellSize;
}

// The whole square.
void DeadlyDeadlyGoopManager::IgniteGoopCircle(Vector2 center, float radius) {
    if (!goopDefinition->CanBeIgnited || m_cells.empty()) return;
    ForEachInnerCell(center, radius, [&](IntVector2 pos) {
        if (GoopPositionData* cell = Find(pos)) IgniteCell(*cell);
        return true;
    });
}

void DeadlyDeadlyGoopManager::FreezeGoopCircle(Vector2 center, float radius) {
    if (!goopDefinition->CanBeFrozen || m_cells.empty()) return;
    ForEachInnerCell(center, radius, [&](IntVector2 pos) {
        GoopPositionData* cell = IsInCircle(pos, center, radius) ? Find(pos) : nullptr;
        if (cell) FreezeCell(*cell);
        return true;
    });
}

void DeadlyDeadlyGoopManager::ElectrifyGoopCircle(Vector2 center, float radius) {
    if (!goopDefinition->CanBeElectrified || m_cells.empty()) return;
    ForEachInnerCell(center, radius, [&](IntVector2 pos) {
        if (!IsInCircle(pos, center, radius) || !Find(pos)) return true;
        // One start is enough, as the wave runs on through touching cells, beyond the circle too.
        // Hence the loop ends at the first cell found.
        StartElectrification(pos);
        return false;
    });
}

template <class Action>
static void ForEachCircleOnLine(Vector2 p1, Vector2 p2, float radius, Action action) {
    Vector2 direction = (p2 - p1).Normalized();
    float length = Vector2::Distance(p1, p2);
    // Circles stand one radius apart and so overlap, and they go on past the end: a length of 5
    // and a radius of 2 give centres at 0, 2, 4 and 6. Without the test of the radius, a step of 0
    // would never end.
    for (float way = 0; way < length + radius && radius > 0; way += radius) action(p1 + direction * way);
}

void DeadlyDeadlyGoopManager::IgniteGoopLine(Vector2 p1, Vector2 p2, float radius) {
    ForEachCircleOnLine(p1, p2, radius, [&](Vector2 center) { IgniteGoopCircle(center, radius); });
}
void DeadlyDeadlyGoopManager::FreezeGoopLine(Vector2 p1, Vector2 p2, float radius) {
    ForEachCircleOnLine(p1, p2, radius, [&](Vector2 center) { FreezeGoopCircle(center, radius); });
}
// Each circle that meets goop starts its own wave, so puddles along the line that don't touch can
// all be charged.
void DeadlyDeadlyGoopManager::ElectrifyGoopLine(Vector2 p1, Vector2 p2, float radius) {
    ForEachCircleOnLine(p1, p2, radius, [&](Vector2 center) { ElectrifyGoopCircle(center, radius); });
}

void DeadlyDeadlyGoopManager::IgniteGoopsCircle(Vector2 position, float radius) {
    for (DeadlyDeadlyGoopManager* manager : StaticReferenceManager::AllGoops)
        if (manager) manager->IgniteGoopCircle(position, radius);
    // Grass is lit here only; IgniteGoopsLine goes through the goop alone.
    for (TallGrassPatch* grass : StaticReferenceManager::AllGrasses)
        if (grass) grass->IgniteCircle(position, radius);
}
void DeadlyDeadlyGoopManager::FreezeGoopsCircle(Vector2 position, float radius) {
    for (DeadlyDeadlyGoopManager* manager : StaticReferenceManager::AllGoops)
        if (manager) manager->FreezeGoopCircle(position, radius);
}
void DeadlyDeadlyGoopManager::IgniteGoopsLine(Vector2 p1, Vector2 p2, float radius) {
    for (DeadlyDeadlyGoopManager* manager : StaticReferenceManager::AllGoops)
        if (manager) manager->IgniteGoopLine(p1, p2, radius);
}
void DeadlyDeadlyGoopManager::FreezeGoopsLine(Vector2 p1, Vector2 p2, float radius) {
    for (DeadlyDeadlyGoopManager* manager : StaticReferenceManager::AllGoops)
        if (manager) manager->FreezeGoopLine(p1, p2, radius);
}
void DeadlyDeadlyGoopManager::ElectrifyGoopsLine(Vector2 p1, Vector2 p2, float radius) {
    for (DeadlyDeadlyGoopManager* manager : StaticReferenceManager::AllGoops)
        if (manager) manager->ElectrifyGoopLine(p1, p2, radius);
}

// --- Sound ---

void DeadlyDeadlyGoopManager::UpdateSound() {
    // The bits of all four bins are asked together, so a fire whose cells share one bin isn't
    // silent in the three frames between its turns. Without a leading player the speaker is null.
    const PlayerController* player = LeadingPlayer();
    GameObject* speaker = player ? player->gameObject() : nullptr;
    if (HeldSound::Keep(this, m_burningBins != 0, "Play_ENV_oilfire_loop_01", "Stop_ENV_oilfire_loop_01", speaker))
        Audio::Post("Play_ENV_oilfire_ignite_01", speaker);
    HeldSound::Keep(this, m_sizzlingBins != 0, "Play_ENV_acidsizzle_loop_01", "Stop_ENV_acidsizzle_loop_01", speaker);
}
