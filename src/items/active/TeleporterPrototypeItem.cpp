/*
 * Draws one random number per use and turns it into a destination: the next floor, a room made on
 * the spot, or a special, foyer or ordinary room of this floor. Trips within the floor go through
 * GoTo, which moves the user and may start a delayed kill in the room he reaches. Changes of floor
 * fade the screen and hand over to GameManager's delayed loads. DoOwnersEffect leaves
 * m_lastCooldownModifier behind, and AfterCooldownApplied reads it afterwards to shorten the
 * cooldown.
 */
#include "items/active/TeleporterPrototypeItem.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "ai/Pathfinder.h"
#include "core/OrvikUtility.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "items/loot/ChestTeleporterItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "net/GameNetPortal.h"
#include "net/WorldEvent.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/ResourceCache.h"
#include "run/RunFloor.h"
#include "run/TombrelFlags.h"
#include "view/Pixelator.h"
#include "world/secrets/SecretRoomDoorBeer.h"
#include "world/secrets/SecretRoomManager.h"

CLASS(TeleporterPrototypeItem, PlayerItem, ChanceToGoToNextFloor, ChanceToGoToEyeballRoom, ChanceToGoToSpecialRoom,
      ChanceToGoToBossFoyer, ChanceToGoToSecretFloor, TelefragVFXPrefab);

using Category = PrototypeDungeonRoomRoomCategory;

// Shared by the fade and the delayed load, so that the level changes just when the screen is
// black.
static constexpr float kFade = 0.5f;

// A level of the week has no other floors.
static const RunFloor* FindSecretFloor() {
    const RunFloor& floor = RunFloor::Current();
    return floor.Depth() > 0 && !DataCenterComponent::IsWeekChallenge() ? floor.SecretBelow() : nullptr;
}

bool TeleporterPrototypeItem::CanBeUsed(PlayerController* user) {
    constexpr float kPauseAfterSeal = 0.5f;
    if (!user || user->IsInMinecart() || RunFloor::Current().Has(FloorTrait::Maze)) return false;
    if (const RoomHandler* room = user->CurrentRoom()) {
        bool isLastBoss =
            RunFloor::Current().Has(FloorTrait::LastBoss) && room->area->PrototypeRoomCategory == Category::BOSS;
        // Refuses the first half second after entering a sealed room. Unscaled time is used, so
        // slowed time does not stretch the pause.
        bool isJustSealed =
            room->IsSealed() && std::abs(user->RealtimeEnteredCurrentRoom - Time::UnscaledTime()) < kPauseAfterSeal;
        if (room->CompletelyPreventLeaving || isLastBoss || isJustSealed || !room->CanBeEscaped()) return false;
    }
    return PlayerItem::CanBeUsed(user);
}

void TeleporterPrototypeItem::DoEffect(PlayerController* user) {
    if (user->CurrentRoom() && user->CurrentRoom()->CompletelyPreventLeaving) return;
    Audio::Post("Play_OBJ_teleport_depart_01", gameObject());
}

void TeleporterPrototypeItem::DoOwnersEffect(PlayerController* user) {
    if (user->CurrentRoom() && user->CurrentRoom()->CompletelyPreventLeaving) return;
    bool hasTwo = user->HasActiveBonusSynergy(CustomSynergyType::DOUBLE_TELEPORTERS);
    // Reset on each use; otherwise a halved cooldown from an earlier trip would carry over to this
    // one.
    m_lastCooldownModifier = 1;
    float draw = Random::Value();

    // The chances are laid end to end along the range of the draw, so limit grows step by step.
    // With the defaults, below 0.01 is the next floor, 0.01 to 0.02 the eye room, 0.02 to 0.12 a
    // special room and 0.12 to 0.13 the foyer. A draw of 0.5 passes them all and ends in an
    // ordinary room.
    float limit = ChanceToGoToNextFloor;
    if (draw < limit) return GoToNextFloor(user);
    limit += ChanceToGoToEyeballRoom;
    // In combat this share is not lost: a draw of 0.015 falls through to the next test, where it
    // is below 0.12, and leads to a special room.
    if (draw < limit && !user->IsInCombat()) {
        PlayTeleporterEffect(user);
        StartRoutine(HandleCreepyEyeWarp(user));
        Audio::Post("Play_OBJ_teleport_depart_01", gameObject());
        if (hasTwo) m_lastCooldownModifier = 0.5f;
        return;
    }
    limit += ChanceToGoToSpecialRoom;
    bool isSpecial = draw < limit, isFoyer = !isSpecial && draw < limit + ChanceToGoToBossFoyer;
    if (isSpecial || isFoyer) {
        if (hasTwo) m_lastCooldownModifier = 0.5f;
        return GoTo(isSpecial ? FindSpecialRoom() : ChestTeleporterItem::FindBossFoyer(), user);
    }
    if (draw < limit + ChanceToGoToSecretFloor && FindSecretFloor()) return GoToSecretFloor(user);
    GoTo(FindOrdinaryRoom(), user);
}

