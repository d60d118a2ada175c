/*
 * Runs bodies through the physics step in a walled room and checks where they end, which velocity
 * is left and which events they get. Sixteen pixels make a unit, so a body at (5, 5) starts at
 * pixel (80, 80), and a frame lasts a sixtieth of a second. Witness turns events into short
 * sentences that a test takes out and compares, order included, while Judge steers contacts
 * through the switches of PhysicsEngine. Velocities are set before RunFrames, and tests that use a
 * place again destroy its bodies first.
 */
#include "physics/BodyStep.h"

#include "PhysicsKit.h"
#include "engine/math/Random.h"
#include "physics/CollisionData.h"

using enum CollisionLayer;

namespace {
// Writes down what happens to a body.
struct Witness : Component {
    // Must point at a living list before the first event, as Note writes straight through it.
    std::vector<std::string>* notes = nullptr;

    // OnCollision comes for walls as well, so a wall gives two sentences, one from NoteCollision
    // and one from NoteTile.
    void Watch(SpeculativeRigidbody* body) {
        body->OnCollision.Add<&Witness::NoteCollision>(this);
        body->OnTileCollision.Add<&Witness::NoteTile>(this);
        body->OnEnterTrigger.Add<&Witness::NoteEntry>(this);
        body->OnTriggerCollision.Add<&Witness::NoteStay>(this);
        body->OnExitTrigger.Add<&Witness::NoteExit>(this);
    }
    // A null other leaves the second name out, as in "Hero hits" for a wall.
    void Note(const char* what, SpeculativeRigidbody* other) {
        notes->push_back(Name() + " " + what + (other ? " " + other->Name() : ""));
    }
    // Both bodies of a contact get this event; IsInverse marks the one that was run into.
    void NoteCollision(CollisionData* hit) { Note(hit->IsInverse ? "is hit by" : "hits", hit->OtherRigidbody); }
    void NoteTile(CollisionData*) { Note("meets a wall", nullptr); }
    void NoteEntry(SpeculativeRigidbody* other, SpeculativeRigidbody*, CollisionData*) { Note("enters", other); }
    void NoteStay(SpeculativeRigidbody* other, SpeculativeRigidbody*, CollisionData*) { Note("is in", other); }
    void NoteExit(SpeculativeRigidbody* other, SpeculativeRigidbody*) { Note("leaves", other); }
};
CLASS(Witness, Component);

// Lets contacts be, or says what comes of them.
struct Judge : Component {
    // Empty lets contacts pass through; otherwise it runs after a contact and may set the switches
    // of PhysicsEngine.
    std::function<void()> answer;

    void Watch(SpeculativeRigidbody* body) {
        body->OnPreRigidbodyCollision.Add<&Judge::AskBefore>(this);
        body->OnRigidbodyCollision.Add<&Judge::AskAfter>(this);
    }
    void AskBefore(SpeculativeRigidbody*, PixelCollider*, SpeculativeRigidbody*, PixelCollider*) {
        PhysicsEngine::SkipCollision = !answer;
    }
    // Calling an empty std::function throws, so this counts on skipped contacts not being reported
    // here.
    void AskAfter(CollisionData*) { answer(); }
};
CLASS(Judge, Component);
}  // namespace

class BodyStepTest : public PhysicsRoomTest {
protected:
    SpeculativeRigidbody* AddWatched(const char* name, Vector2 position, CollisionLayer layer = PlayerCollider) {
        SpeculativeRigidbody* body = AddBody(position, layer);
        body->gameObject()->SetName(name);
        auto* witness = body->gameObject()->AddComponent<Witness>();
        witness->notes = &notes;
        witness->Watch(body);
        return body;
    }
    // Leaves an empty list behind, so each call gives just the sentences since the last one.
    std::vector<std::string> TakeNotes() { return std::exchange(notes, {}); }
    using Notes = std::vector<std::string>;

    Notes notes;
};

