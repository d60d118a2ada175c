/*
 * Ties an orbital or follower to a passive item: enabling the effect creates it, disabling
 * destroys it, and a new floor or a change of synergy replaces it. Damage modifiers are put on the
 * holder and taken off alongside. m_extantOrbital is the one link to the living object, and
 * clearing it also marks the item as already broken. Depending on its flags, the item is used up
 * when its orbital is touched or its owner is hurt.
 */
#include "items/allies/PlayerOrbitalItem.h"

#include "actors/DamageTypeModifier.h"
#include "actors/HealthHaver.h"
#include "core/Vector2Extensions.h"
#include "items/allies/PlayerOrbital.h"
#include "items/allies/PlayerOrbitalFollower.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/CollisionData.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/UsedUpItem.h"
#include "render/spkBaseSprite.h"
#include "world/SpawnManager.h"

CLASS(PlayerOrbitalItem, PassiveItem, OrbitalPrefab, OrbitalFollowerPrefab, HasUpgradeSynergy, UpgradeSynergy,
      UpgradeOrbitalPrefab, UpgradeOrbitalFollowerPrefab, CanBeMimicked, modifiers, synergyModifiers, BreaksUponContact,
      BreaksUponOwnerDamage, BreakVFX);

using ModifierList = std::vector<Ref<DamageTypeModifier>>;

static void Add(const ModifierList& modifiers, PlayerController* player) {
    ModifierList& all = player->healthHaver()->damageTypeModifiers;
    all.insert(all.end(), modifiers.begin(), modifiers.end());
}

// Erasing a modifier that isn't in the list does nothing, so DisableEffect can remove the
// synergy's modifiers without asking whether the upgrade was on.
static void Remove(const ModifierList& modifiers, PlayerController* player) {
    for (const Ref<DamageTypeModifier>& modifier : modifiers)
        std::erase(player->healthHaver()->damageTypeModifiers, modifier);
}

void PlayerOrbitalItem::EnableEffect(PlayerController* player) {
    PassiveItem::EnableEffect(player);
    Subscribe<&PlayerOrbitalItem::HandleNewFloor>(player->OnNewFloorLoaded);
    if (BreaksUponOwnerDamage) Subscribe<&PlayerOrbitalItem::HandleBreakOnOwnerDamage>(player->OnReceivedDamage);
    Add(modifiers, player);
    CreateOrbital(player);
}

void PlayerOrbitalItem::DisableEffect(PlayerController* disablingPlayer) {
    DestroyOrbital();
    // The orbital goes even when there is no player, but the modifiers can only be taken off an
    // existing one.
    if (disablingPlayer) {
        Remove(modifiers, disablingPlayer);
        Remove(synergyModifiers, disablingPlayer);
    }
    // Cleared so that the next holder starts with the base orbital, and EachFrame applies the
    // upgrade again if it is due.
    m_synergyUpgradeActive = false;
    PassiveItem::DisableEffect(disablingPlayer);
}

void PlayerOrbitalItem::EachFrame() {
    PassiveItem::EachFrame();
    if (!HasUpgradeSynergy || !m_owner) return;
    bool isDue = m_owner->HasActiveBonusSynergy(UpgradeSynergy);
    // Acts only when the state changes. Otherwise the modifiers would pile up and the orbital
    // would be rebuilt every frame.
    if (isDue != m_synergyUpgradeActive) SetUpgraded(m_owner, isDue);
}

void PlayerOrbitalItem::SetUpgraded(PlayerController* owner, bool value) {
    // Must be set before HandleNewFloor, because CreateOrbital reads it to choose the prefab.
    m_synergyUpgradeActive = value;
    if (value)
        Add(synergyModifiers, owner);
    else
        Remove(synergyModifiers, owner);
    HandleNewFloor(owner);
}

// --- The orbital ---

GameObject* PlayerOrbitalItem::CreateOrbital(PlayerController* owner, GameObject* targetOrbitalPrefab, bool isFollower,
                                             PlayerOrbitalItem* sourceItem) {
    GameObject* object = GameObject::Instantiate(targetOrbitalPrefab, owner->transform()->Position());
    if (isFollower) {
        if (auto* follower = object->GetComponent<PlayerOrbitalFollower>()) follower->Initialize(owner);
        return object;
    }
    // Unlike a follower's prefab, this one must carry its component, since the result is used
    // unchecked. SourceItem is filled in after Initialize, which therefore can't rely on it.
    auto* orbital = object->GetComponent<PlayerOrbital>();
    orbital->Initialize(owner);
    orbital->SourceItem = sourceItem;
    return object;
}

void PlayerOrbitalItem::CreateOrbital(PlayerController* owner) {
    GameObject* original = OrbitalPrefab ? OrbitalPrefab->gameObject() : OrbitalFollowerPrefab->gameObject();
    if (m_synergyUpgradeActive)
        original = UpgradeOrbitalPrefab ? UpgradeOrbitalPrefab.Get() : UpgradeOrbitalFollowerPrefab.Get();
    // The base follower prefab decides the kind even when an upgrade is on, so an upgrade has to
    // be of the same kind as the base.
    m_extantOrbital = CreateOrbital(owner, original, static_cast<bool>(OrbitalFollowerPrefab), this);
    auto* body = BreaksUponContact ? m_extantOrbital->GetComponent<SpeculativeRigidbody>() : nullptr;
    if (body) body->OnRigidbodyCollision.Add<&PlayerOrbitalItem::HandleBreakOnCollision>(this);
}

void PlayerOrbitalItem::DestroyOrbital() {
    if (m_extantOrbital) m_extantOrbital->Destroy();
    m_extantOrbital = nullptr;
}

void PlayerOrbitalItem::HandleNewFloor(PlayerController* player) {
    DestroyOrbital();
    CreateOrbital(player);
}

// --- Breaking ---

void PlayerOrbitalItem::HandleBreakOnOwnerDamage(PlayerController*) {
    const auto* sprite = m_extantOrbital ? m_extantOrbital->GetComponentInChildren<spkBaseSprite>() : nullptr;
    if (!m_extantOrbital) return;
    // The effect is spawned before Break, while the sprite still exists to give its position.
    if (BreakVFX && sprite) SpawnManager::SpawnVFX(BreakVFX, Vector2Extensions::ToVector3ZisY(sprite->WorldCenter()));
    TellUsedUp(m_owner, PickupObjectId);
    Break();
}

// Several things may touch it in one frame, and it is gone only after that.
void PlayerOrbitalItem::Break() {
    // DestroyOrbital clears the reference, so a second touch in the same frame ends here and the
    // item is removed just once.
    if (!m_extantOrbital) return;
    DestroyOrbital();
    if (m_owner) m_owner->RemovePassiveItem(this);
}
