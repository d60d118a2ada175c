/*
 * Sets up a table that can be flipped or pushed, ties it to its room and shows a player which edge
 * he would lift. WhenCreated finds the parts, and WhenStarted lays the table flat and hooks it to
 * its body, its breakable and its room. Entering the room may gild it, which PayGilding later
 * turns into money once. The outline follows the player from OnEnteredRange until he leaves or
 * interacts, through flags that EachFrame reads.
 */
#include "world/breakables/FlippableCover.h"

#include "actors/AIActor.h"
#include "core/OrvikMathCollege.h"
#include "core/Rules.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/math/Random.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/ShaderCache.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/OccupiedCells.h"
#include "world/breakables/FlippableSubElement.h"
#include "world/breakables/MajorBreakable.h"
#include "world/traps/SlideSurface.h"

CLASS(FlippableCover, OrvikBehaviour, flipStyle, shadowSprite, DamageReceivedOnSlide, unflippedBreakAnimation,
      flipAnimation, shadowFlipAnimation, breakAnimation, prebreakFrames, prebreakFramesUnflipped,
      BreaksOnBreakAnimation, flipSubElements, outlineNorth, outlineEast, outlineSouth, outlineWest,
      UsesCustomHeightsOffGround, CustomStartHeightOffGround, CustomNorthFlippedHeightOffGround,
      CustomEastFlippedHeightOffGround, CustomSouthFlippedHeightOffGround, CustomWestFlippedHeightOffGround,
      DelayMoveable, MoveableDelay, VibrationDelay);

// --- Its life ---

void FlippableCover::WhenCreated() {
    const GameObject* object = gameObject();
    // Parts set on the object itself win; the children are searched only for what is lacking.
    if (!specRigidbody()) SetSpecRigidbody(object->GetComponentInChildren<SpeculativeRigidbody>(true));
    m_slide = object->GetComponentInChildren<SlideSurface>(true);
    // Sprite and animator are taken from the first child, so the order of the children matters.
    if (transform()->ChildCount() == 0) return;
    const Transform* top = transform()->Child(0);
    if (!sprite()) SetSprite(top->GetComponent<spkBaseSprite>());
    if (!spriteAnimator()) SetSpriteAnimator(top->GetComponent<spkSpriteAnimator>());
}

void FlippableCover::WhenStarted() {
    sprite()->AdditionalFlatForwardPercentage = 0.125f;
    if (!m_flipped) LieFlat();  // the host's table may have been flipped before this one came
    m_breakable = gameObject()->GetComponentInChildren<MajorBreakable>();
    if (m_breakable) {
        m_breakable->OnDamaged.Add<&FlippableCover::Damaged>(this);
        m_breakable->OnBreak.Add<&FlippableCover::HandleBroken>(this);
        // With frames to show before breaking, damage other than explosions gets a lower limit of
        // 1 hit point.
        if (!prebreakFrames.empty()) m_breakable->MinHitPointsFromNonExplosions = 1;
    }
    SpeculativeRigidbody* body = specRigidbody();
    body->OnPreRigidbodyCollision.Add<&FlippableCover::LetShotsPass>(this);
    body->OnRigidbodyCollision.Add<&FlippableCover::OnRigidbodyCollision>(this);
    body->OnCollision.Add<&FlippableCover::BreakInPassage>(this);
    body->OnPostRigidbodyMovement.Add<&FlippableCover::OnPostMovement>(this);
    if (RoomHandler* room = RoomHere()) {
        room->Entered.Add<&FlippableCover::HandleParentRoomEntered>(this);
        const PlayerController* player = GameManager::Instance()->BestActivePlayer();
        // If the player is already in the room when the table starts, the entry counts as done,
        // and this table won't be gilded by a later one.
        m_hasRoomEnteredProcessed = player && player->CurrentRoom() == room;
    }
    // What follows is only for tables that are pushed instead of flipped.
    if (flipStyle != FlipStyle::NO_FLIPS) return;
    RemoveFromRoomHierarchy();
    body->CanBePushed = true;
}

void FlippableCover::WhenDestroyed() {
    // Gives the cells back, or they would stay taken by a table that is gone.
    if (m_occupiedCells) m_occupiedCells->Clear();
    OrvikBehaviour::WhenDestroyed();
}

