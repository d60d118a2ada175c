#include "actors/HealthHaver.h"
#include "actors/StatModifier.h"
#include "combat/Gun.h"
#include "combat/GunInventory.h"
#include "core/GameObjectExtensions.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/gfx/Texture.h"
#include "net/PlayerEvent.h"
#include "online/WeekChallengeService.h"
#include "online/WordChallengeWordType.h"
#include "player/PlayerController.h"
#include "player/PlayerHandController.h"
#include "player/PlayerParts.h"
#include "player/PlayerStats.h"
#include "render/ShaderCache.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimation.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "render/spkSpriteAttachPoint.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "world/TurboModeController.h"

void PlayerController::SetIsVisible(bool value) {
    if (value == m_own->isVisible) return;
    m_own->isVisible = value;
    ToggleRenderer(value, "isVisible");
    ToggleGunRenderers(value, "isVisible");
    ToggleHandRenderers(value, "isVisible");
}

void PlayerController::ToggleRenderer(bool value, const std::string& reason) {
    ChangeHideReasons(m_own->hideRenderers, value, reason);
    bool isShown = !m_own->hideRenderers.Value();
    SelfRenderer()->SetEnabled(isShown);
    ToggleAttachedRenderers(isShown);
    if (ShadowObject) ShadowObject->GetComponent<Renderer>()->SetEnabled(isShown);
    SpriteOutlineManager::ToggleOutlineRenderers(sprite(), isShown);
}

void PlayerController::ChangeHideReasons(OverridableBool& reasons, bool isShown, const std::string& reason) {
    if (reason.empty()) {
        reasons.ClearOverrides();
        if (!isShown) reasons.AddOverride("generic");
    } else {
        reasons.RemoveOverride("generic");
        reasons.SetOverride(reason, !isShown);
    }
}

// --- Costumes ---

static const PlayerEvent<int> s_costume({3541641260, 2059104268}, [](PlayerController* player, int costume) {
    player->NewSwapToAlternateCostume(costume, false);
});

void PlayerController::SwapToAlternateCostume(int newCostumeId) {
    const bool hasWardrobe = !AlternateCostumeLibrary && !AlternateCostumeLibrary2;
    if (hasWardrobe) return NewSwapToAlternateCostume(newCostumeId, true);
    if (newCostumeId == 2 && !AlternateCostumeLibrary2) newCostumeId = 1;
    if (newCostumeId == CostumeId) return;
    if (newCostumeId != 0 && CostumeId != 0) SwapToAlternateCostume(0);
    bool isSecond = CostumeId == 2 || newCostumeId == 2;
    Ref<spkSpriteAnimation>& library = isSecond ? AlternateCostumeLibrary2 : AlternateCostumeLibrary;
    if (!library) return;
    s_costume.Tell(this, newCostumeId);
    ResetOverrideAnimationLibrary();
    Ref<spkSpriteAnimation> previous = spriteAnimator()->library;
    ChangeAnimationLibrary(library);
    library = previous;
    FinishCostumeChange(newCostumeId);
}

void PlayerController::NewSwapToAlternateCostume(int newCostumeId, bool needSync) {
    if (newCostumeId < 0 || newCostumeId >= std::ssize(AlternateCostumeLibraryList) ||
        !AlternateCostumeLibraryList[newCostumeId] || newCostumeId == CostumeId)
        return;
    if (newCostumeId != 0 && CostumeId != 0) NewSwapToAlternateCostume(0, needSync);
    if (needSync) s_costume.Tell(this, newCostumeId);
    ResetOverrideAnimationLibrary();
    ChangeAnimationLibrary(AlternateCostumeLibraryList[newCostumeId]);
    FinishCostumeChange(newCostumeId);
}

void PlayerController::FinishCostumeChange(int newCostumeId) {
    CostumeId = newCostumeId;
    ReinitializeGuns();
    if (GameManager::Instance()->IsFoyer())
        for (Gun* gun : inventory->AllGuns()) gun->gameObject()->SetActive(false);
    if (HandsOnAltCostume) ForceHandless = newCostumeId == 0;
    if (SwapHandsOnAltCostume) SwapHands();
    if (lostAllArmorVFX && lostAllArmorAltVfx) std::swap(lostAllArmorVFX, lostAllArmorAltVfx);
    m_own->spriteDimensions = sprite()->GetUntrimmedBounds().Size();
    UpdatePlayerShadowPosition();
}

