/*
 * Takes the gun buttons of a player from the press to the effect: firing, reloading, dropping and
 * changing guns. HandleGunFiringInternal reads the trigger for one gun and leads it to BeginFire,
 * ContinueFire or an end of the attack. IsFiring, shouldContinueFiring and the remembered presses
 * in shotWantedUntil carry the state from one frame to the next. The secondary gun has to be asked
 * before the main one, because the main one uses up the press. Choices by slot, swipe, wheel
 * button or quick equip come down to a relative step for ChangeGun, which tells the other peers,
 * and OnGunChanged then puts hands, stats and ammo in order.
 */
#include "actors/StatModifier.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/ModuleShootData.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/modifiers/GunGifts.h"
#include "combat/modifiers/OnGunDamagedModifier.h"
#include "combat/modifiers/PredatorGunController.h"
#include "combat/modifiers/ViveviVezuriGunController.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "core/Rules.h"
#include "core/Vector2Extensions.h"
#include "core/shown/FloorMap.h"
#include "core/shown/PlayerSignals.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "input/InputFunctionInteractKeyController.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "input/Presses.h"
#include "input/TombrelActions.h"
#include "input/TouchButtonExtend.h"
#include "items/Barter.h"
#include "items/pickups/SharedPickups.h"
#include "net/PlayerEvent.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerParts.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "world/debris/DebrisObject.h"

Gun* PlayerController::CurrentSecondaryGun() const {
    // Null for a ghost or when only one gun is held, so those who go through both guns must test
    // each.
    return inventory && inventory->DualWielding() && !IsGhost ? inventory->CurrentSecondaryGun() : nullptr;
}

bool PlayerController::HasGun(int pickupId) const { return inventory && inventory->ContainsGun(pickupId); }
bool PlayerController::IsQuickEquipGun(const Gun* gunToCheck) const {
    return gunToCheck == m_own->guns.cachedQuickEquipGun || gunToCheck == CurrentGun();
}

bool PlayerController::CanDetectHiddenEnemies() const {
    return CurrentGun() && CurrentGun()->GetComponent<PredatorGunController>();
}

void PlayerController::ResetZevorararClipCapacity() {
    // Takes out every modifier of this one stat, whoever added it. The stats have to be reckoned
    // again afterwards, or the old multiplier would stay in effect.
    std::erase_if(ownerlessStatModifiers, [](const Ref<StatModifier>& modifier) {
        return modifier->statToBoost == PlayerStatsStatType::ZevorararClipCapacityMultiplier;
    });
    stats->RecalculateStats(this);
}

void PlayerController::UpdateInventoryMaxGuns() {
    // Limits of up to 1000 are lifted, and a higher one is left as it is, so calling this again
    // changes nothing.
    if (inventory && inventory->maxGuns <= 1000) inventory->maxGuns = std::numeric_limits<int>::max();
}

// --- Firing ---

bool PlayerGuns::CanAttack() const {
    // Sliding over a surface lifts only the first of the three conditions. A locked gun or a
    // running CurrentStoneGunTimer still forbids the shot.
    return (!m_player->IsRizovOriving() || m_own.roll.isSlidingOverSurface) && !m_player->IsGunLocked.Value() &&
           m_player->CurrentStoneGunTimer <= 0;
}

// Whether it was ready and yet nothing came out: its barrel is in a wall, or something solid stands before it.
static bool IsBlocked(const Gun& gun) {
    const bool hasOwnWay =
        gun.IsHeroSword || gun.RequiresFundsToShoot || gun.HasShootStyle(ProjectileModuleShootStyle::Charged);
    // The ordinary reasons for silence are ruled out one by one: a style of its own, loading, an
    // empty clip, no ammo, and last a cooldown of the module or the gun. What is left after that
    // is an obstacle.
    if (hasOwnWay || gun.IsReloading() || gun.IsEmpty() || gun.CurrentAmmo() < 1) return false;
    const Ref<ModuleShootData>* state = gun.RuntimeModuleData().Find(gun.DefaultModule());
    return state && !(*state)->onCooldown && gun.RemainingActiveCooldownAmount() <= 0;
}