// The room is 320 pixels wide; less a wall of 16 on each side and the body's own 16, x stays
// within 16 and 288. At 1 unit a second a frame is worth 0.27 pixels: the first rounds to nothing,
// while 0.53 after the second makes one pixel, so fractions carry over. A NaN counts as no
// movement on its axis and is left as zero.
TEST_F(BodyStepTest, MovesUpToWhatIsInItsWay) {
    const struct {
        Vector2 start, velocity;
        int frames;
        IntVector2 end;
        Vector2 left;
    } cases[] = {
        {{5, 5}, {6, 0}, 10, {96, 80}, {6, 0}},    // 6 units a second for a sixth of one
        {{5, 5}, {1, 0}, 1, {80, 80}, {1, 0}},     // less than half a pixel
        {{5, 5}, {1, 0}, 2, {81, 80}, {1, 0}},     // more
        {{5, 5}, {900, 0}, 1, {288, 80}, {0, 0}},  // not through the wall
        {{5, 5}, {-30, 6}, 10, {16, 96}, {0, 6}},  // along it
        {{5, 5}, {std::nanf(""), -6}, 10, {80, 64}, {0, -6}},
        {{5, 5}, {900, 900}, 2, {288, 160}, {0, 0}},  // into the corner
    };
    for (const auto& move : cases) {
        SpeculativeRigidbody* body = AddBody(move.start);
        body->Velocity = move.velocity;
        RunFrames(move.frames);
        EXPECT_EQ(body->Position().PixelPosition(), move.end) << &move - cases;
        EXPECT_EQ(body->Velocity, move.left) << &move - cases;
        // The transform lies on the whole pixel, without the fraction that is carried over.
        EXPECT_EQ(Vector2(body->transform()->Position()), PhysicsEngine::PixelToUnit(move.end)) << &move - cases;
        GameObject::DestroyNow(body);
    }
}

TEST_F(BodyStepTest, TellsBothWhoMeet) {
    SpeculativeRigidbody* mover = AddWatched("Hero", {5, 5});
    AddWatched("Kin", {7, 5}, EnemyCollider);
    // Kin begins at 112, so Hero, 16 wide, is stopped at 96 after two frames of 8 pixels. The
    // contact takes the velocity away, which is why four frames note it just once.
    mover->Velocity = {30, 0};
    RunFrames(4);
    EXPECT_EQ(mover->Position().PixelPosition(), IntVector2(96, 80));
    EXPECT_EQ(TakeNotes(), (Notes{"Hero hits Kin", "Kin is hit by Hero"}));
    // Wants 160 pixels in one frame, with 80 free. A wall has no body, so the first sentence lacks
    // a name.
    mover->Velocity = {-600, 0};
    RunFrames(1);
    EXPECT_EQ(TakeNotes(), (Notes{"Hero hits", "Hero meets a wall"}));
}

TEST_F(BodyStepTest, PushesWhatCanBePushed) {
    SpeculativeRigidbody* hero = AddBody({5, 5});
    SpeculativeRigidbody* crate = AddBody({7, 5}, HighObstacle);
    hero->CanPush = crate->CanBePushed = true;
    hero->PushSpeedModifier = 0.5f;
    auto push = [&](float speed, int frames) {
        for (int i = 0; i < frames; ++i) {
            // Set anew in each frame, because a contact can take it away.
            hero->Velocity = {speed, 0};
            RunFrames();
        }
        // One width apart: he neither falls behind nor sinks into the crate.
        EXPECT_EQ(crate->Position().X() - hero->Position().X(), 16);
        return crate->Position().X();
    };
    // At 1.6 pixels a frame the gap of 16 closes in ten frames. The other two may already move the
    // crate, so the start is measured.
    int start = push(6, 12);  // he has come up to it
    // Half of 6 units a second, for one second, makes 3 units or 48 pixels.
    EXPECT_EQ(push(6, 60), start + 48);
    EXPECT_NEAR(push(60, 60), 288, 8);  // a step that would end in the wall isn't begun
}

TEST_F(BodyStepTest, ThoseWhoPushEachOtherPartAgain) {
    SpeculativeRigidbody *left = AddBody({5, 5}), *right = AddBody({7, 5}, EnemyCollider);
    left->CanPush = left->CanBePushed = right->CanPush = right->CanBePushed = true;
    // They close the gap of one unit in 6 frames and press against each other for the rest,
    // without ever overlapping.
    for (int i = 0; i < 60; ++i) {
        left->Velocity = {5, 0};
        right->Velocity = {-5, 0};
        RunFrames();
        ASSERT_FALSE(left->IsTouching(right)) << i;
    }
    left->Velocity = {-5, 0};
    right->Velocity = {5, 0};
    RunFrames(12);
    // Each goes one unit, so about two lie between them. The limit of 1.5 allows for rounding, but
    // not for one of them being held back.
    EXPECT_GT(right->UnitLeft() - left->UnitRight(), 1.5f);
}