// Takes its share off the cooldown, as if the user had done so much damage.
void TeleporterPrototypeItem::AfterCooldownApplied(PlayerController* user) {
    if (m_lastCooldownModifier >= 1) return;
    PlayerItem::AfterCooldownApplied(user);
    // With a modifier of 0.5 and 400 damage left to do, 200 is reported as done, which leaves
    // half.
    DidDamage(user, remainingDamageCooldown * (1 - m_lastCooldownModifier));
}

// Every player who is not a ghost is shielded from damage and knockback for a moment, not only the
// user. The argument just decides where the beam stands.
void TeleporterPrototypeItem::PlayTeleporterEffect(const PlayerController* player) {
    for (PlayerController* other : GameManager::Instance()->AllPlayers()) {
        if (!other || other->IsGhost) continue;
        other->healthHaver()->TriggerInvulnerabilityPeriod(1);
        other->knockbackDoer()->TriggerTemporaryKnockbackInvulnerability(1);
    }
    GameObject* original = ResourceCache::Acquire("Global VFX/VFX_Teleport_Beam");
    if (!original) return;
    auto* beam = GameObject::Instantiate(original)->GetComponent<spkBaseSprite>();
    beam->PlaceAtPositionByAnchor(player->specRigidbody()->UnitBottomCenter() + Vector2(0, -0.5f),
                                  spkBaseSprite::Anchor::LowerCenter);
    // Snapped to the pixel grid after anchoring, and the depth is updated last because it depends
    // on the final position.
    beam->transform()->SetPosition(OrvikUtility::QuantizeVector(beam->transform()->Position()));
    beam->UpdateZDepth();
}

// --- Off the floor ---

void TeleporterPrototypeItem::GoToNextFloor(const PlayerController* user) {
    const bool isLast = RunFloor::Current().Has(FloorTrait::Won | FloorTrait::LastBoss);
    // No floor to go on to: the use is spent through ComeToNothing, without beam or fade.
    if (isLast || DataCenterComponent::IsWeekChallenge()) return ComeToNothing();
    PlayTeleporterEffect(user);
    Pixelator::Instance()->FadeToBlack(kFade);
    GameManager* game = GameManager::Instance();
    if (game->CurrentGameMode() == GameManager::GameMode::BOSSRUSH)
        game->DelayedLoadBossrushFloor(kFade);
    else
        game->DelayedLoadNextLevel(kFade);
}

// Runs on whichever machine decides about levels, perhaps on a message from another one. It
// therefore looks up the floor again and ignores the call when a level is already loading, so two
// requests cannot start two loads.
static void LeadToSecretFloor() {
    GameManager* game = GameManager::Instance();
    const RunFloor* floor = FindSecretFloor();
    if (!floor || game->IsLoadingLevel()) return;
    Pixelator::Instance()->FadeToBlack(kFade);
    // Saved with the tileset of the floor ahead, before the load begins.
    GameManager::DoMidgameSave(floor->tileset);
    game->DelayedLoadCustomLevel(kFade, floor->dungeonSceneName);
}
static const WorldEvent<> s_leadToSecretFloor("LeadToSecretFloor", EventPath::ToHost, &LeadToSecretFloor);

void TeleporterPrototypeItem::GoToSecretFloor(const PlayerController* user) {
    PlayTeleporterEffect(user);
    // A vice client only asks the host through the event; everyone else changes the floor
    // directly. The beam is played locally in both cases.
    GameNetPortal::IsViceClient() ? s_leadToSecretFloor.Tell() : LeadToSecretFloor();
}

