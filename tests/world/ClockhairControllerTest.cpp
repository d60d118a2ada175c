/*
 * Turns a time of day in seconds into the angles of three clock hands and compares them with
 * worked values.
 */
#include "world/pasts/ClockhairController.h"

#include <gtest/gtest.h>

#include "../TestMain.h"

TEST(ClockhairControllerTest, ShowsTheTime) {
    auto* clock = GameObject::Create()->AddComponent<ClockhairController>();
    std::array<Ref<Transform>*, 3> hands = {&clock->hourHandPivot, &clock->minuteHandPivot, &clock->secondHandPivot};
    for (Ref<Transform>* hand : hands) *hand = GameObject::Create("Hand", clock->transform())->transform();
    clock->SetToTime((15 * 60 + 30) * 60 + 45);
    // The time is 15:30:45. The hour hand turns by -15.5 * 30 = -465, which is -105 after a full
    // turn.
    constexpr float kExpected[] = {-105, -184.5f, -270};
    for (int i = 0; i < 3; ++i)
        EXPECT_NEAR(std::remainder((*hands[i])->LocalEulerAngles().z - kExpected[i], 360), 0, 0.01) << i;
}