TEST_F(BodyStepTest, CarriesItsPassengers) {
    SpeculativeRigidbody* platform = AddBody({5, 5}, MovingPlatform, 48, 32);
    // A trigger stops nobody, so the passengers can stand within its area.
    platform->PixelColliders[0]->IsTrigger = true;
    SpeculativeRigidbody *rider = AddBody({6, 5}), *stiff = AddBody({7.5f, 5});
    platform->CanCarry = true;
    stiff->CanBeCarried = false;
    platform->RegisterCarriedRigidbody(rider);
    platform->RegisterCarriedRigidbody(stiff);
    platform->Velocity = {3, 0};
    rider->Velocity = {0, 3};
    // A third of a second at 3 units a second is 16 pixels. The rider gets them on top of its own
    // 16 upwards, from (96, 80) to (112, 96). The stiff one is registered too, but stays at 120
    // because of CanBeCarried.
    RunFrames(20);
    EXPECT_EQ(platform->Position().PixelPosition(), IntVector2(96, 80));
    EXPECT_EQ(rider->Position().PixelPosition(), IntVector2(112, 96));
    EXPECT_EQ(stiff->Position().PixelPosition(), IntVector2(120, 80));
}

TEST_F(BodyStepTest, FollowsPathsToThePixel) {
    SpeculativeRigidbody* body = AddBody({5, 5});
    body->PathMode = true;
    // Given in pixels, but the speed in units a second. At 1.33 pixels a frame the 23 pixels end
    // within the 18th frame, so that step is cut short at 103; arriving clears PathMode.
    body->PathTarget = {103, 80};
    body->PathSpeed = 5;
    RunFrames(60);
    EXPECT_EQ(body->Position().PixelPosition(), IntVector2(103, 80));
    EXPECT_FALSE(body->PathMode);
}

TEST_F(BodyStepTest, TellsWhoGetsIntoATriggerAndOutOfIt) {
    SpeculativeRigidbody* hero = AddWatched("Hero", {5, 5});
    SpeculativeRigidbody* plate = AddWatched("Plate", {6.5f, 5}, Trap);
    plate->PixelColliders[0]->IsTrigger = true;
    hero->PixelColliders[0]->CollisionLayer = PlayerHitBox;
    hero->CollideWithTileMap = false;
    // Hero gets to 96, 112 and 128, while the plate spans 104 to 120. The third frame begins
    // inside and ends beyond it, and still counts as being in; the fourth tells of leaving.
    hero->Velocity = {60, 0};
    RunFrames();
    EXPECT_EQ(TakeNotes(), (Notes{"Hero enters Plate", "Plate enters Hero", "Hero is in Plate", "Plate is in Hero"}));
    EXPECT_EQ(hero->Position().X(), 96);  // it stops nobody
    for (int i = 0; i < 2; ++i) {
        RunFrames();
        EXPECT_EQ(TakeNotes(), (Notes{"Hero is in Plate", "Plate is in Hero"}));
    }
    RunFrames();
    EXPECT_EQ(TakeNotes(), (Notes{"Hero leaves Plate", "Plate leaves Hero"}));
    // Two frames back from 144 put him at 112, inside again. The sentences of that second entry
    // are thrown away below.
    hero->Velocity = {-60, 0};
    RunFrames(2);
    GameObject::DestroyNow(plate);
    TakeNotes();
    RunFrames(2);
    // The plate's witness went with it, so Hero alone tells of the parting, and the name of the
    // ended body can still be noted.
    EXPECT_EQ(TakeNotes(), Notes{"Hero leaves Plate"});
}

TEST_F(BodyStepTest, TellsOfTheEndOfWhoeverStandsInATriggerThatIsSwitchedOff) {
    SpeculativeRigidbody* hero = AddBody({5, 5}, PlayerHitBox);
    SpeculativeRigidbody* plate = AddWatched("Plate", {6.5f, 5}, Trap);
    hero->gameObject()->SetName("Hero");
    plate->PixelColliders[0]->IsTrigger = true;
    hero->CollideWithTileMap = false;
    hero->Velocity = {60, 0};
    RunFrames();
    // The plate is switched off while Hero is inside, and only then does he end. Neither call
    // notes anything by itself: the exit comes with the next frame, and reaches the plate although
    // it is inactive.
    plate->gameObject()->SetActive(false);
    GameObject::DestroyNow(hero);
    EXPECT_EQ(TakeNotes(), (Notes{"Plate enters Hero", "Plate is in Hero"}));
    RunFrames();
    EXPECT_EQ(TakeNotes(), Notes{"Plate leaves Hero"});
}

