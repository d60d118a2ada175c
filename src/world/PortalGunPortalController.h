#pragma once
#include "core/OrvikBehaviour.h"

class Camera;
class MeshRenderer;
class Texture;
struct CollisionData;

// One of two portals: what enters it leaves by the other. A portal in a wall shows what lies behind.
class PortalGunPortalController : public OrvikBehaviour {
public:
    bool IsAlternatePortal = false;  // links with one that isn't
    Vector2 PortalNormal;
    Ref<Camera> FacewallCamera;
    Ref<MeshRenderer> PortalRenderer;
    Ref<Texture> FacewallMaskTexture;
    int PixelWidth = 16;
    int PixelHeight = 32;

    Ref<PortalGunPortalController> pairedPortal;

    void BecomeLinkedTo(PortalGunPortalController* otherPortal);
    void BecomeUnlinked();
};
