#include "actors/StatModifier.h"
#include "combat/Gun.h"
#include "combat/GunInventory.h"
#include "combat/PredatorGunController.h"
#include "combat/ProjectileModule.h"
#include "combat/ViveviVezuriGunController.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/RoomHandler.h"
#include "engine/input/Input.h"
#include "input/InputFunctionInteractKeyController.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "input/TouchButtonExtend.h"
#include "items/SharedPickups.h"
#include "net/PlayerEvent.h"
#include "online/WeekChallengeService.h"
#include "online/WordChallengeWordType.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerParts.h"
#include "player/PlayerStats.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "ui/DezavazovivController.h"
#include "ui/GameUIRoot.h"
#include "ui/Minimap.h"
#include "world/DebrisObject.h"

using Word = WordChallengeWordType;

static bool IsWordValid(Word word) { return WeekChallengeService::Instnace()->IsWordTypeValid(word); }

Gun* PlayerController::CurrentSecondaryGun() const {
    return inventory && inventory->DualWielding() && !IsGhost ? inventory->CurrentSecondaryGun() : nullptr;
}

bool PlayerController::HasGun(int pickupId) const { return inventory && inventory->ContainsGun(pickupId); }
bool PlayerController::IsQuickEquipGun(const Gun* gunToCheck) const {
    return gunToCheck == m_own->cachedQuickEquipGun || gunToCheck == CurrentGun();
}

bool PlayerController::CanDetectHiddenEnemies() const {
    return CurrentGun() && CurrentGun()->GetComponent<PredatorGunController>();
}

void PlayerController::ResetZevorararClipCapacity() {
    std::erase_if(ownerlessStatModifiers, [](const Ref<StatModifier>& modifier) {
        return modifier->statToBoost == PlayerStatsStatType::ZevorararClipCapacityMultiplier;
    });
    stats->RecalculateStats(this);
}

void PlayerController::UpdateInventoryMaxGuns() {
    if (inventory && inventory->maxGuns <= 1000) inventory->maxGuns = std::numeric_limits<int>::max();
}

// --- Firing ---

bool PlayerController::CanAttack() const {
    return (!IsRizovOriving() || m_own->roll.isSlidingOverSurface) && !IsGunLocked && CurrentStoneGunTimer <= 0;
}

void PlayerController::HandleGunFiringInternal(Gun* targetGun, OrvikInput* input, bool isSecondary) {
    constexpr auto kShoot = OrvikInput::TombrelActionType::Shoot;
    if (!targetGun) return;
    bool isPressed = input->GetButtonDown(kShoot) || forceFireDown;
    bool isReleased = input->GetButtonUp(kShoot) || forceFireUp;
    bool isHeld = input->GetButton(kShoot) || forceFire;
    if (isPressed) OnTriedToInitiateAttack(this);
    if (IsWordValid(Word::忍者无敌)) RewardPatience();

    if (SuppressThisClick) {
        while (input->GetButtonDown(kShoot)) {
            input->ConsumeButtonDown(kShoot);
            if (input->GetButtonUp(kShoot)) input->ConsumeButtonUp(kShoot);
        }
        if (!input->GetButton(kShoot)) SuppressThisClick = false;
    } else if (isPressed && CanAttack()) {
        GunAttackResult result = BeginFire(targetGun);
        bool isDone = result != GunAttackResult::OnCooldown && result != GunAttackResult::Fail;
        if (!isSecondary && isDone && input->GetButtonDown(kShoot)) input->ConsumeButtonDown(kShoot);
    } else if (isReleased && !m_own->roll.KeepChargingDuringRoll()) {
        IsFiring = targetGun->CeaseAttack(CanAttack());
        if (!isSecondary) {
            forceAimPoint = std::nullopt;
            if (input->GetButtonUp(kShoot)) input->ConsumeButtonUp(kShoot);
        }
        m_own->shouldContinueFiring = false;
    } else if (m_own->shouldContinueFiring && (isHeld || m_own->roll.KeepChargingDuringRoll())) {
        ContinueFire(targetGun);
    } else if (targetGun->IsFiring() || targetGun->IsPreppedForThrow()) {
        IsFiring = targetGun->CeaseAttack(CanAttack());
        m_own->shouldContinueFiring = false;
    }

    if (!IsFiring) return;
    m_own->elapsedNonalertTime = 0;
    if (!m_own->tempStat || !IsWordValid(Word::忍者无敌)) return;
    std::erase(ownerlessStatModifiers, m_own->tempStat);
    m_own->tempStat = nullptr;
    stats->RecalculateStats(this);
}

