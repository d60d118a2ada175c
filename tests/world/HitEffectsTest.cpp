#include "../combat/Arena.h"
#include "actors/HealthHaver.h"
#include "engine/scene/Scene.h"
#include "render/spkBaseSprite.h"

class HitEffectsTest : public Arena {
protected:
    static int Count(const std::string& name) {
        int count = 0;
        for (const spkBaseSprite* sprite : FindAll<spkBaseSprite>()) count += sprite->Name() == name;
        return count;
    }
};

TEST_F(HitEffectsTest, OrdinaryEnemiesBurnAwayInTheAir) {
    enum Victim { Ordinary, Wounded, Companion, Boss };
    for (Victim victim : {Ordinary, Wounded, Companion, Boss}) {
        SCOPED_TRACE(victim);
        Ref<AIActor> enemy = MakeEnemy({3, 0});
        if (victim == Companion) enemy->IsNormalEnemy = false;
        if (victim == Boss) enemy->healthHaver()->bossHealthBar = HealthHaver::BossBarType::MainBar;
        GameObject* shot = GameObject::Instantiate(OrvikResources::Load("Projectiles/Star"), center + Vector2(-4, 0));
        RunFrames();
        auto* projectile = shot->GetComponent<Projectile>();
        projectile->LastVelocity = {0, 8};
        projectile->OnHitEnemy(projectile, enemy->specRigidbody(), victim != Wounded);
        shot->Destroy();
        RunFrames(2);
        EXPECT_EQ(!enemy, victim == Ordinary);
        ASSERT_EQ(Count("suck image"), victim == Ordinary);
        if (enemy) {
            enemy->EraseFromExistence(true);
            continue;
        }
        const Transform* image = FindObject("image parent")->transform();
        const Vector3 start = image->Position();
        RunFrames(60);
        EXPECT_NEAR(image->Position().y, start.y + 1, 0.01f);
        RunFrames(84);
        EXPECT_EQ(Count("suck image"), 1);
        RunFrames(8);
        EXPECT_EQ(Count("suck image"), 0);
    }
}