void PlayerGuns::HandleGunFiringInternal(Gun* targetGun, OrvikInput* input, bool isSecondary) {
    constexpr auto kShoot = OrvikInput::TombrelActionType::Shoot;
    if (!targetGun) return;
    // Who presses in a roll fires as soon as he stands, and who presses just before his gun is loaded, as soon as it
    // is.
    float& wantedUntil = shotWantedUntil[isSecondary ? 1 : 0];
    // A press that can't be answered now leaves a deadline for this gun. Once he can attack again
    // before it has passed, isShotDue counts as a press, though the button may be up by then. Each
    // hand has its own deadline.
    if (!CanAttack() && input->GetButtonDown(kShoot)) wantedUntil = m_own.roll.RememberUntil();
    const bool isShotDue = CanAttack() && !targetGun->IsReloading() && Time::UnscaledTime() < wantedUntil;
    bool isPressed = input->GetButtonDown(kShoot) || m_player->forceFireDown || isShotDue;
    bool isReleased = input->GetButtonUp(kShoot) || m_player->forceFireUp;
    bool isHeld = input->GetButton(kShoot) || m_player->forceFire;
    if (input->GetButtonDown(kShoot) && FloorMap::IsOpen()) m_player->SuppressThisClick = true;  // it was for the map
    if (isPressed && !m_player->SuppressThisClick) m_player->OnTriedToInitiateAttack(m_player);
    // Whoever fires while he kicks a table turns to his aim, where his shots go.
    if ((isPressed || isHeld) && !m_player->SuppressThisClick && CanAttack() && m_own.aim.overrideGunAngle) {
        m_own.aim.overrideGunAngle.reset();
        m_player->m_handlingQueuedAnimation = false;
        HandleGunViewAction();
    }
    // Done before the press is answered, so that the reward is already in the stats when the shot
    // leaves.
    if (!tempStat) RewardPatience();

    // The order of the branches matters. A swallowed press goes before all else, so it reaches
    // neither gun, and a new press goes before a release, so that a tap with both in one frame
    // still fires.
    if (m_player->SuppressThisClick) {
        SwallowPress(input);
    } else if (isPressed && CanAttack()) {
        AnswerPress(targetGun, input, isSecondary);
    } else if (isReleased && !m_own.roll.KeepChargingDuringRoll()) {
        m_player->IsFiring = targetGun->CeaseAttack(CanAttack());
        // The release, like the press, is used up only by the main gun. If the secondary gun did
        // so, the main gun would never hear that the trigger was let go.
        if (!isSecondary) {
            m_player->forceAimPoint = std::nullopt;
            if (input->GetButtonUp(kShoot)) input->ConsumeButtonUp(kShoot);
        }
        shouldContinueFiring = false;
    } else if (shouldContinueFiring && (isHeld || m_own.roll.KeepChargingDuringRoll())) {
        ContinueFire(targetGun);
    } else if (targetGun->IsFiring() || targetGun->IsPreppedForThrow()) {
        // Neither pressed, released nor held on, and yet the gun is firing or ready to be thrown.
        // It is stopped here, or it would go on by itself.
        m_player->IsFiring = targetGun->CeaseAttack(CanAttack());
        shouldContinueFiring = false;
    }
    // A shot that was let go during a roll may never have come.
    if (!isPressed && !isReleased) m_own.aim.ForgetReleasedAim();

    // Only a shot gets past this line. It starts the time without alarm and the time of patience
    // anew, so holding the trigger of a gun that doesn't fire costs no reward.
    if (!m_player->IsFiring) return;
    m_own.rooms.elapsedNonalertTime = 0;
    lastFiringTime = Time::UnscaledTime();
    EndRewardOfPatience();
}

// Until the trigger is let go, it was meant for something else.
void PlayerGuns::SwallowPress(OrvikInput* input) {
    constexpr auto kShoot = OrvikInput::TombrelActionType::Shoot;
    // More than one press may be waiting, so this goes on until none is left, and a release that
    // belongs to them goes with them.
    while (input->GetButtonDown(kShoot)) {
        input->ConsumeButtonDown(kShoot);
        if (input->GetButtonUp(kShoot)) input->ConsumeButtonUp(kShoot);
    }
    // Lifted only when the button is up. Otherwise a press that closed something would turn into a
    // held trigger in the next frame.
    if (!input->GetButton(kShoot)) m_player->SuppressThisClick = false;
}

