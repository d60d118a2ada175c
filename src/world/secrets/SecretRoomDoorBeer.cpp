/*
 * Carries one shut exit of a secret room from its first crack to its fall, and hints at it to
 * players who qualify. InitializeShootToBreak puts a MajorBreakable on the collider's object; its
 * events come back to OnDamaged, which picks the crack, and to BreakOpen, which tells the manager
 * and lets the wall fall apart. Apart from that, entering the linked room and a check about once a
 * second can each place a hint, unless the manager is open or the room lies behind a fireplace.
 * Manager and collider must be set before these methods run.
 */
#include "world/secrets/SecretRoomDoorBeer.h"

#include "core/OrvikTime.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeExitDefinition.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"
#include "dungeon/tiles/DungeonMaterial.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "items/FlagItems.h"
#include "items/loot/LootEngine.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/GameLevelDefinition.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/ResourceCache.h"
#include "world/breakables/BreakableChunk.h"
#include "world/breakables/MajorBreakable.h"
#include "world/secrets/SecretRoomManager.h"

CLASS(SecretRoomDoorBeer, Component);

using enum DungeonDataDirection;

// The builder fills in exitDef, linkedRoom and collider only after it has added this component, so
// nothing here may rely on them.
void SecretRoomDoorBeer::WhenCreated() { AllSecretRoomDoors.emplace_back(this); }
void SecretRoomDoorBeer::WhenDestroyed() { std::erase(AllSecretRoomDoors, this); }

SpeculativeRigidbody* SecretRoomDoorBeer::ColliderBody() const {
    return collider.colliderObject->GetComponent<SpeculativeRigidbody>();
}

// --- Its preparation ---

void SecretRoomDoorBeer::InitializeShootToBreak() {
    ColliderBody()->PreventPiercing = true;
    m_breakable = collider.colliderObject->AddComponent<MajorBreakable>();
    m_breakable->IsSecretDoor = true;
    m_breakable->spawnShards = false;
    m_breakable->HitPoints = 25;
    m_breakable->EnemyDamageOverride = 8;
    // The level scales the 25 points: a multiplier of 2 gives 50. Without a level definition they
    // stay 25.
    if (Ref<GameLevelDefinition> level = GameManager::Instance()->GetLastLoadedLevelDefinition())
        m_breakable->HitPoints *= level->secretDoorHealthMultiplier;
    m_breakable->OnDamaged.Add<&SecretRoomDoorBeer::OnDamaged>(this);
    m_breakable->OnBreak.Add<&SecretRoomDoorBeer::BreakOpen>(this);
    // The crack has to exist before the tutorial's damage below, so that OnDamaged finds a sprite
    // to show.
    PlaceCrack();
    if (!GameManager::Instance()->InTutorial) return;
    // An explosion is all that it still needs.
    m_breakable->MaxHitPoints = m_breakable->HitPoints;
    // The maximum was taken before this, so health is measured against the full value. If one
    // point of 25 is left, that is a share of 0.04, low enough for the second crack.
    m_breakable->HitPoints = 2;
    m_breakable->ApplyDamage(1, Vector2::Zero(), false, true, true);
}

void SecretRoomDoorBeer::PlaceCrack() {
    const GameObject* original = OrvikResources::Load("Global VFX/VFX_Secret_Door_Crack_01");
    // Without the effect there is no crack sprite, which OnDamaged and BreakOpen both test for.
    if (!original) return;
    m_breakVfxSprite = GameObject::Instantiate(original)->GetComponent<spkBaseSprite>();
    const DungeonDataDirection direction = collider.exitDirection;
    // With the body's lower left at (20, 10), the crack goes to (19, 11) for east, (20, 11) for
    // west and (20, 10) otherwise.
    Vector2 place = ColliderBody()->UnitBottomLeft();
    if (direction == EAST || direction == WEST) place.y += 1;
    if (direction == EAST) place.x -= 1;
    m_breakVfxSprite->SetIsPerpendicular(direction == SOUTH);
    m_breakVfxSprite->HeightOffGround = direction == SOUTH ? -1.45f : 3.2f;
    m_breakVfxSprite->transform()->SetPosition(place);
    m_breakVfxSprite->UpdateZDepth();
    // Hidden until OnDamaged finds a crack that fits.
    m_breakVfxSprite->renderer()->SetEnabled(false);
}