void PlayerController::SwapHands() {
    RevertHandsToBaseType();
    if (!primaryHand) return;
    const spkSpriteAnimationClip* clip = spriteAnimator()->GetClipByName(GetBaseAnimationName({}, m_currentGunAngle));
    spkSpriteCollectionData* collection =
        clip && !clip->frames.empty() ? clip->frames[0].spriteCollection.Get() : sprite()->Collection();
    std::string shown = std::exchange(altHandName, primaryHand->sprite()->CurrentSprite()->name);
    for (PlayerHandController* hand : {primaryHand.Get(), secondaryHand.Get()})
        if (hand) hand->sprite()->SetSprite(collection, shown);
}

// --- Shaders ---

void PlayerController::SetIsTemporaryZodovForUnlock(bool value) {
    m_own->isTemporaryZodovForUnlock = value;
    ClearOverrideShader();
    if (value) SelfRenderer()->values.SetTexture("_ZodovTex", portalZodovTex);
}

std::string PlayerController::DefaultShaderName() {
    return GameOptions::SupportsStencil() ? "Orvik/PlayerShader" : "Orvik/PlayerShaderNoStencil";
}

std::string PlayerController::LocalShaderName() const {
    bool isParadox = characterIdentity == PlayableCharacters::Zodov || m_own->isTemporaryZodovForUnlock;
    return GameOptions::SupportsStencil() && isParadox ? "Orvik/PlayerShaderZodov" : DefaultShaderName();
}

const std::array<Ref<Material>, 3>& PlayerController::SetOverrideShader(Shader* overrideShader) {
    m_own->cachedOverrideMaterials = {};
    m_own->cachedOverrideMaterials[0] = SelfRenderer()->OwnMaterial();
    m_own->cachedOverrideMaterials[0]->shader = overrideShader;
    if (primaryHand) m_own->cachedOverrideMaterials[1] = primaryHand->SetOverrideShader(overrideShader);
    if (secondaryHand) m_own->cachedOverrideMaterials[2] = secondaryHand->SetOverrideShader(overrideShader);
    return m_own->cachedOverrideMaterials;
}

void PlayerController::ClearOverrideShader() {
    if (SelfRenderer() && SelfRenderer()->SharedMaterial())
        SelfRenderer()->OwnMaterial()->shader = ShaderCache::Acquire(LocalShaderName());
    for (PlayerHandController* hand : {primaryHand.Get(), secondaryHand.Get()})
        if (hand) hand->ClearOverrideShader();
}

void PlayerController::ChangeFlatColorOverride(Color targetColor) {
    for (spkBaseSprite* body : healthHaver()->bodySprites) {
        if (!body) continue;
        body->SetUsesOverrideMaterial(true);
        body->GetComponent<Renderer>()->OwnMaterial()->SetColor("_FlatColor", targetColor);
    }
}

void PlayerController::ChangeSpecialShaderFlag(int flagIndex, float value) {
    static const ShaderProperty kFlags = "_SpecialFlags";
    std::vector<spkBaseSprite*> parts;
    for (spkBaseSprite* body : healthHaver()->bodySprites)
        if (body) parts.push_back(body);
    if (parts.empty()) return;
    Vector4 flags = parts[0]->renderer()->SharedMaterial()->GetVector(kFlags);
    float* const values[] = {&flags.x, &flags.y, &flags.z};
    *values[flagIndex] = value;
    for (spkBaseSprite* part : parts) {
        part->SetUsesOverrideMaterial(true);
        part->renderer()->OwnMaterial()->SetVector(kFlags, flags);
    }
}

void PlayerController::SetStencilVal(int value) {
    SelfRenderer()->values.SetFloat("_StencilVal", static_cast<float>(value));
}

// --- What the body carries ---

GameObject* PlayerController::RegisterAttachedObject(GameObject* prefab, const std::string& attachPoint, float depth) {
    Transform* parent = sprite()->transform();
    if (!attachPoint.empty())
        parent = GetOrAddComponent<spkSpriteAttachPoint>(sprite()->gameObject())->GetAttachPointByName(attachPoint);
    if (!parent) Log::Error("FAILED TO FIND ATTACHPOINT {0} ON PLAYER", attachPoint);
    GameObject* instance = GameObject::Instantiate(prefab, parent);
    instance->transform()->SetLocalPosition({});
    std::vector<spkBaseSprite*> sprites = instance->GetComponentsInChildren<spkBaseSprite>();
    if (!sprites.empty()) sprite()->AttachRenderer(sprites[0]);
    for (spkBaseSprite* attached : sprites) {
        m_own->attachedSprites.push_back(attached);
        m_own->attachedSpriteDepths.push_back(depth);
    }
    return instance;
}

