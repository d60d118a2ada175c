/*
 * Decides how a hero is drawn: whether he is seen, which costume and shader he wears, and what
 * hangs on his sprite. Hiding is kept by reason, so that several causes can overlap. A costume
 * change exchanges the animation library, is told to the other peers, and ends in
 * FinishCostumeChange, which adapts guns, hands and shadow. Attached sprites and their depths lie
 * in two lists that run side by side and must change together. The last part keeps the stat
 * modifiers of turbo mode and the net rules, each in a field of its own by which it is found
 * again.
 */
#include "actors/HealthHaver.h"
#include "actors/StatModifier.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/GameObjectExtensions.h"
#include "core/Rules.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/gfx/Texture.h"
#include "net/PlayerEvent.h"
#include "player/PlayerController.h"
#include "player/PlayerHandController.h"
#include "player/PlayerParts.h"
#include "player/PlayerSpaceshipController.h"
#include "player/PlayerStats.h"
#include "render/AnimatedActors.h"
#include "render/ShaderCache.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimation.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "render/spkSpriteAttachPoint.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "world/games/TurboModeController.h"

ANSWER(AnimatedActors::IsPlayer,
       [](const GameObject* object) { return object->GetComponent<PlayerController>() != nullptr; });

void PlayerController::SetIsVisible(bool value, const std::string& reason) {
    OverridableBool& isVisible = m_own->looks.isVisible;
    if (value != isVisible.HasOverride(reason)) return;
    isVisible.SetOverride(reason, value);
    ToggleRenderer(value, reason);
    m_own->hands.ToggleWithGun(value, reason);
}

void PlayerController::ToggleRenderer(bool value, const std::string& reason) {
    // What is drawn follows from all reasons together and not from value alone. If "death" and
    // "graspmaster" both hide him and "death" is lifted, he stays hidden until "graspmaster" is
    // lifted too.
    PlayerLooks::ChangeHideReasons(m_own->looks.hideRenderers, value, reason);
    bool isShown = !m_own->looks.hideRenderers.Value();
    SelfRenderer()->SetEnabled(isShown);
    ToggleAttachedRenderers(isShown);
    if (ShadowObject) ShadowObject->GetComponent<Renderer>()->SetEnabled(isShown);
    SpriteOutlineManager::ToggleOutlineRenderers(sprite(), isShown);
}

void PlayerLooks::ChangeHideReasons(OverridableBool& reasons, bool isShown, const std::string& reason) {
    // A call without a reason overrules the others: showing wipes out every reason, hiding leaves
    // "generic" as the only one. A call with a reason drops "generic" and then changes just its
    // own entry.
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
    // Applied with needSync off, or the peer that receives the change would tell it again.
    player->NewSwapToAlternateCostume(costume, false);
});

void PlayerController::SwapToAlternateCostume(int newCostumeId) {
    const bool hasWardrobe = !AlternateCostumeLibrary && !AlternateCostumeLibrary2;
    if (hasWardrobe) return NewSwapToAlternateCostume(newCostumeId, true);
    // A character with one alternate library wears it for costume 2 as well.
    if (newCostumeId == 2 && !AlternateCostumeLibrary2) newCostumeId = 1;
    if (newCostumeId == CostumeId) return;
    // Goes from one alternate costume to another by way of 0. From 1 to 2, the first library is
    // put back into its own field before the second is taken; without this step the fields would
    // end up holding each other's libraries.
    if (newCostumeId != 0 && CostumeId != 0) SwapToAlternateCostume(0);
    bool isSecond = CostumeId == 2 || newCostumeId == 2;
    Ref<spkSpriteAnimation>& library = isSecond ? AlternateCostumeLibrary2 : AlternateCostumeLibrary;
    if (!library) return;
    s_costume.Tell(this, newCostumeId);
    ResetOverrideAnimationLibrary();
    // The library and the field change places: while a costume is worn, its field holds the
    // library he wore before. Going back to 0 is therefore the same exchange once more, and
    // CostumeId tells which field to use.
    Ref<spkSpriteAnimation> previous = spriteAnimator()->library;
    m_own->poses.ChangeAnimationLibrary(library);
    library = previous;
    m_own->looks.FinishCostumeChange(newCostumeId);
}

