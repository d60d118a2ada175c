/*
 * Puts a real chest in front of a mirror, makes it invisible and lets a MirrorDweller show its
 * reflection. WhenStarted gives the reflections their targets and the glass, spawns the chest and
 * listens for hits on the glass. Interact and HandleHit are the two ways to the end: both set
 * m_isTouched, take the mirror off the room's list and start Shatter, which gives the curse and
 * breaks the pane. GoOnAsRemembered brings back the broken mirror from m_isTouched alone.
 */
#include "actors/StatModifier.h"
#include "combat/shots/Projectile.h"
#include "core/Vector3Extensions.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Random.h"
#include "items/ItemState.h"
#include "items/PickupObject.h"
#include "items/UsualInteractable.h"
#include "items/loot/Chest.h"
#include "items/loot/RewardManager.h"
#include "physics/CollisionData.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/ResourceCache.h"
#include "run/WhoPlays.h"
#include "state/IRemembers.h"
#include "world/MirrorDweller.h"
#include "world/breakables/MajorBreakable.h"
#include "world/breakables/MinorBreakable.h"

// Shows a chest that isn't there. Who opens it in the glass gets what is in it, and a curse; who shoots at the glass
// gets the curse alone.
class MirrorController : public DungeonPlaceableBehaviour,
                         public UsualInteractable,
                         public IPlaceConfigurable,
                         public IRemembers {
public:
    // These three and MirrorSprite are used without a test in WhenStarted, so they must be set
    // before it runs.
    Ref<MirrorDweller> PlayerReflection, CoopPlayerReflection, ChestReflection;
    Ref<spkBaseSprite> ChestSprite;   // of the hidden chest
    Ref<spkBaseSprite> MirrorSprite;  // the glass, whose body takes the hits
    Ref<GameObject> ShatterSystem;
    float CURSE_EXPOSED = 3;

    void ConfigureOnPlacement(RoomHandler* room) override;
    void WhenStarted() override;
    void OnEnteredRange(PlayerController*) override {}
    void OnExitRange(PlayerController*) override { HideTintedReflections(); }
    void Interact(PlayerController* interactor) override;
    void GoOnAsRemembered() override;

private:
    // The hidden chest's sprite stands for the mirror here, so this is null as long as no chest
    // has been spawned.
    spkBaseSprite* Picture() const override { return ChestSprite; }
    void ShowPlayers();
    void HideChest();
    void HandleHit(CollisionData* collision);
    void HideTintedReflections() const;
    void LeaveRoom();
    Routine Shatter(Ref<PlayerController> player, bool waits);
    void Curse(PlayerController* player) const;

    bool m_isTouched = false;  // and about to fall to pieces
};
CLASS(MirrorController, DungeonPlaceableBehaviour, PlayerReflection, CoopPlayerReflection, ChestReflection, ChestSprite,
      MirrorSprite, ShatterSystem, CURSE_EXPOSED);
// The one thing remembered of a mirror; the rest is set up again or follows from it in
// GoOnAsRemembered.
STATE(MirrorController, m_isTouched);

// --- Its place ---

void MirrorController::ConfigureOnPlacement(RoomHandler* room) {
    // The lantern is set for whichever room this is; the lock below is for dead ends off the
    // critical path, which have exactly one connected room.
    room->OptionalDoorTopDecorable = ResourceCache::Acquire("Global Prefabs/Purple_Lantern");
    if (room->IsOnCriticalPath || room->connectedRooms.size() != 1) return;
    room->ShouldAttemptProceduralLock = true;
    // A higher chance that the room already has is kept: with 0.45 before and a roll of 0.35 it
    // stays 0.45, with 0 before it becomes 0.35.
    room->AttemptProceduralLockChance = std::max(room->AttemptProceduralLockChance, Random::Range(0.3f, 0.5f));
}

void MirrorController::WhenStarted() {
    ShowPlayers();
    HideChest();
    MirrorSprite->specRigidbody()->OnRigidbodyCollision.Add<&MirrorController::HandleHit>(this);
    if (auto* pane = gameObject()->GetComponentInChildren<MinorBreakable>()) {
        // Shatter calls Break itself, at the moment when the sounds and the curse come, so the
        // pane mustn't go before that.
        pane->OnlyBrokenByCode = true;
        pane->heightOffGround = 4;
    }
}

void MirrorController::ShowPlayers() {
    GameManager& game = *GameManager::Instance();
    PlayerReflection->TargetPlayer = game.PrimaryPlayer();
    if (GameManager::IsLocalCoop())
        CoopPlayerReflection->TargetPlayer = game.SecondaryPlayer();
    else
        CoopPlayerReflection->gameObject()->SetActive(false);
    // A MirrorDweller without the glass switches its renderer off each frame, so the chest's
    // reflection needs it as much as the players' do.
    for (const auto& reflection : {PlayerReflection, CoopPlayerReflection, ChestReflection})
        reflection->MirrorSprite = MirrorSprite;
}

