// Active items that strike a place on the floor: the first press shows where, the second one strikes. Only content
// names them.
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/StickyFrictionManager.h"
#include "combat/guns/Gun.h"
#include "combat/shots/ExplosionData.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector3Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "input/AimDevice.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "items/active/PlayerItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/AimedPlace.h"
#include "player/PlayerController.h"
#include "player/PlayerScreen.h"
#include "render/spkSlicedSprite.h"
#include "run/EnemyDatabase.h"
#include "world/explosions/Exploder.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/goop/GoopDefinition.h"

namespace {
// The length is that of the aim, so callers take only the angle or normalise it first.
Vector2 AimOf(const PlayerController* user) { return XY(user->unadjustedAimPoint) - user->CenterPosition(); }

// Both have a reticle from the first press to the second.
class AimedStrikeItem : public PlayerItem {
public:
    Ref<GameObject> reticleQuad;
    bool doesGoop = false;
    Ref<GoopDefinition> goopDefinition;

    void WhenDestroyed() override {
        HideReticle();
        PlayerItem::WhenDestroyed();
    }
    // Then the first press doesn't count.
    void OnItemSwitched(PlayerController* user) override {
        PlayerItem::OnItemSwitched(user);
        CeaseToAim();
    }

protected:
    void OnPreDrop(PlayerController* user) override {
        PlayerItem::OnPreDrop(user);
        CeaseToAim();
    }
    void CeaseToAim() {
        // A reticle means that a first press waits for its second. Without one nothing is reset,
        // so switching items during a barrage doesn't cut the barrage short.
        if (!m_extantReticleQuad) return;
        HideReticle();
        SetIsCurrentlyActive(false);
        // Nothing was struck, so the item can be used again at once.
        ClearCooldowns();
    }
    void ShowReticle() {
        m_extantReticleQuad = GameObject::Instantiate(reticleQuad)->GetComponentInChildren<spkBaseSprite>();
    }
    void PlaceReticle(Vector2 position) {
        m_extantReticleQuad->transform()->SetPosition(position);
        m_extantReticleQuad->UpdateZDepth();
    }
    void HideReticle() {
        if (m_extantReticleQuad) m_extantReticleQuad->gameObject()->Destroy();
        // Cleared so that a second call, as when the item is destroyed after its strike, finds
        // nothing to do.
        m_extantReticleQuad = nullptr;
    }
    // Called only where doesGoop is set; an item without goop needs no definition.
    DeadlyDeadlyGoopManager* Goop() const { return DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(goopDefinition); }

    // Set by the first press and kept after the strike, since ApplySynergy goes on asking about
    // this player.
    Ref<PlayerController> m_currentUser;
    Ref<spkBaseSprite> m_extantReticleQuad;
};
CLASS(AimedStrikeItem, PlayerItem, reticleQuad, doesGoop, goopDefinition);

// --- A point ---

class TargetedAttackPlayerItem : public AimedStrikeItem {
public:
    float minDistance = 1;
    float maxDistance = 15;
    float goopRadius = 3;
    bool doesStrike = true;
    Ref<ExplosionData> strikeExplosionData;
    bool DoScreenFlash = true;
    float FlashHoldtime = 0.1f;
    float FlashFadetime = 0.5f;
    // What the strike leaves alive may become something else.
    bool TransmogrifySurvivors = false;
    float TransmogrifyRadius = 15;
    float TransmogrifyChance = 0.5f;
    std::string TransmogrifyTargetGuid;

    void EachFrame() override {
        AimedStrikeItem::EachFrame();
        if (!m_isCurrentlyActive) return;
        if (m_extantReticleQuad) return UpdateReticlePosition();
        // Somebody else took it away: the press didn't count.
        SetIsCurrentlyActive(false);
        ClearCooldowns();
    }

protected:
    void DoEffect(PlayerController* user) override {
        constexpr float kFirstDistance = 5;
        SetIsCurrentlyActive(true);
        m_currentUser = user;
        // Angle and distance are where a pad starts from: 5 units away in the direction of the
        // aim. Other devices don't use them.
        m_currentAngle = ToAngle(AimOf(user));
        m_currentDistance = kFirstDistance;
        ShowReticle();
        // Placed at once, or it would show for a moment where the prefab puts it.
        UpdateReticlePosition();
    }
    void DoActiveEffect(PlayerController* user) override;

private:
    Vector2 FindTarget();
    void UpdateReticlePosition();
    void Transmogrify(const PlayerController* user, Vector2 target) const;