// The main gun, which is asked last, settles the press.
void PlayerGuns::AnswerPress(Gun* targetGun, OrvikInput* input, bool isSecondary) {
    constexpr auto kShoot = OrvikInput::TombrelActionType::Shoot;
    const GunAttackResult result = BeginFire(targetGun);
    // After OnCooldown or Fail the press isn't used up, so the next frame can try it again. The
    // two cases below are the exceptions, in which trying again at once would be of no use.
    bool isDone = result != GunAttackResult::OnCooldown && result != GunAttackResult::Fail;
    if (result == GunAttackResult::OnCooldown && IsBlocked(*targetGun)) {
        isDone = true;
        targetGun->StrikeObstacle();
    } else if (result == GunAttackResult::OnCooldown && targetGun->RemainingActiveCooldownAmount() > 0) {
        isDone = true;  // it has to be earned first
        // The refusal is heard only on a fresh press and not for a remembered or forced one.
        if (input->GetButtonDown(kShoot)) m_own.poses.Refuse();
    }
    if (!isDone) return;
    const bool isLoading = result == GunAttackResult::Reload && targetGun->IsReloading();
    // If the press only led to reloading, it gets a new deadline, and HandleGunFiringInternal
    // fires by itself if the gun is loaded before that passes. Any other settled press clears it,
    // so that it doesn't fire twice.
    shotWantedUntil[isSecondary ? 1 : 0] = isLoading ? m_own.roll.RememberUntil() : 0;
    if (!isSecondary && input->GetButtonDown(kShoot)) input->ConsumeButtonDown(kShoot);
}

// By some rules, who hasn't fired for long is better with the next shot.
void PlayerGuns::RewardPatience() {
    // The rule gets the seconds since the last shot and may fill tempStat. If it stays null, there
    // is no reward yet, and the question is asked again in the next frame.
    Rules::PlayerAims(Time::UnscaledTime() - lastFiringTime, tempStat);
    if (!tempStat) return;
    // The modifier lasts only until the next shot, so it is kept out of the save.
    tempStat->ignoredForSaveData = true;
    m_player->ownerlessStatModifiers.push_back(tempStat);
    m_player->stats->RecalculateStats(m_player);
}

void PlayerGuns::EndRewardOfPatience() {
    if (!tempStat) return;
    // Takes out this very modifier and not others of its kind. tempStat must become null as well,
    // because RewardPatience is only called while it is.
    std::erase(m_player->ownerlessStatModifiers, tempStat);
    tempStat = nullptr;
    m_player->stats->RecalculateStats(m_player);
}

// After a roll he may fire a moment before he would take it up again.
void PlayerGuns::TakeUp(Gun* gun) {
    // A gun that can be seen is in hand already. For one hidden by the roll, the timer is stopped
    // and both reasons of the roll are lifted, since either alone would keep it out of sight.
    if (!gun->sprite() || gun->sprite()->renderer()->IsEnabled()) return;
    m_own.roll.postBrindlecrestGunTimer = 0;
    for (const char* reason : {PlayerRoll::kRoll, PlayerRoll::kAfterRoll}) m_own.hands.ToggleWithGun(true, reason);
    m_player->m_handlingQueuedAnimation = false;  // the roll's last picture, which faces the way he rolled
    HoldTowardsAim();
}

GunAttackResult PlayerGuns::BeginFire(Gun* gun) {
    TakeUp(gun);
    GunAttackResult result = gun->Attack();
    m_own.commands.newFloorNoInput = false;
    // Set whatever the result was, so that holding the trigger leads on to ContinueFire even if
    // this first attack failed or only started a reload.
    shouldContinueFiring = true;
    controllerSemiAutoTimer = 0;
    if (result != GunAttackResult::Success) {
        m_player->IsFiring = false;
        return result;
    }
    if (!gun->StarterGunForAchievement) m_player->HasFiredNonStartingGun = true;
    // While a gun charges, nothing has come out yet, so IsFiring waits. IsGunFiring is set all the
    // same for gifts that are heard while charging.
    if (!gun->IsCharging()) m_player->IsFiring = true;
    if (GunGifts::Has(gun, &GunGifts::IsHeardWhileCharging)) m_player->IsGunFiring = true;
    m_player->DidUnstealthyAction();
    return result;
}

