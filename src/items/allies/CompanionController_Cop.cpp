/*
 * Dooms the cop on a floor where the run is won, and plays out his death wherever it happens.
 * UpdateCopInForge counts his time among enemies and deals the fatal damage. DoCopDeath then runs
 * as a routine: it takes him off the owner's list of companions, waits for the fight to end and
 * for his last words, and at last trades his item for lasting stat modifiers. The owner can vanish
 * during the waits, so he is checked again after them.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "actors/StatModifier.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "core/shown/Notices.h"
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "items/allies/CompanionController.h"
#include "items/allies/CompanionItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/ResourceCache.h"
#include "run/RunFloor.h"
#include "run/WhoPlays.h"
#include "text/StringTableManager.h"
#include "text/TalkDoerLite.h"
#include "view/camera/CameraController.h"

static bool IsWhereRunIsWon() { return RunFloor::Current().Has(FloorTrait::Won); }
static bool IsBossRoom(const RoomHandler* room) {
    return room && room->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::BOSS;
}

// A boss room kills him at once. Elsewhere he needs more than 5 seconds among enemies and an owner
// nearer than 12. If the owner is 20 away after 6 seconds, he lives on while the time keeps
// growing, and falls once the owner comes near.
void CompanionController::UpdateCopInForge() {
    constexpr float kDeadlyTime = 5, kNear = 12, kDeadlyDamage = 1000000;
    constexpr int kSafeRooms = 2;
    if (!IsWhereRunIsWon()) return;
    const Vector2 place = transform()->Position();
    const RoomHandler* room = GetAbsoluteRoom(place);
    const CellData* cell = GameManager::Instance()->Dungeon()->data->GetCellSafe(ToIntVector2(place));
    const RoomHandler* ownersRoom = m_owner->CurrentRoom();
    bool isDoomed = IsBossRoom(room);
    if (!isDoomed) {
        // The time must be unbroken: a room without enemies to clear, an exit cell, or an owner in
        // a room at distance 0 or 1 from the entrance sets it back to zero.
        if (!room || !room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear) ||
            (ownersRoom && ownersRoom->distanceFromEntrance < kSafeRooms) || (cell && cell->isExitCell)) {
            m_timeInDeadlyRoom = 0;
            return;
        }
        isDoomed = m_timeInDeadlyRoom > kDeadlyTime &&
                   Vector2::Distance(m_owner->CenterPosition(), aiActor()->CenterPosition()) < kNear;
    }
    // Even halved by HandleCopModifyDamage, this would still be 500000.
    if (isDoomed)
        healthHaver()->ApplyDamage(kDeadlyDamage, {}, "Inevitability", CoreDamageTypes::None,
                                   DamageCategory::Unstoppable);
    else
        m_timeInDeadlyRoom += OrvikTime::DeltaTime();
}

// The synergy is asked for at the moment of the hit, so a blow of 10 becomes 5 only while the
// owner has it.
void CompanionController::HandleCopModifyDamage(HealthHaver*, HealthHaverModifyDamageEventArgs& args) {
    if (m_owner && m_owner->HasActiveBonusSynergy(CustomSynergyType::COP_VEST)) args.ModifiedDamage /= 2;
}

// --- His end ---

bool CompanionController::PlayerRoomHasActiveEnemies() const {
    // A missing room counts as one without enemies. Both his room and the player's are asked, so a
    // fight in either one holds up his last words.
    auto hasEnemies = [](const RoomHandler* room) {
        return room && room->HasActiveEnemies(RoomHandler::ActiveEnemyType::All);
    };
    const PlayerController* player = PlayerInAction();
    return hasEnemies(GetAbsoluteRoom(transform()->Position())) || (player && hasEnemies(player->CurrentRoom()));
}

// Ends when no enemies are left, the camera is free, and half a second later there are still none.
// Enemies that appear within that pause start the wait over.
Routine CompanionController::WaitForEndOfFight() {
    constexpr float kPause = 0.5f;
    while (true) {
        while (PlayerRoomHasActiveEnemies()) {
            const PlayerController* player = PlayerInAction();
            // In the boss room of such a floor the wait ends while the fight still goes on.
            if (IsWhereRunIsWon() && player && IsBossRoom(player->CurrentRoom())) co_return;
            co_await NextFrame();
        }
        while (GameManager::Instance()->MainCameraController()->ManualControl()) co_await NextFrame();
        co_await Seconds(kPause);
        if (!PlayerRoomHasActiveEnemies()) co_return;
    }
}

Routine CompanionController::DoCopDeath() {
    constexpr float kCallingDistance = 15;
    IsCopDead = true;
    if (m_owner) {
        // CreateCompanion gives up on this flag, so a new floor doesn't bring him back while his
        // body still waits to speak.
        for (PassiveItem* item : m_owner->passiveItems)
            if (auto* source = As<CompanionItem>(item); source && source->CompanionGuid == aiActor()->EnemyGuid)
                source->PreventRespawnOnFloorLoad = true;
        std::erase(m_owner->companions, aiActor());
    }
    sprite()->HeightOffGround = -1;
    sprite()->UpdateZDepth();
    aiAnimator()->PlayUntilCancelled("die");
    if (knockbackDoer()) knockbackDoer()->SetImmobile(true, "dying");
    co_await NextFrame();
    co_await WaitForEndOfFight();
    co_await NextFrame();

    // The event goes out only with the owner within 15; a frame then passes before the talker is
    // looked at.
    if (m_owner && Vector2::Distance(m_owner->CenterPosition(), sprite()->WorldCenter()) < kCallingDistance) {
        if (ScriptrailFsm* fsm = GetDungeonFSM()) fsm->SendEvent("copdeath");
        co_await NextFrame();
    }
    // No time limit applies: the reward waits until someone has talked to him and the talk is
    // over. Without a talker it follows directly.
    if (TalkDoerLite* talker = talkDoer()) {
        talker->PreventInteraction = false;
        RoomHandler* room = talker->ParentRoom();
        m_lastWordsIcon.Show(ResourceCache::Acquire("Global Prefabs/Minimap_NPC_Icon"), room);
        while (!talker->IsTalking()) co_await NextFrame();
        m_lastWordsIcon.Hide();
        while (talker->IsTalking()) co_await NextFrame();
    }
    if (!m_owner) co_return;
    RewardOwner();
    co_await Seconds(0.25f);
    if (Notices* notices = Notices::Instance())
        notices->DoCustomNotification(StringTableManager::GetString("#COP_REVENGE_HEADER"),
                                      StringTableManager::GetString("#COP_REVENGE_BODY"), sprite()->Collection(),
                                      sprite()->spriteId(), Notices::NotificationColor::GOLD);

    // Both are copied first, because the companion may not outlast the end of its death animation.
    // The code after that call uses just these copies.
    const std::string guid = aiActor()->EnemyGuid;
    const Ref<PlayerController> owner = m_owner;
    healthHaver()->DeathAnimationComplete();
    for (int i = 0; i < static_cast<int>(owner->passiveItems.size()); ++i)
        if (auto* source = As<CompanionItem>(owner->passiveItems[i]); source && source->CompanionGuid == guid) {
            // Removing shifts the items behind this index, so the loop stops at the first match.
            owner->RemovePassiveItemAt(i);
            break;
        }
}

// The modifiers belong to the player and not to the item, so they remain when the item is removed.
// The stats are recalculated once, after both are in the list.
void CompanionController::RewardOwner() {
    if (CopDeathStatModifier) m_owner->ownerlessStatModifiers.push_back(CopDeathStatModifier);
    m_owner->ownerlessStatModifiers.push_back(StatModifier::Create(
        PlayerStatsStatType::Curse, StatModifier::ModifyMethod::ADDITIVE, static_cast<float>(CurseOnCopDeath)));
    m_owner->stats->RecalculateStats(m_owner);
}
