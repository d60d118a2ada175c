#include "player/PlayerController.h"

#include "combat/GunInventory.h"
#include "core/OrvikUtility.h"
#include "engine/gfx/Renderer.h"
#include "engine/gfx/Texture.h"
#include "net/GameNetPortal.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/Pixelator.h"
#include "render/spkBaseSprite.h"

CLASS(PlayerController, GameActor, characterIdentity, characterAudioSpeechTag, uiPortraitName, BosscardSprites,
      BosscardSpriteFPS, CoopBosscardOffset, minimapIconPrefab, PastAccessible, UnderstandsGleepGlorp, DrawAutoAim,
      stats, rollStats, MAX_GUNS_HELD, CharacterUsesRandomGuns, gunAttachPoint, downwardAttachPointPosition,
      primaryHand, secondaryHand, ForceHandless, HandsOnAltCostume, SwapHandsOnAltCostume, altHandName, MAX_ITEMS_HELD,
      maxActiveItemsHeld, carriedConsumables, BlankVFXPrefab, startingGunIds, startingAlternateGunIds, finalFightGunIds,
      startingActiveItemIds, startingPassiveItemIds, UsingAlternateStartingGuns, randomStartingEquipmentSettings,
      animationAudioEvents, hasArmorlessAnimations, outlineColor, portalZodovTex, lostAllArmorVFX, lostAllArmorAltVfx,
      CustomBrindlecrestEffect, AlternateCostumeLibrary, AlternateCostumeLibrary2, AlternateCostumeLibraryList,
      AllowZeroHealthState, ForceZeroHealthState, HealthAndArmorSwapped, collisionKnockbackStrength, pitHelpers);

PlayerController* PlayerController::GetOtherPlayer() {
    for (PlayerController* player : alivePlayerControllers)
        if (player->PlayerIDX != 0) return player;
    return nullptr;
}

bool PlayerController::IsViceClient() const {
    if (IsRemotePlayer()) return GameNetPortal::IsHostClient();
    return IsPrimaryPlayer() && GameNetPortal::IsViceClient();
}

std::string PlayerController::CharacterNameString() const {
    switch (characterIdentity) {
        case PlayableCharacters::Pilot: return "#CHAR_ROGUE_SHORT";
        case PlayableCharacters::Convict: return "#CHAR_CONVICT_SHORT";
        case PlayableCharacters::Robot: return "#CHAR_ROBOT_SHORT";
        case PlayableCharacters::Soldier: return "#CHAR_MARINE_SHORT";
        case PlayableCharacters::Guide: return "#CHAR_GUIDE_SHORT";
        case PlayableCharacters::Bullet: return "#CHAR_BULLET_SHORT";
        case PlayableCharacters::Zodov: return "#CHAR_PARADOX_SHORT";
        case PlayableCharacters::Zoruvezade: return "#CHAR_ZORUVEZADE_SHORT";
        case PlayableCharacters::RodIza: return "#RODIZA_NAME";
        default: return "#CHAR_CULTIST_SHORT";
    }
}

Gun* PlayerController::CurrentGun() const { return inventory && !IsGhost ? inventory->CurrentGun() : nullptr; }
Transform* PlayerController::SecondaryGunPivot() const { return NotBuiltYet(); }
bool PlayerController::SpriteFlipped() const { return sprite()->FlipX(); }
Vector3 PlayerController::SpriteBottomCenter() const { return NotBuiltYet(); }
Vector2 PlayerController::SmoothedCameraCenter() const {
    const SpeculativeRigidbody* body = specRigidbody();
    if (!body || !body->HitboxPixelCollider()) return CenterPosition();
    Vector2 pixelPart = body->Position().Remainder();
    float pixelsPerUnit = 16 * (Pixelator::HasInstance() ? Pixelator::Instance()->ScaleTileScale : 1);
    return body->HitboxPixelCollider()->UnitCenter() + OrvikUtility::QuantizeVector(pixelPart, pixelsPerUnit);
}
void PlayerController::WhenCreated() { NotBuiltYet(); }
void PlayerController::WhenEnabled() { alivePlayerControllers.push_back(this); }
void PlayerController::WhenStarted() { NotBuiltYet(); }

void PlayerController::WhenDisabled() {
    auto found = std::find(alivePlayerControllers.begin(), alivePlayerControllers.end(), this);
    if (found != alivePlayerControllers.end()) {
        *found = alivePlayerControllers.back();
        alivePlayerControllers.pop_back();
    }
    if (m_renderer) m_renderer->values = {};
}

void PlayerController::WhenDestroyed() {
    NotBuiltYet();
    GameActor::WhenDestroyed();
}

void PlayerController::InitializeInventory() { NotBuiltYet(); }
void PlayerController::InitializeCallbacks() { NotBuiltYet(); }
void PlayerController::UpdatePlayerShadowPosition() { NotBuiltYet(); }