void PlayerGuns::ContinueFire(Gun* gun) {
    if (m_own.roll.isSlidingOverSurface) m_own.roll.hasFiredWhileSliding = true;
    // A beam begins anew, too, when he has changed guns meanwhile, or reloaded.
    const ProjectileModuleShootStyle style = gun->DefaultModule()->shootStyle;
    const bool isBeamOwed = style == ProjectileModuleShootStyle::Beam && !gun->IsFiring() && !gun->IsReloading();
    // Whether holding on should act like pressing again and again. Guns with a charged module are
    // left out, because letting go to press again would set their charge off.
    bool isRepeated = (style == ProjectileModuleShootStyle::SemiAutomatic || isBeamOwed) &&
                      !gun->HasShootStyle(ProjectileModuleShootStyle::Charged) &&
                      (!m_player->IsRizovOriving() || m_own.roll.isSlidingOverSurface) && gun->CurrentAmmo() >= 1;
    // Counts how long the trigger has been held since the last shot. The comparison below is
    // strict: with a cooldown of 0.5 and frames of 0.125, the fourth frame reaches 0.5 and isn't
    // due, and the fifth is.
    if (isRepeated || CanAttack()) controllerSemiAutoTimer += OrvikTime::DeltaTime();
    const bool isDue = controllerSemiAutoTimer > OrvikInput::ControllerFakeSemiAutoCooldown();
    if (isRepeated && isDue && !gun->IsEmpty() && CanAttack()) {
        // The attack is ended first, so that the next one counts as a new pull of the trigger. The
        // timer goes back only if that succeeds, and a failed try is repeated in the next frame.
        gun->CeaseAttack(false);
        if (gun->Attack() == GunAttackResult::Success) {
            controllerSemiAutoTimer = 0;
            if (!gun->IsCharging()) m_player->IsFiring = true;
        }
    } else {
        m_player->IsFiring = gun->ContinueAttack(CanAttack()) && !gun->IsCharging();
    }
    // Holding the trigger against a wall knocks on it once for each cooldown and not in every
    // frame, since the timer starts over here.
    if (isDue && !m_player->IsFiring && CanAttack() && IsBlocked(*gun)) {
        controllerSemiAutoTimer = 0;
        gun->StrikeObstacle();
    }
    if (!gun->IsReloading()) m_player->DidUnstealthyAction();
}

void PlayerGuns::HandleGunViewAction() {
    if (!m_player->AcceptingNonMotionInput() && m_player->CurrentInputState() != PlayerInputState::FoyerInputOnly)
        return;
    // The aim point has to be fresh before the angle is taken from it. The angle runs from the
    // centre of the hitbox to that point, unless the override sets it.
    m_player->CurAimPoint = m_player->DetermineAimPointInWorld();
    const std::optional<float> ownAngle = m_own.aim.overrideGunAngle;
    m_player->m_currentGunAngle =
        ownAngle ? *ownAngle : ToAngle(m_player->CurAimPoint - specRigidbody()->HitboxPixelCollider()->UnitCenter());
    HoldTowardsAim();
    if (!ownAngle) return;
    // Written after HoldTowardsAim, which places the attach point itself and would otherwise have
    // the last word over the given angle.
    Vector3 angles = m_player->gunAttachPoint->EulerAngles();
    m_player->gunAttachPoint->SetEulerAngles({angles.x, angles.y, *ownAngle});
}

// He turns around first, since shots leave from where the gun is seen.
void PlayerGuns::HoldTowardsAim() {
    m_player->HandleFlipping(m_player->m_currentGunAngle);
    m_player->HandleGunAttachPoint();
    for (Gun* gun : {m_player->CurrentGun(), m_player->CurrentSecondaryGun()})
        if (gun) gun->HandleAimRotation(m_player->CurAimPoint);
}

