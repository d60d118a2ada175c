#pragma once
#include "core/OrvikBehaviour.h"

class Camera;
class MeshRenderer;
class RenderTarget;
class Texture;
struct CollisionData;

// One of two portals: what enters it leaves by the other. A portal in a wall shows what lies before the other.
class PortalGunPortalController : public OrvikBehaviour {
public:
    bool IsAlternatePortal = false;  // links with one that isn't
    Vector2 PortalNormal;            // out of its wall
    Ref<Camera> FacewallCamera;      // of portals in walls
    Ref<MeshRenderer> PortalRenderer;
    Ref<Texture> FacewallMaskTexture;
    int PixelWidth = 16;
    int PixelHeight = 32;

    Ref<PortalGunPortalController> pairedPortal;

    void BecomeLinkedTo(PortalGunPortalController* otherPortal);
    void BecomeUnlinked();

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrameLate() override;
    void WhenDestroyed() override;

private:
    void PreparePicture();
    Routine Open();
    void LinkWithOtherKind();
    void DestroyOtherPortals();
    void HandleTriggerCollision(SpeculativeRigidbody* otherRigidbody, SpeculativeRigidbody* myRigidbody,
                                CollisionData* collisionData);
    void SendThrough(Projectile* projectile);
    void SendThrough(GameActor* actor);

    Ref<RenderTarget> m_renderTarget;
    bool m_doRender = false;
};
