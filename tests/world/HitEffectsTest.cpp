/*
 * Checks what is left to see after a hit: an image of a burnt enemy, a line of slams and lights on
 * the floor. The effects make their own sprites, so the tests find them in the scene by name and
 * follow their number and places over the frames.
 */
#include "../combat/Arena.h"
#include "actors/HealthHaver.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/scene/Scene.h"
#include "render/spkBaseSprite.h"
#include "world/SpawnManager.h"

class HitEffectsTest : public Arena {
protected:
    // Wants the exact name, and each match adds 1.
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
        // Each of the other victims differs from the ordinary one in a single respect, so a
        // failure points to the rule that broke.
        if (victim == Companion) enemy->IsNormalEnemy = false;
        if (victim == Boss) enemy->healthHaver()->bossHealthBar = HealthHaver::BossBarType::MainBar;
        GameObject* shot = GameObject::Instantiate(OrvikResources::Load("Projectiles/Star"), center + Vector2(-4, 0));
        RunFrames();
        auto* projectile = shot->GetComponent<Projectile>();
        projectile->LastVelocity = {0, 8};
        // The handler is called directly, and its last argument says whether the hit was deadly;
        // it is false for the wounded one.
        projectile->OnHitEnemy(projectile, enemy->specRigidbody(), victim != Wounded);
        shot->Destroy();
        RunFrames(2);
        EXPECT_EQ(!enemy, victim == Ordinary);
        ASSERT_EQ(Count("suck image"), victim == Ordinary);
        if (enemy) {
            // The survivors are removed so that the next round starts with a single enemy.
            enemy->EraseFromExistence(true);
            continue;
        }
        const Transform* image = FindObject("image parent")->transform();
        const Vector3 start = image->Position();
        RunFrames(60);
        EXPECT_NEAR(image->Position().y, start.y + 1, 0.01f);
        // Counted from the hit, the image is still there after 146 frames and gone after 154, so
        // it lasts about two and a half seconds.
        RunFrames(84);
        EXPECT_EQ(Count("suck image"), 1);
        RunFrames(8);
        EXPECT_EQ(Count("suck image"), 0);
    }
}

// The places at which sprites of a name turn up within some frames, from left to right.
static std::set<std::pair<float, float>> PlacesOf(std::string_view name, int frames) {
    // A sprite that stays put over many frames counts once. The pairs are sorted by x first, so
    // the first and last are the leftmost and rightmost.
    std::set<std::pair<float, float>> places;
    for (int i = 0; i < frames; ++i) {
        RunFrames();
        for (const spkBaseSprite* sprite : FindAll<spkBaseSprite>())
            if (sprite->Name().starts_with(name))
                places.emplace(sprite->transform()->Position().x, sprite->transform()->Position().y);
    }
    return places;
}

TEST_F(HitEffectsTest, SlamsRunAlongALineInEachLife) {
    GameObject* effect = OrvikResources::Load("Effects/GroundSlam");
    // The effect is despawned and spawned again, and the second run must lay its rings as the
    // first did. The 60 frames at the end let old rings vanish before the next count.
    for (int life = 0; life < 2; ++life) {
        GameObject* slams = SpawnManager::SpawnVFX(effect, center);
        const auto places = PlacesOf("Ring", 60);
        ASSERT_EQ(places.size(), 4);
        // Four rings with 4.5 from first to last, which is 1.5 apart if they are even.
        EXPECT_NEAR(places.rbegin()->first - places.begin()->first, 4.5f, 0.01f);
        SpawnManager::Despawn(slams);
        RunFrames(60);
    }
}

TEST_F(HitEffectsTest, LightsRaceAlongTheFloorsOfTheFuture) {
    GameObject::Instantiate(OrvikResources::Load("Props/FloorLights"));
    EXPECT_TRUE(PlacesOf("FloorLight", 90).empty());
    // The lights depend on the room the player is in; with its former subtype none came in 90
    // frames.
    player->CurrentRoom()->RoomVisualSubtype = 7;
    EXPECT_GT(PlacesOf("FloorLight", 200).size(), 5);
}
