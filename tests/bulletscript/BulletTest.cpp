/*
 * Checks bullets and their routines tick by tick. Start ties a bullet to a TestBank and
 * initializes it, and RunTicks or FrameUpdate moves it on. What the bullet fires or destroys comes
 * back to the bank's lists, which the tests compare with expected numbers. The bank does not tick
 * the fired bullets, so they are still as they left the firer.
 */
#include "bulletscript/Bullet.h"

#include <gmock/gmock.h>

#include "../TestMain.h"
#include "bulletscript/BulletLite.h"
#include "bulletscript/BulletScriptSelector.h"
#include "core/OrvikTime.h"

using namespace Orvik::BulletScript;
using testing::ElementsAre;

namespace {
// Keeps the bullets that are fired, and starts them as the real bank does.
class TestBank : public Component, public IBulletManager {
public:
    std::vector<Ref<Bullet>> fired;
    std::vector<std::string> destroyed;
    Vector2 player = {0, -10};

    Vector2 PlayerPosition() const override { return player; }
    Vector2 PlayerVelocity() const override { return {}; }
    float TimeScale() const override { return 1; }
    void SetTimeScale(float) override {}
    void BulletSpawnedHandler(Bullet* bullet) override {
        fired.push_back(bullet);
        bullet->Initialize();
    }
    void RemoveBullet(Bullet*) override {}
    void DestroyBullet(Bullet* bullet, bool) override { destroyed.push_back(bullet->BankName); }
    Vector2 TransformOffset(Vector2 parent, const std::string& name) const override {
        return name == "mouth" ? Vector2(5, 5) : parent;
    }
    float GetTransformRotation(const std::string& name) const override { return name == "mouth" ? 90 : 0; }
    EngineAnimation* GetVantornAnimation() const override { return nullptr; }
};
CLASS(TestBank, Component);

// Writes down the ticks in which its routines go on.
struct TickWriter : Bullet {
    std::vector<int> ticks;
    // Has no wait in it, so it finishes in the tick that begins it.
    Routine Inner() {
        ticks.push_back(Tick);
        co_return;
    }
    Routine Top() override {
        ticks.push_back(Tick);
        co_await Wait(3);
        ticks.push_back(Tick);
        // Even a wait of zero lasts until the next tick, so 4 follows 3.
        co_await Wait(0);
        ticks.push_back(Tick);
        co_await Inner();
        ticks.push_back(Tick);
        StartTask(Inner());
        co_await Wait(1.2f);
        Vanish();
    }
};

TestBank* NewBank() { return GameObject::Create()->AddComponent<TestBank>(); }

Ref<Bullet> Start(TestBank* bank, Ref<Bullet> bullet) {
    bullet->BulletManager = bank;
    bullet->Initialize();
    return bullet;
}

void RunTicks(Bullet* bullet, int count) {
    for (int i = 0; i < count; ++i) bullet->DoTick();
}
}  // namespace

TEST(BulletTest, RoutinesWaitForTicks) {
    TestBank* bank = NewBank();
    auto bullet = New<TickWriter>();
    Start(bank, bullet);
    RunTicks(bullet, 5);
    // Ticks 0 to 4 have run: 4 is written after Wait(0), by the awaited Inner, after its return,
    // and by the Inner that was only started.
    EXPECT_THAT(bullet->ticks, ElementsAre(0, 3, 4, 4, 4, 4));
    EXPECT_FALSE(bullet->IsEnded());
    RunTicks(bullet, 2);
    EXPECT_TRUE(bullet->IsEnded());
    EXPECT_EQ(bank->destroyed.size(), 1u);
}

TEST(BulletTest, FrameTimeBecomesTicks) {
    Ref<Bullet> bullet = Start(NewBank(), New<Bullet>());
    bullet->Speed = 60;
    RunFrames();
    OrvikTime::CacheDeltaTimeForFrame();
    bullet->FrameUpdate();  // exactly one tick of time isn't more than a tick
    EXPECT_EQ(bullet->Tick, 0);
    bullet->FrameUpdate();
    EXPECT_EQ(bullet->Tick, 1);
    EXPECT_EQ(bullet->Position, Vector2(1, 0));
    // One tick of time is left over, and at one unit a tick it carries the prediction from 1 to 2.
    EXPECT_NEAR(bullet->PredictedPosition().x, 2, 0.001);
    bullet->TimeScale = 0;
    bullet->FrameUpdate();
    EXPECT_EQ(bullet->Tick, 1);
}

