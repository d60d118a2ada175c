/*
 * Sends out waves of bullets that are chained by lightning, near the players. EachFrame, on the
 * host or alone, counts down, destroys the last chain, picks a cell and starts LaunchWave; a guest
 * does the same at the place it is sent. LaunchWave waits for the warning effect to end and then
 * spawns the bullet script. Its bullets come one by one to LinkBullet, which joins them and keeps
 * them in m_clms, where Cleanup finds them.
 */
#include "modes/CircleBurstChallengeModifier.h"

#include "actors/AIBulletBank.h"
#include "combat/modifiers/ChainLightningModifier.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "modes/ChallengeManager.h"
#include "modes/FloorShockwaveChallengeModifier.h"
#include "net/GameNetPortal.h"
#include "net/WorldEvent.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "text/StringTableManager.h"
#include "world/SpawnManager.h"

CLASS(CircleBurstChallengeModifier, ChallengeModifier, BulletScript, tellVFX, ChainLightningVFX, NearRadius, FarRadius,
      StartDelay, TimeBetweenWaves);

static bool IsGuest() { return GameNetPortal::IsMultiplayerMode() && GameNetPortal::IsViceClient(); }

bool CircleBurstChallengeModifier::IsValid(RoomHandler* room) const {
    constexpr int kLeastCells = 150;
    return room->rawRoomCells.Count() >= kLeastCells && !room->area->IsProceduralRoom;
}

std::optional<IntVector2> CircleBurstChallengeModifier::GetAppropriateSpawnPointForChallengeBurst(RoomHandler* room,
                                                                                                  float tooCloseRadius,
                                                                                                  float tooFarRadius) {
    const auto isNear = [=](IntVector2 cell) {
        const Vector2 center = cell.ToVector2() + Vector2(0.5f, 0.5f);
        // The cell must suit each player at once: with radii of 5 and 15, one that is 10 away from
        // the first but 4 from the second is refused. Players who stand far apart may leave no
        // cell at all.
        return std::ranges::all_of(GameManager::Instance()->AllPlayers(), [&](const Ref<PlayerController>& player) {
            const float distance = Vector2::Distance(center, player->CenterPosition());
            return distance >= tooCloseRadius && distance <= tooFarRadius;
        });
    };
    return room->GetRandomAvailableCell(IntVector2::One(), CellTypes::FLOOR | CellTypes::PIT, true, isNear);
}

void CircleBurstChallengeModifier::WhenStarted() {
    m_room = PlayerInAction()->CurrentRoom();
    m_waveTimer = StartDelay;
    if (!IsGuest()) StartRoutine(PairWithShockwaves());
}

Routine CircleBurstChallengeModifier::PairWithShockwaves() {
    // By the next frame the manager has added the other challenges of the fight, so a shockwave
    // drawn after this one is found as well.
    co_await NextFrame();
    if (!ChallengeManager::HasInstance()) co_return;
    for (const Ref<ChallengeModifier>& other : ChallengeManager::Instance()->ActiveChallenges()) {
        auto* wave = As<FloorShockwaveChallengeModifier>(other.Get());
        if (!wave) continue;
        if (!Preprocessed) {
            // Both take the longer interval, stretched by a quarter: 10 and 8 become 12.5 for
            // each. The flag on both keeps this code from stretching them again.
            TimeBetweenWaves = wave->TimeBetweenGaze = std::max(TimeBetweenWaves, wave->TimeBetweenGaze) * 1.25f;
            Preprocessed = wave->Preprocessed = true;
        }
        // Replaces StartDelay: with an interval of 12.5, the first wave comes after 9.375 seconds.
        m_waveTimer = TimeBetweenWaves * 0.75f;
    }
}

static const WorldEvent<Vector3> s_wave("CreateChainLightningSync", EventPath::FromHost,
                                        &CircleBurstChallengeModifier::SpawnBulletScriptForNet);