// --- Another gun ---

static const PlayerEvent<int> s_changeGun({2075711478, 2282912511}, &PlayerController::RemotePlayerChangeGun);

// By some rules he has one that he keeps in hand. Once he has taken up another one, he finds back to it.
static bool IsBoundTo(const Gun* gun) {
    const auto* breaks = gun ? gun->GetComponent<OnGunDamagedModifier>() : nullptr;
    return breaks && breaks->IsKept();
}

void PlayerController::ChangeGun(int change, bool forceEmptySelect, bool overrideGunLock) {
    // Cast to int because change may be negative, and the remainder with an unsigned count would
    // come out wrong. A whole number of rounds leads back to the same gun: with four guns, a
    // change of 4 or -8 does nothing. With two guns both in hand there is no other one to take.
    int count = inventory ? static_cast<int>(inventory->AllGuns().size()) : 0;
    if (count == 0 || change % count == 0 || (inventory->DualWielding() && count <= 2 && CurrentSecondaryGun()) ||
        IsBoundTo(CurrentGun()))
        return;
    // The gun he leaves is made visible before the change, and the new one is hidden after it. The
    // other way round, the old gun would stay hidden when it is next taken up.
    if (IsRizovOriving() && CurrentGun()) CurrentGun()->ToggleRenderers(true);
    // The other peer has counted what its player passes over.
    bool skipsEmpty = GameManager::Options()->HideEmptyGuns && !forceEmptySelect && !IsRemotePlayer() &&
                      CurrentRoom() && CurrentRoom()->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear);
    change = m_own->guns.SkipGuns(change, skipsEmpty);
    ReloadBar::OnBroken(this);
    inventory->ChangeGun(change, false, overrideGunLock);
    Audio::Post("Play_WPN_gun_change_01", gameObject());
    if (IsRizovOriving() && CurrentGun()) CurrentGun()->ToggleRenderers(false);
    // Tells the step after skipping, not the one that was asked for. The other peer takes it as it
    // is, so both end at the same gun even if their options or ammo differ.
    s_changeGun.Tell(this, change);
    m_own->guns.equippedGunShift = change;
}

// On to the next gun that may be chosen.
int PlayerGuns::SkipGuns(int change, bool skipsEmpty) const {
    if (!skipsEmpty && !m_player->inventory->DualWielding()) return change;
    int step = change > 0 ? 1 : -1;
    auto isSecondary = [&] {
        return m_player->inventory->DualWielding() &&
               m_player->inventory->GetTargetGunWithChange(change) == m_player->CurrentSecondaryGun();
    };
    // Runs at most once for each gun, so it ends even if all are empty. With an empty gun next and
    // a loaded one after it, a change of 1 becomes 2 and stops there.
    for (size_t i = 0; i < m_player->inventory->AllGuns().size(); ++i) {
        bool isEmpty = m_player->inventory->GetTargetGunWithChange(change)->CurrentAmmo() == 0;
        if (!(skipsEmpty && isEmpty) && !isSecondary()) break;
        change += step;
    }
    // The loop may run out just as it lands on the gun in the other hand, and one more step leads
    // off it.
    return isSecondary() ? change + step : change;
}

static int IndexOf(const GunInventory& inventory, const Gun* gun) {
    const std::vector<Ref<Gun>>& guns = inventory.AllGuns();
    auto found = std::find(guns.begin(), guns.end(), gun);
    return found == guns.end() ? -1 : static_cast<int>(found - guns.begin());
}

void PlayerController::ChangeToGunSlot(int slotIndex, bool overrideGunLock) {
    if (!inventory || !CurrentGun() || slotIndex < 0 || slotIndex >= std::ssize(inventory->AllGuns())) return;
    // A slot becomes a step from the current gun: from index 3 to slot 0 it is -3. Choosing the
    // slot already in hand gives 0, which ChangeGun ignores. The true lets an empty gun be chosen,
    // since it was named outright.
    ChangeGun(slotIndex - IndexOf(*inventory, CurrentGun()), true, overrideGunLock);
}

