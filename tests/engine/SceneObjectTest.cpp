/*
 * Pins down how game objects and their components live: the order of their calls, delayed
 * destruction, copying, lookup, parenting and coroutines. Recorder writes its letter and a sign
 * for each call into the shared s_calls, and a test compares the string that TakeCalls hands over
 * and empties. Tests move time on with RunFrames, so what is noted before that happened inside the
 * call just made. The coroutine tests keep a log in the component instead.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "engine/scene/Routines.h"
#include "engine/scene/Scene.h"

namespace {
std::string s_calls;

struct Recorder : Component {
    std::string letter = "a";
    Ref<Component> friendOfMine;
    std::vector<Ref<GameObject>> parts;
    // Left out of the CLASS line below, so a copy starts again at 0 while the listed fields are
    // carried over.
    int runtimeCount = 0;

    void Note(const char* call) { s_calls += letter + call + " "; }
    void WhenCreated() override { Note("C"); }
    void WhenEnabled() override { Note("E"); }
    void WhenStarted() override { Note("S"); }
    void EachFrame() override { Note("f"), ++runtimeCount; }
    void EachFrameLate() override { Note("l"); }
    void WhenDisabled() override { Note("D"); }
    void WhenDestroyed() override { Note("X"); }
};
CLASS(Recorder, Component, letter, friendOfMine, parts);

// Neither a component nor known to CLASS, so finding it shows that lookup works for plain C++
// interfaces too.
struct INamed {
    virtual ~INamed() = default;
    virtual int Number() const = 0;
};
struct NamedRecorder : Recorder, INamed {
    int Number() const override { return 7; }
};
CLASS(NamedRecorder, Recorder);

std::string TakeCalls() { return std::exchange(s_calls, {}); }

// The letter is set after AddComponent returns, so calls made during it would still be noted under
// the default "a". On an inactive object nothing is called yet, and the letter is right from the
// first call on.
Recorder* Add(GameObject* object, std::string letter) {
    auto* recorder = object->AddComponent<Recorder>();
    recorder->letter = std::move(letter);
    return recorder;
}
}  // namespace

TEST(SceneObjectTest, CallsComponentsInTheirOrder) {
    // Drops whatever an earlier test has left in the shared string.
    TakeCalls();
    GameObject* parent = GameObject::Create("Parent");
    parent->SetActive(false);
    Add(parent, "p");
    Add(GameObject::Create("Child", parent->transform()), "c");
    EXPECT_EQ(TakeCalls(), "");
    parent->SetActive(true);
    // One component is both created and enabled before the next has its turn, and the parent comes
    // before the child.
    EXPECT_EQ(TakeCalls(), "pC pE cC cE ");
    RunFrames();
    // Here the phases are the outer order: both start, then both have their frame, then both their
    // late frame.
    EXPECT_EQ(TakeCalls(), "pS cS pf cf pl cl ");
    parent->SetActive(false);
    RunFrames();
    parent->SetActive(true);
    RunFrames();
    // Nothing is noted for the frame spent inactive. Coming back enables the components again but
    // neither creates nor starts them a second time.
    EXPECT_EQ(TakeCalls(), "pD cD pE cE pf cf pl cl ");
    parent->Destroy();
    // Destroy only marks the object. It still gets its calls in the next frame, after which both
    // components are disabled and then both destroyed.
    EXPECT_EQ(TakeCalls(), "");
    RunFrames();
    EXPECT_EQ(TakeCalls(), "pf cf pl cl pD cD pX cX ");
}

TEST(SceneObjectTest, ReferencesOutliveTheirObjects) {
    GameObject* object = GameObject::Create("Short-lived");
    Ref<Recorder> recorder = Add(object, "r");
    Ref<Transform> place = object->transform();
    recorder->friendOfMine = recorder;  // a circle must not keep it for ever
    object->Destroy();
    EXPECT_TRUE(recorder);
    RunFrames();
    EXPECT_FALSE(recorder);
    EXPECT_TRUE(recorder == nullptr);
    EXPECT_EQ(recorder.Get(), nullptr);
    // Once destroyed, the Ref tests as empty and Get gives null, yet the arrow still reaches the
    // object, because the Ref keeps its memory.
    EXPECT_EQ(recorder->letter, "r");
    EXPECT_TRUE(recorder->gameObject()->IsDestroyed());
    RunFrames(700);
    EXPECT_FALSE(recorder);
    EXPECT_TRUE(place->gameObject()->IsDestroyed());
}

TEST(SceneObjectTest, CopiesPointIntoThemselves) {
    GameObject* original = GameObject::Create("Enemy");
    GameObject* outside = GameObject::Create("Outside");
    GameObject* hand = GameObject::Create("Hand", original->transform());
    Recorder* recorder = Add(original, "o");
    recorder->friendOfMine = Add(hand, "h");
    // One reference points into the tree that is copied and one out of it. In the copy the first
    // must lead to the copied hand, while the second stays with the same outside object.
    recorder->parts = {hand, outside};
    recorder->runtimeCount = 5;

    GameObject* copy = GameObject::Instantiate(original, Vector3(3, 4), Quaternion::AroundZ(90));
    auto* copied = copy->GetComponent<Recorder>();
    EXPECT_EQ(copy->Name(), "Enemy(Clone)");
    EXPECT_EQ(copy->transform()->Position(), Vector3(3, 4));
    EXPECT_EQ(copied->letter, "o");
    EXPECT_EQ(copied->runtimeCount, 0);
    EXPECT_EQ(copied->friendOfMine->gameObject(), copy->transform()->Child(0)->gameObject());
    EXPECT_EQ(copied->parts[0], copy->transform()->Find("Hand")->gameObject());
    EXPECT_EQ(copied->parts[1], outside);
}

TEST(SceneObjectTest, FindsComponentsByClassAndInterface) {
    GameObject* object = GameObject::Create("Object");
    Add(object, "a");
    auto* named = object->AddComponent<NamedRecorder>();
    GameObject* child = GameObject::Create("Child", object->transform());
    child->AddComponent<NamedRecorder>();
    for (int i = 0; i < 2; ++i) {  // found, and found again from memory
        EXPECT_EQ(object->GetComponent<INamed>(), named);
        EXPECT_EQ(object->GetComponents<Recorder>().size(), 2u);
        // The search begins with the object itself, so its own NamedRecorder counts along with the
        // child's.
        EXPECT_EQ(object->GetComponentsInChildren<INamed>().size(), 2u);
        EXPECT_EQ(child->GetComponentInParent<NamedRecorder>()->Number(), 7);
    }
    child->SetActive(false);
    EXPECT_EQ(object->GetComponentsInChildren<INamed>().size(), 1u);
    // With true the one on the inactive child counts as well: two on the object and one on the
    // child.
    EXPECT_EQ(FindAll<Recorder>(true).size(), 3u);
}

TEST(SceneObjectTest, MovesWithItsParent) {
    Transform* parent = GameObject::Create("Parent")->transform();
    Transform* child = GameObject::Create("Child", parent)->transform();
    child->SetLocalPosition({1, 0});
    // Cleared after the child's own move, so that the flag seen below can only come from the
    // parent.
    child->ClearChanged();
    parent->SetRotation(Quaternion::AroundZ(90));
    parent->SetLocalScale({2, 2, 1});
    EXPECT_TRUE(child->HasChanged());
    // The local (1, 0) is doubled to (2, 0) by the parent's scale and turned by 90 degrees to (0,
    // 2). Leaving the parent keeps this place, so its turn and scale pass into the child's local
    // values.
    EXPECT_EQ(child->Position(), Vector3(0, 2));
    child->SetParent(nullptr);
    EXPECT_EQ(child->Position(), Vector3(0, 2));
    EXPECT_EQ(child->LocalScale(), Vector3(2, 2, 1));
    EXPECT_NEAR(child->EulerAngles().z, 90, 0.001);
}

namespace {
struct Sleeper : Component {
    std::string log;
    Routine Inner() {
        log += "i";
        co_await NextFrame();
        log += "j";
    }
    Routine Outer() {
        log += "a";
        // Awaiting Inner directly runs it as part of this routine; further down StartRoutine makes
        // it a routine of its own that is waited for.
        co_await Inner();
        log += "b";
        co_await Seconds(0.05f);
        log += "c";
        co_await StartRoutine(Inner());
        log += "d";
    }
    Routine EndItself() {
        co_await NextFrame();
        // Stopping takes hold at the next wait, not here: the code runs on to "x" and is not
        // resumed after it.
        StopAllRoutines();
        log += "x";
        co_await NextFrame();
        log += "never";
    }
    Routine Fail() {
        co_await NextFrame();
        throw std::runtime_error("broken");
    }
};
CLASS(Sleeper, Component);

struct Heard : Object {
    std::string text;
};
CLASS(Heard, Object);

struct Ghost : Component {
    std::string memory = "what a ghost remembers of its life";
    // Uses the component through this, which a coroutine doesn't keep alive by itself, so whoever
    // runs it has to. The string behind told must outlast the 20 seconds.
    Routine Haunt(std::string* told) {
        co_await Seconds(20);
        *told = gameObject()->Name() + ": " + memory;
    }
    // Being static it has no this. The Refs are taken by value and live in the coroutine's frame,
    // which keeps both objects in memory until it ends.
    static FreeRoutine Rattle(Ref<Ghost> ghost, Ref<Heard> heard) {
        co_await Seconds(20);
        heard->text = ghost->gameObject()->Name() + ": " + ghost->memory;
    }
};
CLASS(Ghost, Component);
}  // namespace

TEST(SceneObjectTest, RoutinesGoOnFromWhereTheyWaited) {
    auto* sleeper = GameObject::Create()->AddComponent<Sleeper>();
    RunningRoutine* running = sleeper->StartRoutine(sleeper, sleeper->Outer());
    // A routine runs at once up to its first wait, here the one inside Inner.
    EXPECT_EQ(sleeper->log, "ai");
    RunFrames();
    // When Inner ends, Outer goes on in the same frame. At 60 frames a second the 0.05 seconds
    // that follow are three frames: two without a change, then "c" and the next Inner.
    EXPECT_EQ(sleeper->log, "aijb");
    RunFrames(2);
    EXPECT_EQ(sleeper->log, "aijb");
    RunFrames();
    EXPECT_EQ(sleeper->log, "aijbci");
    // Held by a Ref so that it can still be asked after the routine has ended.
    Ref<RunningRoutine> keep = running;
    RunFrames(2);
    EXPECT_EQ(sleeper->log, "aijbcijd");
    EXPECT_TRUE(keep->IsDone());

    sleeper->log.clear();
    sleeper->StartRoutine(sleeper, sleeper->EndItself());
    RunFrames(3);
    EXPECT_EQ(sleeper->log, "x");

    ExpectError("broken");
    sleeper->StartRoutine(sleeper, sleeper->Fail());
    RunFrames(2);

    // Becoming inactive ends running routines for good, and starting one meanwhile gives null. Had
    // the first survived, it would add "j" once the object is active again.
    sleeper->StartRoutine(sleeper, sleeper->Outer());
    sleeper->gameObject()->SetActive(false);
    EXPECT_EQ(sleeper->StartRoutine(sleeper, sleeper->Outer()), nullptr);
    sleeper->log.clear();
    sleeper->gameObject()->SetActive(true);
    RunFrames(2);
    EXPECT_EQ(sleeper->log, "");
}

TEST(SceneObjectTest, WhomARoutineOnAnotherKnowsIsKeptUntilItEnds) {
    auto* host = GameObject::Create()->AddComponent<Sleeper>();
    auto* itself = GameObject::Create("Itself")->AddComponent<Ghost>();
    auto* given = GameObject::Create("Given")->AddComponent<Ghost>();
    std::string told;
    auto heard = New<Heard>();
    // The first argument names the component the routine belongs to, and it is kept although the
    // host runs the routine. In the next line the Refs inside the coroutine do that work.
    host->StartRoutine(itself, itself->Haunt(&told));
    host->StartRoutine(Ghost::Rattle(given, heard));
    itself->gameObject()->Destroy();
    given->gameObject()->Destroy();
    // At 60 frames a second 20 seconds are 1200 frames; ten more leave some room.
    RunFrames(1210);
    EXPECT_EQ(told, "Itself: what a ghost remembers of its life");
    EXPECT_EQ(heard->text, "Given: what a ghost remembers of its life");
}