void MirrorController::HideChest() {
    // Two cells below the mirror. At (10.4, 20.6) the mirror rounds to (10, 21) and the chest gets
    // (10, 19); in a room whose base is (4, 12) the spawner is given (6, 7), as it counts from the
    // room's corner.
    constexpr IntVector2 kPlace(0, -2);
    RoomHandler* room = GetAbsoluteParentRoom();
    const IntVector2 cell = IntXY(transform()->Position(), VectorConversions::Round) + kPlace;
    Chest* chest =
        GameManager::Instance()->RewardManager()->GenerationSpawnRewardChestAt(cell - room->area->basePosition, room);
    // Without a chest ChestSprite stays as it was, and Interact tests it before it opens anything.
    if (!chest) return;
    chest->PreventFuse = true;
    SpriteOutlineManager::RemoveOutlineFromSprite(chest->sprite());
    if (const Transform* shadow = chest->transform()->Find("Shadow"))
        chest->ShadowSprite = shadow->GetComponent<spkBaseSprite>();
    // Set before the chest is configured, so that it counts as a mirror's chest from then on.
    chest->IsMirrorChest = true;
    chest->ConfigureOnPlacement(room);
    // Switching off the renderer hides the chest but leaves it in the room, where shots could
    // still reach it.
    if (chest->majorBreakable()) chest->majorBreakable()->TemporarilyInvulnerable = true;
    chest->renderer()->SetEnabled(false);
    // Interact finds the chest again through this sprite, and the reflection copies it each frame.
    ChestSprite = ChestReflection->TargetSprite = chest->sprite();
}

// --- For players ---

void MirrorController::Interact(PlayerController* interactor) {
    // The exchange sets the flag and returns its old value, so the first touch wins. A second
    // press or a shot during the half second before the glass breaks does nothing.
    if (std::exchange(m_isTouched, true)) return;
    if (Chest* chest = ChestSprite ? ChestSprite->GetComponent<Chest>() : nullptr) chest->ForceOpen(interactor);
    HideTintedReflections();
    LeaveRoom();
    StartRoutine(Shatter(interactor, true));
}

void MirrorController::HandleHit(CollisionData* collision) {
    // What hits the glass may have no body, or one that isn't a shot; in both cases shot is null.
    const auto* shot = collision->OtherRigidbody ? collision->OtherRigidbody->GetComponent<Projectile>() : nullptr;
    // Null for a shot that no player owns. Such a shot breaks the mirror, too, and Shatter then
    // chooses who is cursed.
    auto* shooter = shot ? As<PlayerController>(shot->Owner()) : nullptr;
    const bool isPartners = shooter && shooter->IsRemotePlayer();  // who has a mirror of his own, and a chest in it
    // The exchange must come last. Were it first, a body that merely bumps into the glass or a
    // partner's shot would mark the mirror as touched without breaking it, and nobody could open
    // the chest any more.
    if (!shot || isPartners || std::exchange(m_isTouched, true)) return;
    LeaveRoom();
    StartRoutine(Shatter(shooter, false));
}

// Goes through the dwellers at and below ChestReflection and leaves those without a tint of their
// own as they are.
void MirrorController::HideTintedReflections() const {
    for (auto* reflection : ChestReflection->gameObject()->GetComponentsInChildren<MirrorDweller>(true))
        if (reflection->UsesOverrideTintColor) reflection->renderer()->SetEnabled(false);
}

void MirrorController::LeaveRoom() {
    RoomHandler* room = GetAbsoluteParentRoom();
    // The test lets both the living mirror and a remembered one, which may not be on the list,
    // come through here.
    if (room->IsRegistered(this)) room->DeregisterInteractable(this);
}

// --- The end ---

Routine MirrorController::Shatter(Ref<PlayerController> player, bool waits) {
    constexpr float kWait = 0.5f, kShower = 2.5f;
    if (waits) co_await Seconds(kWait);
    for (const char* sound : {"Play_OBJ_crystal_shatter_01", "Play_OBJ_pot_shatter_01", "Play_OBJ_glass_shatter_01"})
        Audio::Post(sound, gameObject());
    // Falls back to the leading player if the shot wasn't a player's or the player is gone after
    // the wait.
    Curse(player ? player.Get() : LeadingPlayer());
    // The Ref turns null when the pane has been destroyed, which is what the loop waits for. The
    // eye's animation and the shower of pieces therefore come after the pane has gone.
    if (const Ref<MinorBreakable> pane = gameObject()->GetComponentInChildren<MinorBreakable>()) {
        pane->Break();
        while (pane) co_await NextFrame();
    }
    if (auto* animator = gameObject()->GetComponentInChildren<spkSpriteAnimator>())
        animator->Play("haunted_mirror_eye");
    if (!ShatterSystem) co_return;
    ShatterSystem->SetActive(true);
    co_await Seconds(kShower);
    // Paused instead of stopped, so the pieces stay where they are after 2.5 seconds.
    ShatterSystem->GetComponent<ParticleSystem>()->Pause(false);
}

// Goes straight to the end state: the pane is destroyed without Break, and there are no sounds, no
// shower and no second curse.
void MirrorController::GoOnAsRemembered() {
    if (!m_isTouched) return;
    HideTintedReflections();
    LeaveRoom();
    if (auto* pane = gameObject()->GetComponentInChildren<MinorBreakable>()) pane->gameObject()->Destroy();
}

void MirrorController::Curse(PlayerController* player) const {
    // Also reached with null when there is no leading player.
    if (!player) return;
    player->ownerlessStatModifiers.push_back(
        StatModifier::Create(PlayerStatsStatType::Curse, StatModifier::ModifyMethod::ADDITIVE, CURSE_EXPOSED));
    // The new modifier counts once the stats have been worked out again. With the default of 3, a
    // curse of 1 becomes 4 if nothing else changes it.
    player->stats->RecalculateStats(player);
}