void PlayerController::NewSwapToAlternateCostume(int newCostumeId, bool needSync) {
    // As the id is set here, the comparison below finds it equal and ends the call: the ship only
    // remembers the number and its own animations stay.
    if (Is<PlayerSpaceshipController>(this)) CostumeId = newCostumeId;  // the pilot in it wears them
    if (newCostumeId < 0 || newCostumeId >= std::ssize(AlternateCostumeLibraryList) ||
        !AlternateCostumeLibraryList[newCostumeId] || newCostumeId == CostumeId)
        return;
    // The hands and effects are swapped at each change, so he passes through 0 first. From 1
    // straight to 2 a single swap would leave him with the looks of costume 0.
    if (newCostumeId != 0 && CostumeId != 0) NewSwapToAlternateCostume(0, needSync);
    if (needSync) s_costume.Tell(this, newCostumeId);
    ResetOverrideAnimationLibrary();
    m_own->poses.ChangeAnimationLibrary(AlternateCostumeLibraryList[newCostumeId]);
    m_own->looks.FinishCostumeChange(newCostumeId);
}

void PlayerLooks::FinishCostumeChange(int newCostumeId) {
    m_player->CostumeId = newCostumeId;
    m_own.setUp.TakeGunsOfCostume();
    if (m_player->inventory && GameManager::Instance()->IsFoyer())  // a partner's copy is dressed before it starts
        for (Gun* gun : m_player->inventory->AllGuns()) gun->gameObject()->SetActive(false);
    if (m_player->HandsOnAltCostume) m_player->ForceHandless = newCostumeId == 0;
    if (m_player->SwapHandsOnAltCostume) SwapHands();
    if (m_player->lostAllArmorVFX && m_player->lostAllArmorAltVfx)
        std::swap(m_player->lostAllArmorVFX, m_player->lostAllArmorAltVfx);
    // Measured after the library has changed, since the new sprite may have another size and the
    // shadow is placed next.
    m_own.setUp.spriteDimensions = sprite()->GetUntrimmedBounds().Size();
    m_own.setUp.UpdatePlayerShadowPosition();
}

// Works as a toggle: the name now shown goes into altHandName and the one kept there is shown, so
// a second call restores the first state. The new sprite is looked up in the collection of the
// base animation's first frame, or in the body's current one if there is no such clip or it has no
// frames.
void PlayerLooks::SwapHands() {
    m_player->RevertHandsToBaseType();
    if (!m_player->primaryHand) return;
    const spkSpriteAnimationClip* clip =
        spriteAnimator()->GetClipByName(m_player->GetBaseAnimationName({}, m_player->m_currentGunAngle));
    spkSpriteCollectionData* collection =
        clip && !clip->frames.empty() ? clip->frames[0].spriteCollection.Get() : sprite()->Collection();
    std::string shown = std::exchange(m_player->altHandName, m_player->primaryHand->sprite()->CurrentSprite()->name);
    for (PlayerHandController* hand : {m_player->primaryHand.Get(), m_player->secondaryHand.Get()})
        if (hand) hand->sprite()->SetSprite(collection, shown);
}

// --- Shaders ---

void PlayerController::SetIsTemporaryZodovForUnlock(bool value) {
    // Must be set before ClearOverrideShader, which asks LocalShaderName for the shader, and that
    // depends on this flag.
    m_own->looks.isTemporaryZodovForUnlock = value;
    ClearOverrideShader();
    if (value) SelfRenderer()->values.SetTexture("_ZodovTex", portalZodovTex);
}

std::string PlayerController::DefaultShaderName() {
    return GameOptions::SupportsStencil() ? "Orvik/PlayerShader" : "Orvik/PlayerShaderNoStencil";
}

// The special shader exists only for devices with stencil support. Without it even this character
// gets the plain one.
std::string PlayerController::LocalShaderName() const {
    bool isParadox = characterIdentity == PlayableCharacters::Zodov || m_own->looks.isTemporaryZodovForUnlock;
    return GameOptions::SupportsStencil() && isParadox ? "Orvik/PlayerShaderZodov" : DefaultShaderName();
}