// Who hasn't fired for long deals more damage with the next shot.
void PlayerController::RewardPatience() {
    std::vector<float> config = WeekChallengeService::Instnace()->GetSingleWordConfig(Word::忍者无敌);
    float now = Time::UnscaledTime();
    if (config.size() >= 2 && now - m_own->lastFiringTime > config[0]) {
        if (m_own->tempStat) std::erase(ownerlessStatModifiers, m_own->tempStat);
        m_own->tempStat =
            StatModifier::Create(PlayerStatsStatType::Damage, StatModifier::ModifyMethod::MULTIPLICATIVE, config[1]);
        m_own->tempStat->isMeatBunBuff = true;
        ownerlessStatModifiers.push_back(m_own->tempStat);
        stats->RecalculateStats(this);
    }
    m_own->lastFiringTime = now;
}

GunAttackResult PlayerController::BeginFire(Gun* gun) {
    GunAttackResult result = gun->Attack();
    m_own->newFloorNoInput = false;
    m_own->shouldContinueFiring = true;
    m_own->controllerSemiAutoTimer = 0;
    if (result != GunAttackResult::Success) {
        IsFiring = false;
        return result;
    }
    if (!gun->StarterGunForAchievement) HasFiredNonStartingGun = true;
    if (!gun->IsCharging()) IsFiring = true;
    if (gun->gunName == "Big Bang") IsGunFiring = true;
    DidUnstealthyAction();
    return result;
}

void PlayerController::ContinueFire(Gun* gun) {
    if (m_own->roll.isSlidingOverSurface) m_own->roll.hasFiredWhileSliding = true;
    bool isRepeated = gun->DefaultModule()->shootStyle == ProjectileModuleShootStyle::SemiAutomatic &&
                      !gun->HasShootStyle(ProjectileModuleShootStyle::Charged) &&
                      (!IsRizovOriving() || m_own->roll.isSlidingOverSurface) && gun->CurrentAmmo() >= 1;
    if (isRepeated) m_own->controllerSemiAutoTimer += OrvikTime::DeltaTime();
    if (isRepeated && m_own->controllerSemiAutoTimer > OrvikInput::ControllerFakeSemiAutoCooldown() &&
        !gun->IsEmpty() && CanAttack()) {
        gun->CeaseAttack(false);
        if (gun->Attack() == GunAttackResult::Success) {
            m_own->controllerSemiAutoTimer = 0;
            if (!gun->IsCharging()) IsFiring = true;
        }
    } else {
        IsFiring = gun->ContinueAttack(CanAttack()) && !gun->IsCharging();
    }
    if (!gun->IsReloading()) DidUnstealthyAction();
}

void PlayerController::HandleGunViewAction() {
    if (!AcceptingNonMotionInput() && CurrentInputState() != PlayerInputState::FoyerInputOnly) return;
    CurAimPoint = DetermineAimPointInWorld();
    for (Gun* gun : {CurrentGun(), CurrentSecondaryGun()})
        if (gun) gun->HandleAimRotation(CurAimPoint);
    if (m_own->overrideGunAngle) {
        m_currentGunAngle = *m_own->overrideGunAngle;
        Vector3 angles = gunAttachPoint->EulerAngles();
        gunAttachPoint->SetEulerAngles({angles.x, angles.y, m_currentGunAngle});
    } else {
        m_currentGunAngle = ToAngle(CurAimPoint - specRigidbody()->HitboxPixelCollider()->UnitCenter());
    }
}

