/*
 * Shapes the room around the fight: it keeps the players between two heights, passes on the camera
 * and pit settings, steers the searching light and darkens the pit's caustics. The end of the
 * intro hooks a check into each player's movement, which must be unhooked before the dragon goes.
 * The light is made when first needed and afterwards only hidden and shown. Destruction of the
 * dragon runs through the same methods with their values for off.
 */
#include "actors/AIActor.h"
#include "bosses/common/BossRoomBounds.h"
#include "bosses/common/BossScenes.h"
#include "bosses/dragon/VivOdiController.h"
#include "bosses/dragon/VivOdiHeadController.h"
#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Material.h"
#include "engine/math/Mathf.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "view/camera/CameraController.h"
#include "view/lights/AdditionalOrvikLight.h"
#include "world/VivOdiRoomPlaceable.h"

// What the fight makes of its room: who may go where, what the camera shows, and how light it is.

void VivOdiController::SetHasDoneIntro(bool value) {
    // Only the change from false to true sets the limits; setting it back to false leaves them in
    // place.
    if (value && !m_hasDoneIntro) RestrictMotion(true);
    m_hasDoneIntro = value;
}

// The flag changes only if the hooks do. A call made outside a level leaves it false, so that a
// later one can still succeed.
void VivOdiController::RestrictMotion(bool value) {
    if (m_isMotionRestricted == value) return;
    if (value) {
        if (!GameManager::InLevel()) return;
        constexpr int kCell = 16;
        const CellArea& area = *aiActor()->parentRoom->area;
        // Cells become pixels at 16 to a cell. If the room's base and the hall come to 20 cells,
        // the lower limit is 20 * 16 + 8 = 328; a room that ends at cell 40 gives an upper limit
        // of 39 * 16 = 624.
        m_minPlayerY = (area.basePosition.y + VivOdiRoomPlaceable::HallHeight) * kCell + 8;
        m_maxPlayerY = (area.basePosition.y + area.dimensions.y - 1) * kCell;
    } else if (!GameManager::HasInstance() || GameManager::IsReturningToHub) {
        return;
    }
    m_isMotionRestricted = value;
    for (PlayerController* player : GameManager::Instance()->AllPlayers()) {
        if (!player) continue;
        auto& restrictor = player->specRigidbody()->MovementRestrictor;
        // The hook is bound to this object, so it must be removed while the dragon still exists;
        // WhenDestroyed sees to that.
        if (value)
            restrictor.Add<&VivOdiController::PlayerMovementRestrictor>(this);
        else
            restrictor.Remove<&VivOdiController::PlayerMovementRestrictor>(this);
    }
}

// Can only turn a valid move into an invalid one. With a lower limit of 328 and feet at 330, a
// step to -2 is allowed and one to -3 is not. At an upper limit of 624 the feet may reach 623.
void VivOdiController::PlayerMovementRestrictor(SpeculativeRigidbody* body, IntVector2 prevPixelOffset,
                                                IntVector2 pixelOffset, bool& validLocation) {
    if (!validLocation || !BossRoomBounds::Bind(body, aiActor()->parentRoom)) return;
    const PixelCollider& feet = *body->PrimaryPixelCollider();
    const int step = pixelOffset.y - prevPixelOffset.y;
    // Only steps that lead farther out are refused. A player who is already beyond a limit can
    // walk back or sideways.
    if ((step < 0 && feet.MinY() + pixelOffset.y < m_minPlayerY) ||
        (step > 0 && feet.MaxY() + pixelOffset.y >= m_maxPlayerY))
        validLocation = false;
}

// Both this and BlockPitTiles are called from WhenDestroyed, when the head or the actor may
// already be gone; null is passed on then.
void VivOdiController::ModifyCamera(bool value) { FightView::ShowRoom(head ? head->gameObject() : nullptr, value); }
void VivOdiController::BlockPitTiles(bool value) {
    FightView::BlockPits(aiActor() ? aiActor()->parentRoom.Get() : nullptr, value);
}

