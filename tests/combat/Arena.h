/*
 * Loads the test level for each test, finds the hero in it and sets him to take no input.
 * MakeEnemyBullet and MakeEnemy then put things at offsets from his centre. That centre is read
 * once, so the offsets do not follow him when he moves.
 */
#pragma once
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/AIActor.h"
#include "ai/BehaviorSpeculator.h"
#include "combat/shots/Projectile.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"

// The hero of the test level, and what a test puts around him.
class Arena : public testing::Test {
protected:
    Arena() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        // The hero is looked up only after the level has run for a few frames.
        RunFrames(5);
        player = GameManager::Instance()->PrimaryPlayer();
        center = player->specRigidbody()->HitboxPixelCollider()->UnitCenter();
        player->SetCurrentInputState(PlayerInputState::NoInput);
    }
    Ref<Projectile> MakeEnemyBullet(Vector2 offset) const {
        GameObject* object = GameObject::Instantiate(OrvikResources::Load("Projectiles/Shard"), center + offset);
        Projectile* bullet = object->GetComponent<Projectile>();
        // At speed 0 it stays where the test put it.
        bullet->baseData.speed = 0;
        bullet->collidesWithEnemies = false;
        return bullet;
    }
    // It does nothing.
    AIActor* MakeEnemy(Vector2 offset) const {
        AIActor* enemy = AIActor::Spawn(EnemyDatabase::GetOrLoadByName("Wick"), center + offset, player->CurrentRoom());
        enemy->behaviorSpeculator()->SetEnabled(false);
        RunFrames(2);
        return enemy;
    }

    PlayerController* player;
    Vector2 center;
};
