/*
 * Pours goop over half of a grid of squares laid on the room, then over the other half, and so on
 * in turn. WhenStarted takes the player's room and sets the first wait. EachFrame counts it down,
 * hands Flood the parity of the squares to fill and flips it for the next round.
 */
#include "core/OrvikTime.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "modes/ChallengeModifier.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/goop/GoopDefinition.h"

// Floods the room like a chessboard, one colour after the other.
class BossStatuesChallengeModifier : public ChallengeModifier {
public:
    Ref<GoopDefinition> Goop;
    int chessSquaresX = 4;
    int chessSquaresY = 4;
    float InitialDelayTime = 4;
    float AdditionalDelayTime = 1.5f;  // beyond the life of the liquid

    void WhenStarted() override {
        m_room = PlayerInAction()->CurrentRoom();
        m_timer = InitialDelayTime;
    }
    void EachFrame() override {
        m_timer -= OrvikTime::DeltaTime();
        if (m_timer > 0 || !m_room) return;
        // One colour lasts out its lifespan, and the extra delay passes, before the other is
        // poured.
        m_timer = Goop->lifespan + AdditionalDelayTime;
        Flood(m_firstQuadrant ? 1 : 0);
        m_firstQuadrant = !m_firstQuadrant;
    }

private:
    void Flood(int parity) {
        const Vector2 corner = m_room->area->basePosition.ToVector2(), size = m_room->area->dimensions.ToVector2();
        // Squares need not match whole cells: 4 columns in a room 30 wide are 7.5 wide each.
        const Vector2 square(size.x / static_cast<float>(chessSquaresX), size.y / static_cast<float>(chessSquaresY));
        auto* manager = DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(Goop);
        for (int x = 0; x < chessSquaresX; x++) {
            for (int y = 0; y < chessSquaresY; y++) {
                // On the 4 by 4 grid, parity 0 takes (0,0), (0,2), (1,1) and so on, 8 squares of
                // 16.
                if ((x + y) % 2 != parity) continue;
                const Vector2 min =
                    corner + Vector2(square.x * static_cast<float>(x), square.y * static_cast<float>(y));
                manager->TimedAddGoopRect(min, min + square, 0.5f);
            }
        }
    }

    Ref<RoomHandler> m_room;
    bool m_firstQuadrant = false;  // the second colour is next
    float m_timer = 0;
};
CLASS(BossStatuesChallengeModifier, ChallengeModifier, Goop, chessSquaresX, chessSquaresY, InitialDelayTime,
      AdditionalDelayTime);
