#pragma once
#include "engine/Core.h"

class Camera;
class Material;
class RenderTarget;
class Renderer;

// The nebula behind the world at the end of time. Until then it is seen through portals.
class EndTimesNebulaController : public Component {
public:
    Ref<Camera> NebulaCamera;
    Ref<GameObject> NebulaClouds;
    Ref<Transform> BGQuad;

    std::vector<Ref<Renderer>> NebulaRegisteredVisuals;  // it is drawn while one of them is in sight

    void BecomeActive();
    void BecomePartiallyActive();
    void BecomeInactive(bool destroy);

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override { ClearRT(); }

private:
    Routine Prepare();
    void ClearRT();
    void UpdateCamera();
    void TellPortalsOfPlayers();

    bool m_isActive = false;
    Ref<RenderTarget> m_partiallyActiveRenderTarget;
    Ref<Material> m_portalMaterial;
};
