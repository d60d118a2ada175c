#include "actors/AIActor.h"
#include "actors/GameActorEffect.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/ItemState.h"
#include "items/active/PlayerItem.h"
#include "items/loot/LootEngine.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "world/debris/DebrisObject.h"

namespace {
// Thrown, it captures an enemy; thrown again, it lets him out as a friend. In between it has to be picked up.
class MonsterBallItem : public PlayerItem {
public:
    Ref<GameActorEffect> CharmEffect;

    void WhenCreated() override {
        PlayerItem::WhenCreated();
        m_idleSpriteId = sprite()->spriteId();
    }
    void Pickup(PlayerController* player) override {
        PlayerItem::Pickup(player);
        spriteAnimator()->Stop();
        sprite()->SetSprite(m_idleSpriteId);
        MakeReadyToRelease();
    }
    // Whoever goes on with a run has taken it before it knows again whom it holds.
    void MidGameDeserialize(const std::vector<Value>& data) override {
        PlayerItem::MidGameDeserialize(data);
        if (PickedUp()) MakeReadyToRelease();
    }

protected:
    void DoEffect(PlayerController* user) override { Throw<&MonsterBallItem::HandleTossedBallGrounded>(user); }
    void DoActiveEffect(PlayerController* user) override {
        Throw<&MonsterBallItem::HandleActiveTossedBallGrounded>(user);
    }

private:
    void MakeReadyToRelease() {
        if (m_storedEnemyGuid.empty()) return;
        SetIsCurrentlyActive(true);
        ClearCooldowns();
    }

    template <auto HandleGrounded>
    void Throw(PlayerController* user) {
        constexpr float kForce = 10;
        if (GameManager::Instance()->CurrentLevelOverrideState() == GameManager::LevelOverrideState::END_TIMES) return;
        DebrisObject* debris = user->DropActiveItem(this, kForce);
        auto* ball = debris ? debris->GetComponent<MonsterBallItem>() : nullptr;
        if (!ball) return;
        ball->LastOwner = user;
        ball->spriteAnimator()->Play("monster_ball_throw");
        debris->OnGrounded.Add<HandleGrounded>(ball);
    }
    void HandleTossedBallGrounded(DebrisObject* debris) {
        constexpr float kReach = 10;
        debris->OnGrounded.Remove<&MonsterBallItem::HandleTossedBallGrounded>(this);
        spriteAnimator()->Play("monster_ball_open");
        float distance = 0;
        const RoomHandler* room = GetAbsoluteRoom(transform()->Position());
        AIActor* enemy = room->GetNearestEnemy(sprite()->WorldCenter(), distance, false, false);
        if (!enemy || distance >= kReach) return;
        m_storedEnemyGuid = enemy->EnemyGuid;
        LootEngine::DoDefaultItemPoof(enemy->CenterPosition());
        enemy->EraseFromExistence(false, true);
    }
    void HandleActiveTossedBallGrounded(DebrisObject* debris) {
        debris->OnGrounded.Remove<&MonsterBallItem::HandleActiveTossedBallGrounded>(this);
        spriteAnimator()->Play("monster_ball_open");
        AIActor* kind = EnemyDatabase::GetOrLoadByGuid(m_storedEnemyGuid);
        RoomHandler* room = GetAbsoluteRoom(transform()->Position());
        IntVector2 place = room->GetBestRewardLocation(kind->Clearance(), sprite()->WorldCenter(), true);
        // In a session only the host makes enemies.
        if (AIActor* enemy = AIActor::Spawn(kind, place, room, true)) enemy->ApplyEffect(CharmEffect);
        m_storedEnemyGuid.clear();
        SetIsCurrentlyActive(false);
        ApplyCooldown(LastOwner);
    }

    std::string m_storedEnemyGuid;  // empty like the ball
    int m_idleSpriteId = -1;
};
CLASS(MonsterBallItem, PlayerItem, CharmEffect);
}  // namespace
STATE(MonsterBallItem, m_storedEnemyGuid);