// Slot 0 is the body, 1 the primary and 2 the secondary hand; a missing hand leaves its slot null.
// The result refers to the stored array, so the next call overwrites what an earlier caller still
// looks at.
const std::array<Ref<Material>, 3>& PlayerController::SetOverrideShader(Shader* overrideShader) {
    m_own->looks.cachedOverrideMaterials = {};
    m_own->looks.cachedOverrideMaterials[0] = SelfRenderer()->OwnMaterial();
    m_own->looks.cachedOverrideMaterials[0]->shader = overrideShader;
    if (primaryHand) m_own->looks.cachedOverrideMaterials[1] = primaryHand->SetOverrideShader(overrideShader);
    if (secondaryHand) m_own->looks.cachedOverrideMaterials[2] = secondaryHand->SetOverrideShader(overrideShader);
    return m_own->looks.cachedOverrideMaterials;
}

void PlayerController::ClearOverrideShader() {
    // Returns to the shader that fits him now, which needn't be the one he had before the
    // override.
    if (SelfRenderer() && SelfRenderer()->SharedMaterial())
        SelfRenderer()->OwnMaterial()->shader = ShaderCache::Acquire(LocalShaderName());
    for (PlayerHandController* hand : {primaryHand.Get(), secondaryHand.Get()})
        if (hand) hand->ClearOverrideShader();
}

void PlayerController::ChangeFlatColorOverride(Color targetColor) {
    // Static, so the property is set up once and not at every change of colour.
    static const ShaderProperty kFlatColor = "_FlatColor";
    for (spkBaseSprite* body : healthHaver()->bodySprites) {
        if (!body) continue;
        body->SetUsesOverrideMaterial(true);
        body->GetComponent<Renderer>()->OwnMaterial()->SetColor(kFlatColor, targetColor);
    }
}

void PlayerController::ChangeSpecialShaderFlag(int flagIndex, float value) {
    static const ShaderProperty kFlags = "_SpecialFlags";
    std::vector<spkBaseSprite*> parts;
    for (spkBaseSprite* body : healthHaver()->bodySprites)
        if (body) parts.push_back(body);
    if (parts.empty()) return;
    // The four flags share one vector, so it is read first and only one part replaced: (0, 1, 0,
    // 0) with index 2 and value 1 becomes (0, 1, 1, 0). The first body sprite's flags are the
    // model for all of them. flagIndex must be from 0 to 3.
    Vector4 flags = parts[0]->renderer()->SharedMaterial()->GetVector(kFlags);
    float* const values[] = {&flags.x, &flags.y, &flags.z, &flags.w};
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
    // Only the first sprite is attached to the body's, but every one is entered in the lists below
    // with the same depth, so that showing and hiding reaches them all.
    if (!sprites.empty()) sprite()->AttachRenderer(sprites[0]);
    for (spkBaseSprite* attached : sprites) {
        m_own->looks.attachedSprites.push_back(attached);
        m_own->looks.attachedSpriteDepths.push_back(depth);
    }
    return instance;
}

void PlayerController::DeregisterAttachedObject(GameObject* instance, bool completeDestruction) {
    if (!instance) return;
    for (spkBaseSprite* attached : instance->GetComponentsInChildren<spkBaseSprite>(true)) {
        auto found = std::find(m_own->looks.attachedSprites.begin(), m_own->looks.attachedSprites.end(), attached);
        if (found == m_own->looks.attachedSprites.end()) continue;
        // The depth goes first, because its place is worked out from found, and erasing the sprite
        // makes found invalid.
        m_own->looks.attachedSpriteDepths.erase(m_own->looks.attachedSpriteDepths.begin() +
                                                (found - m_own->looks.attachedSprites.begin()));
        m_own->looks.attachedSprites.erase(found);
    }
    if (completeDestruction)
        instance->Destroy();
    else
        instance->transform()->SetParent(nullptr);
}

void PlayerController::ChangeAttachedSpriteDepth(spkBaseSprite* targetSprite, float targetDepth) {
    auto found = std::find(m_own->looks.attachedSprites.begin(), m_own->looks.attachedSprites.end(), targetSprite);
    // A sprite that was never registered is ignored.
    if (found != m_own->looks.attachedSprites.end())
        m_own->looks.attachedSpriteDepths[found - m_own->looks.attachedSprites.begin()] = targetDepth;
}

