/*
 * Shows enlarged falling copies of the living players among tumbling casings, on a layer of their
 * own. The constructor makes the objects and puts them at the start; the caller then drives
 * MoveTo, and the destructor removes them and switches the layer off. MoveTo works out each place
 * anew from its argument, the starting values and the camera, so nothing adds up between calls.
 */
#include "bosses/last/WhiteFall.h"

#include "actors/HealthHaver.h"
#include "bosses/pasts/PastEnding.h"
#include "core/GameObjectExtensions.h"
#include "engine/gfx/Layers.h"
#include "engine/math/Random.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "run/GameManager.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"

static constexpr float kOutside = 0.2f;  // beyond the edges of the picture
static constexpr int kNear = 3;          // times as large as in a room

WhiteFall::WhiteFall(const GameObject* casing) {
    constexpr int kCasings = 24;
    // One switch on the shared Pixelator, which the destructor turns off again, so have one
    // WhiteFall at a time.
    Pixelator::Instance()->DoFinalNonFadedLayer = true;
    for (PlayerController* player : GameManager::Instance()->AllPlayers()) {
        GameObject* shape =
            player && player->healthHaver()->IsAlive() ? PastEnding::MakeFallingPlayer(*player) : nullptr;
        if (!shape) continue;
        SetLayerRecursively(shape, Layers::Unfaded);
        shape->transform()->SetLocalScale(Vector3::One() * kNear);
        m_players.emplace_back(shape);
    }
    // A null casing ends the loop before it is dereferenced; the players then fall alone.
    for (int i = 0; casing && i < kCasings; ++i) AddCasing(*casing);
    // Gives the new objects their starting places before the caller's first move.
    MoveTo(0);
}

WhiteFall::~WhiteFall() {
    for (GameObject* shape : m_players)
        if (shape) shape->Destroy();
    for (const Casing& casing : m_casings)
        if (casing.object) casing.object->Destroy();
    // The Pixelator may have gone first, so ask before reaching for it.
    if (Pixelator::HasInstance()) Pixelator::Instance()->DoFinalNonFadedLayer = false;
}

void WhiteFall::AddCasing(const GameObject& casing) {
    const auto* original = casing.GetComponent<spkBaseSprite>();
    if (!original) return;
    GameObject* object = GameObject::Create("casing in the white");
    spkBaseSprite::AddComponent<spkSprite>(object, original->Collection(), original->spriteId());
    object->SetLayer(Layers::Unfaded);
    object->transform()->SetLocalScale(Vector3::One() * kNear);
    // The ranges let casings start between 1.5 pictures below the lower edge and the upper edge.
    // One that starts at -1 with speed 2 ends at 1, the upper edge.
    m_casings.push_back({object,
                         {Random::Value(), Random::Range(-1.5f, 1.0f)},
                         Random::Range(1.5f, 3.0f),
                         Random::Range(-1500.0f, 1500.0f)});
}

// Also beyond its edges.
static Vector2 InPicture(Vector2 shares) {
    const CameraController& camera = *GameManager::Instance()->MainCameraController();
    // Shares run from (0, 0) at the lower left to (1, 1) at the upper right and aren't clamped: a
    // height of 1.2 lies a fifth of the picture above it.
    const Vector2 corner = camera.MinVisiblePoint(), size = camera.MaxVisiblePoint() - corner;
    return corner + Vector2(shares.x * size.x, shares.y * size.y);
}

// They come fast, seem to hang in the middle, and go fast; the casings, which are slower, rise past them.
void WhiteFall::MoveTo(float part) {
    constexpr float kBetween = 0.2f;
    const float fromMiddle = 1 - 2 * part;
    // The cube is flat around the middle, which makes the players hang there: part 0 gives 1.2,
    // 0.25 gives about 0.59, 0.5 gives 0.5 and 1 gives -0.2.
    const float height = 0.5f + (0.5f + kOutside) * fromMiddle * fromMiddle * fromMiddle;
    // Centres the row: one player is at 0.5, two are at 0.4 and 0.6.
    float x = 0.5f - kBetween * static_cast<float>(m_players.size() - 1) / 2;
    for (GameObject* shape : m_players) {
        if (shape) {
            // The bounds don't include the enlargement, so the offset is scaled too; taking it
            // away puts the picture's middle, not its origin, on the path.
            const Vector3 middle = shape->GetComponent<spkBaseSprite>()->GetUntrimmedBounds().center * kNear;
            shape->transform()->SetPosition(InPicture({x, height}) - Vector2(middle));
        }
        // Advances for a vanished shape as well, so that the others keep their columns.
        x += kBetween;
    }
    for (const Casing& casing : m_casings) {
        if (!casing.object) continue;
        const float risen = casing.place.y + casing.speed * part;
        casing.object->transform()->SetPosition(InPicture({casing.place.x, risen}));
        casing.object->transform()->SetRotation(Quaternion::Euler(0, 0, casing.turn * part));
    }
}
