#include "actors/HealthHaver.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/loot/LootEngine.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "view/camera/CameraController.h"

// Two on one device share a picture: it pushes a ghost along, and whom it has left behind is fetched.
class StaysInView : public Component {
public:
    void WhenStarted() override { m_player = GetComponent<PlayerController>(); }

    void EachFrameLate() override {
        const GameManager& game = *GameManager::Instance();
        const bool isFree = !game.IsPaused() && !game.IsLoadingLevel() && m_player->AcceptingAnyInput() && Camera() &&
                            !Camera()->ManualControl();
        if (isFree && m_player->IsGhost) KeepGhost();
        m_timeOutside = isFree && IsLeftBehind() ? m_timeOutside + OrvikTime::DeltaTime() : 0;
        constexpr float kPatience = 0.8f;  // he may only be a few steps behind
        if (m_timeOutside > kPatience) Fetch();
    }

private:
    static const CameraController* Camera() { return GameManager::Instance()->MainCameraController(); }

    // The nearest place in the picture.
    Vector2 LastSeen() const {
        return OrvikMathCollege::ClampToBounds(m_player->CenterPosition(), Camera()->MinVisiblePoint(),
                                               Camera()->MaxVisiblePoint());
    }

    void KeepGhost() const {
        constexpr float kMargin = 0.05f;
        const Vector2 place = m_player->CenterPosition();
        if (Camera()->PointIsVisible(place)) return;
        if (Camera()->PointIsVisible(place, kMargin))
            m_player->specRigidbody()->ImpartedPixelsToMove = PhysicsEngine::UnitRoundToPixel(LastSeen() - place);
        else if (GameManager::IsLocalCoop())
            Return(m_player, FindPlace(CellTypes::FLOOR | CellTypes::PIT, 0));
    }

    bool IsLeftBehind() const {
        const PlayerController* partner = Partner();
        return PlaysOn(partner) && PlaysOn(m_player) && !partner->IsFalling() && GameManager::IsLocalCoop() &&
               !m_player->IsFalling() && !m_player->IsInMinecart() &&
               Camera()->PointIsVisible(partner->CenterPosition()) &&
               !Camera()->PointIsVisible(m_player->CenterPosition());
    }

    void Fetch() {
        // Of the picture's size, so that he doesn't leave it at once, and his partner sees where he goes.
        constexpr float kInside = -0.25f;
        m_timeOutside = 0;
        const std::optional<Vector2> place = FindPlace(CellTypes::FLOOR, kInside);
        PlayerController* fetched = !place && IsPartnerOverAbyss() ? Partner() : m_player.Get();
        LootEngine::DoDefaultPurplePoof(fetched->CenterPosition());
        Return(fetched, place);
        LootEngine::DoDefaultPurplePoof(fetched->CenterPosition());
        fetched->healthHaver()->TriggerInvulnerabilityPeriod();
    }

    PlayerController* Partner() const { return GameManager::Instance()->GetOtherPlayer(m_player); }

    // On wings, over a pit as wide as the picture: whoever is on foot would fall there.
    bool IsPartnerOverAbyss() const {
        return !m_player->IsFlying() && Partner()->IsFlying() && Partner()->IsOverPitAtAll;
    }

    // The nearest one to where he was last seen.
    std::optional<Vector2> FindPlace(CellTypes ground, float margin) const {
        const RoomHandler* room = Partner()->CurrentRoom();
        const auto placeIn = [](IntVector2 cell) { return cell.ToVector2() + Vector2(1, 1); };
        const auto isGood = [&](IntVector2 cell) {
            return Camera()->PointIsVisible(cell.ToCenterVector2(), margin) &&
                   m_player->IsValidPlayerPosition(placeIn(cell));
        };
        const std::optional<IntVector2> cell =
            room ? room->GetNearestAvailableCell(LastSeen(), {3, 3}, ground, false, isGood) : std::nullopt;
        return cell ? std::optional(placeIn(*cell)) : std::nullopt;
    }

    // There, or else to his partner.
    static void Return(PlayerController* player, std::optional<Vector2> place) {
        if (place)
            player->WarpToPoint(*place);
        else
            player->ReuniteWithOtherPlayer(GameManager::Instance()->GetOtherPlayer(player));
    }

    Ref<PlayerController> m_player;
    float m_timeOutside = 0;
};
CLASS(StaysInView, Component);