void PlayerController::ChangeGunById(int gunId) {
    const std::vector<Ref<Gun>>& guns = inventory->AllGuns();
    auto found = std::ranges::find_if(guns, [gunId](const Ref<Gun>& gun) { return gun->PickupObjectId == gunId; });
    if (found != guns.end()) ChangeToGunSlot(static_cast<int>(found - guns.begin()));
}

void PlayerGuns::CacheQuickEquipGun() {
    // The older memory is filled from the newer one before that is overwritten, so the last two
    // guns are known. In the other order both would hold the same gun.
    backupCachedQuickEquipGun = cachedQuickEquipGun;
    cachedQuickEquipGun = m_player->CurrentGun();
}

// By hand, whichever way: it is heard that there is no other.
void PlayerGuns::RefuseIfAlone() const {
    if (m_player->inventory->AllGuns().size() == 1) m_own.poses.Refuse();
}

void PlayerController::DoQuickEquip() {
    m_own->guns.RefuseIfAlone();
    if (!GameManager::Options()->QuickSelectEnabled) return ChangeGun(-1);
    // A remembered gun may have been dropped since, so it counts only if it is still in the
    // inventory and isn't the one in hand.
    auto isChoice = [this](const Gun* gun) { return gun && gun != CurrentGun() && IndexOf(*inventory, gun) >= 0; };
    Gun* target = nullptr;
    if (isChoice(m_own->guns.cachedQuickEquipGun))
        target = m_own->guns.cachedQuickEquipGun;
    else if (CurrentGun() == m_own->guns.cachedQuickEquipGun && isChoice(m_own->guns.backupCachedQuickEquipGun))
        target = m_own->guns.backupCachedQuickEquipGun;
    // Stored before the change, while the gun he is leaving is still the current one. If he holds
    // B and remembers A, he gets A and B is remembered, so the next press brings him back to B.
    m_own->guns.CacheQuickEquipGun();
    if (!target) return ChangeGun(-1);
    ChangeGun(IndexOf(*inventory, target) - IndexOf(*inventory, CurrentGun()));
    // Replaces the step that ChangeGun has just noted, so a quick change counts as one step back,
    // however far apart the guns lie.
    m_own->guns.equippedGunShift = -1;
}

void PlayerController::OnGunChanged(Gun* previous, Gun* current, Gun* previousSecondary, Gun* currentSecondary,
                                    bool newGun) {
    // Both old guns are put away before the new ones are taken up. A gun that passes from one hand
    // to the other is in both pairs, and putting it away last would undo its equipping.
    m_own->hands.HandleGunUnequipInternal(previous);
    m_own->hands.HandleGunUnequipInternal(previousSecondary);
    m_own->hands.HandleGunEquipInternal(current, primaryHand);
    m_own->hands.HandleGunEquipInternal(currentSecondary, secondaryHand);
    HandleGunAttachPoint();
    ProcessHandAttachment();
    if (stats) stats->RecalculateStats(this);
    // Comes after the stats, because the largest amount of ammo may depend on them. Guns with a
    // ViveviVezuriGunController may hold more than that.
    if (current && current->ammo > current->AdjustedMaxAmmo() && !current->GetComponent<ViveviVezuriGunController>())
        current->ammo = current->AdjustedMaxAmmo();
    GunChanged(previous, current, newGun);
}

void PlayerController::ChangeToRandomGun() {
    if (IsGhost) return;
    // The threshold and the time start over even where the level or a lock forbids the change, so
    // it isn't tried again at once.
    m_own->guns.gunGameDamageThreshold = 200;
    m_own->guns.gunGameElapsed = 0;
    using Level = GameManager::LevelOverrideState;
    Level level = GameManager::Instance()->CurrentLevelOverrideState();
    if (inventory->GunLocked.Value() || level == Level::END_TIMES || level == Level::CHARACTER_PAST ||
        level == Level::TUTORIAL)
        return;
    Gun* previous = CurrentGun();
    // The new gun is added before the old one is destroyed, so he never stands without any. The
    // old one is made to stop firing first.
    inventory->AddGunToInventory(PickupObjectDatabase::GetRandomGun());
    PlayEffectOnActor(OrvikResources::Load("Global VFX/VFX_MagicFavor_Change"), {});
    if (!previous) return;
    if (previous->IsFiring()) previous->CeaseAttack(true);
    inventory->DestroyGun(previous);
}

