#include "actors/HealthHaver.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/loot/LootEngine.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"
#include "view/camera/FollowedPlayer.h"

// Fetches one of two players on one device when the picture has gone along with the other one and left him behind.
class StaysInView : public Component {
public:
    void WhenStarted() override { m_player = GetComponent<PlayerController>(); }

    void EachFrameLate() override {
        constexpr float kPatience = 0.8f;  // he may only be a few steps behind
        m_timeOutside = IsLeftBehind() ? m_timeOutside + OrvikTime::DeltaTime() : 0;
        if (m_timeOutside <= kPatience) return;
        m_timeOutside = 0;
        LootEngine::DoDefaultPurplePoof(m_player->CenterPosition());
        Return();
        LootEngine::DoDefaultPurplePoof(m_player->CenterPosition());
        m_player->healthHaver()->TriggerInvulnerabilityPeriod();
    }

private:
    static const CameraController* Camera() { return GameManager::Instance()->MainCameraController(); }

    // Ghosts see to it themselves.
    bool IsLeftBehind() const {
        const PlayerController* partner = GameManager::Instance()->GetOtherPlayer(m_player);
        return CountsInView(partner) && CountsInView(m_player) && !partner->IsFalling() && GameManager::IsLocalCoop() &&
               !GameManager::Instance()->IsLoadingLevel() && Camera() && !Camera()->ManualControl() &&
               m_player->AcceptingAnyInput() && !m_player->IsFalling() && !m_player->IsInMinecart() &&
               Camera()->PointIsVisible(partner->CenterPosition()) &&
               !Camera()->PointIsVisible(m_player->CenterPosition());
    }

    // To where he was last seen, or beside his partner.
    void Return() const {
        // Of the picture's size, so that he doesn't leave it at once, and his partner sees where he goes.
        constexpr float kInside = -0.25f;
        PlayerController* partner = GameManager::Instance()->GetOtherPlayer(m_player);
        const CameraController& camera = *Camera();
        const Vector2 edge = OrvikMathCollege::ClampToBounds(m_player->CenterPosition(), camera.MinVisiblePoint(),
                                                             camera.MaxVisiblePoint());
        std::optional<IntVector2> cell;
        if (partner->CurrentRoom())
            cell = partner->CurrentRoom()->GetNearestAvailableCell(
                edge, {3, 3}, CellTypes::FLOOR, false,
                [&](IntVector2 at) { return camera.PointIsVisible(at.ToVector2() + Vector2(1.5f, 1.5f), kInside); });
        if (cell)
            m_player->WarpToPoint(cell->ToVector2() + Vector2(1, 1));
        else
            m_player->ReuniteWithOtherPlayer(partner);
    }

    Ref<PlayerController> m_player;
    float m_timeOutside = 0;
};
CLASS(StaysInView, Component);