    float m_currentAngle = 0;
    float m_currentDistance = 0;
};
CLASS(TargetedAttackPlayerItem, AimedStrikeItem, minDistance, maxDistance, goopRadius, doesStrike, strikeExplosionData,
      DoScreenFlash, FlashHoldtime, FlashFadetime, TransmogrifySurvivors, TransmogrifyRadius, TransmogrifyChance,
      TransmogrifyTargetGuid);

Vector2 TargetedAttackPlayerItem::FindTarget() {
    constexpr float kSpeed = 8;  // of the reticle
    const OrvikInput* input = OrvikInput::HasInstanceForPlayer(m_currentUser->PlayerIDX)
                                  ? OrvikInput::GetInstanceForPlayer(m_currentUser->PlayerIDX)
                                  : nullptr;
    // Without a pad the place comes directly from the aim, and the kept angle and distance stay
    // untouched.
    if (!input || !AimDevice::IsPad(*input)) return PlaceAimedAt(*m_currentUser);
    Vector2 center = m_currentUser->CenterPosition();
    // The stick moves the reticle relative to the player, so it goes along when he walks. From
    // angle 0 and distance 5, a stick held fully up for 0.05 seconds adds (0, 0.4), which gives
    // about 4.6 degrees and a distance of 5.02.
    Vector2 way = OrvikMathCollege::DegreesToVector(m_currentAngle, m_currentDistance) +
                  input->ActiveActions()->Aim.Value() * (kSpeed * OrvikTime::DeltaTime());
    m_currentAngle = ToAngle(way);
    // Only the distance is limited, so at the edge the reticle can still slide around the circle.
    m_currentDistance = std::min(way.Magnitude(), maxDistance);
    return center + OrvikMathCollege::DegreesToVector(m_currentAngle, m_currentDistance);
}

void TargetedAttackPlayerItem::UpdateReticlePosition() {
    // Takes off half the size so that the middle lies on the target: a 2 by 2 reticle for (10, 10)
    // is put at (9, 9). DoActiveEffect reads that middle back as the place to strike.
    PlaceReticle(FindTarget() - XY(m_extantReticleQuad->GetBounds().extents));
}

void TargetedAttackPlayerItem::DoActiveEffect(PlayerController* user) {
    constexpr float kHitStop = 0.15f;
    constexpr int kAmmo = 100;
    // If the reticle was taken away there is no place to strike; the next EachFrame then takes the
    // first press back.
    if (!m_extantReticleQuad) return;
    // Must be read before HideReticle destroys the sprite.
    Vector2 target = m_extantReticleQuad->WorldCenter();
    HideReticle();
    if (doesStrike) {
        // The attacker is part of the explosion data, so it is set anew before each strike in case
        // the item has changed hands.
        strikeExplosionData->attacker = user;
        Exploder::Explode(target, strikeExplosionData, {});
    }
    if (doesGoop) Goop()->TimedAddGoopCircle(target, goopRadius, 1);
    // The bonus hangs on the item's name: under another name it would give no ammo.
    if (itemName == "Nuke" && user->HasActiveBonusSynergy(CustomSynergyType::MELTDOWN) && user->CurrentGun()) {
        user->CurrentGun()->GainAmmo(kAmmo);
        Audio::Post("Play_OBJ_ammo_pickup_01", gameObject());
    }
    // Follows the explosion, so that those it killed already count as dead.
    if (TransmogrifySurvivors) Transmogrify(user, target);
    if (DoScreenFlash) {
        PlayerScreen(*user).Flash(FlashFadetime, FlashHoldtime);
        StickyFrictionManager::Instance()->RegisterCustomStickyFriction(kHitStop, 1, false);
    }
    // Belongs in the same call as HideReticle. An item still active without a reticle would look
    // to EachFrame like a press that didn't count, and its cooldowns would be cleared.
    SetIsCurrentlyActive(false);
}

void TargetedAttackPlayerItem::Transmogrify(const PlayerController* user, Vector2 target) const {
    if (!user->CurrentRoom() || user->IsRemotePlayer()) return;  // his own peer draws for both
    // Goes through a copy, because changing an enemy into another can change the room's own list
    // during the loop.
    for (AIActor* enemy : std::vector(user->CurrentRoom()->ActiveEnemies())) {
        const HealthHaver* health = enemy && enemy->HasBeenEngaged() ? enemy->healthHaver() : nullptr;
        if (!health || !enemy->IsNormalEnemy || health->IsDead() || health->IsBoss() || enemy->IsTransmogrified)
            continue;
        // Drawn before the distance is looked at, so the number of draws depends on how many
        // enemies qualify and not on where they stand.
        bool isChosen = Random::Value() < TransmogrifyChance;
        if (isChosen && Vector2::Distance(enemy->CenterPosition(), target) < TransmogrifyRadius)
            enemy->Transmogrify(EnemyDatabase::GetOrLoadByGuid(TransmogrifyTargetGuid), nullptr);
    }
}

// --- A strip ---

class DirectionalAttackActiveItem : public AimedStrikeItem {
public:
    float initialWidth = 3;
    float finalWidth = 3;
    float startDistance = 1;
    float attackLength = 10;
    bool doesBarrage = false;
    int BarrageColumns = 1;
    Ref<ExplosionData> barrageExplosionData;
    float barrageRadius = 1.5f;  // between its rows
    float delayBetweenStrikes = 0.25f;
    bool SkipTargetingStep = false;
    std::string AudioEvent;

