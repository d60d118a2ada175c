/*
 * Lets a timer choose a place near the players, starts a wave there and sends the place on, so
 * that guests run the same routine without a timer of their own. LaunchWave waits until the eyes
 * are gone, then widens a ring and has Petrify test the strip it crossed in each frame. The choice
 * of place comes from CircleBurstChallengeModifier, and PairWithBursts brings both challenges to
 * one pace when they run together.
 */
#include "modes/FloorShockwaveChallengeModifier.h"

#include "actors/HealthHaver.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "modes/ChallengeManager.h"
#include "modes/CircleBurstChallengeModifier.h"
#include "modes/NewChallengeManager.h"
#include "net/GameNetPortal.h"
#include "net/WorldEvent.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "world/SpawnManager.h"
#include "world/explosions/Exploder.h"

CLASS(FloorShockwaveChallengeModifier, ChallengeModifier, EyesVFX, NearRadius, FarRadius, StoneDuration,
      TimeBetweenGaze);

static bool IsGuest() { return GameNetPortal::IsMultiplayerMode() && GameNetPortal::IsViceClient(); }

void FloorShockwaveChallengeModifier::WhenStarted() {
    if (!IsGuest()) StartRoutine(PairWithBursts());
}

// Weekly challenges keep their list in another manager. With neither manager the list is empty,
// and nothing is paired.
static std::vector<Ref<ChallengeModifier>> Active() {
    if (DataCenterComponent::IsWeekChallenge()) return NewChallengeManager::Instance()->ActiveChallenges();
    if (ChallengeManager::HasInstance()) return ChallengeManager::Instance()->ActiveChallenges();
    return {};
}

Routine FloorShockwaveChallengeModifier::PairWithBursts() {
    co_await NextFrame();
    for (const Ref<ChallengeModifier>& other : Active()) {
        auto* burst = As<CircleBurstChallengeModifier>(other.Get());
        if (!burst) continue;
        // The flag is set on both sides, so the stretching isn't done again here once it is done.
        // Gaps of 8 and 10 become 10 * 1.25 = 12.5 for both.
        if (!Preprocessed) {
            TimeBetweenGaze = burst->TimeBetweenWaves = std::max(TimeBetweenGaze, burst->TimeBetweenWaves) * 1.25f;
            Preprocessed = burst->Preprocessed = true;
        }
        // A quarter of the common gap until the first wave, 3.125 seconds for 12.5.
        m_waveTimer = TimeBetweenGaze * 0.25f;
    }
}

static const WorldEvent<Vector2> s_wave("CreateLaunchWaveSync", EventPath::FromHost,
                                        &FloorShockwaveChallengeModifier::LaunchWaveForNet);

void FloorShockwaveChallengeModifier::EachFrame() {
    if (IsGuest()) return;
    m_waveTimer -= OrvikTime::DeltaTime();
    if (m_waveTimer > 0) return;
    // Reset before the tests below, so a try without a room or a fitting cell waits a full gap for
    // the next.
    m_waveTimer = TimeBetweenGaze;
    const PlayerController* player = PlayerInAction();
    RoomHandler* room = player ? player->CurrentRoom() : nullptr;
    if (!room) return;
    const auto cell =
        CircleBurstChallengeModifier::GetAppropriateSpawnPointForChallengeBurst(room, NearRadius, FarRadius);
    if (!cell) return;
    const Vector2 place = cell->ToVector2() + Vector2(0.5f, 0.5f);
    LaunchWaveForNet(place);
    s_wave.Tell(place);
}

// Outlasts the challenge.
void FloorShockwaveChallengeModifier::LaunchWaveForNet(Vector2 pos) {
    // LaunchWave is static and gets copies of its settings, since this modifier may be gone before
    // the wave ends.
    GameManager::Instance()->StartRoutine(LaunchWave(pos, EyesVFX, StoneDuration));
}

static void Petrify(Vector2 center, float from, float to, float duration) {
    constexpr float kMargin = 0.25f, kSafeAngle = 60;
    for (PlayerController* player : GameManager::Instance()->AllPlayers()) {
        const HealthHaver* health = player->healthHaver();
        if (health->IsDead() || !health->IsVulnerable() || player->spriteAnimator()->QueryInvulnerabilityFrame())
            continue;
        const Vector2 way = player->specRigidbody()->HitboxPixelCollider()->UnitCenter() - center;
        // The margin widens the strip on both sides: from 3 to 3.4 it reaches players between 2.75
        // and 3.65. Strips overlap, and a second hit merely sets the timer again.
        if (way.Magnitude() < from - kMargin || way.Magnitude() > to + kMargin) continue;
        // Zero means looking straight away from the eyes and 180 straight at them. A player who is
        // 45 degrees off is spared, one at 60 is not.
        const float away = Mathf::DeltaAngle(player->FacingDirection(), Vector2Extensions::ToAngle(way));
        if (std::abs(away) >= kSafeAngle) player->CurrentStoneGunTimer = duration;
    }
}

FreeRoutine FloorShockwaveChallengeModifier::LaunchWave(Vector2 startPoint, Ref<GameObject> eyesTemplate,
                                                        float stoneDuration) {
    constexpr float kSound = 0.75f, kDuration = 1.5f, kReach = 20;
    const Ref<GameObject> eyes = SpawnManager::SpawnVFX(eyesTemplate, startPoint - Vector2(3.1875f, 3));
    // Has no time limit: it ends when the effect is gone or inactive, and only then does the wave
    // start.
    for (float elapsed = 0; eyes && eyes->IsActive();) {
        const float before = elapsed;
        elapsed += OrvikTime::DeltaTime();
        eyes->GetComponent<spkBaseSprite>()->PlaceAtPositionByAnchor(startPoint, spkBaseSprite::Anchor::MiddleCenter);
        // True in the one frame that crosses the mark, as from 0.74 to 0.76, so the sound plays
        // once.
        if (before <= kSound && elapsed > kSound) Audio::Post("Play_ENM_gorgon_gaze_01", eyes);
        co_await NextFrame();
    }
    Exploder::DoDistortionWave(startPoint, 0.5f, 0.04f, kReach, kDuration);
    float previous = 0;
    for (float remaining = kDuration - OrvikTime::DeltaTime(); remaining > 0;) {
        remaining -= OrvikTime::DeltaTime();
        // The last argument is the progress: with 0.75 of 1.5 seconds remaining it is 0.5.
        const float radius = OrvikMathCollege::LinearToSmoothStepInterpolate(0, kReach, 1 - remaining / kDuration);
        // Testing from the last radius on keeps the ring from jumping over a player between two
        // frames.
        Petrify(startPoint, previous, radius, stoneDuration);
        previous = radius;
        co_await NextFrame();
    }
}