TEST_F(BodyStepTest, PassesThroughWhomItIsToldToIgnore) {
    // How far a body gets in a second on its way through another one, and whether it still ignores that one then.
    auto travel = [&](auto ignore, float speed = 6) {
        SpeculativeRigidbody *mover = AddBody({5, 5}), *other = AddBody({7, 5}, EnemyCollider);
        ignore(*mover, other);
        mover->Velocity = {speed, 0};
        RunFrames(60);
        int end = mover->Position().X();
        GameObject::DestroyNow(mover);
        GameObject::DestroyNow(other);
        return end;
    };
    EXPECT_EQ(travel([](auto&, auto*) {}), 96);
    EXPECT_EQ(travel([](auto& mover, auto* other) { mover.RegisterSpecificCollisionException(other); }), 176);
    EXPECT_EQ(travel([](auto& mover, auto* other) { other->RegisterSpecificCollisionException(&mover); }), 176);
    // Half a second is 48 pixels, from 80 to 128, which is just the far edge of the other body.
    EXPECT_EQ(travel([](auto& mover, auto* other) { mover.RegisterTemporaryCollisionException(other, 0.5f); }), 176);
    // Runs out after 9.6 of the 16 pixels before the contact, so it is over too early to help.
    EXPECT_EQ(travel([](auto& mover, auto* other) { mover.RegisterTemporaryCollisionException(other, 0.1f); }), 96);
}

TEST_F(BodyStepTest, GhostsAreIgnoredUntilTheyHaveParted) {
    SpeculativeRigidbody *mover = AddBody({5, 5}), *other = AddBody({5.5f, 5}, EnemyCollider);
    // The two overlap by 8 pixels. Only the mover is handed in, yet the other learns of the
    // exception as well.
    World().RegisterOverlappingGhostCollisionExceptions(mover);
    EXPECT_TRUE(other->IsGhostCollisionException(mover));
    mover->Velocity = {6, 0};
    RunFrames(30);
    EXPECT_EQ(mover->Position().X(), 128);
    EXPECT_FALSE(mover->IsGhostCollisionException(other));
    EXPECT_FALSE(other->IsGhostCollisionException(mover));
    // With the exception gone, the way back ends at the other's right edge, 88 + 16 = 104, instead
    // of at 80.
    mover->Velocity = {-6, 0};
    RunFrames(30);
    EXPECT_EQ(mover->Position().X(), 104);
}

TEST_F(BodyStepTest, HandlersDecideWhatAContactDoes) {
    // The mover wants 16 pixels and has 8, so the contact is at 88. A PostSliceVelocity of -60
    // uses the other half of the frame to go back to 80, unless HaltRemainingMovement keeps it at
    // 88. Without CollisionHaltsVelocity it stops there too, but keeps its 60.
    const struct {
        std::function<void()> answer;  // none passes through
        int end;                       // after a frame in which half the way is free
        Vector2 velocity;
    } cases[] = {
        {{}, 96, {60, 0}},
        {[] {}, 88, {0, 0}},
        {[] { PhysicsEngine::CollisionHaltsVelocity = false; }, 88, {60, 0}},
        {[] { PhysicsEngine::PostSliceVelocity = Vector2(-60, 0); }, 80, {-60, 0}},
        {[] {
             PhysicsEngine::PostSliceVelocity = Vector2(-60, 0);
             PhysicsEngine::HaltRemainingMovement = true;
         },
         88,
         {-60, 0}},
    };
    for (const auto& [answer, end, velocity] : cases) {
        SpeculativeRigidbody *mover = AddBody({5, 5}), *other = AddBody({6.5f, 5}, EnemyCollider);
        auto* judge = mover->gameObject()->AddComponent<Judge>();
        judge->answer = answer;
        judge->Watch(mover);
        mover->Velocity = {60, 0};
        RunFrames();
        EXPECT_EQ(mover->Position().X(), end);
        EXPECT_EQ(mover->Velocity, velocity);
        GameObject::DestroyNow(mover);
        GameObject::DestroyNow(other);
    }
}