TEST(BulletTest, FiresFromWhereItIs) {
    TestBank* bank = NewBank();
    Ref<Bullet> firer = Start(bank, New<Bullet>());
    firer->Position = {1, 2};
    firer->Direction = 90;
    firer->Speed = 4;
    firer->Fire();
    // Relative counts from the firer: (1, 0) turned by 90 degrees is (0, 1), giving (1, 3); the
    // direction is 90 + 10 and the speed 4 + 2.
    firer->Fire(Offset(1, 0, 0, {}, DirectionType::Relative), Bullet::Relative(10), Bullet::RelativeSpeed(2));
    firer->Fire(Offset("mouth"), Bullet::Sequence(5), 7);
    // The player at (0, -10) is (-1, -12) away from (1, 2), an angle of -94.7636 degrees.
    firer->Fire(Bullet::Aim(), 3, New<Bullet>("big"));
    // The 10 limits the turn: from the firer's 90 towards 0 it gets no further than 80.
    firer->Fire(Bullet::Absolute(0, 10));

    struct {
        Vector2 position;
        float direction, speed;
    } expected[] = {{{1, 2}, 0, 0}, {{1, 3}, 100, 6}, {{5, 5}, 95, 7}, {{1, 2}, -94.7636f, 3}, {{1, 2}, 80, 0}};
    for (size_t i = 0; i < std::size(expected); ++i) {
        EXPECT_EQ(bank->fired[i]->Position, expected[i].position) << i;
        EXPECT_NEAR(bank->fired[i]->Direction, expected[i].direction, 0.001) << i;
        EXPECT_EQ(bank->fired[i]->Speed, expected[i].speed) << i;
        EXPECT_EQ(bank->fired[i]->FirstBulletOfAttack, i == 0) << i;
    }
    EXPECT_EQ(bank->fired[3]->BankName, "big");
}

TEST(BulletTest, TurnsAndSpeedsUpInSteps) {
    Ref<Bullet> bullet = Start(NewBank(), New<Bullet>());
    bullet->Direction = 170;
    // The short way from 170 to -170 is 20 degrees, so four ticks take 5 each and end at 190,
    // which is not wrapped.
    bullet->ChangeDirection(Bullet::Absolute(-170), 4);
    bullet->ChangeSpeed(8, 2);
    RunTicks(bullet, 1);
    EXPECT_EQ(bullet->Direction, 175);
    EXPECT_EQ(bullet->Speed, 4);
    RunTicks(bullet, 4);
    EXPECT_EQ(bullet->Direction, 190);
    EXPECT_EQ(bullet->Speed, 8);
    EXPECT_TRUE(bullet->IsEnded());
}

TEST(BulletTest, SpreadsEvenly) {
    auto arc = [](int i) { return Bullet::SubdivideArc(-45, 90, 5, i); };
    // Both ends count: five bullets leave four gaps, and 90 / 4 is 22.5.
    EXPECT_THAT((std::array{arc(0), arc(1), arc(2), arc(4)}), ElementsAre(-45, -22.5f, 0, 45));
    // A full circle has as many gaps as bullets, here 90 degrees each; the true adds half a gap,
    // so 0 gives 45 and 3 gives 315.
    auto circle = [](int i) { return Bullet::SubdivideCircle(0, 4, i, 1, true); };
    EXPECT_THAT((std::array{circle(0), circle(3)}), ElementsAre(45, 315));
}

TEST(BulletTest, PatternsAreMadeByName) {
    TestBank* bank = NewBank();
    struct {
        const char* name;
        int ticks;
        size_t bullets;
    } patterns[] = {{"ZivudaZivaQuadShot1", 11, 76},
                    {"ZivudaZivaHomingBurst1", 11, 19},
                    {"ZivudaZivaDirectedFireLeft", 47, 6},
                    {"ZivudaZivaDirectedFireLeftHard", 35, 12}};
    for (auto [name, ticks, bullets] : patterns) {
        bank->fired.clear();
        Ref<Bullet> script = Start(bank, BulletScriptSelector{name}.CreateInstance());
        RunTicks(script, ticks - 1);
        EXPECT_FALSE(script->IsEnded()) << name;
        RunTicks(script, 1);
        EXPECT_TRUE(script->IsEnded()) << name;
        EXPECT_EQ(bank->fired.size(), bullets) << name;
    }
    // The list is cleared for each pattern, so these bullets are from the last one.
    EXPECT_EQ(bank->fired[0]->Speed, 16);
    EXPECT_NEAR(bank->fired[1]->Direction - bank->fired[0]->Direction, 30, 0.001);

    // A name must match in full and belong to a bullet script; TestBank is a registered class, but
    // a Component.
    for (const char* name : {"Nobody", "ZivudaZivaDirectedFire", "Script", "TestBank", ""}) {
        ExpectError("Unknown type! ");
        EXPECT_EQ((BulletScriptSelector{name}.CreateInstance()), nullptr);
    }
}

TEST(BulletTest, LightBulletsCountTheirStates) {
    struct Light : BulletLite {
        std::string calls;
        void Start() override { calls += "s"; }
        // The number returned is the ticks until the next call, and state lasts between calls:
        // they come in ticks 0, 5 and 10, and the third is Done.
        int Update(int& state) override {
            calls += std::to_string(Tick);
            return ++state < 3 ? 5 : Done();
        }
    };
    auto light = New<Light>();
    Start(NewBank(), light);
    RunTicks(light, 20);
    EXPECT_EQ(light->calls, "s0510");
    EXPECT_TRUE(light->IsEnded());

    auto delayed = New<DelayedBullet>(30);
    delayed->Speed = 60;
    Start(NewBank(), delayed);
    RunTicks(delayed, 30);
    EXPECT_EQ(delayed->Position, Vector2(0, 0));
    // Thirty ticks pass in place, and the thirty-first is the first to move it, by 60 / 60.
    RunTicks(delayed, 1);
    EXPECT_EQ(delayed->Position, Vector2(1, 0));
}