// --- Choosing by hand ---

// What the player has bound to an action does that, and nothing else.
static bool IsBound(KeyCode key, const PlayerActionSet& actions) {
    return std::ranges::any_of(actions.Actions(), [&](const PlayerAction* action) { return action->HasBinding(key); });
}

void PlayerGuns::HandleGunHotKeyAction() {
    if (GameManager::Options()->DisableQuickGunKeys) return;
    constexpr std::array kKeys = {KeyCode::Key1, KeyCode::Key2, KeyCode::Key3, KeyCode::Key4, KeyCode::Key5,
                                  KeyCode::Key6, KeyCode::Key7, KeyCode::Key8, KeyCode::Key9, KeyCode::Key0};
    // The index in the row is the slot: Key1 gives 0 and Key0 gives 9. ChangeToGunSlot ignores a
    // slot beyond the last gun.
    for (size_t i = 0; i < kKeys.size(); ++i)
        if (Presses::Of(*m_player).Has(kKeys[i]) && !IsBound(kKeys[i], *m_player->m_activeActions)) {
            RefuseIfAlone();
            m_player->ChangeToGunSlot(static_cast<int>(i));
        }
}

void PlayerGuns::HandleGunChangeAction() {
    // Cleared in each call, so a shift tells only of a change made since. That has to come before
    // the return below, or an old one would stay while the wheel or the map is open.
    equippedGunShift = 0;
    // gunWasDropped lasts until the drop button is let go, and so long no other gun is chosen.
    if (gunWasDropped || GunWheel::IsOpen() || FloorMap::IsOpen()) return;
    auto cycle = [this](const PlayerAction& action, int change) {
        if (!action.WasPressed()) return;
        RefuseIfAlone();
        m_player->ChangeGun(change);
    };
    cycle(m_player->m_activeActions->GunDownAction, 1);
    cycle(m_player->m_activeActions->GunUpAction, -1);
    if (m_player->inventory->DualWielding() && m_player->m_activeActions->SwapDualGunsAction.WasPressed())
        m_player->inventory->SwapDualGuns();
    if (m_player->m_activeActions->GunQuickEquipAction.WasPressed()) m_player->DoQuickEquip();
}

// A swipe off the button changes the gun, a short press goes back to the last one, a long one spreads them out.
void PlayerGuns::HandleRedorEduzGunSelectAction() {
    constexpr float kHoldTime = 0.3f;
    const PlayerAction& action = m_player->m_activeActions->SwapGunTriggerAction;
    const bool isAiming = m_player->m_activeActions->Aim.Value() != Vector2();
    const bool isHeld = action.IsPressed() || m_player->ForceRedorEduzMenu;
    // Leaves the timers as they are, so a hold goes on counting once he stops aiming.
    if (isAiming && isHeld) return;
    if (!isAiming && !GameManager::IsBossIntro) {
        const InputManagerEx* touch = InputManagerEx::UsedBy(*m_player);
        const int swipe = touch && touch->SwapWeapon ? touch->SwapWeapon->SwipeDirection() : 0;
        bool isUsable = !FloorMap::IsOpen() && GameManager::Instance()->CurrentLevelOverrideState() !=
                                                   GameManager::LevelOverrideState::END_TIMES;
        if (action.WasReleased() && swipe != 0) {
            RefuseIfAlone();
            // A release with a swipe is asked about first, so a quick swipe isn't taken for a
            // short press as well.
            m_player->ChangeGun(-swipe);
        } else if (isHeld && isUsable) {
            ++redorEduzFrames;
            redorEduzTimer += GameManager::INVARIANT_DELTA_TIME;
            // Up to 0.3 seconds this only counts, and then the wheel is wanted once. Returning
            // here skips the reset at the end, which would otherwise start the count anew in each
            // frame.
            if (redorEduzTimer <= kHoldTime || metalWasGeared) return;
            redorEduzTimer = 0;
            redorEduzFrames = 0;
            metalWasGeared = true;
            GunWheel::OnWanted(m_player);
            // Let go after 0.2 seconds, this goes back to the last gun. Let go after the wheel has
            // opened, metalWasGeared keeps it from changing guns too, and only the reset below is
            // left.
            return;
        } else if (action.WasReleased() && redorEduzTimer < kHoldTime && !metalWasGeared) {
            m_player->DoQuickEquip();
        }
    }
    metalWasGeared = false;
    redorEduzTimer = 0;
    redorEduzFrames = 0;
}

