#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "combat/AfterImageTrailController.h"
#include "core/GameObjectExtensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Shader.h"
#include "items/Chest.h"
#include "items/ExtraLifeItem.h"
#include "items/PileOfDarkSoulsPickup.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/Pixelator.h"
#include "render/ShaderCache.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "world/DebrisObject.h"
#include "world/TeleporterController.h"

// --- What all of them do ---

void PlayerController::ClearMeters() {
    SetIsOnFire(false);
    CurrentFireMeterValue = CurrentPoisonMeterValue = CurrentDrainMeterValue = CurrentCurseMeterValue = 0;
}

void PlayerController::HealAfterDeath(float robotArmor) {
    healthHaver()->FullHeal();
    if (characterIdentity == PlayableCharacters::Robot) healthHaver()->SetArmor(robotArmor);
}

void PlayerController::ComeToRest() {
    specRigidbody()->Velocity = {};
    knockbackDoer()->TriggerTemporaryKnockbackInvulnerability(1);
    if (m_returnTeleporter) m_returnTeleporter->ClearReturnActive();
    m_returnTeleporter = nullptr;
}

bool PlayerController::IsLastAlive() const {
    const PlayerController* other = GameManager::Instance()->GetOtherPlayer(this);
    return !other || other->IsGhost;
}

// --- Souls: back to the beginning of the floor, without what one had ---

void PlayerController::TriggerDarkSoulsReset(bool dropItems, int cursedHealthMaximum) {
    GameManager* manager = GameManager::Instance();
    ClearMeters();
    Audio::Post("Stop_OBJ_paydaydrill_loop_01", manager->gameObject());
    if (IsLastAlive()) {
        m_interruptingPitRespawn = true;
        HealAfterDeath(2);
        ComeToRest();
        manager->Dungeon()->DarkSoulsReset(this, dropItems, cursedHealthMaximum);
    } else {
        DropPileOfSouls();
        HandleDarkSoulsHollowTransition(true);
        HandleCoopDeath(m_isFalling, false);
    }
}

void PlayerController::ContinueDarkSoulResetCoop() {
    StartRoutine(CoopResurrectInternal(transform()->Position(), nullptr, true, true));
    healthHaver()->FullHeal();
    ComeToRest();
    GameManager::Instance()->Dungeon()->DarkSoulsReset(this, false, 1);
}

void PlayerController::DropPileOfSouls() {
    Vector2 place = specRigidbody()->UnitBottomLeft();
    if (m_currentRoom) place = m_currentRoom->GetBestRewardLocation({2, 2}, place, false).ToVector2();
    auto* pile = GameObject::Instantiate(OrvikResources::Load("Global Prefabs/PileOfSouls"), place)
                     ->GetComponent<PileOfDarkSoulsPickup>();
    pile->TargetPlayerID = PlayerIDX;
    RoomHandler::unassignedInteractableObjects.push_back(pile);
    pile->containedCurrency = carriedConsumables.Currency();
    carriedConsumables.SetCurrency(0);
    for (size_t i = 0; i < passiveItems.size();) {
        const auto* life = As<ExtraLifeItem>(passiveItems[i].Get());
        bool isSoul = life && life->extraLifeMode == ExtraLifeItem::ExtraLifeMode::DARK_SOULS;
        bool isDropped = isSoul && life->CanActuallyBeDropped(this) && !life->PersistsOnDeath;
        DebrisObject* debris = isDropped ? DropPassiveItem(passiveItems[i]) : nullptr;
        if (!debris) {
            ++i;
            continue;
        }
        pile->passiveItems.push_back(debris->GetComponent<PassiveItem>());
        debris->SetEnabled(false);
    }
    pile->ToggleItems(false);
}

void PlayerController::HandleDarkSoulsHollowTransition(bool isHollow) {
    IsDarkSoulsHollow = isHollow;
    if (isHollow && !m_hollowAfterImage)
        m_hollowAfterImage = AfterImageTrailController::AddTo(this, {0, 113.0f / 256, 143.0f / 256, 1});
    if (m_hollowAfterImage) m_hollowAfterImage->spawnShadows = isHollow;
    ChangeSpecialShaderFlag(2, isHollow ? 1 : 0);
}

// --- The clone: back to the beginning of the run, with everything ---

void PlayerController::HandleCloneItem(ExtraLifeItem*) {
    if (IsLastAlive())
        DoCloneEffect();
    else
        m_cloneWaitingForCoopDeath = true;
}

void PlayerController::DoCloneEffect() { StartRoutine(HandleCloneEffect()); }

Routine PlayerController::HandleCloneEffect() {
    constexpr float kFade = 0.5f;
    GameManager* manager = GameManager::Instance();
    Log::Message("克隆人复活");
    if (Pixelator::HasInstance()) Pixelator::Instance()->FadeToBlack(kFade);
    GameManager::ToggleUICamera(false);
    HealAfterDeath(6);
    ClearMeters();
    for (float elapsed = 0; elapsed < kFade; co_await NextFrame()) elapsed += GameManager::INVARIANT_DELTA_TIME;

    bool isShortcut = manager->CurrentGameMode() == GameManager::GameMode::SHORTCUT;
    manager->SetNextLevelIndex(isShortcut ? manager->LastShortcutFloorLoaded + 1 : 1);
    if (manager->CurrentGameMode() == GameManager::GameMode::BOSSRUSH)
        manager->DelayedLoadBossrushFloor(kFade);
    else
        manager->DelayedLoadNextLevel(kFade);
    m_cloneWaitingForCoopDeath = false;
    RemoveCloneItem();
    ReviveAfterCloning();
    co_await Seconds(1);
    ClearMeters();
    HealAfterDeath(6);
}

void PlayerController::RemoveCloneItem() {
    for (int i = static_cast<int>(passiveItems.size()) - 1; i >= 0; --i) {
        const auto* life = As<ExtraLifeItem>(passiveItems[i].Get());
        if (life && life->extraLifeMode == ExtraLifeItem::ExtraLifeMode::CLONE) return RemovePassiveItemAt(i);
    }
}

void PlayerController::ReviveAfterCloning() {
    GameManager* manager = GameManager::Instance();
    bool isForTwo = GameManager::IsLocalCoop();
    for (PlayerController* player : isForTwo ? manager->AllPlayers() : std::vector<Ref<PlayerController>>{this}) {
        if (player->IsGhost)
            player->StartRoutine(player->CoopResurrectInternal(player->transform()->Position(), nullptr, true, true));
        else
            player->healthHaver()->ReturnToLife();
        player->healthHaver()->FullHeal();
        player->ComeToRest();
    }
    if (isForTwo) Chest::ToggleCoopChests(false);
}