TEST_F(BodyStepTest, StaysWhereItIsAllowedToBe) {
    struct Leash : Object {
        void Hold(SpeculativeRigidbody* body, IntVector2 before, IntVector2 after, bool& isValid) {
            // The offset is added to the current position to get where the step would end. It only
            // ever clears isValid, so the refusal of another handler would stand.
            if (body->Position().X() + after.x > 100) isValid = false;
        }
    };
    SpeculativeRigidbody* body = AddBody({5, 5});
    Ref<Leash> leash = New<Leash>();
    body->MovementRestrictor.Add<&Leash::Hold>(leash);
    body->Velocity = {60, 30};
    // Unhindered it would get to (128, 104). Steps beyond x = 100 are refused, while those in y go
    // on.
    RunFrames(3);
    EXPECT_EQ(body->Position().PixelPosition(), IntVector2(100, 104));
}

// A restrictor makes a bullet take the whole step, even when it allows everything. Its twin needn't.
TEST_F(BodyStepTest, BulletsMeetTheSameWhetherOrNotTheyTakeTheWholeStep) {
    struct Guide : Object {
        void Allow(SpeculativeRigidbody*, IntVector2, IntVector2, bool&) {}
    };
    auto randomPlace = [] { return Vector2(Random::Range(1.5f, 18.0f), Random::Range(1.5f, 10.0f)); };
    auto addThing = [&] {
        // Gives 1 to about 1260 pixels, each doubling equally likely, so some things are far wider
        // than the room.
        int width = std::pow(2.0f, Random::Range(0.0f, 10.3f));
        SpeculativeRigidbody* thing = AddBody(randomPlace(), BulletBlocker, width, 6);
        thing->PixelColliders[0]->IsTrigger = Random::Range(0, 3) > 0;
        return thing;
    };
    std::vector<SpeculativeRigidbody*> things;
    std::generate_n(std::back_inserter(things), 9, addThing);
    std::vector<std::array<SpeculativeRigidbody*, 2>> pairs(30);
    std::array<Notes, 2> notesOfTwins;
    Ref<Guide> guide = New<Guide>();
    for (auto& twins : pairs) {
        for (int i : {0, 1}) {
            twins[i] = AddWatched("Bullet", {}, Projectile);
            // AddWatched points at the fixture's list; each side of the pairs gets its own
            // instead. All bullets share one name, so that the two lists can be compared word for
            // word.
            twins[i]->GetComponent<Witness>()->notes = &notesOfTwins[i];
        }
        twins[1]->MovementRestrictor.Add<&Guide::Allow>(guide);
    }

    for (int frame = 0; frame < 600; ++frame) {
        // Refers to the slot, so a new thing takes the place of the destroyed one. As 9 and 4
        // share no factor, each slot meets each kind of change within 36 frames.
        SpeculativeRigidbody*& thing = things[frame % things.size()];
        if (frame % 4 == 0) {
            thing->transform()->SetPosition(randomPlace());
            thing->Reinitialize();
        } else if (frame % 4 == 1) {
            thing->SetEnabled(!thing->IsEnabled());
        } else if (frame % 4 == 2) {
            thing->gameObject()->DestroyNow();
            thing = addThing();
        }
        // Starts three of the 30 pairs anew in each frame, so a flight lasts ten frames.
        for (size_t i = frame % 10; i < pairs.size(); i += 10) {
            Vector2 place = randomPlace(), direction(Random::Range(-1.0f, 1.0f), Random::Range(-1.0f, 1.0f));
            float speed = std::pow(10.0f, Random::Range(-1.0f, 3.0f));
            for (SpeculativeRigidbody* bullet : pairs[i]) {
                bullet->transform()->SetPosition(place);
                bullet->Reinitialize();
                bullet->Velocity = direction * speed;
            }
        }
        RunFrames();
        for (const auto& [first, second] : pairs) {
            ASSERT_EQ(first->Position().UnitPosition(), second->Position().UnitPosition()) << frame;
            ASSERT_EQ(first->Velocity, second->Velocity) << frame;
        }
        ASSERT_EQ(notesOfTwins[0], notesOfTwins[1]) << frame;
    }
    // Guards against a run in which the lists agree only because hardly anything was met.
    EXPECT_GT(notesOfTwins[0].size(), 500u);
}