void SecretRoomDoorBeer::GeneratePotentiallyNecessaryShards() {
    const auto& materials = GameManager::Instance()->Dungeon()->roomMaterialDefinitions;
    const GameObject* original = materials[manager->room->RoomVisualSubtype]->GetSecretRoomWallShardCollection();
    if (!original) return;
    const Transform* collection = GameObject::Instantiate(original, transform()->Position())->transform();
    // SetParent takes the chunk out of the collection, so child 0 is a new one on each pass.
    // Counting an index up would skip chunks.
    while (collection->ChildCount() > 0) {
        Transform* chunk = collection->Child(0);
        chunk->SetParent(transform());
        chunk->gameObject()->SetActive(false);
        wallChunks.emplace_back(chunk->GetComponent<BreakableChunk>());
    }
}

void SecretRoomDoorBeer::SetBreakable() {
    if (m_breakable) m_breakable->IsSecretDoor = false;
}

// --- Its end ---

std::string SecretRoomDoorBeer::GetFrameName(std::string name) const {
    constexpr std::string_view kMark = "{0}";
    const size_t at = name.find(kMark);
    if (at == std::string::npos) return name;
    const DungeonDataDirection direction = collider.exitDirection;
    // To the east, secret_door_crack_generic{0}_001 becomes
    // secret_door_crack_generic_right_top_001. To the south the mark just drops out.
    return name.replace(at, kMark.size(),
                        direction == NORTH  ? "_top_top"
                        : direction == EAST ? "_right_top"
                        : direction == WEST ? "_left_top"
                                            : "");
}

void SecretRoomDoorBeer::OnDamaged(float) {
    static const BreakFrame kCracks[] = {{50, "secret_door_crack_generic{0}_001"},
                                         {10, "secret_door_crack_generic{0}_002"}};
    if (!m_breakVfxSprite) return;
    const float health = m_breakable->GetCurrentHealthPercentage();
    // Goes from the worst crack to the mildest and takes the first that fits. A share of 0.3 is
    // over 0.1 but not over 0.5 and gets the first crack; 0.05 gets the second.
    for (int i = std::ssize(kCracks); i-- > 0;) {
        // Where MinHits is set, crack i also needs more than i hits, so a single strong hit shows
        // the first crack at most.
        if (m_breakable->MinHits >= 1 && i >= m_breakable->NumHits()) continue;
        if (health > kCracks[i].healthPercentage / 100) continue;
        m_breakVfxSprite->renderer()->SetEnabled(true);
        m_breakVfxSprite->SetSprite(GetFrameName(kCracks[i].sprite));
        return;
    }
    // No crack fits, as with a share of health over 0.5.
    m_breakVfxSprite->renderer()->SetEnabled(false);
}

// A partner, a teleporter or an earlier visit may have opened it before an explosion finds what was left of it.
void SecretRoomDoorBeer::BreakOpen() {
    // The body is switched off further down, so a second call ends here and sound, manager and
    // chunks aren't set off again.
    if (!ColliderBody()->IsEnabled()) return;
    if (m_breakVfxSprite) m_breakVfxSprite->gameObject()->Destroy();
    Audio::Post("Play_UI_secret_reveal_01", gameObject());
    // Once the manager is open, EachFrame and HandlePlayerEnteredLinkedRoom place no more hints.
    manager->SetIsOpen(true);
    manager->HandleDoorBrokenOpen(this);
    manager->TellOpened(this);
    ColliderBody()->SetEnabled(false);
    for (BreakableChunk* chunk : wallChunks) {
        // The wall that they belonged to is gone.
        chunk->transform()->SetParent(nullptr);
        chunk->gameObject()->SetActive(true);
        chunk->Trigger();
    }
}

// --- Hints ---