// Adds a 24 by 24 room to the running floor and warps the player into it. The player is passed as
// a Ref by value because the coroutine outlives the call that starts it.
Routine TeleporterPrototypeItem::HandleCreepyEyeWarp(Ref<PlayerController> player) {
    Dungeon* floor = GameManager::Instance()->Dungeon();
    Ref<RoomHandler> room =
        floor->AddRuntimeRoom(IntVector2(24, 24), ResourceCache::Acquire("Global Prefabs/CreepyEye_Room"));
    GameStatsManager::Instance()->SetFlag(TombrelFlags::ITEMSPECIFIC_YELLOW_CHAMBER, true);
    co_await Seconds(0.25f);
    // The pathfinder has to learn the new cells before anybody stands on them.
    Pathfinder::Instance()->InitializeRegion(floor->data, room->area->basePosition, room->area->dimensions);
    // Halfway across the room and 4 cells above its base: with a base of (100, 50) the player
    // lands at (112, 54).
    player->WarpToPoint((room->area->basePosition + IntVector2(12, 4)).ToVector2());
    if (GameManager::IsLocalCoop())
        if (PlayerController* other = GameManager::Instance()->GetOtherPlayer(player))
            other->ReuniteWithOtherPlayer(player);
}

// --- Rooms ---

RoomHandler* TeleporterPrototypeItem::FindRoom(const std::function<bool(RoomHandler* room)>& isWanted) {
    std::vector<Ref<RoomHandler>> rooms = GameManager::Instance()->Dungeon()->data->rooms;
    OrvikUtility::Shuffle(rooms);
    auto found = std::ranges::find_if(rooms, isWanted);
    return found == rooms.end() ? nullptr : found->Get();
}

// Any secret room wins over shops and reward rooms, which are searched only when the floor has
// none.
RoomHandler* TeleporterPrototypeItem::FindSpecialRoom() {
    if (RoomHandler* secret = FindRoom([](RoomHandler* room) { return room->IsSecretRoom(); })) return secret;
    return FindRoom(
        [](const RoomHandler* room) { return room->IsShop || room->area->PrototypeRoomCategory == Category::REWARD; });
}

RoomHandler* TeleporterPrototypeItem::FindOrdinaryRoom() {
    return FindRoom([](const RoomHandler* room) {
        bool isTrap = room->area->PrototypeRoomNormalSubcategory == PrototypeDungeonRoomRoomNormalSubCategory::TRAP;
        // A standard room counts only if it ever had enemies and is no trap; shops and reward
        // rooms count regardless.
        return (!isTrap && room->IsStandardRoom() && room->EverHadEnemies) || room->IsShop ||
               room->area->PrototypeRoomCategory == Category::REWARD;
    });
}

void TeleporterPrototypeItem::GoTo(RoomHandler* room, PlayerController* user) {
    if (!room) return ComeToNothing();
    user->EscapeRoom(PlayerController::EscapeSealedRoomStyle::TELEPORTER, true, room);
    // The user got in without passing the door, so it is broken open for him.
    if (room->IsSecretRoom() && room->secretRoomManager && !room->secretRoomManager->doorObjects.empty())
        room->secretRoomManager->doorObjects.front()->BreakOpen();
    bool isFight = room->area->PrototypeRoomCategory == Category::NORMAL &&
                   room->area->PrototypeRoomNormalSubcategory == PrototypeDungeonRoomRoomNormalSubCategory::COMBAT;
    if (isFight || room->area->IsProceduralRoom)
        user->StartRoutine(HandleTelefragDelay(room, TelefragVFXPrefab,
                                               user->HasActiveBonusSynergy(CustomSynergyType::DOUBLE_TELEPORTERS)));
}

static void Telefrag(const AIActor* enemy, GameObject* effect) {
    constexpr float kDamage = 100000;
    HealthHaver* health = enemy ? enemy->healthHaver() : nullptr;
    // Bosses and enemies not marked as normal are spared, also when the synergy strikes the whole
    // room.
    if (!health || !enemy->IsNormalEnemy || health->IsBoss()) return;
    // The effect comes before the damage, while the enemy's position can still be read.
    if (effect) GameObject::Instantiate(effect, enemy->CenterPosition());
    health->ApplyDamage(kDamage, {}, "Telefrag", CoreDamageTypes::None, DamageCategory::Normal, true);
}

// Where the user arrives nobody else can be.
FreeRoutine TeleporterPrototypeItem::HandleTelefragDelay(Ref<RoomHandler> room, Ref<GameObject> effect,
                                                         bool allEnemies) {
    co_await Seconds(1.5f);
    // The fight may be over after the wait; then there is neither flash nor kill.
    if (!room->HasActiveEnemies(RoomHandlerActiveEnemyType::All)) co_return;
    if (!allEnemies) {
        Telefrag(room->GetRandomActiveEnemy(true), effect);
        co_return;
    }
    Pixelator::Instance()->FadeToColor(0.25f, Color::White(), true);
    for (AIActor* enemy : room->GetActiveEnemies(RoomHandlerActiveEnemyType::All)) Telefrag(enemy, effect);
}
