/*
 * Lays a random chain of platforms across an area from left to right, and lays it anew when a
 * player it listens to is damaged in its room. Way first works out the corners as plain cells,
 * then RegenerateBridge has CreateNewPlatform turn each into an object. These are kept in
 * m_extantPlatforms, which is how the next run finds what it must remove. The subscriptions made
 * at the start are taken back at the end.
 */
#include "world/traps/InvisibleBridgeMaker.h"

#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "world/carts/MovingPlatform.h"
#include "world/debris/DebrisObject.h"

CLASS(InvisibleBridgeMaker, DungeonPlaceableBehaviour, InvisiblePlatform2x2);

// From the left edge of an area to the right one, over platforms of 2 by 2 cells.
class InvisibleBridgeMaker::Way {
public:
    Way(IntVector2 corner, int width, int height)
        : m_corner(corner), m_height(height), m_endX(corner.x + width), m_place(corner.x, StartRow()) {
        // A platform is 2 cells wide, so another fits to the right only while 4 cells are left:
        // from x 0 with a width of 10, the last one starts at x 8. Runs up or down gain no column,
        // yet the loop ends, since the rows are limited and a blocked run is sent right.
        Add(m_place);
        while (m_endX - m_place.x >= 4) Advance();
    }

    std::vector<IntVector2> points;

private:
    int StartRow() const { return Random::Range(m_corner.y, m_corner.y + m_height - 1); }

    // Marks all four cells of the platform, so that no later one can overlap it.
    void Add(IntVector2 position) {
        m_place = position;
        points.push_back(position);
        for (IntVector2 offset : {IntVector2::Zero(), IntVector2::Up(), IntVector2::Right(), IntVector2::One()})
            m_used.Add(position + offset);
    }

    bool IsPositionValid(IntVector2 position) const {
        return !m_used.Contains(position) && position.y >= m_corner.y && position.y < m_corner.y + m_height;
    }

    // A quarter turn: up or down at even odds from a run to the right, and always right from a run
    // up or down.
    static IntVector2 RotateDir(IntVector2 direction) {
        const bool isFirst = Random::Value() < 0.5f;
        if (direction.x != 0) return isFirst ? IntVector2::Up() : IntVector2::Down();
        return direction.y != 0 ? IntVector2::Right() : IntVector2();
    }

    void Advance() {
        constexpr int kLeastRun = 3;
        const IntVector2 next = m_place + m_direction * 2;
        if (!IsPositionValid(next)) {
            m_direction = IntVector2::Right();
            // The platform laid here already belongs to the new run, hence 1. After a turn below
            // it is 0, because the first platform of that run comes with the next call.
            m_run = 1;
            return Add(m_place + IntVector2::Right() * 2);
        }
        Add(next);
        // A run that starts at 0 goes through 1 and 2 without a choice; from 3 on, each platform
        // has an even chance of trying a turn.
        if (++m_run < kLeastRun || Random::Value() >= 0.5f) return;
        IntVector2 turned = RotateDir(m_direction);
        // This reverses only turns up or down. Nothing is laid yet to the right of the newest
        // platform and its row is valid, so a turn right always passes and the way never goes
        // left.
        if (!IsPositionValid(next + turned * 2)) turned = -turned;
        if (!IsPositionValid(next + turned * 2) || turned == m_direction) return;
        m_direction = turned;
        m_run = 0;
    }

    // StartRow reads m_corner and m_height while m_place is being initialised, so both must stay
    // declared before m_place.
    IntVector2 m_corner;
    int m_height, m_endX;
    HashSet<IntVector2> m_used;
    IntVector2 m_place;
    IntVector2 m_direction = IntVector2::Right();
    int m_run = 0;  // platforms in this direction
};

// Online, each peer has a way of its own, which only its own player changes.
void InvisibleBridgeMaker::WhenStarted() {
    RegenerateBridge();
    for (PlayerController* player : GameManager::Instance()->AllPlayers())
        if (player->IsPrimaryPlayer() || GameManager::IsLocalCoop())
            player->OnReceivedDamage.Add<&InvisibleBridgeMaker::HandlePlayerDamaged>(this);
}

void InvisibleBridgeMaker::WhenDestroyed() {
    // The removal goes through all players without the test made in WhenStarted, so it does not
    // depend on that test giving the same answer again.
    if (GameManager::HasInstance())
        for (PlayerController* player : GameManager::Instance()->AllPlayers())
            if (player) player->OnReceivedDamage.Remove<&InvisibleBridgeMaker::HandlePlayerDamaged>(this);
    DungeonPlaceableBehaviour::WhenDestroyed();
}

void InvisibleBridgeMaker::HandlePlayerDamaged(PlayerController* player) {
    if (player->CurrentRoom() == GetAbsoluteParentRoom()) RegenerateBridge();
}

void InvisibleBridgeMaker::RegenerateBridge() {
    const RoomHandler* room = GetAbsoluteParentRoom();
    // Walks a copy, so that debris leaving the list during the update cannot upset the loop.
    for (DebrisObject* debris : std::vector(StaticReferenceManager::AllDebris))
        if (debris && GetAbsoluteRoom(debris->transform()->Position()) == room) debris->ForceUpdatePitfall();
    // The member is emptied before the loop, so afterwards it holds the new way alone. ClearCells
    // needs the platform and so comes before Destroy.
    for (MovingPlatform* platform : std::exchange(m_extantPlatforms, {})) {
        if (!platform) continue;
        platform->ClearCells();
        platform->gameObject()->Destroy();
    }
    for (IntVector2 point : Way(ToIntVector2(transform()->Position()), GetWidth(), GetHeight()).points)
        CreateNewPlatform(point);
}

void InvisibleBridgeMaker::CreateNewPlatform(IntVector2 position) {
    GameObject* made = GameObject::Instantiate(InvisiblePlatform2x2, position.ToVector3());
    made->GetComponent<SpeculativeRigidbody>()->Reinitialize();
    m_extantPlatforms.emplace_back(made->GetComponent<MovingPlatform>());
}