void CircleBurstChallengeModifier::EachFrame() {
    if (IsGuest()) return;
    m_waveTimer -= OrvikTime::DeltaTime();
    if (m_waveTimer > 0) return;
    Cleanup();
    const auto cell = GetAppropriateSpawnPointForChallengeBurst(m_room, NearRadius, FarRadius);
    // The timer is still at or below zero, so the next frame tries again, until the players stand
    // where a cell fits.
    if (!cell) return;
    m_waveTimer = TimeBetweenWaves;
    const Vector2 place = cell->ToVector2() + Vector2(0.5f, 0.5f);
    StartRoutine(LaunchWave(place));
    s_wave.Tell(place);
}
void CircleBurstChallengeModifier::WhenDestroyed() { Cleanup(); }

// The place comes from the host, as a guest neither counts down nor picks cells.
void CircleBurstChallengeModifier::SpawnBulletScriptForNet(Vector3 targetPos) {
    Cleanup();
    StartRoutine(LaunchWave(targetPos));
}

Routine CircleBurstChallengeModifier::LaunchWave(Vector2 position) {
    const Ref<GameObject> tell = tellVFX ? SpawnManager::SpawnVFX(tellVFX, position) : nullptr;
    // Without a warning effect the loop is skipped and the bullets come at once.
    while (tell && tell->IsActive()) {
        tell->GetComponent<spkBaseSprite>()->PlaceAtPositionByAnchor(position, spkBaseSprite::Anchor::MiddleCenter);
        co_await NextFrame();
    }
    m_clms.clear();
    Event<void(Orvik::BulletScript::Bullet*, Projectile*)> onCreated;
    onCreated.Add<&CircleBurstChallengeModifier::LinkBullet>(this);
    SpawnManager::SpawnBulletScript(nullptr, position, GetComponent<AIBulletBank>(), BulletScript,
                                    StringTableManager::GetEnemiesString("#TRAP"), nullptr, {}, false, onCreated);
}

void CircleBurstChallengeModifier::LinkBullet(Orvik::BulletScript::Bullet*, Projectile* projectile) {
    auto* link = projectile->GetComponent<ChainLightningModifier>();
    // A projectile that already carries the modifier keeps it, and its settings are written afresh
    // below.
    if (!link) link = projectile->gameObject()->AddComponent<ChainLightningModifier>();
    link->DamagesPlayers = true;
    link->DamagesEnemies = false;
    link->RequiresSameProjectileClass = true;
    link->LinkVFXPrefab = ChainLightningVFX;
    link->UsesDispersalParticles = false;
    link->UseForcedLinkProjectile = true;
    link->damageTypes = CoreDamageTypes::Electric;
    link->damageCooldown = 1;
    link->maximumLinkDistance = 100;
    link->damagePerHit = 0.5f;
    // Of bullets A, B and C, B links to A, C to B, and then A to C, which makes a ring. When D
    // comes it links to C, and A turns from C to D. Two bullets are not closed, since they are
    // joined already.
    if (!m_clms.empty()) Link(link, m_clms.back());
    m_clms.push_back(link);
    if (m_clms.size() > 2) Link(m_clms.front(), link);  // closes the ring, until the next one comes
}

void CircleBurstChallengeModifier::Link(ChainLightningModifier* from, ChainLightningModifier* to) {
    // Both ends are written together, so moving the closing link also corrects the way back.
    from->ForcedLinkProjectile = to->GetComponent<Projectile>();
    to->BackLinkProjectile = from->GetComponent<Projectile>();
}

// The member is empty before anything is destroyed, so the next wave starts a chain of its own.
// The loop tests each link once more, in case the end of one projectile has ended another.
void CircleBurstChallengeModifier::Cleanup() {
    // Those that have ended serve others by now.
    std::vector<Ref<ChainLightningModifier>> links = std::exchange(m_clms, {});
    std::erase_if(links, [](const auto& link) { return !link; });
    for (const Ref<ChainLightningModifier>& link : links)
        if (link) link->GetComponent<Projectile>()->ForceDestruction();
}