bool SecretRoomDoorBeer::IsBehindFireplace() const {
    // Picks the side of the exit that isn't linkedRoom, as the style belongs to the manager of the
    // hidden room.
    const RoomHandler* room = exitDef->upstreamRoom == linkedRoom ? exitDef->downstreamRoom : exitDef->upstreamRoom;
    return room->secretRoomManager &&
           room->secretRoomManager->revealStyle == SecretRoomManager::SecretRoomRevealStyle::FireplacePuzzle;
}

void SecretRoomDoorBeer::WhenStarted() {
    if (linkedRoom) linkedRoom->Entered.Add<&SecretRoomDoorBeer::HandlePlayerEnteredLinkedRoom>(this);
}

void SecretRoomDoorBeer::RemoveHints() {
    if (m_snitchBrick) {
        // The poof takes its place from the brick's sprite, so it has to come before Destroy.
        LootEngine::DoDefaultItemPoof(m_snitchBrick->GetComponent<spkBaseSprite>()->WorldCenter());
        m_snitchBrick->Destroy();
    }
    if (m_amygdala) m_amygdala->Destroy();
}

void SecretRoomDoorBeer::HandlePlayerEnteredLinkedRoom(PlayerController*) {
    if (IsBehindFireplace() || manager->IsOpen()) return;
    // Two players with the flag lead to two calls, of which DoSnitchBrick lets one through.
    for (const PlayerController* player : GameManager::Instance()->AllPlayers())
        if (PassiveItem::IsFlagSetForCharacter(player, ClassInfoOf<SnitchBrickItem>)) DoSnitchBrick();
}

void SecretRoomDoorBeer::DoSnitchBrick() {
    // Set before the effect is looked up, so a missing one isn't tried again at the next visit.
    if (std::exchange(m_hasSnitchedBricked, true)) return;
    const GameObject* original = ResourceCache::Acquire("Global VFX/VFX_SnitchBrick");
    if (!original) return;
    // The brick goes one cell from the collider's center along the downstream exit's direction: a
    // step of (0, 1) takes (20, 10) to (20, 11).
    const Vector2 step(DungeonData::GetIntVector2FromDirection(exitDef->downstreamExit->referencedExit->exitDirection));
    m_snitchBrick = GameObject::Instantiate(original, ColliderBody()->UnitCenter() + step);
}

void SecretRoomDoorBeer::EachFrame() {
    constexpr float kTimeBetweenChecks = 1;
    if (m_hasBeenAmygdalaed || manager->IsOpen()) return;
    m_amygdalaCheckTimer -= OrvikTime::DeltaTime();
    if (m_amygdalaCheckTimer >= 0) return;
    // Set anew and not added to, so a very long frame leads to one check and not to several in a
    // row.
    m_amygdalaCheckTimer = kTimeBetweenChecks;
    for (const PlayerController* player : GameManager::Instance()->AllPlayers()) {
        if (!player->HasActiveBonusSynergy(CustomSynergyType::INSIGHT)) continue;
        // Behind a fireplace nothing is placed and m_hasBeenAmygdalaed stays false, so the check
        // comes round again.
        if (!IsBehindFireplace()) GenerateAmygdala();
        return;
    }
}

void SecretRoomDoorBeer::GenerateAmygdala() {
    m_hasBeenAmygdalaed = true;
    const DungeonDataDirection direction = exitDef->GetDirectionFromRoom(linkedRoom);
    // The effect is named for the side opposite to the door as seen from linkedRoom: a door to the
    // north takes the southern one. Any direction but north, east and south takes the eastern one.
    const char* name = direction == NORTH   ? "Global VFX/Amygdala_South"
                       : direction == EAST  ? "Global VFX/Amygdala_West"
                       : direction == SOUTH ? "Global VFX/Amygdala_North"
                                            : "Global VFX/Amygdala_East";
    // A southern door has it half a cell lower than the others, an eastern one a quarter of a cell
    // to the left.
    const Vector2 offset(direction == EAST ? -0.25f : 0, direction == SOUTH ? 1.5f : 2);
    if (const GameObject* original = ResourceCache::Acquire(name))
        m_amygdala = GameObject::Instantiate(original, transform()->Position() + Vector3(offset));
}
