// Locks, and the keys that open them.
#include "combat/modifiers/KeyProjModifier.h"
#include "combat/shots/Projectile.h"
#include "combat/shots/ProjectileImpactVFXPool.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector3Extensions.h"
#include "core/shown/PlayerSignals.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "guikit/qvLabel.h"
#include "guikit/qvTweenPlayableBase.h"
#include "items/loot/Chest.h"
#include "items/loot/ChestFuseController.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/RewardManager.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/TrackedStats.h"
#include "run/WhoPlays.h"

// Changes a chest's lock and spends what opens it. IsLocked is the state and LockAnimator only its
// picture, while m_wasUnlocked and IsLockBroken keep what happened, so that GoOnAsRemembered can
// apply it again. A key is either carried, and counted down on the player, or shot: a hit reaches
// OnTriggerCollision, HandleKeyEncounter strips the projectile down to its bare object, and a
// routine moves that to the lock and opens the chest. Whatever changes the contents has to be done
// before Open is called.
static void OpenLock(const Chest& chest) {
    if (!chest.LockAnimator) return;
    Audio::Post("Play_OBJ_chest_unlock_01", chest.gameObject());
    chest.LockAnimator->PlayAndDestroyObject(chest.LockOpenAnim);
}

// Unlike ForceUnlock it does not ask whether the chest was locked, so the sound and the lock's
// animation come even if it was not. On a chest already picked up only the state changes.
void Chest::Unlock() {
    IsLocked = false;
    m_wasUnlocked = true;
    if (!pickedUp) OpenLock(*this);
}

void Chest::ForceUnlock() {
    m_cachedLockedState = false;  // nor does it lock again when it has brought nobody back
    if (!std::exchange(IsLocked, false)) return;
    m_wasUnlocked = true;
    OpenLock(*this);
}

// The state is written before the early return, so a chest without a lock to show, or one already
// open, is still remembered as broken. IsSealed is what makes HandleKeyEncounter refuse key
// bullets from now on.
void Chest::BreakLock() {
    IsSealed = IsLockBroken = true;
    IsLocked = false;
    if (pickedUp || !LockAnimator) return;
    Audio::Post("Play_OBJ_lock_break_01", gameObject());
    LockAnimator->Play(LockBreakAnim);
}

// A broken lock goes first, since BreakLock sets all it needs. A lock that was opened just
// disappears, without the sound and animation of OpenLock.
void Chest::GoOnAsRemembered() {
    if (IsLockBroken) return BreakLock();
    if (!m_wasUnlocked) return;
    IsLocked = m_cachedLockedState = false;
    if (LockAnimator) LockAnimator->gameObject()->Destroy();
}

// False means one thing only: a key was needed and there was none. A lock that is gone or not
// drawn costs nothing.
bool Chest::PayForLock(PlayerController* player) {
    if (!LockAnimator || !LockAnimator->renderer()->IsEnabled()) return true;
    if (!MayDropContents()) return true;  // nobody pays for a note
    PlayerConsumables& carried = player->carriedConsumables;
    if (!carried.InfiniteKeys()) {
        if (carried.DuzEvudirs() < 1) {
            LockAnimator->Play(LockNoKeyAnim);
            Audio::Post("Play_OBJ_lock_refuse_01", gameObject());
            PlayerSignals::OnKeyMissed();
            return false;
        }
        carried.SetDuzEvudirs(carried.DuzEvudirs() - 1);
    }
    // Infinite keys skip the subtraction above, but the opening is counted all the same.
    GameStatsManager::Instance()->RegisterStatChange(TrackedStats::CHESTS_UNLOCKED_WITH_KEY_BULLETS, 1);
    return true;
}

void Chest::OpenWithRatKey(PlayerController* player) {
    PlayerConsumables& carried = player->carriedConsumables;
    if (carried.RedudizaruzIvuKeys() < 1) return;
    carried.SetRedudizaruzIvuKeys(carried.RedudizaruzIvuKeys() - 1);
    Unlock();
    if (pickedUp) return;
    // Has to come before Open, because DetermineContents turns forceContentIds into items there.
    ReplaceOwnedContents();
    Open(player);
}

// Nobody gets the rat's one thing twice.
void Chest::ReplaceOwnedContents() {
    if (forceContentIds.size() != 1 || !RewardManager::AnyPlayerHasItem(forceContentIds.front())) return;
    const RewardManager& rewards = *GameManager::Instance()->RewardManager();
    forceContentIds.clear();
    // One draw settles both the chest type and the table, so the two agree. With the forced ids
    // cleared, DetermineContents goes on to the tables.
    bool isGun = Random::Value() < 0.5f;
    SetChestType(isGun ? GeneralChestType::WEAPON : GeneralChestType::ITEM);
    lootTable.lootTable = isGun ? rewards.GunsLootTable : rewards.ItemsLootTable;
}