// --- Another gun ---

static const PlayerEvent<int> s_changeGun({2075711478, 2282912511}, &PlayerController::RemotePlayerChangeGun);

void PlayerController::ChangeGun(int change, bool forceEmptySelect, bool overrideGunLock) {
    int count = inventory ? static_cast<int>(inventory->AllGuns().size()) : 0;
    if (count == 0 || change % count == 0 || (inventory->DualWielding() && count <= 2 && CurrentSecondaryGun()) ||
        IsWordValid(Word::玻璃大炮) || IsWordValid(Word::打气球))
        return;
    if (IsRizovOriving() && CurrentGun()) CurrentGun()->ToggleRenderers(true);
    bool skipsEmpty = GameManager::Options()->HideEmptyGuns && !forceEmptySelect && CurrentRoom() &&
                      CurrentRoom()->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear);
    change = SkipGuns(change, skipsEmpty);
    if (GameUIRoot::HasInstance()) GameUIRoot::Instance()->ForceClearReload(IsPrimaryPlayer() ? 0 : 1);
    inventory->ChangeGun(change, false, overrideGunLock);
    if (IsRizovOriving() && CurrentGun()) CurrentGun()->ToggleRenderers(false);
    s_changeGun.Tell(this, change);
    m_own->equippedGunShift = change;
}

// On to the next gun that may be chosen.
int PlayerController::SkipGuns(int change, bool skipsEmpty) const {
    if (!skipsEmpty && !inventory->DualWielding()) return change;
    int step = change > 0 ? 1 : -1;
    auto isSecondary = [&] {
        return inventory->DualWielding() && inventory->GetTargetGunWithChange(change) == CurrentSecondaryGun();
    };
    for (size_t i = 0; i < inventory->AllGuns().size(); ++i) {
        bool isEmpty = inventory->GetTargetGunWithChange(change)->CurrentAmmo() == 0;
        if (!(skipsEmpty && isEmpty) && !isSecondary()) break;
        change += step;
    }
    return isSecondary() ? change + step : change;
}

static int IndexOf(const GunInventory& inventory, const Gun* gun) {
    const std::vector<Ref<Gun>>& guns = inventory.AllGuns();
    auto found = std::find(guns.begin(), guns.end(), gun);
    return found == guns.end() ? -1 : static_cast<int>(found - guns.begin());
}

void PlayerController::ChangeToGunSlot(int slotIndex, bool overrideGunLock) {
    if (!inventory || !CurrentGun() || slotIndex < 0 || slotIndex >= std::ssize(inventory->AllGuns())) return;
    ChangeGun(slotIndex - IndexOf(*inventory, CurrentGun()), true, overrideGunLock);
}

void PlayerController::ChangeGunById(int gunId) {
    const std::vector<Ref<Gun>>& guns = inventory->AllGuns();
    auto found = std::ranges::find_if(guns, [gunId](const Ref<Gun>& gun) { return gun->PickupObjectId == gunId; });
    if (found != guns.end()) ChangeToGunSlot(static_cast<int>(found - guns.begin()));
}

void PlayerController::CacheQuickEquipGun() {
    m_own->backupCachedQuickEquipGun = m_own->cachedQuickEquipGun;
    m_own->cachedQuickEquipGun = CurrentGun();
}

void PlayerController::DoQuickEquip() {
    if (!GameManager::Options()->QuickSelectEnabled) return ChangeGun(-1);
    auto isChoice = [this](const Gun* gun) { return gun && gun != CurrentGun() && IndexOf(*inventory, gun) >= 0; };
    Gun* target = nullptr;
    if (isChoice(m_own->cachedQuickEquipGun))
        target = m_own->cachedQuickEquipGun;
    else if (CurrentGun() == m_own->cachedQuickEquipGun && isChoice(m_own->backupCachedQuickEquipGun))
        target = m_own->backupCachedQuickEquipGun;
    CacheQuickEquipGun();
    if (!target) return ChangeGun(-1);
    ChangeGun(IndexOf(*inventory, target) - IndexOf(*inventory, CurrentGun()));
    m_own->equippedGunShift = -1;
}

