/*
 * Sets traps near the hero and checks their state, his health or the cells below at chosen frames.
 * Most are made to act by a direct call or a collision handed to them, so that the moment is
 * known; the spikes are left to notice him themselves. The log needs a path and a room before its
 * first frame, and an enemy nobody has met. The grass test stands apart and needs no level, just a
 * clock.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/TimeInvariantBehaviour.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/prototypes/SerializedPath.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/content/Resources.h"
#include "engine/gfx/Renderer.h"
#include "engine/scene/Scene.h"
#include "physics/CollisionData.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/StaticReferenceManager.h"
#include "world/breakables/TallGrassPatch.h"
#include "world/carts/PathMover.h"
#include "world/traps/BasicTrapController.h"

namespace {
struct TrapTest : testing::Test {
    TrapTest() {
        GameObject::Instantiate(Resources::Load<GameObject>("TestLevel/Level"));
        RunFrames(10);
        player = GameManager::Instance()->PrimaryPlayer();
        // The cell under the hero's feet. Other places are counted from it, so a trap put exactly
        // here lies beneath him.
        cell = ToIntVector2(player->specRigidbody()->UnitCenter());
    }
    // Comes into the room as the floor's generator does it.
    BasicTrapController* Place(const char* name, IntVector2 place) const {
        RoomHandler* room = GameManager::Instance()->Dungeon()->data->Entrance;
        auto* original = Resources::Load<GameObject>(name)->GetComponent<BasicTrapController>();
        // The room counts from its own corner, so that is taken off first: with a corner at (5,
        // 5), the place (9, 12) becomes (4, 7).
        GameObject* made = original->InstantiateObject(room, place - room->area->basePosition);
        RunFrames(2);
        return made->GetComponent<BasicTrapController>();
    }
    float Health() const { return player->healthHaver()->GetCurrentHealth(); }

    PlayerController* player;
    IntVector2 cell;
};
using State = BasicTrapController::State;
}  // namespace

TEST_F(TrapTest, SpikesWarnBeforeTheyHurt) {
    const float health = Health();
    auto* spikes = Place("Traps/Spikes", cell);
    // He stands on them from the start. After 5 frames they are triggered, after 25 they still
    // haven't hurt him, and after 40 they are out and have cost half a heart, once.
    RunFrames(5);
    EXPECT_EQ(spikes->state(), State::Triggered);
    RunFrames(20);
    EXPECT_EQ(Health(), health);
    RunFrames(15);
    EXPECT_EQ(spikes->state(), State::Active);
    EXPECT_EQ(Health(), health - 0.5f);
    // He hasn't moved, so without this they would go off again. After 200 frames they must still
    // be at rest.
    spikes->TemporarilyDisableTrap(100);
    RunFrames(200);
    EXPECT_EQ(spikes->state(), State::Ready);
}

TEST_F(TrapTest, PipesBurnFromTheirBurstUntilNobodyIsNear) {
    auto* original = Resources::Load<GameObject>("Traps/FlamePipe");
    GameObject* pipe = GameObject::Instantiate(original, (cell + IntVector2(5, 0)).ToVector3());
    const Renderer* jet = pipe->transform()->Find("Jet")->GetComponent<Renderer>();
    RunFrames(5);
    EXPECT_FALSE(jet->IsEnabled());
    CollisionData hit;
    GameObject* shot = GameObject::Instantiate(Resources::Load<GameObject>("Projectiles/Ember"));
    hit.OtherRigidbody = shot->GetComponent<SpeculativeRigidbody>();
    // The hit is handed over directly, with a projectile's body as the other side, so nothing has
    // to be aimed or fly.
    pipe->GetComponent<SpeculativeRigidbody>()->OnRigidbodyCollision(&hit);
    RunFrames(5);
    EXPECT_TRUE(jet->IsEnabled());
    // Switching the pipe off and on again has to leave it unlit, as it was before the shot.
    pipe->SetActive(false);
    pipe->SetActive(true);
    RunFrames(5);
    EXPECT_FALSE(jet->IsEnabled());
}

TEST_F(TrapTest, TrapdoorsOpenForAWhile) {
    const IntVector2 place = cell + IntVector2(4, 0);
    auto* trapdoor = Place("Traps/Trapdoor", place);
    // One cell in from the trapdoor's corner. The cell is a pit the whole time; what the trapdoor
    // changes is whether one can fall into it: not at first, yes 45 frames after the trigger, and
    // no longer after 135.
    const CellData* below = (*GameManager::Instance()->Dungeon()->data)[place + IntVector2::One()];
    EXPECT_EQ(below->type, CellType::PIT);
    EXPECT_TRUE(below->fallingPrevented);
    trapdoor->Trigger();
    RunFrames(45);
    EXPECT_FALSE(below->fallingPrevented);
    RunFrames(90);
    EXPECT_TRUE(below->fallingPrevented);
}

TEST_F(TrapTest, HeadsSpitOnlyWhenTheyAreReady) {
    auto* head = Place("Traps/SpittingHead", cell + IntVector2(4, 2));
    // Leaves the shooting to the calls below, so that no shot of its own upsets the count.
    head->triggerMethod = BasicTrapController::TriggerMethod::Script;
    RunFrames(60);
    const size_t before = StaticReferenceManager::AllProjectiles().size();
    head->Trigger();
    // The second call comes while the head is busy with the first, so there must be one more
    // projectile and not two.
    head->Trigger();
    RunFrames();
    EXPECT_EQ(StaticReferenceManager::AllProjectiles().size(), before + 1);
    RunFrames(60);
    // By now it has recovered and would spit, so it is the disabling that makes this call do
    // nothing.
    head->TemporarilyDisableTrap(1);
    head->Trigger();
    EXPECT_EQ(head->state(), State::Ready);
}

TEST_F(TrapTest, LogsHurtNobodyWhoHasSeenNoHeroYet) {
    GameObject* log = GameObject::Instantiate(OrvikResources::Load("Props/LogAcross"), {12, 4, 0});
    auto* mover = log->GetComponent<PathMover>();
    mover->RoomHandler = player->CurrentRoom();
    // Room and path are given before the first frames run, because the mover needs them when it
    // starts.
    mover->Path = New<SerializedPath>();
    mover->Path->nodes.resize(2);
    RunFrames(2);
    auto* body = log->GetComponent<SpeculativeRigidbody>();
    auto* original = OrvikResources::Load("Enemies/Wick")->GetComponent<AIActor>();
    // A room of his own that no hero has entered, so that the enemy hasn't been engaged when the
    // log touches him.
    auto other = New<RoomHandler>(New<CellArea>(IntVector2(), IntVector2(4, 4), 0));  // where nobody has been
    AIActor* enemy =
        AIActor::Spawn(original, IntVector2(4, 4), other, true, AIActorAwakenAnimationType::Default, false);
    RunFrames(2);
    const float health = enemy->healthHaver()->GetCurrentHealth();
    ASSERT_FALSE(enemy->HasBeenEngaged());
    // Reports the touch directly, so the two needn't meet. The same call comes again below, and
    // between them just the enemy has changed: engaged and awake, he is hurt.
    body->OnTriggerCollision(enemy->specRigidbody(), body, nullptr);
    EXPECT_EQ(enemy->healthHaver()->GetCurrentHealth(), health);
    enemy->SetHasBeenEngaged(true);
    RunFrames(60);  // he wakes
    body->OnTriggerCollision(enemy->specRigidbody(), body, nullptr);
    EXPECT_LT(enemy->healthHaver()->GetCurrentHealth(), health);
}

TEST(TallGrassTest, LooksLikeItsPlaceAndBurnsFromCellToCell) {
    GameObject::Create("Clock")->AddComponent<EarlyUpdater>();
    auto* grass = GameObject::Create("Grass")->AddComponent<TallGrassPatch>();
    grass->cells = {{0, 3}, {0, 2}, {0, 1}, {0, 0}, {5, 0}};
    // In the column of four, the top, the two between and the foot each have an index of their
    // own. The lone cell at (5, 0) has nothing below it either and looks like the foot.
    const int expected[] = {124, 147, 146, 168, 168};
    for (size_t i = 0; i < grass->cells.size(); ++i)
        EXPECT_EQ(grass->GetTargetIndexForPosition(grass->cells[i]), expected[i]);
    // With a radius of 0.5 the circle reaches the cell it starts in and not its neighbour one unit
    // away.
    grass->IgniteCircle({0, 0}, 0.5f);
    EXPECT_TRUE(grass->IsBurning({0, 0}));
    EXPECT_FALSE(grass->IsBurning({0, 1}));
    RunFrames(60);
    // Within 60 frames the fire climbs three cells. The lone one is kept from it by the gap, since
    // fire passes between neighbours.
    EXPECT_TRUE(grass->IsBurning({0, 3}));
    EXPECT_FALSE(grass->IsBurning({5, 0}));
}
