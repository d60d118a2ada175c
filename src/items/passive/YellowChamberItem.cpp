/*
 * Charms one random enemy at the start of some fights and destroys it once the room has nobody
 * left to defeat. The two halves meet in m_currentlyCharmedEnemy: OnEnteredCombat sets it and does
 * nothing while it is set, EachFrame watches it, and EatCharmedEnemy empties it before the erasing
 * starts.
 */
#include "items/passive/YellowChamberItem.h"

#include "actors/AIActor.h"
#include "actors/Befriending.h"
#include "actors/KnockbackDoer.h"
#include "actors/LastingEffects.h"
#include "ai/BehaviorSpeculator.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"

CLASS(YellowChamberItem, PassiveItem, ChanceToHappen, CharmEffect, EraseVFX);

void YellowChamberItem::EnableEffect(PlayerController* player) {
    Subscribe<&YellowChamberItem::OnEnteredCombat>(player->OnEnteredCombat);
}

static bool IsUnsuitable(const AIActor* enemy) {
    return !enemy || !enemy->IsNormalEnemy || enemy->IsHarmlessEnemy || !Befriending::IsPossible(*enemy);
}

void YellowChamberItem::OnEnteredCombat() {
    constexpr int kLeastEnemies = 2;
    // With a chance of 0.25, a roll of 0.1 goes on and one of 0.25 or more ends here.
    if (m_currentlyCharmedEnemy || Random::Value() >= ChanceToHappen || !m_owner->CurrentRoom()) return;
    auto enemies = m_owner->CurrentRoom()->GetActiveEnemies(RoomHandler::ActiveEnemyType::All);
    std::erase_if(enemies, IsUnsuitable);
    // A single suitable enemy is left alone; there must be another besides the one charmed.
    if (std::ssize(enemies) < kLeastEnemies) return;
    // The upper bound is exclusive: with three enemies the index is 0, 1 or 2.
    AIActor* enemy = enemies[Random::Range(0, static_cast<int>(enemies.size()))];
    Befriending::Do(*enemy, CharmEffect);
    m_currentlyCharmedEnemy = enemy;
}

void YellowChamberItem::EachFrame() {
    if (m_owner && m_currentlyCharmedEnemy) {
        const RoomHandler* room = m_owner->CurrentRoom();
        // Having no current room counts as the end of the fight as well.
        if (!room || !room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear)) EatCharmedEnemy();
    }
    PassiveItem::EachFrame();
}

void YellowChamberItem::EatCharmedEnemy() {
    // Emptied first, so that the next frame doesn't begin to eat the same enemy again.
    AIActor* enemy = std::exchange(m_currentlyCharmedEnemy, nullptr);
    if (enemy->behaviorSpeculator()) enemy->behaviorSpeculator()->Stun(1);
    if (enemy->knockbackDoer()) enemy->knockbackDoer()->SetImmobile(true, "YellowChamberItem");
    GameObject* effect = EraseVFX ? enemy->PlayEffectOnActor(EraseVFX, {0, -1}, false) : nullptr;
    // The routine is static and runs on the enemy, so it doesn't need the item to finish.
    enemy->StartRoutine(DelayedDestroyEnemy(enemy, effect ? effect->GetComponent<spkSpriteAnimator>() : nullptr));
}

// Tentacles grow around it; once they are closed, it is gone.
FreeRoutine YellowChamberItem::DelayedDestroyEnemy(Ref<AIActor> enemy, Ref<spkSpriteAnimator> vfxAnimator) {
    auto show = [&vfxAnimator](bool isUpright, float height) {
        if (!vfxAnimator) return;
        vfxAnimator->sprite()->SetIsPerpendicular(isUpright);
        vfxAnimator->sprite()->HeightOffGround = height;
        vfxAnimator->sprite()->UpdateZDepth();
    };
    show(false, -1);
    // Waits for one particular sprite of the animation. Without an effect, or if it vanishes on
    // the way, the loop ends and the enemy is erased without further delay.
    while (vfxAnimator && vfxAnimator->sprite()->GetTrueCurrentSpriteDef()->name != "zadirovid_tentacles_010") {
        vfxAnimator->sprite()->UpdateZDepth();
        co_await NextFrame();
    }
    // The effect lay behind the enemy until now; raised to 1.5 and upright, it covers him as he
    // disappears.
    show(true, 1.5f);
    enemy->EraseFromExistence(false, true);
}