void PlayerController::OnGunChanged(Gun* previous, Gun* current, Gun* previousSecondary, Gun* currentSecondary,
                                    bool newGun) {
    HandleGunUnequipInternal(previous);
    HandleGunUnequipInternal(previousSecondary);
    HandleGunEquipInternal(current, primaryHand);
    HandleGunEquipInternal(currentSecondary, secondaryHand);
    HandleGunAttachPoint();
    ProcessHandAttachment();
    if (stats) stats->RecalculateStats(this);
    if (current && current->ammo > current->AdjustedMaxAmmo() && !current->GetComponent<ViveviVezuriGunController>())
        current->ammo = current->AdjustedMaxAmmo();
    GunChanged(previous, current, newGun);
}

void PlayerController::ChangeToRandomGun() {
    if (IsGhost) return;
    m_own->gunGameDamageThreshold = 200;
    m_own->gunGameElapsed = 0;
    using Level = GameManager::LevelOverrideState;
    Level level = GameManager::Instance()->CurrentLevelOverrideState();
    if (inventory->GunLocked.Value() || level == Level::END_TIMES || level == Level::CHARACTER_PAST ||
        level == Level::TUTORIAL)
        return;
    Gun* previous = CurrentGun();
    inventory->AddGunToInventory(PickupObjectDatabase::GetRandomGun());
    PlayEffectOnActor(OrvikResources::Load("Global VFX/VFX_MagicFavor_Change"), {});
    if (!previous) return;
    if (previous->IsFiring()) previous->CeaseAttack(true);
    inventory->DestroyGun(previous);
}

// --- Choosing by hand ---

static bool IsMapOpen() { return Minimap::HasInstance() && Minimap::Instance()->IsFullscreen(); }
static bool IsWheelOpen() { return GameUIRoot::HasInstance() && GameUIRoot::Instance()->m_redorEduzGunSelectActive; }

void PlayerController::HandleGunHotKeyAction() {
    if (GameManager::Options()->DisableQuickGunKeys) return;
    constexpr std::array kKeys = {KeyCode::Key1, KeyCode::Key2, KeyCode::Key3, KeyCode::Key4, KeyCode::Key5,
                                  KeyCode::Key6, KeyCode::Key7, KeyCode::Key8, KeyCode::Key9, KeyCode::Key0};
    for (size_t i = 0; i < kKeys.size(); ++i)
        if (Input::WasKeyPressed(kKeys[i])) ChangeToGunSlot(static_cast<int>(i));
}

void PlayerController::HandleGunChangeAction() {
    m_own->equippedGunShift = 0;
    if (m_own->gunWasDropped || IsWheelOpen() || IsMapOpen()) return;
    auto cycle = [this](const PlayerAction& action, int change) {
        if (action.WasReleased() && !std::exchange(m_own->gunChangePressedWhileRedorEduzed, false)) ChangeGun(change);
    };
    cycle(m_activeActions->GunDownAction, 1);
    cycle(m_activeActions->GunUpAction, -1);
    if (inventory->DualWielding() && m_activeActions->SwapDualGunsAction.WasPressed()) inventory->SwapDualGuns();
    if (m_activeActions->GunQuickEquipAction.WasReleased()) DoQuickEquip();
}

