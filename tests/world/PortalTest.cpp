#include "../combat/Arena.h"
#include "core/StaticReferenceManager.h"
#include "world/PortalGunPortalController.h"

class PortalTest : public Arena {
protected:
    Ref<PortalGunPortalController> Open(bool isAlternate, Vector2 offset, Vector2 normal) const {
        GameObject* object = GameObject::Instantiate(
            OrvikResources::Load(isAlternate ? "Props/PortalRed" : "Props/PortalBlue"), center + offset);
        auto* portal = object->GetComponent<PortalGunPortalController>();
        portal->PortalNormal = normal;
        RunFrames(2);
        return portal;
    }
};

TEST_F(PortalTest, OnlyTheNewestPairStaysOpen) {
    auto first = Open(false, {-4, 4}, {0, 1});
    auto same = Open(false, {-4, 2}, {0, 1});
    EXPECT_FALSE(first);
    EXPECT_FALSE(same->pairedPortal);
    auto other = Open(true, {4, 4}, {0, 1});
    EXPECT_EQ(same->pairedPortal, other);
    auto newest = Open(false, {4, 2}, {0, 1});
    EXPECT_FALSE(same);
    EXPECT_EQ(other->pairedPortal, newest);
    EXPECT_EQ(newest->pairedPortal, other);
    EXPECT_EQ(StaticReferenceManager::AllPortals.size(), 2);
    newest->gameObject()->Destroy();
    RunFrames();
    EXPECT_FALSE(other->pairedPortal);
}

TEST_F(PortalTest, ShotsLeaveTurnedAndActorsArePushedOut) {
    struct {
        Vector2 entry, exit, direction, place;
    } cases[] = {{{0, 1}, {0, -1}, {0, -1}, {0, -1}}, {{0, -1}, {1, 0}, {1, 0}, {0.5f, 0}}};
    for (const auto& [entry, exit, direction, place] : cases) {
        SCOPED_TRACE(direction.x);
        auto in = Open(false, {-4, 4}, entry);
        auto out = Open(true, {6, 5}, exit);
        Ref<Projectile> shot = MakeEnemyBullet({-4, 0});
        RunFrames();
        shot->SendInDirection(-entry, true);
        in->specRigidbody()->OnEnterTrigger(shot->specRigidbody(), in->specRigidbody(), nullptr);
        EXPECT_NEAR(Vector2::Distance(shot->Direction, direction), 0, 0.001f);
        const Vector2 exitPoint = out->specRigidbody()->UnitCenter() + place;
        EXPECT_NEAR(Vector2::Distance(shot->transform()->Position(), exitPoint), 0, 0.001f);
        shot->gameObject()->Destroy();

        in->specRigidbody()->OnEnterTrigger(player->specRigidbody(), in->specRigidbody(), nullptr);
        const Vector2 way = player->specRigidbody()->UnitCenter() - out->specRigidbody()->UnitCenter();
        EXPECT_NEAR(Vector2::Distance(way, exit * (exit.y < 0 ? 3 : 1)), 0, 0.1f);
        in->gameObject()->Destroy();
        out->gameObject()->Destroy();
        RunFrames(2);
    }
}