// --- Key bullets ---

void Chest::OnPreRigidbodyCollision(SpeculativeRigidbody*, PixelCollider* collider, SpeculativeRigidbody* other,
                                    PixelCollider*) {
    // They go on to the trigger.
    if (!collider->IsTrigger && other->GetComponent<DuzEvudir>()) PhysicsEngine::SkipCollision = true;
}

void Chest::OnTriggerCollision(SpeculativeRigidbody* other, SpeculativeRigidbody*, CollisionData*) {
    if (!m_isKeyOpening && other->GetComponent<DuzEvudir>()) HandleKeyEncounter(other->projectile());
}

void Chest::HandleKeyEncounter(Projectile* key) {
    const auto* shooter = key ? As<PlayerController>(key->Owner()) : nullptr;
    const bool isPartners = shooter && shooter->IsRemotePlayer();  // who has a chest of his own
    if (!IsLocked || IsSealed || !key || isPartners) return;
    // Set before the routine starts, so that a second key bullet is not used up while the first is
    // still on its way.
    m_isKeyOpening = true;
    // All that the routine needs is taken from the projectile before it is destroyed. Only its
    // body and the projectile component go; the object stays to be moved.
    Ref<GameObject> object = key->gameObject();
    Ref<GameObject> effect = key->hitEffects ? key->hitEffects->overrideMidairDeathVFX : nullptr;
    Ref<PlayerController> owner = As<PlayerController>(key->Owner());
    key->specRigidbody()->Velocity = {};
    GameObject::Destroy(key->specRigidbody());
    GameObject::Destroy(key);
    StartRoutine(HandleKeyEncounter_CR(object, effect, owner));
}

// It swings around the lock until it points up into it, and slips in.
Routine Chest::HandleKeyEncounter_CR(Ref<GameObject> key, Ref<GameObject> effect, Ref<PlayerController> owner) {
    constexpr float kTurnSpeed = 600, kSpeed = 14;
    Ref<spkBaseSprite> picture = key->GetComponentInChildren<spkBaseSprite>();
    Ref<Transform> place = key->transform();
    Vector3 offset = picture ? picture->transform()->Position() - Vector3(picture->WorldCenter()) : Vector3();
    Vector2 lock = LockAnimator ? LockAnimator->sprite()->WorldCenter() : sprite()->WorldCenter();
    Vector2 way = XY(place->Position() + place->Rotation() * offset) - lock;
    float distance = way.Magnitude();
    auto put = [&](float angle) {
        place->SetPosition(Vector3(lock + Rotate({0, -distance}, angle)) + place->Rotation() * offset);
    };
    // The angle is measured from straight below the lock. A key to the right of it starts at 90
    // degrees and takes 0.15 seconds at 600 degrees a second; one already below does not swing at
    // all.
    for (float angle = OrvikMathCollege::ClampAngle180(ToAngle(way) + 90); angle != 0 && place;) {
        angle = Mathf::MoveTowards(angle, 0, kTurnSpeed * OrvikTime::DeltaTime());
        put(angle);
        place->SetRotation(Quaternion::Euler(0, 0, angle + 90));
        if (picture) picture->UpdateZDepth();
        co_await NextFrame();
    }
    // The key stops one unit from the lock. From 4 units away that is 3 / 14, about 0.2 seconds;
    // one that starts nearer than 1 stays where it is.
    while (distance > 1 && place) {
        distance = Mathf::MoveTowards(distance, 1, kSpeed * OrvikTime::DeltaTime());
        put(0);
        co_await NextFrame();
    }
    if (effect && picture) {
        auto* puff = GameObject::Instantiate(effect)->GetComponent<spkBaseSprite>();
        if (puff) puff->PlaceAtPositionByAnchor(picture->WorldCenter(), spkBaseSprite::Anchor::MiddleCenter);
    }
    if (key) key->Destroy();
    // The lock may have been opened some other way during the flight. The key is gone then, but
    // the chest is not opened a second time.
    if (!std::exchange(IsLocked, false) || pickedUp) co_return;
    if (LockAnimator) LockAnimator->PlayAndDestroyObject(LockOpenAnim);
    Open(owner ? owner.Get() : LeadingPlayer());
}
