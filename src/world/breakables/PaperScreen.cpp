/*
 * Shows a flat picture that a projectile sets on fire, for both players. The mesh is a fine grid
 * built on creation; a hit goes through HandleCollision to Burn, which starts the dissolve and the
 * delayed destruction, and then to the other side as an event. The receiver calls Burn directly,
 * so the event is not sent back.
 */
#include "combat/shots/Projectile.h"
#include "core/OrvikBehaviour.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/scene/Messages.h"
#include "net/WorldEvent.h"
#include "physics/CollisionData.h"
#include "physics/SpeculativeRigidbody.h"

namespace {
// A picture on paper that stops one shot, and burns away from where it was hit.
class PaperScreen : public OrvikBehaviour {
public:
    Vector2 size = {3, 2};  // units
    float burnTime = 0.7f;

    void WhenCreated() override { GetComponent<MeshRenderer>()->mesh = MakeGrid(size); }
    void WhenStarted() override { specRigidbody()->OnRigidbodyCollision.Add<&PaperScreen::HandleCollision>(this); }

    void Burn(Vector2 from) {
        // The body's enabled state doubles as the mark for burning, so a local hit and an event
        // for the same screen start only one fire.
        if (!specRigidbody()->IsEnabled()) return;  // it burns already
        specRigidbody()->SetEnabled(false);
        Messages::Send(gameObject(), "DissolveMesh", {from, burnTime});
        Audio::Post("Play_ENV_oilfire_ignite_01", gameObject());
        gameObject()->Destroy(burnTime);
    }

private:
    // Each of its points can vanish by itself.
    static Ref<Mesh> MakeGrid(Vector2 size) {
        constexpr int kPointsPerUnit = 8;
        // The default size of 3 by 2 gives 24 by 16 cells, and so 25 by 17 points.
        const int columns = static_cast<int>(size.x * kPointsPerUnit), rows = static_cast<int>(size.y * kPointsPerUnit);
        std::vector<Vector3> positions;
        std::vector<Vector2> uvs;
        std::vector<int> triangles;
        for (int y = 0; y <= rows; ++y) {
            for (int x = 0; x <= columns; ++x) {
                const Vector2 uv(static_cast<float>(x) / columns, static_cast<float>(y) / rows);
                uvs.push_back(uv);
                positions.emplace_back(uv.x * size.x, uv.y * size.y, 0);
                // The last column and row only close the cells before them and start none of their
                // own.
                if (x == columns || y == rows) continue;
                // A row holds columns + 1 points, so with 24 columns the point above index 0 is
                // index 25.
                const int corner = static_cast<int>(positions.size()) - 1, above = corner + columns + 1;
                triangles.insert(triangles.end(), {corner, above, corner + 1, corner + 1, above, above + 1});
            }
        }
        Ref<Mesh> mesh = New<Mesh>();
        mesh->SetVertices(positions);
        mesh->SetUVs(uvs);
        mesh->SetTriangles(triangles);
        return mesh;
    }

    void HandleCollision(CollisionData* collision);
};
CLASS(PaperScreen, OrvikBehaviour, size, burnTime);

// A shot may miss it in the other player's world.
const WorldEvent<Vector2, Vector2> s_burns("PaperScreenBurnSync", EventPath::ToOthers, [](Vector2 place, Vector2 from) {
    // The event carries no identity, so the screen is found by its place, with some room for small
    // differences.
    constexpr float kSamePlace = 0.1f;
    for (PaperScreen* screen : FindAll<PaperScreen>(true))
        if (Vector2::Distance(screen->transform()->Position(), place) < kSamePlace) screen->Burn(from);
});

void PaperScreen::HandleCollision(CollisionData* collision) {
    if (!collision->OtherRigidbody || !collision->OtherRigidbody->GetComponent<Projectile>()) return;
    Burn(collision->Contact);
    s_burns.Tell(transform()->Position(), collision->Contact);
}
}  // namespace
