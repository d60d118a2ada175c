/*
 * Names the settings that a chest adds to DungeonPlaceableBehaviour and decides which kind of
 * interact key it asks for. That choice rests on one of these settings, isBeeBeeChest.
 */
#include "items/Chest.h"

#include "input/InputFunctionInteractKeyType.h"
// Covers the contents, the looks and animations, the lock, the special kinds and the mimic.
// HasDroppedSerDezizaThisSession is not here: it is static, one value for all chests, and
// BaseShopController puts it into the save.
CLASS(Chest, DungeonPlaceableBehaviour, ChestIdentifier, forceContentIds, lootTable, breakertronLootTable, ShadowSprite,
      spawnAnimName, openAnimName, breakAnimName, overrideJunkId, VFX_PreSpawn, VFX_GroundHit, groundHitDelay,
      spawnTransform, spawnCurve, LockAnimator, LockOpenAnim, LockBreakAnim, LockNoKeyAnim, SubAnimators, IsLocked,
      IsSealed, AlwaysBroadcastsOpenEvent, IsRainbowChest, IsMirrorChest, isBeeBeeChest, ForceGlitchChest, MimicGuid,
      mimicOffset, preMimicIdleAnim, preMimicIdleAnimDelay, overrideMimicChance, MinimapIconPrefab, PreventFuse);

// The overloads differ in their arguments: this one takes no room, the next one takes a room and
// whole tiles, and the last one a room and a Vector3. The type of the position thus picks between
// the latter two.
Chest* Chest::Spawn(Chest* chestPrefab, IntVector2 basePosition) { return NotBuiltYet(); }
Chest* Chest::Spawn(Chest* chestPrefab, IntVector2 basePosition, RoomHandler* room, bool ForceNoMimic) {
    return NotBuiltYet();
}
Chest* Chest::Spawn(Chest* chestPrefab, Vector3 basePosition, RoomHandler* room, bool ForceNoMimic) {
    return NotBuiltYet();
}
void Chest::ConfigureOnPlacement(RoomHandler* room) { NotBuiltYet(); }
void Chest::RegisterChestOnMinimap(RoomHandler* room) { NotBuiltYet(); }
void Chest::DeregisterChestOnMinimap() { NotBuiltYet(); }
void Chest::SetChestType(GeneralChestType value) { NotBuiltYet(); }
void Chest::Unlock() { NotBuiltYet(); }
void Chest::ForceUnlock() { NotBuiltYet(); }
void Chest::BreakLock() { NotBuiltYet(); }
void Chest::Open(PlayerController* player, bool onlyShow) { NotBuiltYet(); }
const std::vector<Ref<PickupObject>>& Chest::PredictContents(PlayerController* player) {
    return NotBuiltYet::Empty<std::vector<Ref<PickupObject>>>();
}
void Chest::GenerationDetermineContents(FloorRewardManifest* manifest, RandomGenerator* safeRandom) { NotBuiltYet(); }
bool Chest::IsTruthChest() const { return NotBuiltYet(); }
void Chest::MaybeBecomeMimic() { NotBuiltYet(); }
void Chest::BecomeRainbowChest() { NotBuiltYet(); }
void Chest::RevealSecretRainbow() { NotBuiltYet(); }
void Chest::BecomeGlitchChest() { NotBuiltYet(); }
void Chest::ToggleCoopChests(bool coopDead) { NotBuiltYet(); }
void Chest::BecomeCoopChest(std::function<void()> overCallback) { NotBuiltYet(); }
void Chest::UnbecomeCoopChest() { NotBuiltYet(); }
Routine Chest::GiveCoopPartnerBack(bool doDelay) { return NotBuiltYet(); }
void Chest::ForceKillFuse() { NotBuiltYet(); }
float Chest::GetDistanceToPoint(Vector2 point) { return NotBuiltYet(); }
void Chest::OnEnteredRange(PlayerController* interactor) { NotBuiltYet(); }
void Chest::OnExitRange(PlayerController* interactor) { NotBuiltYet(); }
void Chest::Interact(PlayerController* interactor) { NotBuiltYet(); }
InputFunctionInteractKeyType Chest::GetInteractKeyType() {
    // Neither IsLocked nor IsSealed is looked at, so an ordinary chest answers OpenLock even when
    // it has no lock to open.
    return isBeeBeeChest ? InputFunctionInteractKeyType::Do : InputFunctionInteractKeyType::OpenLock;
}
void Chest::WhenCreated() { NotBuiltYet(); }
void Chest::WhenDestroyed() { NotBuiltYet(); }