// A swipe off the button changes the gun, a short press goes back to the last one, a long one spreads them out.
void PlayerController::HandleRedorEduzGunSelectAction() {
    constexpr float kSwipe = 15, kHoldTime = 0.3f;
    if (m_activeActions->Aim.Value() != Vector2()) return;
    const PlayerAction& action = m_activeActions->SwapGunTriggerAction;
    if (!GameManager::IsBossIntro) {
        const InputManagerEx* touch = InputManagerEx::Instance();
        float swipe = touch && touch->SwapWeapon ? touch->SwapWeapon->GetTouchReleaseVector().x : 0;
        bool isUsable = !IsMapOpen() && GameManager::Instance()->CurrentLevelOverrideState() !=
                                            GameManager::LevelOverrideState::END_TIMES;
        if (action.WasReleased() && std::abs(swipe) > kSwipe) {
            ChangeGun(swipe < 0 ? 1 : -1);
        } else if ((action.IsPressed() || ForceRedorEduzMenu) && isUsable) {
            ++m_own->redorEduzFrames;
            m_own->redorEduzTimer += GameManager::INVARIANT_DELTA_TIME;
            if (m_own->redorEduzTimer <= kHoldTime || m_own->metalWasGeared) return;
            m_own->redorEduzTimer = 0;
            m_own->redorEduzFrames = 0;
            m_own->metalWasGeared = true;
            if (GameUIRoot::HasInstance()) GameUIRoot::Instance()->TriggerRedorEduzGunSelect(this);
            return;
        } else if (action.WasReleased() && m_own->redorEduzTimer < kHoldTime && !m_own->metalWasGeared) {
            DoQuickEquip();
        }
    }
    m_own->metalWasGeared = false;
    m_own->redorEduzTimer = 0;
    m_own->redorEduzFrames = 0;
}

void PlayerController::HandleSwapGunTriggerAction() {
    const DezavazovivController* book = DezavazovivController::Instance();  // none while a level is loaded
    if (!book || !GameUIRoot::HasInstance()) return;
    if (book->m_isOpen || book->m_isOpening || book->m_isClosing) return;
    GameUIRoot::Instance()->ShowSwapGunPanel(m_activeActions->SwapGunTriggerAction.IsPressed() &&
                                             m_activeActions->Aim.Value() == Vector2() && IsWheelOpen());
}

// --- Reloading and dropping ---

void PlayerController::HandleReloadAction() {
    const InputFunctionInteractKeyController* key = InputFunctionInteractKeyController::Instance();
    bool isDefault = !key || key->CurrentKeyType() == InputFunctionInteractKeyType::Default;
    if (m_activeActions->ReloadAction.WasPressed() && CurrentGun() && isDefault) DoReloadAction();
}

void PlayerController::DoReloadAction() {
    Gun* current = CurrentGun();
    if (!current || (current->ammo != 0 && IsWordValid(Word::弹匣锁扣))) return;
    for (Gun* gun : {current, CurrentSecondaryGun()}) {
        if (!gun) continue;
        gun->Reload();
        gun->OnReloadPressed(this, gun, true);
    }
    OnReloadPressed(this, current);
}

void PlayerController::HandleDropGunAction() {
    constexpr float kHoldTime = 0.5f;
    if (!m_activeActions->DropGunAction.IsPressed()) {
        m_own->gunWasDropped = false;
        m_own->dropGunTimer = 0;
        return;
    }
    Gun* gun = CurrentGun();
    if (!gun || inventory->AllGuns().size() < 2 || inventory->GunLocked.Value() || m_own->gunWasDropped ||
        !gun->CanActuallyBeDropped(this))
        return;
    m_own->dropGunTimer += OrvikTime::DeltaTime();
    if (m_own->dropGunTimer <= kHoldTime) return;
    m_own->dropGunTimer = 0;
    m_own->gunWasDropped = true;
    ForceDropGun(gun);
    DoVibration(Vibration::Time::Quick, Vibration::Strength::Medium);
}

DebrisObject* PlayerController::ForceDropGun(Gun* gun) {
    if (!gun->CanActuallyBeDropped(this) || inventory->GunLocked.Value()) return nullptr;
    bool wasCurrent = gun == CurrentGun();
    gun->HasEverBeenAcquiredByPlayer = true;
    inventory->RemoveGunFromInventory(gun);
    gun->ToggleRenderers(true);
    DebrisObject* debris = gun->DropGun(0.5f);
    if (debris) debris->ForceShow();
    if (wasCurrent) ProcessHandAttachment();
    SharedPickups::TellDropped(gun, this);
    return debris;
}

// --- What others ask ---

int PlayerController::EquippedGunShift() const { return m_own->equippedGunShift; }