// --- The light that searches for the players ---

void VivOdiController::UpdateSpotlight() {
    if (!SpotlightEnabled) {
        // Starts the fade afresh the next time the light is enabled.
        m_elapsedSpotlight = 0;
        if (m_spotlight) m_spotlight->gameObject()->SetActive(false);
        return;
    }
    constexpr float kFadeTime = 5, kRim = 1.25f;
    m_elapsedSpotlight += Time::DeltaTime();
    // SpotlightVelocity carries the motion from frame to frame and has to be kept between the
    // calls. Without a target the light stays where it was.
    if (const SpeculativeRigidbody* target = aiActor()->TargetRigidbody())
        SpotlightPos = Mathf::SmoothDamp(SpotlightPos, target->GetUnitCenter(ColliderType::HitBox), SpotlightVelocity,
                                         SpotlightSmoothTime, SpotlightSpeed, Time::DeltaTime());
    if (!m_spotlight) MakeSpotlight();
    m_spotlight->gameObject()->SetActive(true);
    const bool isSimple = GameManager::Options()->m_lightingQuality == GameOptions::GenericHighMedLowOption::LOW;
    // Brightens over five seconds: after 2.5 it stands at 46, or at 25 with low lighting quality.
    m_spotlight->LightIntensity = Mathf::Lerp(0, isSimple ? 50 : 92, m_elapsedSpotlight / kFadeTime);
    // With the default SpotlightRadius of 3 this gives 7.25.
    m_spotlight->LightRadius = 2 * SpotlightRadius + kRim;
    if (SpotlightMaterial) {
        const Vector2 origin = headShootPoint->transform()->Position();
        SpotlightMaterial->SetVector("_LightOrigin", {origin.x, origin.y, 0, 0});
    }
    m_spotlight->transform()->SetPosition({SpotlightPos.x, SpotlightPos.y, SpotlightPos.y});
    if (m_spotlightSprite) m_spotlightSprite->transform()->SetLocalScale({SpotlightShrink, SpotlightShrink, 1});
}

void VivOdiController::MakeSpotlight() {
    GameObject* light = GameObject::Create("vivodiSpotlight");
    m_spotlight = light->AddComponent<AdditionalOrvikLight>();
    m_spotlight->CustomLightMaterial = SpotlightMaterial;
    m_spotlight->UsesCustomMaterial = true;
    m_spotlight->LightColor = {1, 0.28627452f, 0.41960785f, 1};
    if (!SpotlightSprite) return;
    m_spotlightSprite = GameObject::Instantiate(SpotlightSprite);
    // Placed under the light, the sprite moves with it, and UpdateSpotlight only has to scale it.
    m_spotlightSprite->transform()->SetParent(light->transform(), false);
    m_spotlightSprite->transform()->SetLocalPosition({});
}

void VivOdiController::HandleDarkRoomEffects(bool enabling, float duration) {
    StartRoutine(HandleDarkRoomEffectsCR(enabling, duration));
}

Routine VivOdiController::HandleDarkRoomEffectsCR(bool enabling, float duration) {
    co_await Over(duration, &Time::DeltaTime,
                  [&](float part) { DarkenCaustics(Mathf::Pow(enabling ? part : 1 - part, 4.0f)); });
    // Sets the end value outright, whatever part the last step came to.
    DarkenCaustics(enabling ? 1 : 0);
}

// 0 is the room's usual look, to which WhenDestroyed returns, and 1 the full darkness.
void VivOdiController::DarkenCaustics(float part) const {
    if (!PitCausticsMaterial) return;
    PitCausticsMaterial->SetFloat("_LightCausticPower", Mathf::Lerp(4, 80, part));
    PitCausticsMaterial->SetFloat("_ValueMaximum", Mathf::Lerp(50, 5000, part));
    PitCausticsMaterial->SetFloat("_ValueMinimum", Mathf::Lerp(0, 0.5f, part));
}
