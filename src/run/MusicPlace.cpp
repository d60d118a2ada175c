/*
 * Switches the music to Mood when the leading player's centre enters a box around this object, and
 * to CALM when it leaves. m_isInside holds the last answer, so the music is told only at a
 * crossing.
 */
#include "player/PlayerController.h"
#include "run/DungeonFloorMusicController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"

// A part of the hub whose music has another mood.
class MusicPlace : public Component {
public:
    DungeonFloorMusicControllerDungeonMusicState Mood{};
    Vector2 Size{8, 8};  // units, around this object

    void EachFrame() override {
        const PlayerController* player = LeadingPlayer();
        DungeonFloorMusicController* music = GameManager::Instance()->DungeonMusicController();
        if (!player || !music) return;
        const Vector2 way = player->CenterPosition() - Vector2(transform()->Position());
        // With a Size of 8, 3.9 units from the centre is inside and 4 is not.
        const bool isInside = 2 * std::abs(way.x) < Size.x && 2 * std::abs(way.y) < Size.y;
        if (isInside == std::exchange(m_isInside, isInside)) return;
        music->SwitchToState(isInside ? Mood : DungeonFloorMusicController::DungeonMusicState::CALM);
    }

private:
    bool m_isInside = false;
};
CLASS(MusicPlace, Component, Mood, Size);
