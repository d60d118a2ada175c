/*
 * Runs beats in which squares of floor near the player light up and later burn. Top picks the
 * squares once in a beat and passes the same list to LightUp and Burn, so what was lit is what
 * burns, wherever the player has gone since. Subclasses choose the squares and their colours.
 */
#include "bulletscript/BurningSquares.h"

#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "engine/math/Mathf.h"
#include "run/GameManager.h"

namespace Orvik::BulletScript {

namespace {
constexpr int kCells = 2;  // each side of a square

bool IsAllFloor(int column, int row) {
    const DungeonData& data = *GameManager::Instance()->Dungeon()->data;
    // One index walks the four cells as (0,0), (1,0), (0,1) and (1,1); a single one that isn't
    // floor rules out the square.
    for (int i = 0; i < kCells * kCells; ++i)
        if (data.GetCellTypeSafe(column * kCells + i % kCells, row * kCells + i / kCells) != CellType::FLOOR)
            return false;
    return true;
}

class Flames : public Bullet {
public:
    Flames() : Bullet("burning square", true) {}
    Routine Top() override {
        constexpr int kBurning = 24;
        co_await Wait(kBurning);
        Vanish(true);
    }
};
}  // namespace

Routine BurningSquares::Top() {
    // A beat takes 62 ticks. Flames burn for 24, so they still stand for a while after the next
    // squares have lit up. The last 12 and 20 ticks together outlast the final flames.
    constexpr int kLit = 50, kUntilNext = 12, kLast = 20;  // ticks
    EndOnBlank = true;
    for (int beat = 0; beat < Beats(); ++beat) {
        const std::vector<Square> squares = FindLit(beat);
        LightUp(squares);
        co_await Wait(kLit);
        Burn(squares);
        co_await Wait(kUntilNext);
    }
    co_await Wait(kLast);
}

std::vector<BurningSquares::Square> BurningSquares::FindLit(int beat) const {
    constexpr int kAcross = 6, kUp = 4;
    constexpr float kSize = kCells;
    const Vector2 player = BulletManager->PlayerPosition() / kSize;
    // Rounds down, so that squares left of zero count right too: x = 7.3 lies in column 3, whose
    // middle is 7, and x = -0.5 in column -1.
    const int middleColumn = Mathf::FloorToInt(player.x), middleRow = Mathf::FloorToInt(player.y);
    std::vector<Square> squares;
    for (int row = middleRow - kUp; row <= middleRow + kUp; ++row)
        for (int column = middleColumn - kAcross; column <= middleColumn + kAcross; ++column) {
            if (!IsLit(column, row, beat) || !IsAllFloor(column, row)) continue;
            const Vector2 place = Vector2(static_cast<float>(column) + 0.5f, static_cast<float>(row) + 0.5f) * kSize;
            if (IsFree(place)) squares.push_back({place, ColorOf(column, row)});
        }
    return squares;
}

void BurningSquares::LightUp(const std::vector<Square>& squares) const {
    if (!BulletBank()) return;
    PostTonwellEvent("Play_BOSS_square_light_01");
    for (const Square& square : squares)
        BulletBank()->aiAnimator()->PlayVfx("square " + std::to_string(square.color), {}, {}, square.place);
}

void BurningSquares::Burn(const std::vector<Square>& squares) {
    PostTonwellEvent("Play_BOSS_square_burn_01");
    for (const Square& square : squares) Fire(Offset::OverridePosition(square.place), New<Flames>());
}

}  // namespace Orvik::BulletScript