void FlippableCover::LieFlat() {
    // A table that can't be flipped keeps its upright sorting.
    if (flipStyle != FlipStyle::NO_FLIPS) sprite()->SetIsPerpendicular(false);
    sprite()->HeightOffGround = UsesCustomHeightsOffGround ? CustomStartHeightOffGround : 0;
    sprite()->UpdateZDepth();
    // The second collider is optional, so the count is checked before it is switched off for the
    // lying table.
    if (specRigidbody()->PixelColliders.size() > 1) specRigidbody()->PixelColliders[1]->Enabled = false;
    if (!shadowSprite) return;
    shadowSprite->SetIsPerpendicular(false);
    shadowSprite->SetUsesOverrideMaterial(true);
    shadowSprite->HeightOffGround = -1;
    shadowSprite->UpdateZDepth();
}

void FlippableCover::EachFrame() {
    // While a clip plays, the body is rebuilt in each frame to match the picture. The animation
    // must also run out of view, or the shape would stop halfway.
    if (spriteAnimator() && spriteAnimator()->IsPlaying(spriteAnimator()->currentClip)) {
        spriteAnimator()->alwaysUpdateOffscreen = true;
        specRigidbody()->ForceRegenerate();
    }
    if (m_shouldDisplayOutline && m_lastInteractingPlayer) UpdateOutline();
    UpdateMakeBreakableTimer();
}

void FlippableCover::ConfigureOnPlacement(RoomHandler* room) {
    // The body has to be initialized first, because the occupied cells are worked out from it.
    // Until this has run, m_occupiedCells is null, which the other methods check for.
    specRigidbody()->Initialize();
    m_occupiedCells = New<OccupiedCells>(specRigidbody(), room);
}

// A table without a breakable never counts as broken.
bool FlippableCover::IsBroken() const { return m_breakable && m_breakable->IsBroken(); }

// --- Its room ---

RoomHandler* FlippableCover::RoomHere() const {
    Dungeon* dungeon = GameManager::Instance()->Dungeon();
    // Rounds instead of cutting off, so that a table at 11.98 is looked up in cell 12 and not 11.
    // Null without a dungeon, and callers check the result.
    return dungeon ? dungeon->GetRoomFromPosition(IntXY(transform()->Position(), VectorConversions::Round)) : nullptr;
}

void FlippableCover::Deregister() {
    if (RoomHandler* room = RoomHere()) room->DeregisterInteractable(this);
}

// What moves doesn't go away with its room.
void FlippableCover::RemoveFromRoomHierarchy() {
    if (const RoomHandler* room = RoomHere()) room->ReleaseContent(transform());
}

void FlippableCover::UpdateCells() {
    if (m_occupiedCells) m_occupiedCells->UpdateCells();
}

// --- Gilding: some tables that a player finds are worth money ---

void FlippableCover::HandleParentRoomEntered(PlayerController* p) {
    constexpr float kChance = 0.15f;
    // Marked before the draw, so a table gets one chance in its life, even if the player lacks the
    // synergy at that time.
    if (std::exchange(m_hasRoomEnteredProcessed, true)) return;
    if (p && p->HasActiveBonusSynergy(CustomSynergyType::GILDED_TABLES) && Random::Value() < kChance) Gild();
}

void FlippableCover::Gild() {
    m_isGilded = true;
    auto* shown = As<spkSprite>(sprite());
    shown->SetUsesOverrideMaterial(true);
    shown->GenerateUV2 = true;
    auto* renderer = shown->GetComponent<MeshRenderer>();
    // The tint goes on this renderer's own material, so that other tables keep their colour.
    Material* material = renderer->OwnMaterial();
    material->DisableKeyword("TINTING_OFF");
    material->EnableKeyword("TINTING_ON");
    material->SetColor("_OverrideColor", Color(1, 0.77f, 0, 1));
    material->DisableKeyword("EMISSIVE_OFF");
    material->EnableKeyword("EMISSIVE_ON");
    material->SetFloat("_EmissivePower", 1.75f);
    material->SetFloat("_EmissiveColorPower", 1);
    const Ref<Shader> metal = ShaderCache::Acquire("Orvik/ItemSpecific/MetalSkinLayerShader");
    // Without this check a second gilding would stack another layer of metal.
    if (std::ranges::any_of(renderer->sharedMaterials,
                            [&](const auto& layer) { return layer && layer->shader == metal; }))
        return;
    Ref<Material> shine = New<Material>(metal);
    // The layer borrows the picture of the first material, so that it covers the same shape.
    shine->SetTexture("_MainTex", renderer->sharedMaterials[0]->GetTexture("_MainTex"));
    renderer->sharedMaterials.push_back(shine);
    // The sprite is rebuilt last, when the second UV set has been asked for and the layer is in
    // the list.
    shown->ForceBuild();
}

