#include "net/MonsterStateNbe.h"

#include "SessionFixture.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "net/GameNetPortal.h"
#include "net/NetCreateDestroyMonsterProcess.h"
#include "net/NetMonsterStateSyncProcess.h"
#include "net/NetProcessMgr.h"
#include "net/PlacedSpawnInfos.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"

namespace {
// An enemy of the session, whose host says what the test wants.
struct MonsterStateNbeTest : SessionFixture {
    AIActor* enemy = nullptr;

    MonsterStateNbeTest() {
        StartWorld();
        GameNetPortal::Instance()->StartHost("127.0.0.1", port);
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(5);
        GameManager::OnNetLevelFullyLoaded();
        enemy = AddAnother();
        Network::SetRole(false, true);
    }
    AIActor* AddAnother(const char* name = "Enemies/Wick") {
        RoomHandler* room = GameManager::Instance()->Dungeon()->data->Entrance;
        AIActor* added = AIActor::Spawn(OrvikResources::Load<AIActor>(name), IntVector2(12, 8), room);
        added->NetRoom = room->NetGuid;
        GameNetPortal::Instance()->NetProcessMgr->SendSpawnMonster(added, {});
        EXPECT_TRUE(Wait([&] { return added->NetObjID != 0; }));
        return added;
    }
    ~MonsterStateNbeTest() override {
        Network::SetRole(true, true);
        GameNetPortal::Instance()->RequestDisconnect();
    }
    void Hear(float health) const {
        MonsterSyncInfo info;
        info.bindNetObjID = enemy->NetObjID;
        info.pos = enemy->transform()->Position();
        info.currentHP = health;
        info.allBoolValue = kMonsterActive | kMonsterRenderersOn | kMonsterCollides | kMonsterIsBoss | kMonsterIsDrawn;
        NetMonsterStateSyncProcess::DirectInstance->MonsterSyncInfo(info);
        RunFrames(2);
    }
};
}  // namespace

// The host hears of it later.
TEST_F(MonsterStateNbeTest, ABossWhoHasDiedHereStaysDead) {
    const HealthHaver& health = *enemy->healthHaver();
    Hear(2);
    EXPECT_EQ(health.GetCurrentHealth(), 2);
    enemy->healthHaver()->ForceSetCurrentHealth(0);
    Hear(2);
    EXPECT_TRUE(health.IsDead());
}

// Also who had not yet appeared here.
TEST_F(MonsterStateNbeTest, WhoFellAtTheHostsLiesHereToo) {
    const spkSpriteAnimationFrame last = enemy->spriteAnimator()->GetClipByName("death")->frames.back();
    NetCreateDestroyMonsterProcess::DirectInstance->DeSpawnMonster(enemy->NetObjID,
                                                                   {.isDie = true, .needDestory = true});
    ASSERT_EQ(StaticReferenceManager::AllCorpses.size(), 1u);
    EXPECT_EQ(StaticReferenceManager::AllCorpses[0]->GetComponent<spkBaseSprite>()->spriteId(), last.spriteId);
}

// Bosses burst on each side for themselves, and one of them is done first.
TEST_F(MonsterStateNbeTest, WhoStillDiesHereWhenTheHostEndsHimDiesOnce) {
    const Ref<AIActor> dying = enemy;
    NetCreateDestroyMonsterProcess::DirectInstance->DeSpawnMonster(enemy->NetObjID, {.isDie = true});
    RunFrames(5);
    ASSERT_TRUE(dying);
    dying->healthHaver()->DeathAnimationComplete();
    EXPECT_EQ(StaticReferenceManager::AllCorpses.size(), 1u);
}

TEST_F(MonsterStateNbeTest, WhoWasRolledOverStaysFlat) {
    enemy->OverrideBrindlecrestDeath = enemy->spriteAnimator()->currentClip->name;
    const int flat = enemy->GetComponent<spkBaseSprite>()->spriteId();
    NetCreateDestroyMonsterProcess::DirectInstance->DeSpawnMonster(enemy->NetObjID,
                                                                   {.isDie = true, .needDestory = true});
    ASSERT_EQ(StaticReferenceManager::AllCorpses.size(), 1u);
    EXPECT_EQ(StaticReferenceManager::AllCorpses[0]->GetComponent<spkBaseSprite>()->spriteId(), flat);
}

// Its room would stay shut. The host's own word travels a frame later than that of others.
TEST_F(MonsterStateNbeTest, WhoDiesWhileItsCopyIsLostIsDead) {
    Network::SetRole(true, true);
    for (const bool isLostFirst : {false, true}) {
        const Ref<AIActor> dying = isLostFirst ? AddAnother() : enemy;
        MonsterStateNbe* state = nullptr;
        ASSERT_TRUE(MonsterStateNbe::GetMonsterNbe(dying->NetObjID, state));
        dying->healthHaver()->ForceSetCurrentHealth(0);
        dying->healthHaver()->FinalizeDeath(true, {});
        if (isLostFirst)
            state->gameObject()->DestroyNow();
        else
            state->OnDestroyMonsterServerRpc({.needDestory = true});
        RunFrames(200);
        EXPECT_FALSE(dying) << isLostFirst;
    }
}

// An enemy that burst out of a statue as it died played the clip of that instead.
TEST_F(MonsterStateNbeTest, WhoseDeathIsReplacedByAnotherClipIsDeadAllTheSame) {
    Network::SetRole(true, true);
    const Ref<AIActor> dying = enemy;
    dying->healthHaver()->ApplyDamage(1000, {}, "test");
    dying->spriteAnimator()->AnimationCompleted.Clear();
    RunFrames(720);
    EXPECT_FALSE(dying);
}

// The host has told of its beginning, and his program has ended.
TEST_F(MonsterStateNbeTest, AChargeEndsWithTheHost) {
    Network::SetRole(true, true);
    AIActor* charging = AddAnother("Enemies/Rind");
    Network::SetRole(false, true);
    RunFrames(5);
    const float usual = charging->CollisionKnockbackStrength;
    charging->PlayerTarget = GameManager::Instance()->PrimaryPlayer();
    NetMonsterStateSyncProcess::MonsetrSkills(charging, {.className = "ChargeBehavior", .funName = "Charging"});
    ASSERT_TRUE(charging->BehaviorOverridesVelocity);
    EXPECT_NE(charging->CollisionKnockbackStrength, usual);
    Network::SetRole(true, true);
    EXPECT_TRUE(Wait([&] { return charging->CollisionKnockbackStrength == usual; }));
    EXPECT_FALSE(charging->BehaviorOverridesVelocity);
}