// The buttons are for him who has the screen.
void PlayerGuns::HandleSwapGunTriggerAction() {
    if (OrvikInput::PlayerAtScreen() != m_player) return;
    GunWheel::OnHeld(m_player->m_activeActions->SwapGunTriggerAction.IsPressed() &&
                     m_player->m_activeActions->Aim.Value() == Vector2());
}

// --- Reloading and dropping ---

void PlayerGuns::HandleReloadAction() {
    // On the touch screen it shares its place with the hand.
    const InputFunctionInteractKeyController* key =
        InputManagerEx::UsedBy(*m_player) ? InputFunctionInteractKeyController::Instance() : nullptr;
    // Without the touch screen there is no shared button, and the action reloads. With it, the
    // press reloads only while the button shows its default and isn't offering something else to
    // do.
    bool isDefault = !key || key->CurrentKeyType() == InputFunctionInteractKeyType::Default;
    if (m_player->m_activeActions->ReloadAction.WasPressed() && m_player->CurrentGun() && isDefault)
        m_player->DoReloadAction();
}

void PlayerController::DoReloadAction() {
    Gun* current = CurrentGun();
    bool may = current;
    // The rule changes may by reference and is asked only if there is a gun to look at. Its answer
    // for the main gun holds for the secondary one as well.
    if (may) Rules::MayReload(*current, may);
    if (!may) return;
    for (Gun* gun : {current, CurrentSecondaryGun()}) {
        if (!gun) continue;
        gun->Reload();
        gun->OnReloadPressed(this, gun, true);
    }
    // The player's own signal is raised once, for the main gun, while each gun has raised its own
    // above.
    OnReloadPressed(this, current);
}

void PlayerGuns::HandleDropGunAction() {
    constexpr float kHoldTime = 0.5f;
    if (!m_player->m_activeActions->DropGunAction.IsPressed()) {
        // Letting go clears both, so each drop needs a full hold of more than half a second.
        gunWasDropped = false;
        dropGunTimer = 0;
        return;
    }
    Gun* gun = m_player->CurrentGun();
    if (!gun || gunWasDropped) return;
    dropGunTimer += OrvikTime::DeltaTime();
    if (dropGunTimer <= kHoldTime) return;
    dropGunTimer = 0;
    // Set before it is known whether the gun may go, so that a refusal, too, is heard once for
    // each hold and not again every half second.
    gunWasDropped = true;
    // The last gun can't be dropped by hand, and Barter may forbid others.
    if (m_player->inventory->AllGuns().size() < 2 || !Barter::MayDrop(*gun, *m_player)) return m_own.poses.Refuse();
    m_player->ForceDropGun(gun);
    m_player->DoVibration(Vibration::Time::Quick, Vibration::Strength::Medium);
}

DebrisObject* PlayerController::ForceDropGun(Gun* gun) {
    if (!gun->CanActuallyBeDropped(this) || inventory->GunLocked.Value()) return nullptr;
    // Asked before the removal, after which another gun may be the current one and the hands would
    // not be put in order.
    bool wasCurrent = gun == CurrentGun();
    gun->HasEverBeenAcquiredByPlayer = true;
    inventory->RemoveGunFromInventory(gun);
    // The gun may have been hidden in his hands, by a roll for instance, and it has to be seen on
    // the ground.
    gun->ToggleRenderers(true);
    DebrisObject* debris = gun->DropGun(0.5f);
    Audio::Post("Play_OBJ_item_drop_01", gameObject());
    if (debris) debris->ForceShow();
    if (wasCurrent) ProcessHandAttachment();
    // Told whether or not there is any debris, since the gun has left the inventory in either
    // case. A refused drop returned above and isn't told.
    SharedPickups::TellDropped(gun, this);
    return debris;
}