void FlippableCover::PayGilding() {
    // Cleared as it is read, so it pays once. This also holds when no room is found and nothing is
    // paid.
    if (!std::exchange(m_isGilded, false)) return;
    RoomHandler* room = RoomHere();
    if (!room) return;
    // Added to what an enemy already carries, with a separate draw for each normal one.
    for (AIActor* enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear))
        if (enemy && enemy->IsNormalEnemy) enemy->AssignedCurrencyToDrop += Random::Range(2, 6);
}

// --- Interaction ---

float FlippableCover::GetDistanceToPoint(Vector2 point) {
    constexpr float kOutOfReach = 100, kPreference = 1.5f;  // to other things as near
    if (!specRigidbody() || !sprite()) return kOutOfReach;
    // Measured to the table's rectangle and not its centre, so a long table is as near at its
    // ends. Dividing makes it win over its neighbours: at 3 units it reports 2 and beats a thing
    // at 2.5.
    return OrvikMathCollege::DistToRectangle(point, specRigidbody()->UnitBottomLeft(),
                                             XY(sprite()->GetBounds().Size())) /
           kPreference;
}

void FlippableCover::OnEnteredRange(PlayerController* interactor) {
    m_lastInteractingPlayer = interactor;
    m_shouldDisplayOutline = true;
}

void FlippableCover::OnExitRange(PlayerController*) {
    ClearOutlines();
    m_shouldDisplayOutline = false;
}

void FlippableCover::Interact(PlayerController* interactor) {
    bool may = true;
    // The rule gets the flag by reference and can forbid the flip; then the outline stays too.
    Rules::MayFlipTable(may);
    if (!may) return;
    Flip(interactor->specRigidbody());
    interactor->DoVibration(Vibration::Time::Quick, Vibration::Strength::UltraLight);
    ClearOutlines();
    // Needed besides ClearOutlines, since EachFrame would otherwise light an edge again.
    m_shouldDisplayOutline = false;
}

std::string FlippableCover::GetAnimationState(PlayerController* interactor, bool& shouldBeFlipped) {
    const DungeonDataDirection direction = GetFlipDirection(interactor->specRigidbody());
    // East and west share one animation, which is mirrored for west.
    shouldBeFlipped = direction == DungeonDataDirection::WEST;
    switch (direction) {
        case DungeonDataDirection::NORTH: return "tablekick_up";
        case DungeonDataDirection::SOUTH: return "tablekick_down";
        default: return "tablekick_right";
    }
}

// --- The edge that a player would lift ---

void FlippableCover::ClearOutlines() {
    for (GameObject* outline : {outlineNorth, outlineEast, outlineSouth, outlineWest})
        if (outline) outline->SetActive(false);
    // Must be forgotten along with switching them off. UpdateOutline would otherwise toggle the
    // old edge and so light it again.
    m_lastOutlineDirection.reset();
}

void FlippableCover::ToggleOutline(DungeonDataDirection dir) {
    if (IsBroken() || !Allows(dir)) return;
    GameObject* outline = dir == DungeonDataDirection::NORTH   ? outlineNorth
                          : dir == DungeonDataDirection::EAST  ? outlineEast
                          : dir == DungeonDataDirection::SOUTH ? outlineSouth
                                                               : outlineWest;
    // Switches to the opposite of what is shown, so each edge has to be toggled once on and once
    // off, which UpdateOutline ensures by remembering the last one.
    if (outline) outline->SetActive(!outline->IsActiveSelf());
    sprite()->UpdateZDepth();
}

void FlippableCover::UpdateOutline() {
    // The edge to lift lies opposite to the direction of the flip: a table that would go north
    // shows its south edge.
    const auto side = DungeonData::GetInverseDirection(GetFlipDirection(m_lastInteractingPlayer->specRigidbody()));
    // Without a change nothing may be toggled, or the outline would flicker from frame to frame.
    // When the side goes from south to west, south is switched off and then west on.
    if (side == m_lastOutlineDirection) return;
    if (m_lastOutlineDirection) ToggleOutline(*m_lastOutlineDirection);
    ToggleOutline(side);
    m_lastOutlineDirection = side;
}