void PlayerController::ToggleAttachedRenderers(bool value) {
    for (spkBaseSprite* attached : m_own->looks.attachedSprites)
        if (attached) attached->renderer()->SetEnabled(value);
}

// --- What a mode of the game adds to the stats ---

void PlayerLooks::RemoveModifier(Ref<StatModifier>& modifier) {
    // The modifier is erased from the list before the field is emptied; the other way round the
    // search would be for null and the bonus would stay.
    std::erase(m_player->ownerlessStatModifiers, modifier);
    modifier = nullptr;
    m_player->stats->RecalculateStats(m_player);
}

void PlayerLooks::AddModifier(Ref<StatModifier>& modifier, PlayerStatsStatType stat, StatModifierModifyMethod method,
                              float amount) {
    modifier = StatModifier::Create(stat, method, amount);
    // A mode's modifier is kept out of the save, since the update methods below add it again
    // whenever the mode asks for it.
    modifier->ignoredForSaveData = true;
    m_player->ownerlessStatModifiers.push_back(modifier);
    m_player->stats->RecalculateStats(m_player);
}

void PlayerLooks::UpdateTurboModeStats() {
    using enum PlayerStatsStatType;
    // Brings one modifier in line with the mode and recalculates only if something changed. If the
    // factor goes from 1.2 to 1.3, the modifier in place gets the new amount and no second one is
    // added, which would multiply with the first.
    auto update = [this](Ref<StatModifier>& modifier, PlayerStatsStatType stat, bool isWanted, float factor) {
        if (!isWanted) {
            if (modifier) RemoveModifier(modifier);
        } else if (!modifier) {
            AddModifier(modifier, stat, StatModifierModifyMethod::MULTIPLICATIVE, factor);
        } else if (modifier->amount != factor) {
            modifier->amount = factor;
            m_player->stats->RecalculateStats(m_player);
        }
    };
    bool isTurbo = GameManager::IsTurboMode();
    update(turboSpeedModifier, MovementSpeed, isTurbo, TurboModeController::sPlayerSpeedMultiplier);
    update(turboRollSpeedModifier, BrindlecrestSpeedMultiplier, isTurbo,
           TurboModeController::sPlayerRollSpeedMultiplier);
    // Only the primary player carries the factor for enemy shots, so that two players don't both
    // bring one.
    update(turboEnemyBulletModifier, EnemyProjectileSpeedMultiplier, isTurbo && m_player->IsPrimaryPlayer(),
           TurboModeController::sEnemyBulletSpeedMultiplier);
}

// Unlike RemoveModifier this doesn't recalculate: the stats keep the turbo values until somebody
// else does it.
void PlayerLooks::ForgetTurboModifiers() {
    for (Ref<StatModifier>* modifier : {&turboSpeedModifier, &turboRollSpeedModifier, &turboEnemyBulletModifier}) {
        std::erase(m_player->ownerlessStatModifiers, *modifier);
        *modifier = nullptr;
    }
}

void PlayerLooks::UpdateNetModeStats() {
    // Stays 0 unless the rules give a bonus, and 0 is also the sign to take an earlier modifier
    // away.
    float bonus = 0;
    Rules::PlayerSpeed(*m_player, bonus);
    if (bonus == 0) {
        if (distanceStatModifier) RemoveModifier(distanceStatModifier);
    } else if (!distanceStatModifier) {
        AddModifier(distanceStatModifier, PlayerStatsStatType::MovementSpeed, StatModifierModifyMethod::ADDITIVE,
                    bonus);
    }
}

// --- What others ask ---

bool PlayerController::IsVisible() const { return m_own->looks.isVisible.Value(); }
bool PlayerController::IsTemporaryZodovForUnlock() const { return m_own->looks.isTemporaryZodovForUnlock; }
// Sets the flag alone. The shader follows the next time ClearOverrideShader runs.
void PlayerController::SetTemporaryZodovSafeNoShader(bool value) { m_own->looks.isTemporaryZodovForUnlock = value; }