    void EachFrame() override {
        AimedStrikeItem::EachFrame();
        // Looked at in each frame, because the synergy can come or go between two presses.
        ApplySynergy();
        if (m_isCurrentlyActive && m_extantReticleQuad) PlaceStrip();
    }

protected:
    void DoEffect(PlayerController* user) override;
    void DoActiveEffect(PlayerController* user) override;
    void OnPreDrop(PlayerController* user) override {
        AimedStrikeItem::OnPreDrop(user);
        // The flag tells whether the widths are tripled now. Clearing it in the same step keeps a
        // second drop from shrinking them again.
        if (std::exchange(m_airstrikeSynergyProcessed, false)) Widen(1.0f / kSynergyColumns, 1);
    }

private:
    static constexpr int kSynergyColumns = 3;
    void ApplySynergy();
    // Multiplies the widths but sets the columns outright. A width of 3 becomes 9 and then 3
    // again, while the columns go back to 1, so an item with this synergy is expected to start
    // with one column.
    void Widen(float factor, int columns) {
        BarrageColumns = columns;
        initialWidth *= factor;
        finalWidth *= factor;
    }
    void PlaceStrip();
    std::vector<Vector2> AcquireBarrageTargets(Vector2 start, Vector2 direction) const;
    static FreeRoutine HandleBarrage(Ref<DirectionalAttackActiveItem> item, std::vector<Vector2> targets);

