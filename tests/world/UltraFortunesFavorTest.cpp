/*
 * A ring is placed in a test level and bullets are shot past its middle, to see them caught, led
 * round and let go. The projectile's ManualControl is the sign of being caught, and the tests read
 * it between frames. Since gtest builds the fixture anew for each test, a ring that one test
 * disables or destroys does not touch the next.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "combat/shots/Projectile.h"
#include "engine/content/Pack.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/OrvikResources.h"
#include "world/UltraFortunesFavor.h"

namespace {
class UltraFortunesFavorTest : public testing::Test {
protected:
    UltraFortunesFavorTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(3);
        ring = GameObject::Instantiate(LoadTemplate(R"(
name: Ring
components:
  - spkSprite: {collection: Loot/Pickups, spriteName: key_001}
  - SpeculativeRigidbody:
      PixelColliders: [{CollisionLayer: EnemyHitBox, ColliderGenerationMode: Manual, ManualOffsetX: -4, ManualOffsetY: -4, ManualWidth: 8, ManualHeight: 8}]
  - UltraFortunesFavor: {}
)"),
                                       Vector3(20, 8, 8))
                   ->GetComponent<UltraFortunesFavor>();
        RunFrames(2);
    }
    // The bullet starts 4 units left of the ring and a quarter above its middle at (20, 8), flying
    // right at 10. Later checks of speed rest on that 10.
    Projectile* Shoot() {
        GameObject* object = GameObject::Instantiate(OrvikResources::Load("Projectiles/Ember"), Vector3(16, 8.25f, 8));
        auto* bullet = object->GetComponent<Projectile>();
        bullet->baseData.speed = 10;
        bullet->SendInDirection({1, 0}, true);
        return bullet;
    }
    // It gives up after 60 frames. ASSERT works only in functions that return nothing, so a miss
    // is recorded by EXPECT and the caller still gets its bullet.
    Projectile* ShootUntilCaught() {
        Projectile* bullet = Shoot();
        for (int i = 0; i < 60 && !bullet->ManualControl; ++i) RunFrames();
        EXPECT_TRUE(bullet->ManualControl);
        return bullet;
    }
    Ref<UltraFortunesFavor> ring;
};
}  // namespace

TEST_F(UltraFortunesFavorTest, BulletSwirlsAroundTheRingAndFliesOff) {
    ring->gameObject()->SetActive(false);  // as its room does until somebody comes
    RunFrames(2);
    ring->gameObject()->SetActive(true);
    // A Ref turns false once the projectile is gone, which ends the loop below and lets the last
    // checks ask whether it survived.
    Ref<Projectile> bullet = Shoot();
    float closest = 10;
    bool wasCaught = false;
    for (int i = 0; i < 90 && bullet; ++i) {
        RunFrames();
        wasCaught |= bullet->ManualControl;
        closest = std::min(closest, (Vector2(bullet->transform()->Position()) - Vector2(20, 8)).Magnitude());
    }
    EXPECT_TRUE(wasCaught);
    // Flying straight, the bullet would pass the middle at a distance of 0.25, so staying beyond
    // 1.5 shows that it was led round.
    EXPECT_GT(closest, 1.5f);
    ASSERT_TRUE(bullet);
    EXPECT_FALSE(bullet->ManualControl);
}

TEST_F(UltraFortunesFavorTest, DisabledRingLetsBulletsPass) {
    ring->SetEnabled(false);
    Ref<Projectile> bullet = Shoot();
    for (int i = 0; i < 20 && bullet; ++i) {
        RunFrames();
        EXPECT_FALSE(bullet->ManualControl);
    }
}

TEST_F(UltraFortunesFavorTest, RingThatGoesLetsItsBulletsGo) {
    Projectile* bullet = ShootUntilCaught();
    GameObject::Destroy(ring);
    RunFrames(3);
    EXPECT_FALSE(bullet->ManualControl);
    // Only the length is compared, because the direction depends on where on its round the bullet
    // was let go.
    EXPECT_NEAR(bullet->specRigidbody()->Velocity.Magnitude(), 10, 0.1f);
}

TEST_F(UltraFortunesFavorTest, BulletThatServesAgainIsFree) {
    Projectile* bullet = ShootUntilCaught();
    bullet->ManualControl = false;
    bullet->SendInDirection({-1, 0}, true);
    RunFrames(3);
    // Nearly the whole speed of 10 must point left after three frames; a ring that still steered
    // the bullet would turn part of it into y.
    EXPECT_LT(bullet->specRigidbody()->Velocity.x, -9.9f);
}