void PlayerController::DeregisterAttachedObject(GameObject* instance, bool completeDestruction) {
    if (!instance) return;
    for (spkBaseSprite* attached : instance->GetComponentsInChildren<spkBaseSprite>(true)) {
        auto found = std::find(m_own->attachedSprites.begin(), m_own->attachedSprites.end(), attached);
        if (found == m_own->attachedSprites.end()) continue;
        m_own->attachedSpriteDepths.erase(m_own->attachedSpriteDepths.begin() +
                                          (found - m_own->attachedSprites.begin()));
        m_own->attachedSprites.erase(found);
    }
    if (completeDestruction)
        instance->Destroy();
    else
        instance->transform()->SetParent(nullptr);
}

void PlayerController::ChangeAttachedSpriteDepth(spkBaseSprite* targetSprite, float targetDepth) {
    auto found = std::find(m_own->attachedSprites.begin(), m_own->attachedSprites.end(), targetSprite);
    if (found != m_own->attachedSprites.end())
        m_own->attachedSpriteDepths[found - m_own->attachedSprites.begin()] = targetDepth;
}

void PlayerController::ToggleAttachedRenderers(bool value) {
    for (spkBaseSprite* attached : m_own->attachedSprites)
        if (attached) attached->renderer()->SetEnabled(value);
}

// --- What a mode of the game adds to the stats ---

void PlayerController::RemoveModifier(Ref<StatModifier>& modifier) {
    std::erase(ownerlessStatModifiers, modifier);
    modifier = nullptr;
    stats->RecalculateStats(this);
}

void PlayerController::AddModifier(Ref<StatModifier>& modifier, PlayerStatsStatType stat,
                                   StatModifierModifyMethod method, float amount) {
    modifier = StatModifier::Create(stat, method, amount);
    modifier->ignoredForSaveData = true;
    ownerlessStatModifiers.push_back(modifier);
}

void PlayerController::UpdateTurboModeStats() {
    using enum PlayerStatsStatType;
    auto update = [this](Ref<StatModifier>& modifier, PlayerStatsStatType stat, bool isWanted, float factor) {
        if (!isWanted) {
            if (modifier) RemoveModifier(modifier);
        } else if (!modifier) {
            AddModifier(modifier, stat, StatModifierModifyMethod::MULTIPLICATIVE, factor);
            stats->RecalculateStats(this);
        } else if (modifier->amount != factor) {
            modifier->amount = factor;
            stats->RecalculateStats(this);
        }
    };
    bool isTurbo = GameManager::IsTurboMode();
    update(m_own->turboSpeedModifier, MovementSpeed, isTurbo, TurboModeController::sPlayerSpeedMultiplier);
    update(m_own->turboRollSpeedModifier, BrindlecrestSpeedMultiplier, isTurbo,
           TurboModeController::sPlayerRollSpeedMultiplier);
    update(m_own->turboEnemyBulletModifier, EnemyProjectileSpeedMultiplier, isTurbo && IsPrimaryPlayer(),
           TurboModeController::sEnemyBulletSpeedMultiplier);
}

void PlayerController::ForgetTurboModifiers() {
    for (Ref<StatModifier>* modifier :
         {&m_own->turboSpeedModifier, &m_own->turboRollSpeedModifier, &m_own->turboEnemyBulletModifier}) {
        std::erase(ownerlessStatModifiers, *modifier);
        *modifier = nullptr;
    }
}

// Those who stay together are faster, in some weekly challenges.
void PlayerController::UpdateNetModeStats() {
    constexpr auto kWord = WordChallengeWordType::双剑合璧;
    const WeekChallengeService* challenge = WeekChallengeService::Instnace();
    if (!challenge->IsWordTypeValid(kWord)) return;
    const PlayerController* other = GameManager::Instance()->GetOtherPlayer(this);
    float distance = other ? Vector2::Distance(CenterPosition(), other->CenterPosition()) : 1000;
    std::vector<float> config = challenge->GetSingleWordConfig(kWord);
    if (config.size() >= 2 && distance <= config[0]) {
        if (!m_own->distanceStatModifier)
            AddModifier(m_own->distanceStatModifier, PlayerStatsStatType::MovementSpeed,
                        StatModifierModifyMethod::ADDITIVE, config[1]);
    } else if (m_own->distanceStatModifier) {
        RemoveModifier(m_own->distanceStatModifier);
    }
}

// --- What others ask ---

bool PlayerController::IsVisible() const { return m_own->isVisible; }
bool PlayerController::IsTemporaryZodovForUnlock() const { return m_own->isTemporaryZodovForUnlock; }
void PlayerController::SetTemporaryZodovSafeNoShader(bool value) { m_own->isTemporaryZodovForUnlock = value; }
