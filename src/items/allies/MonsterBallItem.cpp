/*
 * An active item with two uses, told apart by whether m_storedEnemyGuid is empty. The first throw
 * removes the nearest suitable enemy and keeps just his guid; picking the ball up again marks it
 * active, so that the next use is the release. Both throws go through Throw, which drops the item
 * as debris and hooks the landing handler that does the real work. The release ends in LetOut,
 * which gets ids and a place instead of the ball, because it may run on another machine.
 */
#include "actors/AIActor.h"
#include "actors/Befriending.h"
#include "actors/GameActorEffect.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/ItemState.h"
#include "items/active/PlayerItem.h"
#include "items/loot/LootEngine.h"
#include "net/GameNetPortal.h"
#include "net/WorldEvent.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "run/PickupObjectDatabase.h"
#include "world/debris/DebrisObject.h"

namespace {
// Thrown, it captures an enemy; thrown again, it lets him out as a friend. In between it has to be picked up.
class MonsterBallItem : public PlayerItem {
public:
    Ref<GameActorEffect> CharmEffect;

    void WhenCreated() override {
        PlayerItem::WhenCreated();
        // Remembered before a throw has played an animation, so that Pickup can bring this picture
        // back.
        m_idleSpriteId = sprite()->spriteId();
    }
    void Pickup(PlayerController* player) override {
        PlayerItem::Pickup(player);
        // The animation stops first, or it could replace the idle sprite again.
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
    // An empty ball stays inactive and keeps its cooldown. A full one is freed from it, so the
    // release can follow at once.
    void MakeReadyToRelease() {
        if (m_storedEnemyGuid.empty()) return;
        SetIsCurrentlyActive(true);
        ClearCooldowns();
    }

    template <auto HandleGrounded>
    void Throw(PlayerController* user) {
        constexpr float kForce = 10;
        // In this state the ball stays in the hand and nothing is thrown.
        if (GameManager::Instance()->CurrentLevelOverrideState() == GameManager::LevelOverrideState::END_TIMES) return;
        DebrisObject* debris = user->DropActiveItem(this, kForce);
        // The ball is looked up on the debris, and everything from here on is done to that one,
        // which need not be this object.
        auto* ball = debris ? debris->GetComponent<MonsterBallItem>() : nullptr;
        if (!ball) return;
        // On landing nobody holds the ball, yet the cooldown of a release needs a player to count
        // for.
        ball->LastOwner = user;
        ball->spriteAnimator()->Play("monster_ball_throw");
        debris->OnGrounded.Add<HandleGrounded>(ball);
    }
    void HandleTossedBallGrounded(DebrisObject* debris) {
        constexpr float kReach = 10;
        // Unhooked first, so that a further landing of the same debris does not capture again.
        debris->OnGrounded.Remove<&MonsterBallItem::HandleTossedBallGrounded>(this);
        spriteAnimator()->Play("monster_ball_open");
        AIActor* enemy = nullptr;
        // Starting at the reach makes it the limit as well: an enemy 9.9 away can be taken, one
        // exactly 10 away cannot. Of two equally near, the first stays.
        float nearest = kReach;
        for (AIActor* each : GetAbsoluteRoom(transform()->Position())->ActiveEnemies()) {
            if (!each || !Befriending::IsPossible(*each)) continue;
            const float distance = Vector2::Distance(each->CenterPosition(), sprite()->WorldCenter());
            if (distance < nearest) enemy = each, nearest = distance;
        }
        // After a miss the guid stays empty, so the next pickup does not arm the ball.
        if (!enemy) return;
        // The guid has to be read before the enemy is erased.
        m_storedEnemyGuid = enemy->EnemyGuid;
        LootEngine::DoDefaultItemPoof(enemy->CenterPosition());
        enemy->EraseFromExistence(false, true);
    }
    void HandleActiveTossedBallGrounded(DebrisObject* debris) {
        debris->OnGrounded.Remove<&MonsterBallItem::HandleActiveTossedBallGrounded>(this);
        spriteAnimator()->Play("monster_ball_open");
        const Vector2 place = sprite()->WorldCenter();
        if (GameNetPortal::IsViceClient())
            s_letOut.Tell(PickupObjectId, m_storedEnemyGuid, place);
        else
            LetOut(PickupObjectId, m_storedEnemyGuid, place);
        // Emptied only after the guid has been handed on, and before a pickup could arm the ball
        // again.
        m_storedEnemyGuid.clear();
        SetIsCurrentlyActive(false);
        ApplyCooldown(LastOwner);
    }

    // In a session only the host makes enemies.
    static const WorldEvent<int, std::string, Vector2> s_letOut;
    // Works from plain values, so the host needs no ball of its own: the charm comes from the item
    // in the database, the enemy from his guid. If one of these or the room is not found, nobody
    // appears.
    static void LetOut(int ballId, const std::string& guid, Vector2 ball) {
        const auto* original = As<MonsterBallItem>(PickupObjectDatabase::GetById(ballId));
        AIActor* kind = EnemyDatabase::GetOrLoadByGuid(guid);
        RoomHandler* room = GetAbsoluteRoom(ball);
        if (!original || !kind || !room) return;
        // The spot is chosen for the size of this kind of enemy, with the ball's position as the
        // guide.
        const IntVector2 place = room->GetBestRewardLocation(kind->Clearance(), ball, true);
        if (AIActor* friend_ = AIActor::Spawn(kind, place, room, true))
            Befriending::Do(*friend_, original->CharmEffect);
    }

    std::string m_storedEnemyGuid;  // empty like the ball
    int m_idleSpriteId = -1;
};
CLASS(MonsterBallItem, PlayerItem, CharmEffect);

const WorldEvent<int, std::string, Vector2> MonsterBallItem::s_letOut("MonsterBallItem.LetOut", EventPath::ToHost,
                                                                      &MonsterBallItem::LetOut);
}  // namespace
STATE(MonsterBallItem, m_storedEnemyGuid);