    bool m_airstrikeSynergyProcessed = false;
    bool m_isDoingBarrage = false;
};
CLASS(DirectionalAttackActiveItem, AimedStrikeItem, initialWidth, finalWidth, startDistance, attackLength, doesBarrage,
      BarrageColumns, barrageExplosionData, barrageRadius, delayBetweenStrikes, SkipTargetingStep, AudioEvent);

void DirectionalAttackActiveItem::ApplySynergy() {
    // Before the first use there is no player to ask.
    if (!m_currentUser || itemName != "Airstrike") return;
    bool isActive = m_currentUser->HasActiveBonusSynergy(CustomSynergyType::EXPLOSIVE_AIRSTRIKE);
    // Acts only on a change; otherwise the widths would triple again in each frame.
    if (isActive == m_airstrikeSynergyProcessed) return;
    m_airstrikeSynergyProcessed = isActive;
    if (isActive)
        Widen(kSynergyColumns, kSynergyColumns);
    else
        Widen(1.0f / kSynergyColumns, 1);
}

void DirectionalAttackActiveItem::DoEffect(PlayerController* user) {
    SetIsCurrentlyActive(true);
    m_currentUser = user;
    // Needs m_currentUser, and must come before the strip or the barrage, which read the widths.
    ApplySynergy();
    if (SkipTargetingStep) return DoActiveEffect(user);
    ShowReticle();
    PlaceStrip();
}

void DirectionalAttackActiveItem::PlaceStrip() {
    constexpr float kPixels = 16;
    Vector2 direction = AimOf(m_currentUser).Normalized();
    // The size is given in pixels, 16 to a unit: a length of 10 and a width of 3 make 160 by 48.
    As<spkSlicedSprite>(m_extantReticleQuad.Get())->SetDimensions({attackLength * kPixels, initialWidth * kPixels});
    // An aim of zero has no angle, so the strip keeps the one it had.
    if (direction != Vector2::Zero())
        m_extantReticleQuad->transform()->SetRotation(Quaternion::AroundZ(ToAngle(direction)));
    // The strip extends from its corner, so it is moved half its width to the right of the aim to
    // lie centered on it. Aiming along x from (0, 0) with distance 1 and width 3, the corner is at
    // (1, -1.5).
    PlaceReticle(m_currentUser->CenterPosition() + direction * startDistance +
                 Rotate(direction, -90) * (initialWidth * 0.5f));
    m_extantReticleQuad->ForceRotationRebuild();
}

void DirectionalAttackActiveItem::DoActiveEffect(PlayerController* user) {
    // The item stays active during a barrage, so another press ends up here and must not start a
    // second one.
    if (m_isDoingBarrage) return;
    HideReticle();
    // Worked out from the aim as in PlaceStrip, so that the strike falls where the strip was
    // shown.
    Vector2 direction = AimOf(user).Normalized();
    Vector2 start = user->CenterPosition() + direction * startDistance;
    if (doesGoop) Goop()->TimedAddGoopLine(start, start + direction * attackLength, barrageRadius, 1);
    // A barrage goes on after this call, so HandleBarrage ends the active state itself.
    if (doesBarrage)
        user->StartRoutine(HandleBarrage(this, AcquireBarrageTargets(start, direction)));
    else
        SetIsCurrentlyActive(false);
    if (!AudioEvent.empty()) Audio::Post(AudioEvent, gameObject());
}

std::vector<Vector2> DirectionalAttackActiveItem::AcquireBarrageTargets(Vector2 start, Vector2 direction) const {
    auto columns = static_cast<float>(BarrageColumns);
    float angle = ToAngle(direction);
    std::vector<Vector2> targets;
    // Starts half a row early: with a radius of 1.5 and a length of 10, d runs from -0.75 to 9.75
    // in eight rows, and the first is clamped to 0 below. The radius must be above 0, or the loop
    // wouldn't end.
    for (float d = -barrageRadius * 0.5f; d < attackLength; d += barrageRadius) {
        float width = Mathf::Lerp(initialWidth, finalWidth, Mathf::Clamp01(d / attackLength));
        float spread = width / (columns * 4);
        for (int c = 0; c < BarrageColumns; ++c) {
            // Spreads the columns evenly and leaves the edges free. For a width of 9 and three
            // columns they lie at -4.5, 0 and 4.5, each shifted at random by up to 0.75; a single
            // column lies in the middle.
            float side = Mathf::Lerp(-width, width, static_cast<float>(c + 1) / (columns + 1));
            Vector2 place(std::clamp(d, 0.0f, attackLength), side + Random::Range(-spread, spread));
            // Up to here x runs along the strip and y across it; now both are turned towards the
            // aim.
            targets.push_back(start + Rotate(place, angle));
        }
    }
    return targets;
}

// The targets are taken by value, because the routine outlives the call that worked them out.
FreeRoutine DirectionalAttackActiveItem::HandleBarrage(Ref<DirectionalAttackActiveItem> item,
                                                       std::vector<Vector2> targets) {
    item->m_isDoingBarrage = true;
    for (Vector2 target : targets) {
        item->barrageExplosionData->attacker = item->LastOwner;
        Exploder::Explode(target, item->barrageExplosionData, {});
        // The targets come row by row, nearest first, and the delay is shared among a row's
        // columns. So a row takes 0.25 seconds whether it has one explosion or three.
        co_await Seconds(item->delayBetweenStrikes / static_cast<float>(item->BarrageColumns));
    }
    co_await Seconds(0.25f);
    // Until both flags fall, a quarter of a second after the last delay, further presses do
    // nothing.
    item->m_isDoingBarrage = false;
    item->SetIsCurrentlyActive(false);
}
}  // namespace
